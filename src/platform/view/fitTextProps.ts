import type { TextProps } from 'react-native';

/** `numberOfLines` is 1 by default. The style must give a `fontSize`, and the layout must limit the width. */
export type FitTextProps = Omit<TextProps, 'children' | 'onLayout'> & { children: string };

export const SMALLEST_SCALE = 0.7;
