/*
 * Decides which props are drawn and with what model. Most kinds have a fixed entry in a table,
 * while the kind `registry` is looked up by key; `propModel` then adds the prop's own turn and
 * size. The table entries are shared by all props of a kind, so they are copied and never changed.
 */
import type { ArSource, Playback } from '#/platform/ar/contract';
import type { ChallengeProp, PropKind } from '#/sim/engine/field/props';
import * as tuning from '#/sim/engine/tuning';
import { simAssets } from '#/sim/registry/simAssets';
import { keyedModel } from '#/sim/scene/keyedModel';

export interface PropModelDef {
  src: ArSource;
  scale: number;
  /**
   * Degrees; the prop's own yaw is added to it.
   */
  yaw: number;
  /** Metres by which the model is raised above the ground. */
  anchorY: number;
  /**
   * Comes with keyed models: `vehicle` gives a looping clip, `vegetation` makes the model sway.
   */
  category?: string;
  anim?: Playback;
}

const model = (src: ArSource, scale: number, yaw: number, anchorY: number) => ({ src, scale, yaw, anchorY });

/**
 * The type demands an entry for each kind but `registry`, so a new kind does not compile until it
 * has a model here.
 */
const PROP_MODELS: Readonly<Record<Exclude<PropKind, 'registry'>, PropModelDef>> = {
  wall: model(simAssets.wallProp, tuning.WALL_SCALE, 0, tuning.WALL_ANCHOR_Y),
  tank: {
    ...model(simAssets.tankProp02, tuning.TANK_SCALE, tuning.TANK_YAW_SIDE, tuning.TANK_ANCHOR_Y),
    anim: { name: 'Animation' },
  },
  truck: model(simAssets.truckProp, tuning.TRUCK_SCALE, tuning.TRUCK_YAW, tuning.TRUCK_ANCHOR_Y),
  tower: model(simAssets.towerProp, tuning.TOWER_SCALE, tuning.TOWER_YAW, tuning.TOWER_ANCHOR_Y),
  bridge: model(simAssets.bridgeProp, tuning.BRIDGE_SCALE, tuning.BRIDGE_YAW, tuning.BRIDGE_ANCHOR_Y),
  pine: model(simAssets.pineProp, tuning.PINE_SCALE, tuning.PINE_YAW, tuning.PINE_ANCHOR_Y),
  bunker: model(simAssets.bunkerProp, tuning.BUNKER_SCALE, tuning.BUNKER_YAW, tuning.BUNKER_ANCHOR_Y),
  containers: model(
    simAssets.containersProp,
    tuning.CONTAINERS_SCALE,
    tuning.CONTAINERS_YAW,
    tuning.CONTAINERS_ANCHOR_Y,
  ),
  cqb: model(simAssets.cqbProp, tuning.CQB_SCALE, tuning.CQB_YAW, tuning.CQB_ANCHOR_Y),
};

const SWAY_KINDS: readonly PropKind[] = ['pine'];

function baseModel({ kind, registryKey, dist }: ChallengeProp): PropModelDef | undefined {
  if (kind !== 'registry') return PROP_MODELS[kind];
  const keyed = keyedModel(registryKey, dist);
  // A vehicle loops the first clip in its list. Without a list, or in another category, the model
  // gets no `anim`.
  const clip = keyed?.category === 'vehicle' ? keyed.clips?.[0] : undefined;
  return keyed && clip ? { ...keyed, anim: { name: clip, loop: true } } : keyed;
}

/** The model as this prop turns and sizes it; nothing for a kind or key that nobody knows. */
export function propModel(prop: ChallengeProp): (PropModelDef & { sways: boolean }) | undefined {
  const base = baseModel(prop);
  if (!base) return undefined;
  // A tank that faces front swaps its base yaw before the prop's yaw is added. A pine with a
  // height ignores `scale`: a height of 12 against a reference of 8 would give 1.5 times the base
  // scale. A height of 0 or none falls back to `scale`.
  const { kind, facing, height, yaw = 0, scale = 1 } = prop;
  return {
    ...base,
    yaw: (kind === 'tank' && facing === 'front' ? tuning.TANK_YAW_FRONT : base.yaw) + yaw,
    scale: base.scale * (kind === 'pine' && height ? height / tuning.PINE_REF_HEIGHT_M : scale),
    sways: SWAY_KINDS.includes(kind) || base.category === 'vegetation',
  };
}

/** A limit of 0 is none. */
export function visibleProps(props: readonly ChallengeProp[]): readonly ChallengeProp[] {
  // `||` and not `??`, because 0 has to become Infinity for the comparisons below.
  const reach = tuning.PROP_CULL_MAX_DIST_M || Infinity;
  const budget = tuning.PROP_BUDGET_MAX || Infinity;
  // `filter` makes a new array, so the sort below can work in place without disturbing the
  // caller's list.
  const near = props.filter(({ dist }) => dist <= reach);
  // Over budget the nearest stay, in order of distance: 30, 10 and 20 with a budget of 2 leave 10
  // and 20. Within it the given order is kept.
  return near.length > budget ? near.sort((a, b) => a.dist - b.dist).slice(0, budget) : near;
}
