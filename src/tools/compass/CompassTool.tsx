import { memo, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, Line, Path, Text as SvgText } from 'react-native-svg';
import { COMPASS_16, circularMean, type HeadingSample, nearestCompass } from '#/ballistics/angles';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { toRad } from '#/core/math';
import { useLang } from '#/i18n/current';
import { fmt } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import { accelerometer } from '#/platform/sensors/accelerometer';
import { heading } from '#/platform/sensors/heading';
import { links } from '#/platform/sharing/links';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { Button } from '#/ui/controls/Button';
import { IconRotateCw } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { isLevel, shortestTurn, tiltDeg } from './compass';

const { windowMs, tickMs, stabilityFloor, levelSampleMs } = conf.tools.compass;
const TURN_MS = tickMs + 20;
const SIZE = 240;

interface Reading {
  deg: number;
  /** 1 when the last second's headings agree, near 0 when they scatter. */
  stability: number;
  trueNorth: boolean;
}

export function CompassTool() {
  const [attempt, setAttempt] = useState(0);
  return <Compass key={attempt} onRetry={() => setAttempt(attempt + 1)} />;
}

function Compass({ onRetry }: { onRetry: () => void }) {
  const lang = useLang();
  const { turn, obstacle, reading } = useCompass();
  const level = useLevel();

  if (obstacle === 'denied') return <PermissionOff onRetry={onRetry} />;
  if (obstacle)
    return (
      <View style={s.screen}>
        <Text style={s.unavailable}>{t(lang, 'tools.comp_unavailable')}</Text>
      </View>
    );
  const direction = reading && nearestCompass(COMPASS_16, reading.deg).key.replace('card_', 'cardname_');
  return (
    <View style={s.screen}>
      <View aria-hidden style={s.rose}>
        <Animated.View style={{ transform: [{ rotate: turn }] }}>
          <Rose />
        </Animated.View>
        <Svg width={SIZE} height={SIZE} style={s.mark}>
          <Path d="M120 6L112 22H128Z" fill={tokens.color.green} />
        </Svg>
      </View>
      <Text style={s.heading}>{reading ? `${fmt(reading.deg, 0)}°` : '—'}</Text>
      <Text style={s.direction}>{direction && t(lang, `tools.${direction}` as TextKey)}</Text>
      <Text style={s.quality}>
        {t(lang, reading?.trueNorth ? 'tools.comp_true' : 'tools.comp_magnetic')}
        {'  ·  '}
        {t(lang, 'tools.comp_stability')}: {reading ? `${fmt(reading.stability * 100, 0)}%` : '—'}
      </Text>
      <Text style={s.hint}>
        {level && reading && reading.stability < stabilityFloor && t(lang, 'tools.comp_calibrate')}
      </Text>

      {!level && (
        <View style={s.cover}>
          <View accessibilityRole="alert" style={s.card}>
            <IconRotateCw size={30} color={tokens.color.amber} />
            <Text style={s.cardTitle}>{t(lang, 'tools.comp_lay_flat_title')}</Text>
            <Text style={s.cardText}>{t(lang, 'tools.comp_lay_flat')}</Text>
          </View>
        </View>
      )}
    </View>
  );
}

/** After a second refusal the system asks no more, and only its settings help. */
function PermissionOff({ onRetry }: { onRetry: () => void }) {
  const lang = useLang();
  const openSettings = () => links.openAppSettings().catch((error) => logError('compass.settings', error));
  return (
    <View style={s.screen}>
      <Text style={s.unavailable}>{t(lang, 'sim.wind_real_denied')}</Text>
      <View style={s.remedies}>
        <Button label={t(lang, 'common.retry').toUpperCase()} onPress={onRetry} />
        <Button label={t(lang, 'tabs.settings')} variant="outline" onPress={openSettings} />
      </View>
    </View>
  );
}

