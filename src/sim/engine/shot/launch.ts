/** From the aim, the settings and the wind to a shot's record and its flight. */
import type { TrajectorySample } from '#/ballistics/trajectory';
import { roundTo } from '#/core/math';
import { resolveFieldWind } from '#/sim/engine/field/fieldWind';
import { cantDeg, elevationDeg, muzzleAnchorField, scopeMuzzleField } from '#/sim/engine/field/frame';
import { aimAz, aimStore, entryPoseStore, liveCamYStore } from '#/sim/engine/field/poseState';
import { getWind } from '#/sim/engine/field/wind';
import type { AimPose, ShotPath, ShotRecord } from '#/sim/engine/records';
import { getScoped, sourceSight } from '#/sim/engine/sight/scope';
import { activeBoreOffset } from '#/sim/engine/sight/scopeDial';
import { getZeroing } from '#/sim/engine/sight/zeroingState';
import { floorDrop, getCal } from '#/sim/engine/state';
import { ANCHOR, SHOT_ORIGIN } from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';
import { shotLocalPath, shotLocalPts, simSamples } from './flight';
import { nextShotNumber } from './shotState';

export interface Launch {
  /** As yet without a hit. */
  record: ShotRecord;
  /** Flown from the record's rounded angles, so that the log can fly the very same again. */
  path: ShotPath;
  /** Flown from the exact angles. */
  samples: TrajectorySample[];
  /** Null unless the shooter looks through a replica's sight. */
  sightHeightM: number | null;
}

function sightHeightInUse(): number | null {
  const zeroing = getZeroing();
  if (zeroing.active) return zeroing.heightCm / 100;
  const sight = getScoped() ? sourceSight() : null;
  return sight && sight.heightCm / 100;
}

function muzzleOf(aim: AimPose, sightHeightM: number | null): Vec3 {
  const entry = entryPoseStore.get();
  if (!entry) return SHOT_ORIGIN;
  return sightHeightM === null
    ? muzzleAnchorField(aim, entry, liveCamYStore.get(), floorDrop(), ANCHOR)
    : scopeMuzzleField(aim, entry, liveCamYStore.get(), floorDrop(), sightHeightM);
}

function laying() {
  const aim = aimStore.get();
  const az = aimAz(aim.fwd);
  const sightHeightM = sightHeightInUse();
  return {
    az,
    elev: elevationDeg(aim.fwd),
    cant: cantDeg(aim.fwd, aim.up),
    wind: resolveFieldWind(getWind(), az),
    bore: activeBoreOffset(getCal(), sightHeightM),
    origin: muzzleOf(aim, sightHeightM),
    sightHeightM,
  };
}

/** Where a shot fired now would fly, from the muzzle on. */
export function previewPath(): Vec3[] {
  const { fps, hop, bb, shooterMuzzleM: launchH } = getCal();
  const { az, elev, cant, wind, bore, origin } = laying();
  const angles = { az, elev, cant, boreElevAdd: bore.elevDeg, boreAzAdd: bore.azDeg };
  return shotLocalPts({ ...angles, ...wind, fps, hop, bb, launchH }, origin);
}

export function launchShot(): Launch {
  const { fps, hop, bb, zeroM, shooterMuzzleM } = getCal();
  const { az, elev, cant, wind, bore, origin, sightHeightM } = laying();
  const samples = simSamples(elev + bore.elevDeg, fps, hop / 100, cant, bb, wind, shooterMuzzleM);
  const apex = samples.reduce((highest, { z }) => Math.max(highest, z), 0);

  const record: ShotRecord = {
    n: nextShotNumber(),
    fps,
    hop,
    bb,
    elev: roundTo(elev, 4),
    az: roundTo(az, 4),
    cant: roundTo(cant, 4),
    head: roundTo(wind.head, 2),
    cross: roundTo(wind.cross, 2),
    carry: Math.round(samples[samples.length - 1].x),
    apex: roundTo(apex, 1),
    zeroM,
    boreElevAdd: roundTo(bore.elevDeg, 4),
    boreAzAdd: roundTo(bore.azDeg, 4),
    launchH: shooterMuzzleM,
    origin,
    hit: null,
  };
  return { record, path: shotLocalPath(record, origin), samples, sightHeightM };
}
