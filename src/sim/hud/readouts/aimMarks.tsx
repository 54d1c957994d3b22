import { View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { ANCHOR } from '#/sim/engine/tuning';
import { onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { themed } from '#/ui/theme';

/** Where shots leave from when no sight is used. */
export function ShotOriginMark() {
  const { amber } = onScene;
  return (
    <View testID="shot-origin" style={[s.origin, { top: `${(0.5 - ANCHOR.ndcY / 2) * 100}%` }]}>
      <Svg width={60} height={60} fill="none">
        <Path d="M0 30h60M30 0v60" stroke={amber} strokeOpacity={0.45} />
        <Circle cx={30} cy={30} r={14} stroke={amber} strokeWidth={2} />
        <Circle cx={30} cy={30} r={2.5} fill={amber} />
      </Svg>
    </View>
  );
}

export function CentreReticle() {
  return (
    <View style={s.reticle}>
      <Svg width={26} height={26}>
        <Path d="M0 13h26M13 0v26" stroke="rgba(87,240,138,0.85)" strokeWidth={2} />
        <Circle cx={13} cy={13} r={2} fill="#fff" />
      </Svg>
    </View>
  );
}

const s = themed(() => {
  const mark = { position: 'absolute', left: '50%', pointerEvents: 'none' } as const;
  return {
    origin: { ...mark, marginLeft: -30, marginTop: -30 },
    reticle: { ...mark, zIndex: LAYER.reticle, top: '50%', marginLeft: -13, marginTop: -13 },
  };
});
