/*
 * Draws the app's labelled button in four variants and two sizes. Disabled and busy both stop
 * presses, but they look different: a solid busy button keeps its full colour, while a faded one
 * pales like a disabled one. When busy, the loader takes the place of the icon and the label is
 * emptied. The variant and size names double as keys into the style sheet, where each also has a
 * matching label style.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { alpha, themed, tokens } from '#/ui/theme';
import { Press } from './Press';

interface Props {
  label: string;
  onPress?: () => void;
  variant?: 'primary' | 'outline' | 'neutral' | 'danger';
  disabled?: boolean;
  /** Takes no presses, and shows a loader in place of the label. */
  busy?: boolean;
  /** What screen readers say of the loader; the label by default. */
  busyLabel?: string;
  /** A `faded` button pales behind its loader, like a disabled one. */
  busyLook?: 'solid' | 'faded';
  size?: 'md' | 'sm';
  /**
   * Applied last, so it overrides the variant, size and state styles.
   */
  style?: StyleProp<ViewStyle>;
  /** Stands before the label: an icon. */
  left?: ReactNode;
}

export function Button(props: Props) {
  const { label, onPress, variant = 'primary', disabled = false, size = 'md', style, left } = props;
  const { busy = false, busyLabel = label, busyLook = 'solid' } = props;
  // Busy blocks presses even if the caller leaves disabled unset, so a second press can't start
  // the work again.
  const off = disabled || busy;
  // Decides both the paling and the loader's size. The solid loader is 24 high, but its margins of
  // -3 let it take up only 18, which limits how much it can stretch the button.
  const solid = busy && busyLook === 'solid';
  // The loader borrows its colour from here too, so it suits the variant's background.
  const labelStyle = s[`${variant}Label`];
  return (
    <Press
      reach={4}
      accessibilityRole="button"
      disabled={off}
      onPress={onPress}
      style={({ pressed }) => [
        s.base,
        s[size],
        s[variant],
        pressed && !off && s.pressed,
        off && !solid && s.disabled,
        style,
      ]}
    >
      {busy ? (
        <OpsLoader size={solid ? 24 : 22} color={labelStyle.color} label={busyLabel} style={solid && s.loader} />
      ) : (
        left
      )}
      {/* One line, unless a small screen or large letters would cut it. */}
      <FitText numberOfLines={2} style={[s.label, s[`${size}Label`], labelStyle]}>
        {busy ? '' : label}
      </FitText>
    </Press>
  );
}

/**
 * A new variant or size needs two entries here, one under its name and one with Label appended.
 */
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
    loader: { marginVertical: -3 },
    label: { flexShrink: 1, textAlign: 'center', fontFamily: font.display },
    mdLabel: { fontSize: 16, fontWeight: '700', letterSpacing: 2 },
    smLabel: { fontSize: 14, fontWeight: '600', letterSpacing: 1 },
    primaryLabel: { color: color.onGreen },
    outlineLabel: { color: color.green },
    neutralLabel: { color: color.fg },
    dangerLabel: { color: color.dangerInk },
  };
});
