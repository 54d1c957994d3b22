import type { ReactNode } from 'react';
import { type StyleProp, Text, type ViewStyle } from 'react-native';
import { alpha, themed, tokens } from '#/ui/theme';
import { Press } from './Press';

interface Props {
  label: string;
  onPress?: () => void;
  variant?: 'primary' | 'outline' | 'neutral' | 'danger';
  disabled?: boolean;
  size?: 'md' | 'sm';
  style?: StyleProp<ViewStyle>;
  /** Stands before the label: an icon or a loader. */
  left?: ReactNode;
}

export function Button({ label, onPress, variant = 'primary', disabled = false, size = 'md', style, left }: Props) {
  return (
    <Press
      reach={4}
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        s.base,
        s[size],
        s[variant],
        pressed && !disabled && s.pressed,
        disabled && s.disabled,
        style,
      ]}
    >
      {left}
      {/* One line, unless a small screen or large letters would cut it. */}
      <Text numberOfLines={2} style={[s.label, s[`${size}Label`], s[`${variant}Label`]]}>
        {label}
      </Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    base: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      borderRadius: radius.sm,
      borderWidth: 1,
    },
    md: { paddingVertical: 14, paddingHorizontal: 16 },
    sm: { paddingVertical: 11, paddingHorizontal: 12 },
    primary: { backgroundColor: color.green, borderColor: color.green },
    outline: { backgroundColor: alpha(color.green, 0.06), borderColor: alpha(color.green, 0.45) },
    neutral: { backgroundColor: 'transparent', borderColor: alpha(color.dim, 0.4) },
    danger: { backgroundColor: alpha(color.danger, 0.06), borderColor: alpha(color.danger, 0.5) },
    pressed: { opacity: 0.84 },
    disabled: { opacity: 0.45 },
    label: { flexShrink: 1, textAlign: 'center', fontFamily: font.display },
    mdLabel: { fontSize: 16, fontWeight: '700', letterSpacing: 2 },
    smLabel: { fontSize: 14, fontWeight: '600', letterSpacing: 1 },
    primaryLabel: { color: color.onGreen },
    outlineLabel: { color: color.green },
    neutralLabel: { color: color.fg },
    dangerLabel: { color: color.dangerInk },
  };
});
