/** A pack's levels enter the game here. The limits lie far beyond any sensible level, and well short of a hang. */
import * as v from 'valibot';
import type { PropKind } from '#/sim/engine/field/props';
import type { InstalledPack, PackLevel } from '#/sim/packs/manifest';
import { TIERS } from './levels';
import type { ChallengeDef, LevelProp } from './records';
import { isAuthored, LOADOUTS, patrolCountOf } from './rules';

const MAX_METRES = 1000;
const MAX_GOALS = 500;
const MAX_WIND_KMH = 150;
const MAX_MOTION_STEPS = 16;
const MAX_CHOREO_STEPS = 200;
const MAX_PLACED = 100;
const MAX_PROPS = 200;
const MAX_SOLDIERS = 16;

const PROP_KINDS: readonly string[] = [
  'wall',
  'tank',
  'truck',
  'tower',
  'bridge',
  'pine',
  'bunker',
  'containers',
  'cqb',
  'registry',
] satisfies PropKind[];

const between = (min: number, max: number) => v.pipe(v.number(), v.minValue(min), v.maxValue(max));
const whole = (min: number, max: number) => v.pipe(between(min, max), v.integer());
const finite = v.pipe(v.number(), v.finite());
const metres = between(-MAX_METRES, MAX_METRES);
const distance = between(0, MAX_METRES);
const metresPerSecond = between(-100, 100);
const degrees = between(-3600, 3600);
const seconds = v.pipe(finite, v.minValue(0.01));
const goals = whole(1, MAX_GOALS);
const wind = between(0, MAX_WIND_KMH);

/** Null counts as absent. */
const maybe = <Schema extends v.GenericSchema>(schema: Schema) =>
  v.optional(
    v.pipe(
      v.nullable(schema),
      v.transform((value) => value ?? undefined),
    ),
  );

const orElse = <Value>(schema: v.GenericSchema<unknown, Value>, value: Value) => v.fallback(schema, value);

/** The length is checked first, so that no item of an endless list is looked at. */
const listOf = <Item extends v.GenericSchema>(item: Item, maxLength: number) =>
  v.pipe(
    v.custom<v.InferInput<Item>[]>((list) => Array.isArray(list) && list.length <= maxLength),
    v.array(item),
  );

const motion = listOf(
  v.variant('kind', [
    v.object({ kind: v.literal('static') }),
    v.object({ kind: v.literal('swayX'), amp: metres, period: seconds }),
    v.object({ kind: v.literal('bobY'), amp: metres, period: seconds }),
    v.object({ kind: v.literal('recede'), rate: metresPerSecond, cap: metres }),
    // A patrol level names this step only to be one: its soldiers have their own pace.
    v.object({ kind: v.literal('slideX'), rate: v.optional(metresPerSecond, 0) }),
    v.object({ kind: v.literal('lineMove'), rate: metresPerSecond, dist: metres, headingDeg: degrees }),
    v.object({ kind: v.literal('shuttle'), speed: metresPerSecond, span: metres, headingDeg: degrees }),
    v.object({ kind: v.literal('approach'), rate: metresPerSecond, minDist: metres }),
  ]),
  MAX_MOTION_STEPS,
);

const choreoStep = v.union([
  v.object({ kind: v.literal('move'), heading: degrees, dist: distance, gait: maybe(v.string()) }),
  v.object({ kind: v.literal('turn'), heading: degrees }),
  v.pipe(
    v.object({
      kind: maybe(v.pipe(v.string(), v.notValues(['move', 'turn']))),
      ms: orElse(finite, 0),
      clip: maybe(v.string()),
    }),
    v.transform((step) => ({ ...step, kind: 'hold' as const })),
  ),
]);

const spanM = orElse(maybe(metres), undefined);

