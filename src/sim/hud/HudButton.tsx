import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Press } from '#/ui/controls/Press';
import { IconMinus, IconPlus } from '#/ui/icons';
import { themed, tokens } from '#/ui/theme';
import { hud } from './hudStyle';

interface Props {
  /** Needed where the button shows no text. */
  label?: string;
  /** Its height and least width. */
  size: number;
  reach?: number;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
  children: ReactNode;
}

export function HudButton({ label, size, reach, disabled, style, onPress, children }: Props) {
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      reach={reach}
      disabled={disabled}
      style={[hud.panel, s.button, { minWidth: size, minHeight: size }, disabled && hud.off, style]}
      onPress={onPress}
    >
      {children}
    </Press>
  );
}

interface StepProps extends Omit<Props, 'label' | 'children' | 'onPress'> {
  /** What it changes. */
  of: string;
  by: 1 | -1;
  onStep: (by: 1 | -1) => void;
}

export function StepButton({ of, by, onStep, ...button }: StepProps) {
  const Sign = by > 0 ? IconPlus : IconMinus;
  return (
    <HudButton {...button} label={`${of} ${by > 0 ? '+' : '−'}`} onPress={() => onStep(by)}>
      <Sign color={tokens.color.green} size={Math.round(button.size * 0.42)} />
    </HudButton>
  );
}

const s = themed(() => ({ button: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } }));
