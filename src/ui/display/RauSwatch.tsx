import { View } from 'react-native';
import { tokens } from '#/ui/theme';

/** The colours of the power categories, the same in both themes. */
export const RAU_HEX: Record<string, string | undefined> = {
  white: '#e9efe6',
  green: '#3fae5a',
  yellow: '#e0b13a',
  red: '#cf3b2e',
  black: '#0d0f0d',
};

/** The text colour that goes with a power category. */
export function rauInk(colorName: string): string {
  const { color } = tokens;
  if (colorName === 'green') return color.green;
  if (colorName === 'yellow') return color.amber;
  if (colorName === 'red') return color.dangerInk;
  return color.fg;
}

export function RauSwatch({ color, size = 11 }: { color: string; size?: number }) {
  return (
    <View
      style={{
        width: size,
        height: size,
        backgroundColor: RAU_HEX[color],
        borderWidth: 1,
        borderColor: tokens.color.border,
      }}
    />
  );
}
