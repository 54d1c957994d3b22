/*
 * Draws the launcher's cards for a category and for a tier within it. Both look up their levels,
 * tally the stars from the saved best results through starTally, and hand the share to Bar inside
 * an Entry. They differ when there are no levels: the category is shown locked, while the tier is
 * left out.
 */
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { useChallengePrefs } from '#/sim/challenges/bestResults';
import { type ChallengeCategory, challengesInCategory, challengesInGroup } from '#/sim/challenges/levels/catalog';
import { TIERS } from '#/sim/challenges/levels/levels';
import type { Tier } from '#/sim/challenges/levels/records';
import { IconLock } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Entry, entry } from './entry';
import { Bar, CatIcon, Corners, StarRow } from './pieces';
import { starTally } from './progress';
import { categoryName, tierName } from './texts';

interface Props {
  category: ChallengeCategory;
  onPress: () => void;
}

export function CategoryCard({ category, onPress }: Props) {
  const lang = useLang();
  const levels = challengesInCategory(category);
  // Two levels with bests of 3 and 1 give 4 earned of 6 possible, a share of about 0.67. An empty
  // list gives 0 of 0 and a share of 0, without a division.
  const { earned, possible, share } = starTally(useChallengePrefs(), levels);
  const { green, amber, dim } = tokens.color;
  // A category without levels is drawn dim, with a lock in place of the chevron and a text in
  // place of the bar. Entry disables the press as well, so onPress is not called for it.
  const open = levels.length > 0;
  return (
    <Entry strip={open ? green : undefined} locked={!open} style={[entry.row, s.category]} onPress={onPress}>
      <View style={entry.iconBox}>
        <CatIcon cat={category} color={open ? green : dim} size={26} />
      </View>
      <View style={entry.middle}>
        <View style={[entry.row, s.apart]}>
          <Text style={[entry.name, !open && { color: dim }]}>{categoryName(lang, category)}</Text>
          {open && <Text style={entry.detail}>{`${levels.length} ${t(lang, 'sim.chal_lvl')}`}</Text>}
        </View>
        {open ? (
          <View style={entry.row}>
            <Bar pct={share} color={green} />
            <Text style={entry.stars}>{`${earned}/${possible}★`}</Text>
          </View>
        ) : (
          <Text style={entry.detail}>{t(lang, 'sim.chal_soon')}</Text>
        )}
      </View>
      {open ? <Text style={entry.chevron}>›</Text> : <IconLock color={amber} size={18} />}
    </Entry>
  );
}

/** Nothing for a tier in which the category has no level. */
export function TierCard({ category, tier, onPress }: Props & { tier: Tier }) {
  const lang = useLang();
  const levels = challengesInGroup(category, tier);
  const { earned, possible, share } = starTally(useChallengePrefs(), levels);
  // Must stay below the hooks, useChallengePrefs in the line above among them. React needs the
  // same hooks in the same order on each render, and the list may be empty for one category and
  // filled for the next.
  if (levels.length === 0) return null;

  const { green, amber } = tokens.color;
  // The strip and the bar share this accent, so 'hard' turns both amber. The corner mark depends
  // on the tier separately and is drawn for 'easy' alone.
  const accent = tier === 'hard' ? amber : green;
  // The StarRow here tells the tier and not the player's result: it lights the tier's position in
  // TIERS plus one, so the first tier shows one star. The earned stars are the tally on the right.
  return (
    <Entry strip={accent} style={s.tier} onPress={onPress}>
      {tier === 'easy' && <Corners color={alpha(green, 0.5)} corners={['tl']} inset={9} len={13} />}
      <View style={entry.row}>
        <View style={entry.middle}>
          <Text style={[entry.name, s.large]}>{tierName(lang, tier)}</Text>
          <View style={entry.row}>
            <StarRow earned={TIERS.indexOf(tier) + 1} size={14} />
            <Text style={entry.detail}>{`${levels.length} ${t(lang, 'sim.chal_levels')}`}</Text>
          </View>
        </View>
        <View style={s.tally}>
          <Text style={[entry.stars, s.large]}>
            {earned}
            <Text style={s.possible}>{`/${possible}`}</Text>
          </Text>
          <Text style={s.starsLabel}>{t(lang, 'sim.chal_stars')}</Text>
        </View>
      </View>
      <Bar pct={share} color={accent} height={5} />
    </Entry>
  );
}

/**
 * The tier's left padding is 4 more than its right. Entry's strip is laid over that edge, 3 wide,
 * and takes no room in the layout by itself.
 */
const s = themed(() => ({
  category: { gap: 12, padding: 16 },
  apart: { justifyContent: 'space-between' },
  tier: { gap: 14, padding: 20, paddingLeft: 24 },
  large: { fontSize: 22 },
  tally: { alignItems: 'flex-end', gap: 2 },
  possible: { ...textStyle.data, fontWeight: '400', color: tokens.color.dim },
  starsLabel: { ...textStyle.micro, letterSpacing: 1.5, color: tokens.color.dim },
}));