function useCompass() {
  const [rotation] = useState(() => new Animated.Value(0));
  const [obstacle, setObstacle] = useState<'unavailable' | 'denied' | null>(null);
  const [reading, setReading] = useState<Reading | null>(null);

  useEffect(() => {
    let samples: HeadingSample[] = [];
    let trueNorth = false;
    // Never folded back into one turn, or the rose would unwind on passing north.
    let roseDeg = 0;

    const watch = heading.watch((deg, isTrue = false) => {
      trueNorth = isTrue;
      samples.push({ t: Date.now(), deg });
    });
    watch
      .then((stop) => typeof stop !== 'function' && setObstacle(stop ?? 'unavailable'))
      .catch((error) => {
        logError('compass.start', error);
        setObstacle('unavailable');
      });

    const tick = setInterval(() => {
      const now = Date.now();
      samples = samples.filter((sample) => now - sample.t <= windowMs);
      const mean = circularMean(samples, windowMs, now);
      if (!mean) return;
      roseDeg += shortestTurn(roseDeg, mean.deg);
      Animated.timing(rotation, {
        toValue: -roseDeg,
        duration: TURN_MS,
        easing: Easing.out(Easing.quad),
        useNativeDriver: nativeDriver,
      }).start();
      setReading({ deg: mean.deg, stability: mean.r, trueNorth });
    }, tickMs);

    return () => {
      clearInterval(tick);
      watch.then((stop) => typeof stop === 'function' && stop()).catch(() => {});
    };
  }, [rotation]);

  const turn = rotation.interpolate({ inputRange: [0, 360], outputRange: ['0deg', '360deg'] });
  return { turn, obstacle, reading };
}

/** Whether the phone lies flat enough for its compass; true where there is no telling. */
function useLevel(): boolean {
  const [level, setLevel] = useState(true);
  useEffect(() => {
    const watch = accelerometer.watch(levelSampleMs, (force) => setLevel((was) => isLevel(was, tiltDeg(force))));
    watch.catch((error) => logError('compass.level', error));
    return () => {
      watch.then((stop) => stop?.()).catch(() => {});
    };
  }, []);
  return level;
}

const TICKS = Array.from({ length: 24 }, (_, i) => i * 15);
const LETTERS = ['N', 'E', 'S', 'W'];

const at = (deg: number, radius: number) => {
  const angle = toRad(deg);
  return [SIZE / 2 + radius * Math.sin(angle), SIZE / 2 - radius * Math.cos(angle)];
};

const Rose = memo(function Rose() {
  useThemeVersion();
  const { color, font } = tokens;
  return (
    <Svg width={SIZE} height={SIZE}>
      <Circle cx={SIZE / 2} cy={SIZE / 2} r={106} fill="none" stroke={color.border} />
      {TICKS.map((deg) => {
        const main = deg % 90 === 0;
        const [x1, y1] = at(deg, 106);
        const [x2, y2] = at(deg, main ? 90 : deg % 45 === 0 ? 95 : 99);
        return <Line key={deg} x1={x1} y1={y1} x2={x2} y2={y2} stroke={color.faint} strokeWidth={main ? 2 : 1} />;
      })}
      {LETTERS.map((letter, quarter) => {
        const [x, y] = at(quarter * 90, 74);
        const north = quarter === 0;
        return (
          <SvgText
            key={letter}
            x={x}
            y={y + 6}
            textAnchor="middle"
            fontFamily={font.display ?? 'sans-serif'}
            fontSize={north ? 22 : 16}
            fill={north ? color.danger : color.ink}
          >
            {letter}
          </SvgText>
        );
      })}
    </Svg>
  );
});

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    screen: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 18, paddingBottom: 48 },
    unavailable: { fontFamily: font.body, fontSize: 15, lineHeight: 22, textAlign: 'center', color: color.dim },
    remedies: { alignSelf: 'stretch', gap: 12, marginTop: 24 },
    rose: { width: SIZE, height: SIZE },
    mark: { position: 'absolute', pointerEvents: 'none' },
    heading: { marginTop: 24, fontFamily: font.display, fontSize: 60, lineHeight: 68, color: color.green },
    direction: { minHeight: 26, fontFamily: font.displaySemi, fontSize: 18, color: color.fg },
    quality: { marginTop: 14, ...textStyle.label, letterSpacing: 1, color: color.dim },
    hint: { minHeight: 40, marginTop: 14, ...textStyle.note, lineHeight: 19, textAlign: 'center', color: color.amber },
    cover: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 32,
      backgroundColor: alpha(color.bg, 0.92),
    },
    card: {
      alignItems: 'center',
      gap: 12,
      padding: 24,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.amber,
      borderRadius: radius.md,
    },
    cardTitle: {
      fontFamily: font.display,
      fontSize: 17,
      fontWeight: '700',
      letterSpacing: 1,
      textAlign: 'center',
      color: color.amber,
    },
    cardText: { ...textStyle.paragraph, lineHeight: 20, textAlign: 'center', color: color.fg },
  };
});
