/** Bounces a shot off what it struck, and shows the BB flying away from the moment it arrives there. */
import { mpsFromFps } from '#/ballistics/physics';
import { airDensity, PHYS, spinFromHop } from '#/ballistics/trajectory';
import { clamp, toRad } from '#/core/math';
import { createStore } from '#/core/store';
import type { HitResult, ShotPath, SimTarget } from '#/sim/engine/records';
import { volumeCentre } from '#/sim/engine/targets/bodyHits';
import { TARGET_SPECS } from '#/sim/engine/targets/kinds';
import {
  RICOCHET_APPARENT,
  RICOCHET_ENABLED,
  RICOCHET_FADE_S,
  RICOCHET_JITTER_DEG,
  RICOCHET_MAX,
  RICOCHET_MIN_SPEED,
  RICOCHET_R_MAX,
  RICOCHET_R_MIN,
} from '#/sim/engine/tuning';
import { len, normalize, scale, sub, type Vec3 } from '#/sim/engine/vectors';
import { ricochetArc } from './bounce';
import { BB_DIAMETER_MM, RANGE_AIR } from './flight';
import { dragKFor } from './kineticArc';
import { flightTime, pointAtTime } from './paths';
import {
  cylinderNormal,
  ellipsoidNormal,
  FACE_NORMAL_Z,
  materialForHit,
  materialForWall,
  type RicochetMaterial,
} from './surfaces';

const BB_RADIUS_M = BB_DIAMETER_MM / 2000;
const AIR_DENSITY = airDensity(RANGE_AIR);

/** What gave the BB its spin. */
export interface SpinContext {
  fps: number;
  hopFrac: number;
  cantDeg: number;
}

interface RicochetFragment extends ShotPath {
  id: number;
  /** When the shot arrives, in milliseconds since the epoch. */
  start: number;
  /** Drawn radius. */
  r: number;
}

type ShownFragments = Record<number, { pos: Vec3; r: number }>;

export const ricochetStore = createStore<ShownFragments>({});
export const useRicochet = ricochetStore.use;

let fragments: RicochetFragment[] = [];
let lastId = 0;
let frame: number | null = null;

/** While the shot is still on its way there is nothing to show, and nobody needs to redraw for that. */
function publish(shown: ShownFragments): void {
  if (Object.keys(shown).length > 0 || Object.keys(ricochetStore.get()).length > 0) ricochetStore.set(shown);
}

function showFragments(): void {
  const now = Date.now();
  const age = (fragment: RicochetFragment) => (now - fragment.start) / 1000;
  fragments = fragments.filter((fragment) => age(fragment) <= flightTime(fragment) + RICOCHET_FADE_S);
  frame = fragments.length > 0 ? requestAnimationFrame(showFragments) : null;

  const shown: ShownFragments = {};
  for (const fragment of fragments) {
    if (age(fragment) >= 0) shown[fragment.id] = { pos: pointAtTime(fragment, age(fragment)), r: fragment.r };
  }
  publish(shown);
}

function addFragment(arc: ShotPath, delayS: number): void {
  const [x, , z] = arc.pts[0];
  const r = clamp(RICOCHET_APPARENT * Math.hypot(x, z), RICOCHET_R_MIN, RICOCHET_R_MAX);
  lastId += 1;
  const fragment = { ...arc, id: lastId, start: Date.now() + Math.max(0, delayS) * 1000, r };
  fragments = [...fragments, fragment].slice(-RICOCHET_MAX);
  frame ??= requestAnimationFrame(showFragments);
}

export function stopRicochet(): void {
  if (frame !== null) cancelAnimationFrame(frame);
  frame = null;
  fragments = [];
  publish({});
}

/** Backspin turns about an axis that points to the right of the flight, and that leans with the replica. */
function spinAtImpact({ fps, hopFrac, cantDeg }: SpinContext, dir: Vec3, tof: number): Vec3 {
  const rate = spinFromHop(hopFrac, mpsFromFps(fps), BB_RADIUS_M) * Math.exp(-tof / PHYS.TAU);
  const [rightX, , rightZ] = normalize([-dir[2], 0, dir[0]]);
  const cant = toRad(cantDeg);
  return scale([rightX * Math.cos(cant), -Math.sin(cant), rightZ * Math.cos(cant)], rate);
}

function spawn(
  path: ShotPath,
  normal: Vec3,
  material: RicochetMaterial,
  { seed, bbG, wind, spin }: { seed: number; bbG: number; wind?: Vec3; spin?: SpinContext },
): ShotPath | null {
  const last = path.pts.length - 1;
  if (!RICOCHET_ENABLED || last < 1) return null;
  const impact = path.pts[last];
  const tof = path.times[last];
  const dir = sub(impact, path.pts[last - 1]);
  const speed = len(dir) / (tof - path.times[last - 1] || 0.001);
  const dragK = dragKFor(bbG, BB_DIAMETER_MM, AIR_DENSITY, PHYS.C_D);

  const arc = ricochetArc(impact, dir, speed, normal, material, {
    seed,
    jitterDeg: RICOCHET_JITTER_DEG,
    minSpeed: RICOCHET_MIN_SPEED,
    dragK,
    wind,
    spinIn: spin && spinAtImpact(spin, dir, tof),
    magnus: { kMag: dragK / PHYS.C_D, clSlope: PHYS.CL_SLOPE, clMax: PHYS.CL_MAX, rM: BB_RADIUS_M, tau: PHYS.TAU },
  });
  addFragment(arc, tof);
  return arc;
}

function normalAt({ zoneId, u, w, d = 0 }: HitResult, target: SimTarget): Vec3 {
  const volume = TARGET_SPECS[target.kind].volumes?.find(({ id }) => id === zoneId);
  if (!volume) return FACE_NORMAL_Z;
  const contact: Vec3 = [target.lateral + u, target.base + w, d - target.dist];
  const [cx, cy, cz] = volumeCentre(target, volume);
  return volume.shape === 'sphere'
    ? ellipsoidNormal(contact, cx, cy, cz, volume.rx, volume.ry, volume.rz)
    : cylinderNormal(contact, cx, cz, volume.rx, volume.rz);
}

/** `path` ends at the impact; `seed` is the shot's number, `wind` the air's velocity on the field. */
export function spawnRicochetForHit(
  path: ShotPath,
  hit: HitResult,
  target: SimTarget,
  seed: number,
  bbG: number,
  wind?: Vec3,
  spin?: SpinContext,
): ShotPath | null {
  if (target.kind === 'balloon') return null;
  return spawn(path, normalAt(hit, target), materialForHit(target.kind), { seed, bbG, wind, spin });
}

export function spawnRicochetForWall(
  path: ShotPath,
  sound: string | undefined,
  seed: number,
  bbG: number,
  wind?: Vec3,
  spin?: SpinContext,
): ShotPath | null {
  return spawn(path, FACE_NORMAL_Z, materialForWall(sound), { seed, bbG, wind, spin });
}

/** Few enough points to keep with the shot and to draw as a line. */
export function coarseRicochet(pts: readonly Vec3[], every = 8): Vec3[] {
  if (pts.length <= 2) return [...pts];
  const kept = pts.filter((_, i) => i % every === 0);
  const end = pts[pts.length - 1];
  const [x, , z] = kept[kept.length - 1];
  return x === end[0] && z === end[2] ? kept : [...kept, end];
}
