/** Times the parts of a shot on a full range, and what zeroing computes. */
import { conf } from '#/core/conf';
import type { SimTarget, TargetKind } from '#/sim/engine/records';
import { ricochetArc } from '#/sim/engine/shot/bounce';
import { shotLocalPath } from '#/sim/engine/shot/flight';
import { FACE_NORMAL_Z, RICOCHET_MATERIALS } from '#/sim/engine/shot/surfaces';
import { levelWindow } from '#/sim/engine/sight/zeroSolver';
import { firstWallHit, nearestApproach } from '#/sim/engine/targets/hitTests';
import { MOTION_PRESETS } from '#/sim/engine/targets/motion';
import { testShotHitMoving } from '#/sim/engine/targets/movingHits';
import { CONTAINERS_OCCLUDERS } from '#/sim/engine/tuning';
import { reportTimes, timeOf } from './timing';

const time = (name: string, job: () => unknown) => reportTimes(name, [timeOf(job, 5)]);

const shot = { az: 0, elev: 1, fps: 400, hop: 45, cant: 2, bb: 0.28, head: 1, cross: 2 };
const { pts, times } = shotLocalPath(shot, [0, 1.45, -0.5]);
time('the flight', () => shotLocalPath(shot, [0, 1.45, -0.5]));

const CASTS: [string, TargetKind, SimTarget['motion']][] = [
  ['soldiers', 'soldier', MOTION_PRESETS.L1],
  ['swaying plates', 'range', MOTION_PRESETS.LV],
  ['receding balloons', 'balloon', MOTION_PRESETS.LVR],
];
for (const [name, kind, motion] of CASTS) {
  const targets = Array.from({ length: 8 }, (_, id) => ({ id, kind, dist: 10 + 4 * id, lateral: 1, base: 1, motion }));
  time(`hits on 8 ${name}`, () => [testShotHitMoving(pts, times, targets, 0), nearestApproach(pts, targets)]);
}

const yard = CONTAINERS_OCCLUDERS.map(([dist, lateral, height]) => ({
  dist: 40 + dist,
  lateral,
  height,
  halfW: 2,
  base: 0,
}));
time('the container yard', () => firstWallHit(pts, times, yard, Infinity));

time('a ricochet', () =>
  ricochetArc([0, 1.8, -20], [0, 0, -1], 60, FACE_NORMAL_Z, RICOCHET_MATERIALS.plate, {
    seed: 1,
    jitterDeg: 6,
    dragK: 0.025,
    spinIn: [5000, 0, 0],
    magnus: { kMag: 0.085, clSlope: 0.5, clMax: 0.35, rM: 0.003, tau: 10 },
  }),
);

const context = { fps: 400, hopFrac: 0.45, bbG: 0.28, sightHeightM: 0.05 };
time('the widest level window', () => levelWindow(context, 40, 'mrad', 10, conf.sim.zeroHold));
