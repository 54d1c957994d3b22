import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

const DOUBLE_TAP_MS = 400;

/** Changes whenever a tap brings other controls under the finger. */
type Layout = string | boolean;

interface Props {
  layout: Layout;
  style?: StyleProp<ViewStyle>;
  /** Without any, it guards what lies beneath it. */
  children?: ReactNode;
}

/** True for a moment after the layout has changed: the second tap of a double one was not meant for it. */
export function useUnsettled(layout: Layout): boolean {
  const [settled, setSettled] = useState(layout);
  useEffect(() => {
    if (layout === settled) return;
    const timer = setTimeout(() => setSettled(layout), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [layout, settled]);
  return layout !== settled;
}

/** Takes no touches while its layout is unsettled. */
export function DoubleTapGuard({ layout, style, children }: Props) {
  const unsettled = useUnsettled(layout);
  return (
    <View style={style}>
      {children}
      {unsettled && <View style={[StyleSheet.absoluteFill, s.shield]} />}
    </View>
  );
}

// On Android, a gesture's touches go through what has no background.
const s = StyleSheet.create({ shield: { backgroundColor: '#00000001' } });
