import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

const DOUBLE_TAP_MS = 400;

interface Props {
  /** Changes whenever a tap brings other controls under the finger. */
  layout: string | boolean;
  style?: StyleProp<ViewStyle>;
  /** Without any, it guards what lies beneath it. */
  children?: ReactNode;
}

/** Takes no touches for a moment after its layout has changed: the second tap of a double one was not meant for it. */
export function DoubleTapGuard({ layout, style, children }: Props) {
  const [settled, setSettled] = useState(layout);
  useEffect(() => {
    if (layout === settled) return;
    const timer = setTimeout(() => setSettled(layout), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [layout, settled]);
  return (
    <View style={style}>
      {children}
      {layout !== settled && <View style={[StyleSheet.absoluteFill, s.shield]} />}
    </View>
  );
}

// On Android, a gesture's touches go through what has no background.
const s = StyleSheet.create({ shield: { backgroundColor: '#00000001' } });
