import { type ReactNode, useEffect, useState } from 'react';
import { Animated, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { exitChallengeToMenu } from '#/sim/challenges/attempt';
import { useChallenge } from '#/sim/challenges/attemptStore';
import { challengeTimeUp } from '#/sim/challenges/finish';
import { attemptShots, attemptTotal, categoryOf } from '#/sim/challenges/levels/rules';
import { HudButton } from '#/sim/hud/HudButton';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { CHALLENGE_HEADER_HEIGHT } from '#/sim/hud/useHudTop';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { CountdownTimer } from './CountdownTimer';
import { Bar, CatIcon, Corners } from './pieces';
import { shareOf } from './progress';
import { levelNumber, tierName } from './texts';

const TOP_GAP = 6;
const MOST_PIPS = 14;
/** Letters of both counts' labels. Longer ones take the room they need, and the clock leaves the middle. */
const LONG_LABELS = 15;
const PULSE = { faintest: 0.4, duration: 700 };

export function ChallengeHud() {
  const lang = useLang();
  const { top } = useSafeAreaInsets();
  const { phase, level: def, shotsFired, shotsOnTarget, hits, startedAt, endsAt } = useChallenge();
  if (phase !== 'active' || !def) return null;

  const { green } = tokens.color;
  const limit = attemptShots(def);
  const total = attemptTotal(def);
  const shotsLabel = t(lang, 'sim.chal_shots');
  const hitsLabel = t(lang, 'sim.chal_hits');
  const centred = shotsLabel.length + hitsLabel.length <= LONG_LABELS;
  return (
    <View testID="challenge-header" style={[hud.group, s.header, { top: top + TOP_GAP }]}>
      <View style={[hud.inert, s.readouts]}>
        <View style={[hud.panel, s.panel]}>
          <Corners color={alpha(green, 0.6)} corners={['tl', 'tr']} inset={7} len={11} />
          <View style={[s.side, s.half]}>
            <CatIcon cat={categoryOf(def)} color={green} size={18} />
            <View style={s.shrinking}>
              <FitText style={s.label}>{tierName(lang, def.tier)}</FitText>
              <FitText style={s.level}>{`${t(lang, 'sim.chal_lvl')} ${levelNumber(def)}`}</FitText>
            </View>
          </View>
          {endsAt !== null && (
            <CountdownTimer
              key={startedAt}
              endsAt={endsAt}
              totalMs={Math.max(1000, endsAt - startedAt)}
              onExpire={challengeTimeUp}
              style={s.countdown}
            />
          )}
          <View style={[s.side, s.counts, centred && s.half]}>
            <Count label={shotsLabel}>
              {Number.isFinite(limit) ? [shotsFired, <OutOf key="limit" whole={limit} />] : '∞'}
            </Count>
            <Count label={hitsLabel}>
              <Text style={s.hits}>{shotsOnTarget}</Text>
            </Count>
          </View>
        </View>
        <View style={[hud.panel, s.goals]}>
          <Text style={s.label}>{t(lang, 'sim.chal_goals')}</Text>
          <GoalsProgress hits={hits} total={total} />
          <Text style={[s.goalCount, s.hits]}>
            {hits}
            <OutOf whole={total} />
          </Text>
        </View>
      </View>
      <HudButton label={t(lang, 'sim.chal_title')} size={38} style={s.leave} onPress={exitChallengeToMenu}>
        <Text style={s.cross}>✕</Text>
      </HudButton>
    </View>
  );
}

const OutOf = ({ whole }: { whole: number }) => <Text style={s.outOf}>{`/${whole}`}</Text>;

function Count({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={[s.shrinking, s.count]}>
      <FitText style={s.label}>{label}</FitText>
      <Text numberOfLines={1} style={s.figure}>
        {children}
      </Text>
    </View>
  );
}

function NextPip() {
  const [opacity] = useState(() => new Animated.Value(PULSE.faintest));
  useEffect(() => {
    const fadeTo = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: PULSE.duration, useNativeDriver: nativeDriver });
    const pulse = Animated.loop(Animated.sequence([fadeTo(1), fadeTo(PULSE.faintest)]));
    pulse.start();
    return () => pulse.stop();
  }, [opacity]);
  return <Animated.View style={[s.pip, s.nextPip, { opacity }]} />;
}

export function GoalsProgress({ hits, total }: { hits: number; total: number }) {
  if (total > MOST_PIPS) return <Bar pct={shareOf(hits, total)} color={tokens.color.green} height={7} />;
  const goals = Array.from({ length: total }, (_, goal) => goal);
  return (
    <View style={s.pips}>
      {goals.map((goal) =>
        goal === hits ? <NextPip key="next" /> : <View key={goal} style={[s.pip, goal < hits && s.reached]} />,
      )}
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    header: { zIndex: LAYER.challengeHeader, left: 12, right: 12 },
    readouts: { height: CHALLENGE_HEADER_HEIGHT - TOP_GAP, gap: 4 },
    panel: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 15, paddingTop: 4 },
    side: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    half: { flex: 1 },
    shrinking: { flexShrink: 1 },
    label: { ...textStyle.micro, letterSpacing: 0.5, color: color.dim },
    level: { ...textStyle.value, fontWeight: '700', color: color.fg },
    countdown: { minWidth: 56 },
    counts: { justifyContent: 'flex-end' },
    count: { alignItems: 'flex-end' },
    figure: { ...textStyle.input, fontWeight: '700', color: color.fg },
    hits: { color: color.amber },
    outOf: { ...textStyle.caption, fontWeight: '400', color: color.dim },
    goals: { height: 24, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10 },
    goalCount: { flexShrink: 0, ...textStyle.detail, fontWeight: '700' },
    pips: { flex: 1, flexDirection: 'row', gap: 3 },
    pip: { flex: 1, height: 7, borderRadius: 2, backgroundColor: alpha(color.green, 0.16) },
    reached: { backgroundColor: color.green },
    nextPip: { borderWidth: 1, borderColor: color.amber },
    leave: { alignSelf: 'flex-end', marginTop: 8 },
    cross: { ...textStyle.input, color: color.amber },
  };
});
