import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Circle, Path } from 'react-native-svg';
import { normDeg } from '#/ballistics/angles';
import { useLang, useUnits } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { resolveFieldWind } from '#/sim/engine/field/fieldWind';
import { aimAz, useAim } from '#/sim/engine/field/poseState';
import { useWind } from '#/sim/engine/field/wind';
import type { WindState } from '#/sim/engine/records';
import { onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { DIAL_CENTRE, DIAL_SIZE, dialArrow, dialPoint } from './geometry';
import { compassName, windCaption } from './texts';

const CARDINALS = [0, 90, 180, 270];
/** On a narrower screen the dials move together, to keep clear of the fire button. */
const ROOMY_WIDTH = 400;

interface DialProps {
  title: string;
  caption: string;
  color: string;
  captionColor?: string;
  /** Drawn on the disc. */
  marks: ReactNode;
  children?: ReactNode;
}

function Dial({ title, caption, color, captionColor = color, marks, children }: DialProps) {
  const { bg, border, fg } = onScene;
  return (
    <View style={s.column}>
      <FitText style={[s.tag, s.title, { color }]}>{title}</FitText>
      <View>
        <Svg width={DIAL_SIZE} height={DIAL_SIZE} fill="none" strokeLinecap="round" strokeLinejoin="round">
          <Circle cx={DIAL_CENTRE} cy={DIAL_CENTRE} r={27} fill={bg} fillOpacity={0.5} stroke={border} />
          {marks}
          <Circle cx={DIAL_CENTRE} cy={DIAL_CENTRE} r={2} fill={fg} />
        </Svg>
        {children}
      </View>
      <FitText style={[s.tag, s.caption, { color: captionColor }]}>{caption}</FitText>
    </View>
  );
}

function AimDial({ headingDeg }: { headingDeg: number }) {
  const lang = useLang();
  const { green, dim } = onScene;
  const needle = <Path d={dialArrow(0, 12)} stroke={green} strokeWidth={2} />;
  return (
    <Dial title={t(lang, 'sim.wind_aim')} caption={compassName(lang, headingDeg)} color={green} marks={needle}>
      {CARDINALS.map((bearing) => {
        const angle = normDeg(bearing - headingDeg + 180) - 180;
        const { x, y } = dialPoint(angle, 19);
        return (
          <Text key={bearing} style={[s.letter, { left: x, top: y, color: Math.abs(angle) < 45 ? green : dim }]}>
            {compassName(lang, bearing)}
          </Text>
        );
      })}
    </Dial>
  );
}

function WindDial({ wind, azDeg }: { wind: WindState; azDeg: number }) {
  const lang = useLang();
  const units = useUnits();
  const { green, amber, dim } = onScene;
  const blows = wind.speedMps > 0;
  const turn = `rotate(${wind.windFromDeg - wind.shotDirDeg - azDeg} ${DIAL_CENTRE} ${DIAL_CENTRE})`;
  return (
    <Dial
      title={t(lang, 'sim.wind_hdr')}
      caption={
        blows ? windCaption(wind.speedMps, resolveFieldWind(wind, azDeg).cross, units) : t(lang, 'sim.wind_calm')
      }
      color={amber}
      captionColor={blows ? amber : dim}
      marks={
        <>
          <Path d={`M${DIAL_CENTRE} 3V9`} stroke={green} strokeWidth={2} />
          {blows && <Path d={dialArrow(25, 9)} transform={turn} stroke={amber} strokeWidth={2} />}
        </>
      }
    />
  );
}

function Dials({ wind }: { wind: WindState }) {
  const { bottom } = useSafeAreaInsets();
  const { width } = useSafeAreaFrame();
  const azDeg = aimAz(useAim().fwd);
  return (
    <View style={[s.dials, width < ROOMY_WIDTH && s.tight, { bottom: bottom + 20 }]}>
      <AimDial headingDeg={wind.shotDirDeg + azDeg} />
      <WindDial wind={wind} azDeg={azDeg} />
    </View>
  );
}

/** Without wind nothing follows the aim. */
export function WindIndicator() {
  const wind = useWind();
  return wind.enabled ? <Dials wind={wind} /> : null;
}

const s = themed(() => ({
  dials: {
    position: 'absolute',
    zIndex: LAYER.panels,
    left: 12,
    width: 146,
    flexDirection: 'row',
    gap: 10,
    pointerEvents: 'none',
  },
  tight: { left: 8, width: 128, gap: 2 },
  column: { flex: 1, alignItems: 'center' },
  tag: { maxWidth: '100%', paddingHorizontal: 3, backgroundColor: alpha(onScene.bg, 0.6), borderRadius: 3 },
  title: { fontFamily: tokens.font.mono, fontSize: 8, letterSpacing: 1 },
  caption: textStyle.caption,
  letter: {
    position: 'absolute',
    width: 24,
    marginLeft: -12,
    marginTop: -6,
    ...textStyle.micro,
    lineHeight: 12,
    fontWeight: '700',
    textAlign: 'center',
  },
}));
