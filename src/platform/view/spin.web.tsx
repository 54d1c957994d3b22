import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

interface Props {
  /** Milliseconds for one turn. */
  period: number;
  style?: ViewStyle;
  children: ReactNode;
}

export const Spin = ({ period, style, children }: Props) => (
  <View style={[style, s.turning, { animationDuration: `${period}ms` } as ViewStyle]}>{children}</View>
);

const s = StyleSheet.create({
  turning: {
    animationKeyframes: { from: { transform: 'rotate(0deg)' }, to: { transform: 'rotate(360deg)' } },
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as ViewStyle,
});
