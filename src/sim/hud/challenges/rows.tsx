/*
 * Draws one row in a list of levels, either for a level with an order of its own or for a pack's
 * scenario. The two exported rows decide whether the level is locked and which facts stand in the
 * middle, then hand both to a shared frame. That frame adds the number, the icon and, at the end,
 * either the stars or a lock. A press gives the level's definition back to the caller through
 * onPlay.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { two } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { challengeUnlocked } from '#/sim/challenges/bestResults';
import type { ChallengeDef } from '#/sim/challenges/levels/records';
import { categoryOf, challengeMarcadora } from '#/sim/challenges/levels/rules';
import { isMoving } from '#/sim/engine/targets/motion';
import { categoryTexts } from '#/tools/rules/powerCheck';
import { RauSwatch, rauInk } from '#/ui/display/RauSwatch';
import { IconLock, IconMovingTarget } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Chip, Entry, entry } from './entry';
import { CatIcon, StarRow } from './pieces';
import { distanceText, waveText, windText } from './texts';

interface Props {
  def: ChallengeDef;
  /** Its place in the list, from 0. */
  index: number;
  /**
   * Best stars so far. Above 0 they turn the strip green, whether or not the level is the current
   * one.
   */
  stars: number;
  /** The one to play next. */
  current?: boolean;
  onPlay: (def: ChallengeDef) => void;
}

function Row({
  def,
  index,
  stars,
  current,
  onPlay,
  locked,
  children,
}: Props & { locked?: boolean; children: ReactNode }) {
  const { green, amber, dim } = tokens.color;
  // Stars go before this: a current level that already has one keeps the green strip and is marked
  // only by the amber background and border.
  const unstarredStrip = current ? amber : undefined;
  return (
    <Entry
      strip={stars > 0 ? green : unstarredStrip}
      locked={locked}
      style={[entry.row, s.row, current && s.current]}
      onPress={() => onPlay(def)}
    >
      <Text style={s.number}>{two(index + 1)}</Text>
      <View style={s.icon}>
        {def.type === 'wave' || isMoving(def.motion) ? (
          <IconMovingTarget color={amber} size={20} />
        ) : (
          <CatIcon cat={categoryOf(def)} color={green} size={18} />
        )}
      </View>
      <View style={s.facts}>{children}</View>
      {locked ? <IconLock color={dim} size={16} /> : <StarRow earned={stars} />}
    </Entry>
  );
}

/**
 * Names the role of the power category that the level's replica falls in, in that category's
 * colour. Without a category there is no chip at all.
 */
function LoadoutRoleChip({ def }: { def: ChallengeDef }) {
  const lang = useLang();
  const { category } = challengeMarcadora(def);
  if (!category) return null;
  return (
    <View style={entry.chip}>
      <RauSwatch color={category.color} size={9} />
      <Text style={[entry.chipText, { color: rauInk(category.color) }]}>{categoryTexts(lang, category).role}</Text>
    </View>
  );
}

/**
 * The lock is worked out from the level's order during render, so a newly unlocked level shows
 * only when the row renders again. The wave and wind texts are empty for a level without such a
 * limit.
 */
export function LevelRow(props: Props) {
  const { def } = props;
  return (
    <Row {...props} locked={!challengeUnlocked(def.order)}>
      <Text style={s.lead}>{distanceText(def)}</Text>
      <LoadoutRoleChip def={def} />
      <Chip amber text={waveText(def)} />
      <Chip text={windText(def)} />
    </Row>
  );
}

/** A level that lacks what it needs is locked. A distance that it lacks is 0. */
export function ScenarioRow(props: Props) {
  const lang = useLang();
  // The place in the list names the scenario, so index 0 reads 01. A locked one shows its distance
  // only if both ends are above 0: with distMin 0 and distMax 20 the chip is left out.
  const { def, index } = props;
  return (
    <Row {...props} locked={def.unplayable}>
      <Text style={s.lead}>{`${t(lang, 'sim.scen_scenario')} ${two(index + 1)}`}</Text>
      {(!def.unplayable || (def.distMin > 0 && def.distMax > 0)) && <Chip text={distanceText(def)} />}
      <Chip text={windText(def)} />
    </Row>
  );
}

/**
 * The row has a least height, not a fixed one, because the facts may wrap onto a second line.
 * Tabular digits keep the numbers equally wide from row to row.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    row: { minHeight: 56, gap: 8, paddingVertical: 8, paddingLeft: 13, paddingRight: 10, borderRadius: radius.sm },
    current: { backgroundColor: alpha(color.amber, 0.1), borderColor: alpha(color.amber, 0.6) },
    number: { ...textStyle.value, fontWeight: '700', fontVariant: ['tabular-nums'], color: color.dim },
    icon: { width: 20, alignItems: 'center' },
    facts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 4 },
    lead: { ...textStyle.value, fontWeight: '700', color: color.fg },
  };
});
