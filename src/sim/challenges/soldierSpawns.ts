/** Where the soldiers of a soldier level enter, at its start and in place of the fallen. */
import type { TargetSnap } from '#/sim/engine/records';
import { nextTargetId } from '#/sim/engine/targets/targetState';
import { type SpawnRole, soldierSpawnStore } from './combatStores';
import { setEntry, spawnTarget } from './field';
import { rollOneTarget } from './levels/layout';
import type { ChallengeDef, ListedSoldier } from './levels/records';
import { effDistMax, patrolCountOf } from './levels/rules';
import { type Direction, patrolHalfOf, walkCircuit, walkPatrol } from './soldiers';

const PATROL_ROW_GAP_M = 1.5;
/** A soldier listed this high up stands on something, and stays where it is listed. */
const RAISED_FROM_M = 1.5;
/** The strip in which the others stand, clear of the props. */
const GROUND = { beforePropsM: 4, depthM: 16, nearestM: 6 };

function enlist({ skin }: ChallengeDef, role: SpawnRole, { dist, lateral, base }: TargetSnap): number {
  const id = nextTargetId();
  setEntry(soldierSpawnStore, id, role);
  spawnTarget({ id, kind: 'soldier', dist, lateral, base, ...(skin && { skin }) }, 1);
  return id;
}

/** It starts at the edge that it walks away from. */
function sendOnPatrol(def: ChallengeDef, row: number, dir: Direction): void {
  const place = {
    dist: def.distMin + row * PATROL_ROW_GAP_M,
    lateral: -dir * patrolHalfOf(def),
    base: def.patrolBase ?? 0,
  };
  walkPatrol(enlist(def, { role: 'patrol' }, place), dir);
}

function placeOnGround(def: ChallengeDef): TargetSnap {
  const propDists = (def.props ?? []).map(({ dist }) => dist);
  const far = propDists.length > 0 ? Math.min(...propDists) - GROUND.beforePropsM : effDistMax(def);
  return { ...rollOneTarget(def, Math.random, far, Math.max(GROUND.nearestM, far - GROUND.depthM)), base: 0 };
}

export function respawnSoldier(def: ChallengeDef, role: SpawnRole): void {
  switch (role.role) {
    case 'patrol':
      sendOnPatrol(def, 0, Math.random() < 0.5 ? -1 : 1);
      break;
    case 'circuit':
      walkCircuit(enlist(def, role, { ...role, dist: role.maxD }), 'advancing', role);
      break;
    case 'height':
      enlist(def, role, role);
      break;
    case 'ground':
      enlist(def, role, placeOnGround(def));
      break;
  }
}

function roleOf({ dist, lateral, base, approach }: ListedSoldier): SpawnRole {
  if (approach) return { role: 'circuit', maxD: dist, lateral, base };
  return base >= RAISED_FROM_M ? { role: 'height', dist, lateral, base } : { role: 'ground' };
}

/** One behind the other, from the two edges by turns. */
function armSoldierPatrol(def: ChallengeDef): void {
  for (let row = 0; row < patrolCountOf(def); row++) sendOnPatrol(def, row, row % 2 === 1 ? 1 : -1);
}

export function placeSoldiers(def: ChallengeDef): void {
  armSoldierPatrol(def);
  for (const soldier of def.soldiers ?? []) respawnSoldier(def, roleOf(soldier));
}
