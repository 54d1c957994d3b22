import { memo } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { cantDeg, elevationDeg } from '#/sim/engine/field/frame';
import { useAim } from '#/sim/engine/field/poseState';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { useHudTop } from '#/sim/hud/useHudTop';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed } from '#/ui/theme';
import { GAUGE_TICKS_DEG, gaugeOffset, scopeRadius } from './geometry';
import { angleText } from './texts';

/** In points: the centre of the gauges, the height and half-length of the cant line, and those of the pitch line. */
interface Scales {
  cx: number;
  cy: number;
  hHalf: number;
  hy: number;
  vx: number;
  vHalf: number;
}

interface Placement extends Scales {
  width: number;
}

const tickLength = (deg: number) => (deg === 0 ? 12 : 8);

/** They stand still while the markers move with every aim. */
const ScaleLines = memo(({ cx, cy, hHalf, hy, vx, vHalf }: Scales) => (
  <>
    <View style={[s.line, { left: cx - hHalf, top: hy, width: 2 * hHalf, height: 1 }]} />
    <View style={[s.line, { left: vx, top: cy - vHalf, width: 1, height: 2 * vHalf }]} />
    {GAUGE_TICKS_DEG.flatMap((deg) => {
      const length = tickLength(deg);
      const cant = { left: cx + gaugeOffset(deg, hHalf), top: hy - length / 2, width: 1, height: length };
      const pitch = { left: vx - length, top: cy - gaugeOffset(deg, vHalf), width: length, height: 1 };
      return [<View key={`cant${deg}`} style={[s.tick, cant]} />, <View key={`pitch${deg}`} style={[s.tick, pitch]} />];
    })}
  </>
));

export function LevelGauges({ cant, pitch, width, ...scales }: Placement & { cant: number; pitch: number }) {
  const { cx, cy, hHalf, hy, vx, vHalf } = scales;
  const pitchY = cy - gaugeOffset(pitch, vHalf);
  return (
    <>
      <View style={[hud.fill, hud.inert]}>
        <ScaleLines {...scales} />
        <View style={[s.cantMarker, { left: cx + gaugeOffset(cant, hHalf) - 6, top: hy - 11 }]} />
        <View style={[s.pitchMarker, { left: vx - 9, top: pitchY - 6 }]} />
        <View style={[s.pitchLabel, { left: vx - 16 - 52, top: pitchY - 7 }]}>
          <Text testID="pitch" style={s.label}>
            {angleText(pitch)}
          </Text>
        </View>
      </View>
      <View style={[s.cantLabel, hud.inert, { top: hy - 30, width }]}>
        <Text testID="cant" style={s.label}>
          {angleText(cant)}
        </Text>
      </View>
    </>
  );
}

function AimGauges(placement: Placement) {
  const { fwd, up } = useAim();
  return <LevelGauges cant={cantDeg(fwd, up)} pitch={elevationDeg(fwd)} {...placement} />;
}

const around = (width: number, height: number) => ({ cx: width / 2, cy: height / 2, vx: width - 20, width });

export function ShotLevelReadout() {
  const { width, height } = useSafeAreaFrame();
  const top = useHudTop();
  return <AimGauges {...around(width, height)} hHalf={0.36 * width} hy={top + 64} vHalf={0.26 * height} />;
}

export function ScopeLevel() {
  const { width, height } = useSafeAreaFrame();
  const radius = scopeRadius(width, height);
  const half = 0.82 * radius;
  return <AimGauges {...around(width, height)} hHalf={half} hy={height / 2 - radius - 20} vHalf={half} />;
}

const s = themed(() => {
  const { green, bg } = onScene;
  const triangle = { position: 'absolute', width: 0, height: 0, borderColor: 'transparent' } as const;
  return {
    line: { position: 'absolute', backgroundColor: alpha(green, 0.3) },
    tick: { position: 'absolute', backgroundColor: alpha(green, 0.6) },
    cantMarker: { ...triangle, borderLeftWidth: 6, borderRightWidth: 6, borderTopWidth: 9, borderTopColor: green },
    pitchMarker: { ...triangle, borderTopWidth: 6, borderBottomWidth: 6, borderLeftWidth: 9, borderLeftColor: green },
    // In a longer language the challenge button reaches this far.
    cantLabel: { position: 'absolute', zIndex: LAYER.buttons, alignItems: 'center' },
    pitchLabel: { position: 'absolute', width: 52, alignItems: 'flex-end' },
    label: {
      paddingHorizontal: 3,
      ...textStyle.label,
      lineHeight: 14,
      color: green,
      backgroundColor: alpha(bg, 0.6),
      borderRadius: 3,
    },
  };
});
