import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Defs, RadialGradient, Rect, Stop } from 'react-native-svg';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { exitChallengeToMenu, nextChallenge, retryChallenge } from '#/sim/challenges/attempt';
import { type AttemptResult, useChallenge } from '#/sim/challenges/attemptStore';
import { useChallengePrefs } from '#/sim/challenges/bestResults';
import type { ChallengeDef } from '#/sim/challenges/levels/records';
import { attemptShots, categoryOf } from '#/sim/challenges/levels/rules';
import type { SimView } from '#/sim/engine/field/views';
import { setSimView } from '#/sim/engine/session';
import { GlyphBullseye, GlyphKey } from '#/sim/hud/glyphs';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { IconReturn, IconRotateCw } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Btn } from './Btn';
import { Bar, Corners, StarRow } from './pieces';
import { accuracyPct, isRecordScore, offersNext, rankOf, secondsUsed, shareOf } from './progress';
import { categoryName, clockText, levelNumber, roundsText, scoreText, tierName } from './texts';

/** Letters. A longer verdict fits the card only in smaller type. */
const LONG_VERDICT = 10;

interface Outcome {
  def: ChallengeDef;
  result: AttemptResult;
}

const accentOf = ({ passed }: AttemptResult) => (passed ? tokens.color.green : tokens.color.danger);

export function ChallengeResult({ view }: { view: SimView }) {
  const lang = useLang();
  const { top, bottom } = useSafeAreaInsets();
  const { phase, level: def, result } = useChallenge();
  if (phase !== 'result' || view !== 'fp' || !result || !def) return null;

  const { passed, reason = 'ammo' } = result;
  const accent = accentOf(result);
  const verdict = t(lang, passed ? 'sim.chal_pass' : 'sim.chal_fail');
  const breadcrumb = [categoryName(lang, categoryOf(def)), tierName(lang, def.tier), levelNumber(def)].join(' · ');
  return (
    <View testID="challenge-result" style={[hud.fill, s.layer]}>
      <ResultBackdrop accent={accent} />
      <ScrollView contentContainerStyle={[s.centre, { paddingTop: top + 12, paddingBottom: bottom + 12 }]}>
        <View style={[s.card, { borderColor: alpha(accent, 0.5) }]}>
          <View style={[s.strip, { backgroundColor: accent }]} />
          <Corners color={alpha(accent, 0.7)} inset={12} len={16} />
          <Text style={s.label}>{breadcrumb}</Text>
          <Text
            accessibilityRole="header"
            style={[s.verdict, verdict.length > LONG_VERDICT && s.longVerdict, { color: accent }]}
          >
            {verdict}
          </Text>
          {!passed && <Text style={s.reason}>{t(lang, `sim.chal_fail_${reason}`)}</Text>}
          <StarRow earned={result.stars} size={34} middleSize={46} empty={alpha(accent, 0.22)} />
          {passed ? <Score def={def} result={result} /> : <GoalsReached result={result} />}
          <Statistics def={def} result={result} />
          <WaysOn def={def} result={result} />
        </View>
      </ScrollView>
    </View>
  );
}

function ResultBackdrop({ accent }: { accent: string }) {
  const { bg } = tokens.color;
  return (
    <Svg width="100%" height="100%" style={hud.fill}>
      <Defs>
        <RadialGradient id="resultGlow" cx="50%" cy="42%" r="85%">
          <Stop offset={0} stopColor={accent} stopOpacity={0.1} />
          <Stop offset={0.7} stopColor={bg} stopOpacity={0.93} />
          <Stop offset={1} stopColor={bg} stopOpacity={0.97} />
        </RadialGradient>
      </Defs>
      <Rect width="100%" height="100%" fill="url(#resultGlow)" />
    </Svg>
  );
}

function Score({ def, result }: Outcome) {
  const lang = useLang();
  const prefs = useChallengePrefs();
  const accent = accentOf(result);
  return (
    <View style={s.scoreRow}>
      <View style={s.figureGroup}>
        <Text style={s.score}>{scoreText(result.score)}</Text>
        <Text style={s.label}>{t(lang, 'sim.chal_points')}</Text>
        {isRecordScore(prefs, def, result) && <Text style={[s.label, s.record]}>{t(lang, 'sim.chal_record')}</Text>}
      </View>
      <View style={s.divider} />
      <View style={[s.rank, { borderColor: accent }]}>
        <Text style={[s.score, { color: accent }]}>{rankOf(result)}</Text>
        <Text style={s.statLabel}>{t(lang, 'sim.chal_rank')}</Text>
      </View>
    </View>
  );
}

function GoalsReached({ result: { hits, total } }: Pick<Outcome, 'result'>) {
  const lang = useLang();
  const { amber, danger } = tokens.color;
  return (
    <View style={s.figureGroup}>
      <Text style={s.label}>{t(lang, 'sim.chal_goals_reached')}</Text>
      <Text style={[s.score, { color: amber }]}>
        {hits}
        <Text style={s.outOf}>{`/${total}`}</Text>
      </Text>
      <View style={s.goalsBar}>
        <Bar pct={shareOf(hits, total)} color={amber} height={5} track={alpha(danger, 0.18)} />
      </View>
    </View>
  );
}

