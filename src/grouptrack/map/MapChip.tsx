/*
 * Draws one labelled chip that acts as a radio button or a switch. Whether it is on is up to the
 * parent, and a press only calls `onPress`.
 */
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface Props {
  kind: 'radio' | 'switch';
  label: string;
  on: boolean;
  /** Of its border and text while it is on. */
  color: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A small choice that can be read over any map. */
export function MapChip({ kind, label, on, color, onPress, style }: Props) {
  // Later styles win: the on colour replaces the soft border, and the caller's `style` can
  // override both. The bold weight marks the state without relying on colour alone.
  return (
    <Press
      accessibilityRole={kind}
      aria-checked={on}
      style={[s.chip, on && { borderColor: color }, style]}
      onPress={onPress}
    >
      <Text style={[s.label, on && { color, fontWeight: '700' }]}>{label}</Text>
    </Press>
  );
}

/**
 * The background is slightly see-through but nearly solid, which keeps the label legible over a
 * bright or a dark map.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    chip: {
      minWidth: 42,
      minHeight: 34,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 4,
      backgroundColor: alpha(color.panel, 0.94),
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.xs,
    },
    label: { ...textStyle.caption, color: color.dim },
  };
});
