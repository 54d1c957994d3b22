/*
 * Draws a loading sign in two layers of one size: still rings with a cross, and over them a fading
 * sector that `Spin` turns. Both are drawn on a 100 by 100 view box around its centre, so one
 * drawing serves every size.
 */
import { useId } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Circle, Defs, Line, Path, RadialGradient, Stop } from 'react-native-svg';
import { Spin } from '#/platform/view/spin';
import { tokens } from '#/ui/theme';

interface Props {
  /**
   * Must be above zero, as the line width is worked out from it. At 50 a line is 100 / 50 = 2 view
   * box units, which is 1 on the screen; above 100 the minimum of 1 unit holds, so at 200 it is 2
   * on the screen.
   */
  size?: number;
  style?: StyleProp<ViewStyle>;
  /** For screen readers. */
  label?: string;
  color?: ColorValue;
}

/** A radar sweep, for as long as something loads. */
export function OpsLoader({ size = 64, style, label = 'Loading', color = tokens.color.green }: Props) {
  // In a browser ids belong to the whole page, so with a shared one a loader could take the
  // gradient, and the colour, of another.
  const id = useId();
  // Inside a button the lines would be too thin to see.
  const strokeWidth = Math.max(1, 100 / size);
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      style={[{ width: size, height: size }, style]}
    >
      <Svg width={size} height={size} viewBox="0 0 100 100" fill="none" stroke={color} strokeWidth={strokeWidth}>
        <Circle cx={50} cy={50} r={46} strokeOpacity={0.35} />
        <Circle cx={50} cy={50} r={30} strokeOpacity={0.18} />
        <Line x1={50} y1={4} x2={50} y2={96} strokeOpacity={0.12} />
        <Line x1={4} y1={50} x2={96} y2={50} strokeOpacity={0.12} />
        <Circle cx={50} cy={50} r={2.4} fill={color} stroke="none" />
      </Svg>
      <Spin period={2600} style={s.sweep}>
        <Svg width={size} height={size} viewBox="0 0 100 100">
          <Defs>
            <RadialGradient id={id} gradientUnits="userSpaceOnUse" cx={50} cy={50} r={46}>
              <Stop offset={0} stopColor={color} stopOpacity={0.45} />
              <Stop offset={1} stopColor={color} stopOpacity={0} />
            </RadialGradient>
          </Defs>
          <Path d="M50 50L50 4A46 46 0 0 1 93 35Z" fill={`url(#${id})`} />
          <Line x1={50} y1={50} x2={50} y2={4} stroke={color} strokeWidth={strokeWidth} strokeOpacity={0.6} />
        </Svg>
      </Spin>
    </View>
  );
}

/**
 * Out of the flow, so that it lies over the still layer and not below it.
 */
const s = StyleSheet.create({ sweep: { position: 'absolute' } });
