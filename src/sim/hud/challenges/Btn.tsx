import type { ComponentType } from 'react';
import { Pressable } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import type { IconProps } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface Props {
  label: string;
  /** A sign before the label. Drawn, since many fonts lack them. */
  icon?: ComponentType<IconProps>;
  onPress?: () => void;
  accent: string;
  primary?: boolean;
  muted?: boolean;
  disabled?: boolean;
}

/** Stands in a row, which it shares equally with its neighbours. */
export function Btn({ label, icon: Icon, onPress, accent, primary, muted, disabled }: Props) {
  const { bg, fg, dim } = tokens.color;
  const quiet = muted || disabled;
  const borderColor = alpha(quiet ? dim : accent, disabled ? 0.25 : 0.45);
  const plainInk = quiet ? dim : fg;
  const ink = primary ? bg : plainInk;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      style={({ pressed }) => [
        s.button,
        primary ? { backgroundColor: accent } : [s.outlined, { borderColor }],
        pressed && s.pressed,
        disabled && s.disabled,
      ]}
      onPress={onPress}
    >
      {Icon && <Icon color={ink} size={primary ? 17 : 14} />}
      <FitText numberOfLines={2} style={[primary ? s.primaryLabel : s.label, { color: ink }]}>
        {label}
      </FitText>
    </Pressable>
  );
}

const s = themed(() => ({
  // A long label moves below its sign.
  button: {
    flex: 1,
    minHeight: 46,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    columnGap: 5,
    padding: 4,
    borderRadius: tokens.radius.sm,
  },
  outlined: { borderWidth: 1 },
  pressed: { opacity: 0.82 },
  disabled: { opacity: 0.5 },
  label: { maxWidth: '100%', ...textStyle.label, letterSpacing: 0.5, textAlign: 'center' },
  primaryLabel: { maxWidth: '100%', ...textStyle.item, fontWeight: '700', letterSpacing: 1.5, textAlign: 'center' },
}));
