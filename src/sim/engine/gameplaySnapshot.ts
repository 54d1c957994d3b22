import { conf } from '#/core/conf';
import { evenlySpread, roundTo } from '#/core/math';
import type { ShotRecord } from './records';
import { shotLocalPts } from './shot/flight';
import { shotLogStore } from './shot/shotState';
import { targetsStore } from './targets/targetState';

const { lastShots, pathPoints } = conf.sim.telemetry;

function summaryOf(shot: ShotRecord) {
  const { n, fps, hop, bb, elev, az, cant, head, cross, carry, apex, zeroM, hit } = shot;
  const struck = hit && {
    targetId: hit.targetId,
    zoneId: hit.zoneId,
    scores: hit.scores,
    u: roundTo(hit.u, 3),
    w: roundTo(hit.w, 3),
  };
  const points = evenlySpread(shotLocalPts(shot, shot.origin), pathPoints);
  const path = points.map((point) => point.map((value) => roundTo(value, 2)));
  return { n, fps, hop, bb, elev, az, cant, head, cross, carry, apex, zeroM, hit: struck, path };
}

/** What was put up and what was shot, small enough for a telemetry event. */
export function simGameplaySnapshot() {
  const shots = shotLogStore.get();
  const kept = lastShots > 0 ? shots.slice(0, lastShots) : shots;
  return {
    targets: targetsStore
      .get()
      .map(({ id, kind, dist, lateral, motion }) => ({ id, kind, dist, lateral, moving: !!motion })),
    shotsTotal: shots.length,
    shotsOmitted: shots.length - kept.length,
    shots: kept.map(summaryOf),
  };
}

export type SimGameplaySnapshot = ReturnType<typeof simGameplaySnapshot>;
