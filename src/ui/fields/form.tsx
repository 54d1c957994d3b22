import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

/** The texts that a form's fields hold. Spread `field(name)` over the field. */
export function useTexts<Texts extends Record<string, string>>(initial: Texts | (() => Texts)) {
  const [texts, setAll] = useState(initial);
  const setTexts = (some: Partial<Texts>) => setAll((last) => ({ ...last, ...some }));
  const field = <Name extends keyof Texts>(name: Name) => ({
    value: texts[name],
    onChange: (text: string) => setAll((last) => ({ ...last, [name]: text })),
  });
  return { texts, setTexts, field };
}

export const Pair = ({ children: [left, right] }: { children: [ReactNode, ReactNode] }) => (
  <View style={s.pair}>
    <View style={s.half}>{left}</View>
    <View style={s.half}>{right}</View>
  </View>
);

const s = StyleSheet.create({ pair: { flexDirection: 'row', gap: 10 }, half: { flex: 1, minWidth: 0 } });
