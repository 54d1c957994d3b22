/*
 * Draws the targets of a challenge, mounted in steps, and hands each view the entries of the
 * shared stores that belong to its id.
 */
import { useDying, useSoldierClip, useTargetHp, useZombieClip, useZombieRise } from '#/sim/challenges/combatStores';
import { useDebugHitVol } from '#/sim/engine/state';
import { usePopped, useTargets } from '#/sim/engine/targets/targetState';
import { PROP_MOUNT_STEP_MS } from '#/sim/engine/tuning';
import { useStaggeredMount } from '#/sim/scene/timing';
import { TargetView } from './TargetView';

export function SimTargets() {
  const targets = useTargets();
  const popped = usePopped();
  const debugVol = useDebugHitVol();
  const dying = useDying();
  const riseDelays = useZombieRise();
  const zombieClips = useZombieClip();
  const soldierClips = useSoldierClip();
  const hitPoints = useTargetHp();
  const mounted = useStaggeredMount(targets.length, PROP_MOUNT_STEP_MS);

  // Popped targets are dropped after the slice, so they still count as mounted: with 3 of 5
  // mounted and one of those popped, 2 are drawn, and the pop brings no later target in early.
  return targets
    .slice(0, mounted)
    .filter(({ id }) => !popped.includes(id))
    .map((target) => (
      <TargetView
        key={target.id}
        target={target}
        debugVol={debugVol}
        riseDelayMs={riseDelays[target.id] ?? 0}
        dying={dying.find(({ id }) => id === target.id)}
        behaviorClip={zombieClips[target.id] ?? soldierClips[target.id]}
        hp={hitPoints[target.id]}
      />
    ));
}
