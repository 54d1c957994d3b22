import type { ArSource } from '#/platform/ar/contract';
import type { SimTarget } from '#/sim/engine/records';
import {
  DEFAULT_HUMANOID_KEY,
  SAFE_STATIC_CHARACTERS,
  ZOMBIE_ATTACK_CLIPS,
  ZOMBIE_DEATH_CLIPS,
  ZOMBIE_IDLE_CLIP,
  ZOMBIE_REACTION_CLIP,
  ZOMBIE_RUN_CLIP,
  ZOMBIE_WALK_CLIPS,
} from '#/sim/engine/tuning';
import { simAssets } from '#/sim/registry/simAssets';
import { keyedModel } from '#/sim/scene/keyedModel';

export interface TargetModelDef {
  src: ArSource;
  scale: number;
  yaw: number;
  /** Metres by which the model hangs below the target's point. */
  anchorY: number;
  /** How far in front of it a mark sits whose hit has no depth of its own. */
  markZ: number;
  /** All that it can play, where that is known. */
  clips?: readonly string[];
  idleClip?: string;
  hitClip?: string;
  /** By hit zone. */
  hitClips?: Readonly<Record<string, string>>;
  /** Ways of standing up. */
  spawnClips?: readonly string[];
  /** Its turn clip swings the body round by 180° on its own. */
  turnsAbout?: boolean;
}

export const SPAWN_CLIP_MS: Readonly<Record<string, number>> = {
  'zombie stand up': 3083,
  'zombie stand up (2)': 5792,
  'zombie stand up (3)': 6000,
};

const STAND_UP_CLIPS = Object.keys(SPAWN_CLIP_MS);

const TARGET_MODELS = {
  range: { src: simAssets.rangeTarget, scale: 0.3, yaw: 0, anchorY: 0, markZ: 0.04, clips: [] },
  balloon: { src: simAssets.balloonTarget, scale: 0.019, yaw: 90, anchorY: 0.84, markZ: 0.33, clips: [] },
  zombie: {
    src: simAssets.zombieTarget,
    scale: 91,
    yaw: 0,
    anchorY: 0,
    markZ: 0.14,
    idleClip: ZOMBIE_IDLE_CLIP,
    spawnClips: STAND_UP_CLIPS,
    clips: [
      ZOMBIE_IDLE_CLIP,
      ZOMBIE_RUN_CLIP,
      ZOMBIE_REACTION_CLIP,
      ...STAND_UP_CLIPS,
      ...ZOMBIE_WALK_CLIPS,
      ...ZOMBIE_ATTACK_CLIPS,
      ...ZOMBIE_DEATH_CLIPS.map(({ name }) => name),
    ],
  },
} satisfies Record<string, TargetModelDef>;

const SKIN_MODELS = new Map<string | undefined, TargetModelDef>([['zombie', TARGET_MODELS.zombie]]);

const STATIC_TARGET_MODEL: TargetModelDef = { ...TARGET_MODELS.range, markZ: 0.14 };

export function registryHitClips(clips: readonly string[]): Pick<TargetModelDef, 'hitClip' | 'hitClips'> {
  const hitClip = ['hit_chest', 'hit'].find((name) => clips.includes(name));
  if (!hitClip) return {};
  const forZone = (zone: string) => [zone, clips.includes(`hit_${zone}`) ? `hit_${zone}` : hitClip];
  return { hitClip, hitClips: Object.fromEntries(['head', 'chest', 'groin', 'leg_l', 'leg_r'].map(forZone)) };
}

export function registryTargetModel(key: string, dist?: number): TargetModelDef {
  const model = keyedModel(key, dist) ?? keyedModel(DEFAULT_HUMANOID_KEY, dist);
  if (!model) return STATIC_TARGET_MODEL;
  return { ...model, ...registryHitClips(model.clips ?? []), turnsAbout: model.builtIn };
}

/** A skin that nobody knows leaves the figure in its kind's own clothes. */
export function targetModel({
  kind,
  registrySkin,
  skin,
  dist,
}: Pick<SimTarget, 'kind' | 'registrySkin' | 'skin' | 'dist'>): TargetModelDef {
  if (SAFE_STATIC_CHARACTERS && (kind === 'soldier' || kind === 'zombie')) return STATIC_TARGET_MODEL;
  if (registrySkin) return registryTargetModel(registrySkin, dist);
  return (
    SKIN_MODELS.get(skin) ??
    (kind === 'soldier' ? registryTargetModel(DEFAULT_HUMANOID_KEY, dist) : TARGET_MODELS[kind])
  );
}
