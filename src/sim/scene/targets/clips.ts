import type { SoldierClip, ZombieClip } from '#/sim/challenges/combatStores';
import { HUMANOID_TURN_CLIP, HUMANOID_WALK_CLIP, TAUNT_CLIP } from '#/sim/engine/tuning';
import type { TargetModelDef } from './targetModels';

export interface Clip {
  name: string;
  loop: boolean;
}

/** All that could make a figure move now, the strongest first. */
export interface Cues {
  deathClip?: string;
  behavior?: ZombieClip | SoldierClip;
  /** While `blank`, nothing plays, so that the same reaction can start over. */
  reaction?: { clip: string; blank: boolean };
  taunting?: boolean;
  walking?: boolean;
  standUp?: { clip: string; primed: boolean };
}

const once = (name: string): Clip => ({ name, loop: false });
const looped = (name: string): Clip => ({ name, loop: true });

function wantedClip(cues: Cues, idle: Clip | undefined): Clip | undefined {
  const { deathClip, behavior, reaction, taunting, walking, standUp } = cues;
  if (deathClip) return once(deathClip);
  if (behavior) return { name: behavior.clip, loop: behavior.loop };
  if (reaction) return reaction.blank ? undefined : once(reaction.clip);
  if (taunting) return looped(TAUNT_CLIP);
  if (walking) return looped(HUMANOID_WALK_CLIP);
  if (standUp) return standUp.primed ? once(standUp.clip) : undefined;
  return idle;
}

/** A figure that lacks the clip idles: it must never freeze or fall back into its bare rig's pose. */
export function chooseClip({ clips, idleClip }: TargetModelDef, cues: Cues): Clip | undefined {
  const idle = idleClip ? looped(idleClip) : undefined;
  const wanted = wantedClip(cues, idle);
  return wanted && clips && !clips.includes(wanted.name) ? idle : wanted;
}

/**
 * Degrees added to the model's own yaw. A guard is "turning" while it still has its old yaw; a scripted figure has
 * the new one from the start of its turn, and the clip's own half turn must then end there.
 */
export function behaviorYaw(model: TargetModelDef, behavior: Cues['behavior'], clip: Clip | undefined): number {
  if (!behavior || !('yaw' in behavior)) return 0;
  const scriptedTurn = model.turnsAbout && clip?.name === HUMANOID_TURN_CLIP && behavior.phase !== 'turning';
  return scriptedTurn ? behavior.yaw - 180 : behavior.yaw;
}
