import { useId, useState } from 'react';
import { type ColorValue, StyleSheet, View } from 'react-native';
import Svg, { Defs, Path, Pattern, Rect } from 'react-native-svg';

interface Props {
  color: ColorValue;
  tile?: number;
  strokeWidth?: number;
  opacity?: number;
  /** Opacity of a solid fill under the lines. */
  wash?: number;
}

/** Diagonal lines over the whole of its parent. Touches go through. */
export function Hatch({ color, tile = 6, strokeWidth = 1.2, opacity = 0.3, wash = 0 }: Props) {
  const id = useId();
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  // The two short lines fill the corners that the neighbouring tiles' lines would reach into.
  const line = `M0 ${tile}L${tile} 0M-1 1L1 -1M${tile - 1} ${tile + 1}L${tile + 1} ${tile - 1}`;

  return (
    <View
      style={s.cover}
      onLayout={({ nativeEvent: { layout } }) =>
        setSize({ width: Math.round(layout.width), height: Math.round(layout.height) })
      }
    >
      {width > 0 && height > 0 && (
        <Svg width={width} height={height}>
          <Defs>
            <Pattern id={id} patternUnits="userSpaceOnUse" width={tile} height={tile}>
              <Path d={line} stroke={color} strokeWidth={strokeWidth} />
            </Pattern>
          </Defs>
          {wash > 0 && <Rect width={width} height={height} fill={color} opacity={wash} />}
          <Rect width={width} height={height} fill={`url(#${id})`} opacity={opacity} />
        </Svg>
      )}
    </View>
  );
}

const s = StyleSheet.create({
  cover: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, overflow: 'hidden', pointerEvents: 'none' },
});