function StatCell({ label, value, color = tokens.color.fg }: { label: string; value: string; color?: string }) {
  return (
    <View style={s.stat}>
      <Text style={s.statLabel}>{label}</Text>
      <Text style={[s.statValue, { color }]}>{value}</Text>
    </View>
  );
}

function Statistics({ def, result }: Outcome) {
  const lang = useLang();
  const { green, amber, danger } = tokens.color;
  const { passed, reason, hits, total, shotsUsed, shotsOnTarget, bestCombo } = result;
  const verdictColor = passed ? green : amber;
  const timeColor = reason === 'timeout' ? danger : undefined;
  return (
    <View style={s.stats}>
      <StatCell label={t(lang, 'sim.chal_accuracy')} value={`${accuracyPct(result)}%`} color={verdictColor} />
      <StatCell label={t(lang, 'sim.chal_time')} value={clockText(secondsUsed(result))} color={timeColor} />
      <StatCell label={t(lang, 'sim.chal_streak')} value={`×${bestCombo}`} color={amber} />
      <StatCell label={t(lang, 'sim.chal_shots')} value={`${shotsUsed}/${roundsText(attemptShots(def))}`} />
      <StatCell label={t(lang, 'sim.chal_hits')} value={String(shotsOnTarget)} />
      <StatCell label={t(lang, 'sim.chal_goals')} value={`${hits}/${total}`} color={verdictColor} />
    </View>
  );
}

function WaysOn({ def, result }: Outcome) {
  const lang = useLang();
  const accent = accentOf(result);
  const onward = offersNext(def, result);
  const retry = (
    <Btn
      primary={!onward}
      accent={accent}
      icon={IconRotateCw}
      label={t(lang, 'sim.chal_retry')}
      onPress={retryChallenge}
    />
  );
  const next = <Btn primary accent={accent} label={`${t(lang, 'sim.chal_next_level')} ›`} onPress={nextChallenge} />;
  return (
    <>
      <View style={s.buttons}>{onward ? next : retry}</View>
      <View style={s.buttons}>
        {onward && retry}
        <Btn
          accent={accent}
          icon={GlyphBullseye}
          label={t(lang, 'sim.chal_review')}
          onPress={() => setSimView('walk')}
        />
        {!result.passed && <Btn disabled accent={accent} icon={GlyphKey} label={t(lang, 'sim.chal_next')} />}
        <Btn muted accent={accent} icon={IconReturn} label={t(lang, 'sim.chal_exit')} onPress={exitChallengeToMenu} />
      </View>
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    layer: { zIndex: LAYER.challengeResult },
    centre: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 12 },
    card: {
      width: '100%',
      maxWidth: 380,
      alignItems: 'center',
      gap: 8,
      paddingHorizontal: 22,
      paddingVertical: 24,
      overflow: 'hidden',
      backgroundColor: alpha(color.panel, 0.98),
      borderWidth: 1,
      borderRadius: radius.lg,
    },
    strip: { position: 'absolute', top: 0, left: 0, right: 0, height: 3 },
    label: { ...textStyle.caption, letterSpacing: 1.5, textAlign: 'center', color: color.dim },
    verdict: { ...textStyle.headline, fontSize: 30, fontWeight: '700', letterSpacing: 3, textAlign: 'center' },
    longVerdict: { fontSize: 22, letterSpacing: 1 },
    reason: {
      paddingHorizontal: 12,
      paddingVertical: 4,
      ...textStyle.label,
      letterSpacing: 1.5,
      textAlign: 'center',
      color: color.dangerInk,
      backgroundColor: alpha(color.danger, 0.14),
      borderRadius: radius.pill,
    },
    scoreRow: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 18 },
    figureGroup: { flexShrink: 1, alignItems: 'center', gap: 2 },
    score: { ...textStyle.headline, fontSize: 28, fontWeight: '700', color: color.fg },
    record: { fontWeight: '700', color: color.green },
    outOf: { fontSize: 16, fontWeight: '400', color: color.dim },
    divider: { alignSelf: 'stretch', width: 1, backgroundColor: color.borderSoft },
    rank: {
      minWidth: 62,
      minHeight: 62,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 4,
      borderWidth: 1.5,
      borderRadius: radius.sm,
    },
    goalsBar: { width: 180 },
    stats: {
      alignSelf: 'stretch',
      flexDirection: 'row',
      flexWrap: 'wrap',
      marginVertical: 4,
      paddingVertical: 4,
      borderTopWidth: 1,
      borderBottomWidth: 1,
      borderColor: color.borderSoft,
    },
    stat: { width: '33.3%', justifyContent: 'flex-end', gap: 2, paddingVertical: 6 },
    statLabel: { ...textStyle.micro, letterSpacing: 1, textAlign: 'center', color: color.dim },
    statValue: { ...textStyle.subtitle, fontWeight: '700', textAlign: 'center' },
    buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: 8 },
  };
});
