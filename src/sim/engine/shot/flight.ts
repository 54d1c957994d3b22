/** A shot on the range, flown by the ballistics engine and laid out on the field. */
import { mpsFromFps } from '#/ballistics/physics';
import { type Atmos, Flight, type ShotParams, simulate, type TrajectorySample } from '#/ballistics/trajectory';
import { lerp, toDeg, toRad } from '#/core/math';
import { NO_WIND } from '#/sim/engine/field/fieldWind';
import type { FieldWind, ShotPath, ShotRecord } from '#/sim/engine/records';
import { ANCHOR, ANCHOR_BELOW_M } from '#/sim/engine/tuning';
import { add, scale, type Vec3 } from '#/sim/engine/vectors';
import { crossFraction } from './paths';

export const DEFAULT_ZERO_M = 30;
export const BB_DIAMETER_MM = 6;
export const RANGE_AIR: Atmos = { tempC: 20, humidity: 50, altitudeM: 0 };

/** Coarse, because the preview flies with every change of aim and a new target flies the whole log again. */
const SAMPLING = { dt: 0.002, sampleEvery: 0.5, maxX: 130 };
const SUPER_ELEVATIONS_KEPT = 256;
/** The launch height of a test flight. On real ground a level BB may land before it has told how far it drops. */
export const NO_GROUND = Number.POSITIVE_INFINITY;

/** What of a logged shot decides its flight. Without `boreElevAdd` the bore is raised for `zeroM`. */
export type ShotAim = Pick<ShotRecord, 'az' | 'elev' | 'fps' | 'hop' | 'cant' | 'bb' | 'head' | 'cross'> &
  Partial<Pick<ShotRecord, 'boreAzAdd' | 'boreElevAdd' | 'launchH' | 'zeroM'>>;

export function shotParams(
  inclineDeg: number,
  fps: number,
  hopFraction: number,
  cantDeg = 0,
  massG = 0.2,
  wind: FieldWind = NO_WIND,
  launchHeightM = 1.5,
): ShotParams {
  return {
    v0: mpsFromFps(fps),
    massG,
    diameterMm: BB_DIAMETER_MM,
    // These two only shape a line of sight that the range never reads: its zero acts through the launch angle.
    zeroM: DEFAULT_ZERO_M,
    sightHeightM: 0.025,
    launchHeightM,
    atmos: RANGE_AIR,
    wind: { headwind: wind.head, crosswind: wind.cross },
    hopFraction,
    inclineDeg,
    cantDeg,
  };
}

export const simSamples = (...shot: Parameters<typeof shotParams>): TrajectorySample[] =>
  simulate(shotParams(...shot), SAMPLING).samples;

/** The flight of `simSamples` at the muzzle, for a caller that needs only one point of it. */
export function launchFlight(params: ShotParams): Flight {
  const flight = new Flight(params, SAMPLING.dt, SAMPLING.sampleEvery, SAMPLING.maxX);
  flight.launch(params.hopFraction, params.inclineDeg);
  return flight;
}

/** A raised BB flies longer and falls further than the level one that tells its drop, so the angle takes a few tries. */
const ZEROING_FLIGHTS = 3;

/** How far the bore must be raised for the BB to meet, at `distM`, a level line of sight `sightHeightM` above it. */
export function zeroSuperElevDeg(
  fps: number,
  hopFrac: number,
  bbG: number,
  distM: number,
  sightHeightM: number,
): number {
  if (!(distM > 0)) return 0;
  let raisedDeg = 0;
  for (let flight = 0; flight < ZEROING_FLIGHTS; flight++) {
    const height = launchFlight(shotParams(raisedDeg, fps, hopFrac, 0, bbG, NO_WIND, NO_GROUND)).heightAt(distM);
    raisedDeg += toDeg(Math.atan2(sightHeightM - height, distM));
  }
  return raisedDeg;
}

const superElevations = new Map<string, number>();

/** The super-elevation of a weapon without a sight: its muzzle lies ahead of the eye and below it. */
export function sightSuperElev(fps: number, hopFraction: number, massG: number, zeroM = DEFAULT_ZERO_M): number {
  const key = `${fps}|${hopFraction}|${massG}|${zeroM}`;
  const known = superElevations.get(key);
  if (known !== undefined) return known;
  const degrees = zeroSuperElevDeg(fps, hopFraction, massG, zeroM - ANCHOR.fwdM, ANCHOR_BELOW_M);
  if (superElevations.size >= SUPER_ELEVATIONS_KEPT) superElevations.clear();
  superElevations.set(key, degrees);
  return degrees;
}

/** Only the heading of `dir` turns the samples: their incline is in them already. */
export function trajectoryToWorld(
  samples: readonly TrajectorySample[],
  origin: Vec3,
  dir: Vec3,
  offset: number,
): Vec3[] {
  const level = Math.hypot(dir[0], dir[2]) || 1e-6;
  const aheadX = dir[0] / level;
  const aheadZ = dir[2] / level;
  const [x0, y0, z0] = add(origin, scale(dir, offset));
  return samples.map(({ x, z, drift }) => [x0 + x * aheadX - drift * aheadZ, y0 + z, z0 + x * aheadZ + drift * aheadX]);
}

export function shotLocalPath(shot: ShotAim, origin: Vec3): ShotPath {
  const { fps, bb } = shot;
  const hopFraction = shot.hop / 100;
  const heading = toRad(shot.az + (shot.boreAzAdd ?? 0));
  const incline = shot.elev + (shot.boreElevAdd ?? sightSuperElev(fps, hopFraction, bb, shot.zeroM));
  const samples = simSamples(incline, fps, hopFraction, shot.cant, bb, shot, shot.launchH);
  return {
    pts: trajectoryToWorld(samples, origin, [Math.sin(heading), 0, -Math.cos(heading)], 0),
    times: samples.map((sample) => sample.t),
  };
}

export const shotLocalPts = (shot: ShotAim, origin: Vec3): Vec3[] => shotLocalPath(shot, origin).pts;

/** The flight time at `x` metres along the bore's heading; negative behind the muzzle. */
export function timeAtBoreX(samples: readonly TrajectorySample[], x: number): number {
  for (let i = 1; i < samples.length; i++) {
    const before = samples[i - 1];
    const after = samples[i];
    if (after.x >= x) return lerp(before.t, after.t, crossFraction(before.x - x, after.x - x));
  }
  return samples.at(-1)?.t ?? 0;
}
