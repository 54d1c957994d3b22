/** Which animation a human figure plays for what. */
import type { SimTarget } from '#/sim/engine/records';
import {
  DEFAULT_HUMANOID_KEY,
  HUMANOID_IDLE_CLIP,
  HUMANOID_TURN_CLIP,
  HUMANOID_WALK_CLIP,
  SOLDIER_HIT_CLIP_FALLBACK_MS,
  SOLDIER_HIT_CLIP_MS,
  ZOMBIE_IDLE_CLIP,
  ZOMBIE_RUN_CLIP,
  ZOMBIE_WALK_CLIPS,
} from '#/sim/engine/tuning';
import { packModelClips, packModelResolve } from '#/sim/packs/packModels';
import { registryByKey } from '#/sim/registry/registry';

export type ClipKind = 'registry' | 'zombie';

interface ClipSet {
  walk: string;
  run: string;
  idle: string;
  turn: string;
  gestures: readonly string[];
}

export const CLIP_SETS: Readonly<Record<ClipKind, ClipSet>> = {
  registry: {
    walk: HUMANOID_WALK_CLIP,
    run: 'run',
    idle: HUMANOID_IDLE_CLIP,
    turn: HUMANOID_TURN_CLIP,
    gestures: ['salute', 'fire', 'reload', 'hands'],
  },
  zombie: {
    walk: ZOMBIE_WALK_CLIPS[0],
    run: ZOMBIE_RUN_CLIP,
    idle: ZOMBIE_IDLE_CLIP,
    turn: ZOMBIE_IDLE_CLIP,
    gestures: [],
  },
};

type Dress = Pick<SimTarget, 'skin' | 'registrySkin'>;

export const clipKindOf = ({ skin, registrySkin }: Dress): ClipKind =>
  !registrySkin && skin === 'zombie' ? 'zombie' : 'registry';

function registryClips({ registrySkin }: Dress): readonly string[] {
  const key = registrySkin || DEFAULT_HUMANOID_KEY;
  const packed = packModelResolve(key);
  return (packed && packModelClips(packed)) ?? registryByKey(key)?.clips ?? [];
}

export function hitClipOf(figure: Dress, zoneId: string): string {
  if (clipKindOf(figure) === 'zombie') return CLIP_SETS.zombie.idle;
  return [`hit_${zoneId}`, 'hit_chest'].find((clip) => registryClips(figure).includes(clip)) ?? 'hit';
}

/** The default soldier falls as it was hit. */
export const deathClipOf = (figure: Dress, zoneId: string): string =>
  figure.registrySkin && registryClips(figure).includes('death') ? 'death' : hitClipOf(figure, zoneId);

export const hitClipMs = (zoneId: string): number => SOLDIER_HIT_CLIP_MS[zoneId] ?? SOLDIER_HIT_CLIP_FALLBACK_MS;
