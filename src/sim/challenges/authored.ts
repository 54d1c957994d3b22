/** Levels whose targets were placed by hand. Only a few figures stand at once; the others wait their turn. */
import type { SimTarget } from '#/sim/engine/records';
import { nextTargetId } from '#/sim/engine/targets/targetState';
import { AUTHORED_SQUAD_MAX } from '#/sim/engine/tuning';
import { seedChoreo, targetChoreo } from './choreo';
import { soldierSpawnStore } from './combatStores';
import { setEntry, spawnTarget } from './field';
import { clipKindOf } from './figureClips';
import type { ChallengeDef, LevelProp, PlacedTarget } from './levels/records';
import { isAttemptActive, run } from './run';
import { imposeLoadout, imposeWind, openAttempt } from './setup';

const PROP_SPEED = { walk: 2.2, run: 4.5 };
const PROP_PHASE_STEP = 0.7;

const isPlate = (kind: string) => kind === 'range' || kind === 'balloon';

function withShuttle(prop: LevelProp, index: number): LevelProp {
  const { behavior, spanM = 0, gait } = prop;
  if (spanM <= 0 || (behavior !== 'sentinel' && behavior !== 'circuit')) return prop;
  const headingDeg = behavior === 'sentinel' ? 90 : 0;
  const speed = gait === 'run' ? PROP_SPEED.run : PROP_SPEED.walk;
  return {
    ...prop,
    motion: [{ kind: 'shuttle', headingDeg, span: spanM, speed }],
    t0: Date.now() / 1000,
    phase: index * PROP_PHASE_STEP,
  };
}

function enter(placed: PlacedTarget): void {
  const { kind, dist, lateral, base = 0, registryKey } = placed;
  const target: SimTarget = {
    id: nextTargetId(),
    kind: isPlate(kind) ? kind : 'soldier',
    dist,
    lateral,
    base,
    ...(kind === 'zombie' && { skin: 'zombie' }),
    ...(kind === 'registry' && registryKey && { registrySkin: registryKey }),
  };
  setEntry(soldierSpawnStore, target.id, { role: 'height', dist, lateral, base });
  spawnTarget(target, 1);
  const program = isPlate(kind) ? null : targetChoreo(placed);
  if (program) seedChoreo(target.id, program, clipKindOf(target));
}

/** Of an even count, the farther of the two in the middle. */
const middleDist = (placed: readonly PlacedTarget[]): number =>
  placed.map(({ dist }) => dist).sort((a, b) => a - b)[Math.floor(placed.length / 2)];

export function startAuthoredDef(def: ChallengeDef): void {
  const { placed = [], props = [] } = def;
  imposeLoadout(def, middleDist(placed));
  imposeWind(def.windMaxKmh);
  openAttempt(def, props.map(withShuttle), placed.length);

  const figures = placed.filter(({ kind }) => !isPlate(kind));
  const squad = AUTHORED_SQUAD_MAX || figures.length;
  run.authoredQueue = figures.slice(squad);
  for (const target of [...placed.filter(({ kind }) => isPlate(kind)), ...figures.slice(0, squad)]) enter(target);
}

export function spawnAuthoredNext(): void {
  const next = isAttemptActive() && run.authoredQueue.shift();
  if (next) enter(next);
}
