/** What a shot strikes, and what follows from that on the field. */
import { toRad } from '#/core/math';
import { audio } from '#/sim/audio/bus';
import { windFieldVec } from '#/sim/engine/field/fieldWind';
import { challengeWallBoxes } from '#/sim/engine/field/props';
import { getWind } from '#/sim/engine/field/wind';
import type { HitResult, ShotPath, ShotRecord, SimTarget, WallHit } from '#/sim/engine/records';
import { referee } from '#/sim/engine/referee';
import { firstWallHit, nearestApproach } from '#/sim/engine/targets/hitTests';
import { testShotHitMoving } from '#/sim/engine/targets/movingHits';
import {
  addMarks,
  approachStore,
  isPopped,
  markOf,
  motionSnapStore,
  targetsStore,
} from '#/sim/engine/targets/targetState';
import { later } from '#/sim/engine/timers';
import { SFX_ATTEN } from '#/sim/engine/tuning';
import { distanceVolume } from './distanceVolume';
import { timeAtBoreX } from './flight';
import type { Launch } from './launch';
import { clipPathAtTime } from './paths';
import { spawnRicochetForHit, spawnRicochetForWall } from './ricochets';

export interface Impact {
  hit: HitResult | null;
  /** As far as the BB got. */
  flown: ShotPath;
  ricochet?: ShotPath | null;
}

const delayOf = (flightS: number) => Math.max(0, Math.round(flightS * 1000));

const playOnArrival = (name: string, flightS: number, distM: number) =>
  audio.play(name, { delayMs: delayOf(flightS), volume: distanceVolume(distM, SFX_ATTEN) });

const spinOf = ({ fps, hop, cant }: ShotRecord) => ({ fps, hopFrac: hop / 100, cantDeg: cant });

function flightTimeTo(hit: HitResult, { record, samples }: Launch): number {
  return hit.tof ?? timeAtBoreX(samples, (hit.dist - Math.abs(record.origin[2])) / (Math.cos(toRad(record.az)) || 1));
}

function soundOf({ kind, zoneId }: HitResult): string {
  if (kind === 'zombie') return 'sim.impact.zombie';
  if (kind === 'range') return 'sim.impact.plate';
  if (zoneId === 'head') return 'sim.impact.head';
  return zoneId === 'groin' ? 'sim.impact.groin' : 'sim.impact.soldier';
}

function strikeWall({ record, path }: Launch, wall: WallHit): Impact {
  playOnArrival(wall.sound ?? 'sim.impact.wall', wall.tof, Math.hypot(wall.pos[0], wall.dist));
  const flown = clipPathAtTime(path, wall.tof);
  const wind = windFieldVec(getWind());
  const ricochet = spawnRicochetForWall(flown, wall.sound, record.n, record.bb, wind, spinOf(record));
  return { hit: null, flown, ricochet };
}

function strikeSolid(launch: Launch, hit: HitResult, target: SimTarget): Impact {
  const { record, path } = launch;
  const flightS = flightTimeTo(hit, launch);
  const takesMarks = hit.kind === 'range' || (hit.kind === 'soldier' && !referee().isAttemptActive());
  if (takesMarks) addMarks([markOf(hit, record.n)]);
  playOnArrival(soundOf(hit), flightS, hit.dist);
  referee().onSolidHit(hit, delayOf(flightS));
  const flown = clipPathAtTime(path, flightS);
  const wind = windFieldVec(getWind());
  return { hit, flown, ricochet: spawnRicochetForHit(flown, hit, target, record.n, record.bb, wind, spinOf(record)) };
}

/** The BB flies on. */
function pierceBalloon(launch: Launch, hit: HitResult, balloon: SimTarget): Impact {
  later(delayOf(flightTimeTo(hit, launch)), () =>
    referee().popBalloon(balloon, hit.pos ?? [balloon.lateral, balloon.base, -balloon.dist]),
  );
  return { hit, flown: launch.path };
}

function noteApproach({ pts }: ShotPath, targets: readonly SimTarget[]): void {
  const snaps = motionSnapStore.get();
  const whereTheyAre = targets.map((target) => (target.motion ? { ...target, ...snaps[target.id] } : target));
  approachStore.set(nearestApproach(pts, whereTheyAre));
}

export function landShot(launch: Launch): Impact {
  const { pts, times } = launch.path;
  const standing = targetsStore.get().filter(({ id }) => !isPopped(id) && !referee().isOutOfReach(id));
  const alive = standing.filter(({ id }) => !referee().isDeadPending(id));
  const hit = testShotHitMoving(pts, times, alive, Date.now() / 1000);
  const wall = firstWallHit(pts, times, challengeWallBoxes(), hit?.dist ?? Number.POSITIVE_INFINITY);
  noteApproach(launch.path, standing);

  if (wall) return strikeWall(launch, wall);
  const target = alive.find(({ id }) => id === hit?.targetId);
  if (!hit || !target) return { hit: null, flown: launch.path };
  return hit.kind === 'balloon' ? pierceBalloon(launch, hit, target) : strikeSolid(launch, hit, target);
}
