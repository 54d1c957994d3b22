/*
 * Draws the scope as one SVG over the whole frame: a black mask with a round hole, a rim, a
 * crosshair and a centre dot. All of them are placed from the same centre, which is the middle of
 * the frame moved by the scope's offset.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import Svg, { Circle, Path } from 'react-native-svg';
import { useScopeOffset } from '#/sim/engine/sight/scope';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { scopeRadius } from '#/sim/hud/readouts/geometry';
import { circle } from '#/ui/icons';

/** The crosshair stops this share of the scope's diameter short of the centre. */
const GAP = 0.07;

/** The black mask with its round view. `holdOk` lights the crosshair. */
export const ScopeView = memo(({ holdOk = false }: { holdOk?: boolean }) => {
  const { width, height } = useSafeAreaFrame();
  const { dx, dy } = useScopeOffset();
  const { green } = onScene;
  const x = width / 2 + dx;
  const y = height / 2 + dy;
  const radius = scopeRadius(width, height);
  // With a radius of 100 each bar is 100 - 14 = 86 long, so it ends 14 before the centre, 7% of
  // the diameter of 200.
  const bar = radius - GAP * 2 * radius;
  const across = `M${x - radius} ${y}h${bar}M${x + radius} ${y}h${-bar}`;
  const upright = `M${x} ${y - radius}v${bar}M${x} ${y + radius}v${-bar}`;
  // The outer circle's radius is the frame's diagonal, so the mask still reaches the corners when
  // the offset shifts the centre. Even-odd filling leaves the inner circle open.
  return (
    <View testID="scope" style={[hud.fill, hud.inert]}>
      <Svg width="100%" height="100%" fill="none">
        <Path d={`${circle(x, y, Math.hypot(width, height))}${circle(x, y, radius)}`} fill="#000" fillRule="evenodd" />
        <Circle cx={x} cy={y} r={radius - 1} stroke={green} strokeOpacity={0.45} strokeWidth={2} />
        <Path d={across + upright} stroke={holdOk ? green : 'rgba(0,0,0,0.9)'} strokeWidth={holdOk ? 2 : 1} />
        <Circle cx={x} cy={y} r={1.5} fill={green} />
      </Svg>
    </View>
  );
});
