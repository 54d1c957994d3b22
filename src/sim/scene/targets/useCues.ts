import { useState } from 'react';
import type { SimTarget } from '#/sim/engine/records';
import { isMoving } from '#/sim/engine/targets/motion';
import { marksStore, useTaunt } from '#/sim/engine/targets/targetState';
import { TAUNT_MS, ZOMBIE_SPAWN_PRIME_MS } from '#/sim/engine/tuning';
import { useElapsed, useOnChange } from '#/sim/scene/timing';
import type { Cues } from './clips';
import { SPAWN_CLIP_MS, type TargetModelDef } from './targetModels';

const HIT_CLIP_MS: Readonly<Record<string, number>> = {
  hit_head: 2500,
  hit_chest: 4042,
  hit_groin: 2875,
  hit_leg_l: 3000,
  hit_leg_r: 3000,
  hit: 4042,
};
const OTHER_HIT_CLIP_MS = 5000;
const OTHER_SPAWN_CLIP_MS = 4000;
const HIT_BLANK_MS = 50;

/** What a challenge orders, joined by what the figure does of its own accord. */
export function useCues(target: SimTarget, model: TargetModelDef, orders: Pick<Cues, 'deathClip' | 'behavior'>): Cues {
  const free = !orders.deathClip && !orders.behavior;
  const soldier = target.kind === 'soldier';
  const reaction = useReaction(target.id, model, free);
  const taunting = useTaunting(soldier && free && !reaction, reaction !== undefined);
  const standUp = useStandUp(target.id, model);
  return { ...orders, reaction, taunting, walking: soldier && isMoving(target.motion), standUp };
}

/** It answers the newest mark and not their number, which stops growing once the figure holds all that are kept. */
function useReaction(id: number, { hitClip, hitClips }: TargetModelDef, free: boolean): Cues['reaction'] {
  const newest = marksStore.useSelector((marks) => marks.find(({ targetId }) => targetId === id));
  const [hit, setHit] = useState<{ clip: string } | null>(null);
  useOnChange(newest?.n, () => {
    if (newest && hitClip && free) setHit({ clip: hitClips?.[newest.zoneId] ?? hitClip });
  });
  const started = useElapsed(hit && HIT_BLANK_MS, hit);
  const over = useElapsed(hit && (HIT_CLIP_MS[hit.clip] ?? OTHER_HIT_CLIP_MS), hit);
  return hit && !over ? { clip: hit.clip, blank: !started } : undefined;
}

function useTaunting(atLeisure: boolean, hit: boolean): boolean {
  const taunts = useTaunt();
  const [joined, setJoined] = useState<number | null>(null);
  const over = useElapsed(joined === null ? null : TAUNT_MS, joined);
  if (joined !== null && (over || hit)) setJoined(null);
  useOnChange(taunts, () => {
    if (atLeisure && joined === null) setJoined(taunts);
  });
  return joined !== null;
}

function useStandUp(id: number, { spawnClips }: TargetModelDef): Cues['standUp'] {
  const clip = spawnClips?.[id % spawnClips.length];
  const primed = useElapsed(clip ? ZOMBIE_SPAWN_PRIME_MS : null);
  const standing = useElapsed(clip && primed ? (SPAWN_CLIP_MS[clip] ?? OTHER_SPAWN_CLIP_MS) : null);
  return clip && !standing ? { clip, primed } : undefined;
}