const placedTarget = v.object({
  kind: v.nullish(v.string(), 'soldier'),
  dist: distance,
  lateral: metres,
  base: maybe(metres),
  registryKey: maybe(v.string()),
  behavior: maybe(v.string()),
  choreo: maybe(v.object({ loop: maybe(v.boolean()), steps: v.nullish(listOf(choreoStep, MAX_CHOREO_STEPS), []) })),
  spanM,
});

const prop = v.object({
  kind: v.string(),
  dist: metres,
  lateral: metres,
  base: maybe(metres),
  yaw: maybe(degrees),
  scale: maybe(between(0, 1000)),
  height: maybe(distance),
  facing: maybe(v.string()),
  registryKey: maybe(v.string()),
  motion: maybe(motion),
  phase: maybe(finite),
  t0: maybe(finite),
  behavior: maybe(v.string()),
  gait: maybe(v.string()),
  spanM,
});

/** Scenery of a kind that this version lacks is left out. */
const props = v.pipe(
  listOf(prop, MAX_PROPS),
  v.transform((all) => all.filter(({ kind }) => PROP_KINDS.includes(kind)) as LevelProp[]),
);

const listedSoldier = v.object({
  dist: distance,
  lateral: metres,
  base: v.nullish(metres, 0),
  approach: maybe(v.boolean()),
});

const playable = v.object({
  order: finite,
  tier: v.picklist(TIERS),
  distMin: distance,
  distMax: distance,
  spreadDeg: between(0, 90),
  motion,
  windMaxKmh: wind,
  sizeScale: orElse(finite, 1),
  format: v.variant('mode', [
    v.object({ mode: v.literal('standard'), shots: goals }),
    v.object({ mode: v.literal('wave'), balloons: goals, shots: goals, timeSec: seconds }),
  ]),
  stars: v.strictTuple([finite, finite, finite]),
  props: maybe(props),
  placed: maybe(listOf(placedTarget, MAX_PLACED)),
  soldiers: maybe(listOf(listedSoldier, MAX_SOLDIERS)),
  patrolCount: maybe(whole(0, MAX_SOLDIERS)),
  patrolHalf: maybe(distance),
  patrolBase: maybe(metres),
  skin: maybe(v.string()),
  loadout: maybe(v.picklist(LOADOUTS.map(({ key }) => key))),
});

/** What a list shows of a level. */
const row = v.object({
  order: orElse(finite, 0),
  distMin: orElse(distance, 0),
  distMax: orElse(distance, 0),
  motion: orElse(motion, []),
  windMaxKmh: orElse(wind, 0),
});

const unplayable = (raw: PackLevel): ChallengeDef => ({
  ...v.parse(row, raw),
  id: raw.id,
  type: raw.type,
  tier: 'easy',
  spreadDeg: 0,
  sizeScale: 1,
  format: { mode: 'standard', shots: 0 },
  stars: [1, 1, 1],
  unplayable: true,
});

const hasTargets = (def: ChallengeDef) =>
  def.type !== 'soldier' || isAuthored(def) || patrolCountOf(def) > 0 || Boolean(def.soldiers?.length);

export function readPackLevel(raw: PackLevel): ChallengeDef {
  const result = v.safeParse(playable, raw, { abortEarly: true });
  if (!result.success) return unplayable(raw);
  const def = { ...result.output, id: raw.id, type: raw.type };
  return hasTargets(def) ? def : unplayable(raw);
}

/** No built-in level and no other pack's has the same: a pack's own id holds no "/". */
const idInPack = (packId: string, id: string) => `${packId}/${id}`;

/** What the level is called in its pack. */
export const idOutsidePack = (id: string) => id.slice(id.indexOf('/') + 1);

const checked = new WeakMap<InstalledPack, readonly ChallengeDef[]>();

/** Every level of the pack, in its order. */
export function levelsOfPack(pack: InstalledPack): readonly ChallengeDef[] {
  const levels =
    checked.get(pack) ?? pack.manifest.levels.map((raw) => ({ ...readPackLevel(raw), id: idInPack(pack.id, raw.id) }));
  checked.set(pack, levels);
  return levels;
}
