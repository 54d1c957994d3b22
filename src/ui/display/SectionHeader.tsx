/*
 * Draws a heading and fills the rest of its line with a hatched bar.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Hatch } from './Hatch';

export function SectionHeader({ label, style }: { label: string; style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[s.row, style]}>
      <Text accessibilityRole="header" style={s.label}>
        {label}
      </Text>
      <View style={s.bar}>
        <Hatch color={tokens.color.faint} opacity={1} />
      </View>
    </View>
  );
}

/**
 * A long label shrinks and wraps, and the bar gets only what is left. The bar needs its fixed
 * height because `Hatch` is positioned absolutely and gives it none.
 */
const s = themed(() => {
  const { color } = tokens;
  return {
    row: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 22, marginBottom: 12 },
    label: { flexShrink: 1, ...textStyle.detail, letterSpacing: 3, color: color.green },
    bar: { flex: 1, height: 20, backgroundColor: color.panel2 },
  };
});
