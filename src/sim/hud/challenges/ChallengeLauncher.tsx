import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { exposeToDriver } from '#/platform/system/testDriver';
import { FitText } from '#/platform/view/fitText';
import { startChallenge } from '#/sim/challenges/attempt';
import { bestOf, useChallengePrefs } from '#/sim/challenges/bestResults';
import {
  CHALLENGE_CATEGORIES,
  type ChallengeCategory,
  challengesInGroup,
  META_STARS,
} from '#/sim/challenges/levels/catalog';
import { TIERS } from '#/sim/challenges/levels/levels';
import type { ChallengeDef, Tier } from '#/sim/challenges/levels/records';
import { useClosedByBack } from '#/sim/hud/backRule';
import { HudButton } from '#/sim/hud/HudButton';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { CategoryCard, TierCard } from './cards';
import { entry } from './entry';
import { Bar } from './pieces';
import { firstUnstarred, starTally, totalStars } from './progress';
import { LevelRow } from './rows';
import { ScenariosPanel } from './ScenariosPanel';
import { SwipeBack } from './SwipeBack';
import { categoryName, tierName } from './texts';

const CATEGORIES_WITH_CARD = CHALLENGE_CATEGORIES.filter((category) => category !== 'scenarios');

export function ChallengeLauncher({ onClose }: { onClose: () => void }) {
  const lang = useLang();
  const { top, bottom } = useSafeAreaInsets();
  const prefs = useChallengePrefs();
  const [category, setCategory] = useState<ChallengeCategory | null>(null);
  const [tier, setTier] = useState<Tier | null>(null);
  // No card leads to the pack list.
  useEffect(() => exposeToDriver({ showScenarios: () => setCategory('scenarios') }), []);

  const levels = category && tier && challengesInGroup(category, tier);
  const heading = category ? categoryName(lang, category) : t(lang, 'sim.chal_title');

  function back(): void {
    if (tier) setTier(null);
    else if (category) setCategory(null);
    else onClose();
  }
  useClosedByBack(true, LAYER.challengeLauncher, back);

  function play(def: ChallengeDef): void {
    if (startChallenge(def)) onClose();
  }

  function list() {
    if (!category) {
      return CATEGORIES_WITH_CARD.map((one) => (
        <CategoryCard key={one} category={one} onPress={() => setCategory(one)} />
      ));
    }
    if (category === 'scenarios') return <ScenariosPanel prefs={prefs} onPlay={play} />;
    if (!levels)
      return TIERS.map((one) => <TierCard key={one} category={category} tier={one} onPress={() => setTier(one)} />);
    const current = firstUnstarred(prefs, levels);
    return levels.map((def, index) => {
      const stars = bestOf(prefs, def.id).bestStars;
      return <LevelRow key={def.id} def={def} index={index} stars={stars} current={def === current} onPlay={play} />;
    });
  }

  const close = <SignButton sign="✕" label={t(lang, 'common.close')} onPress={onClose} />;
  return (
    <View testID="challenge-launcher" style={[hud.fill, s.launcher]}>
      <SwipeBack onBack={back} style={{ paddingTop: top + 8, paddingBottom: bottom + 8 }}>
        <View style={[entry.row, s.line]}>
          {category ? <SignButton sign="‹" label={t(lang, 'tools.chrono_help_back')} onPress={back} /> : close}
          <FitText accessibilityRole="header" style={[s.title, tier && s.smallTitle]}>
            {tier ? `${heading}  ·  ${tierName(lang, tier)}` : heading}
          </FitText>
          {tier ? close : <TotalStars stars={totalStars(prefs)} />}
        </View>
        {levels && <TierProgress levels={levels} />}
        <View style={s.divider} />
        {/* Each list starts at its top. */}
        <ScrollView key={`${category} ${tier}`} showsVerticalScrollIndicator={false} contentContainerStyle={s.list}>
          {list()}
        </ScrollView>
        <DoubleTapGuard layout={`${category} ${tier}`} style={hud.layer} />
      </SwipeBack>
    </View>
  );
}

function SignButton({ sign, label, onPress }: { sign: string; label: string; onPress: () => void }) {
  return (
    <HudButton label={label} size={40} onPress={onPress}>
      <Text style={s.sign}>{sign}</Text>
    </HudButton>
  );
}

function TotalStars({ stars }: { stars: number }) {
  return (
    <View style={[hud.panel, s.pill]}>
      <Text style={entry.stars}>
        {stars}
        <Text style={entry.detail}>{`/${META_STARS}`}</Text>
        {' ★'}
      </Text>
    </View>
  );
}

function TierProgress({ levels }: { levels: readonly ChallengeDef[] }) {
  const { earned, possible, share, starred } = starTally(useChallengePrefs(), levels);
  return (
    <View style={[entry.row, s.line]}>
      <Text style={entry.stars}>{`${earned}/${possible}★`}</Text>
      <Bar pct={share} color={tokens.color.green} />
      <Text style={[entry.detail, s.whole]}>{`${starred}/${levels.length}`}</Text>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    launcher: { zIndex: LAYER.challengeLauncher, backgroundColor: alpha(color.bg, 0.93) },
    line: { paddingHorizontal: 12, paddingBottom: 10 },
    title: { flex: 1, ...textStyle.subtitle, fontWeight: '700', letterSpacing: 1.5, color: color.fg },
    smallTitle: { fontSize: 14, letterSpacing: 1 },
    sign: { ...textStyle.subtitle, color: color.green },
    pill: { paddingHorizontal: 10, paddingVertical: 6, borderRadius: radius.pill },
    whole: { flexShrink: 0 },
    divider: { height: 1, backgroundColor: color.borderSoft },
    list: { width: '100%', maxWidth: 560, alignSelf: 'center', gap: 8, padding: 12 },
  };
});
