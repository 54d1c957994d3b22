/** Times the range's two hot roads: a shot from the trigger to the log, and a camera frame. */
import { toRad } from '#/core/math';
import { simOnCameraUpdate } from '#/sim/engine/field/poseIntake';
import { aimStore, entryPoseStore, liveCamYStore, trackingStore } from '#/sim/engine/field/poseState';
import { challengePropsStore, type PropKind } from '#/sim/engine/field/props';
import { applyChallengeWind } from '#/sim/engine/field/wind';
import { resetMagazine } from '#/sim/engine/shot/shotState';
import { triggerShot } from '#/sim/engine/shot/triggerShot';
import { calStore } from '#/sim/engine/state';
import { MOTION_PRESETS } from '#/sim/engine/targets/motion';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { cancelTimers } from '#/sim/engine/timers';
import type { Vec3 } from '#/sim/engine/vectors';
import { reportTimes, timeOf } from './timing';

const noTimer = () => 0;
Object.assign(globalThis, {
  setTimeout: noTimer,
  clearTimeout: noTimer,
  requestAnimationFrame: noTimer,
  cancelAnimationFrame: noTimer,
});

const EYE: Vec3 = [0, 1.5, 0];
const UP: Vec3 = [0, 1, 0];
const FIGURES = ['soldier', 'zombie', 'range'] as const;
const PROPS: PropKind[] = ['containers', 'tank', 'truck', 'wall', 'wall', 'pine', 'pine', 'pine', 'tower', 'bunker'];

function forwardAt(azimuthDeg: number, elevationDeg: number): Vec3 {
  const level = Math.cos(toRad(elevationDeg));
  return [Math.sin(toRad(azimuthDeg)) * level, Math.sin(toRad(elevationDeg)), -Math.cos(toRad(azimuthDeg)) * level];
}

trackingStore.set({ normal: true, everNormal: true });
entryPoseStore.set({ pos: EYE, yawRad: 0 });
liveCamYStore.set(EYE[1]);
applyChallengeWind({ enabled: true, source: 'manual', shotDirDeg: 0, windFromDeg: 70, speedMps: 2 });
challengePropsStore.set(PROPS.map((kind, id) => ({ id, kind, dist: 60 - 3 * id, lateral: id % 2 ? 5 : -5 })));
targetsStore.set(
  Array.from({ length: 10 }, (_, id) => ({
    id,
    kind: FIGURES[id % FIGURES.length],
    dist: 12 + 3 * id,
    lateral: id % 2 ? id / 2 : -id / 2,
    base: 0,
    ...(id % 2 === 1 && { motion: MOTION_PRESETS.LV, phase: id, t0: Date.now() / 1000 }),
  })),
);

function timeShots(name: string, elevationsDeg: number[]): void {
  const times: number[] = [];
  for (const setup of [
    { fps: 330, hop: 0, bb: 0.2 },
    { fps: 400, hop: 45, bb: 0.28 },
    { fps: 500, hop: 60, bb: 0.4 },
  ])
    for (const elevationDeg of elevationsDeg)
      for (const azimuthDeg of [-6, -3, 0, 3, 6]) {
        calStore.patch(setup);
        aimStore.set({ pos: EYE, fwd: forwardAt(azimuthDeg, elevationDeg), up: UP });
        times.push(
          timeOf(() => {
            triggerShot();
            resetMagazine();
            cancelTimers();
          }),
        );
      }
  reportTimes(name, times);
}

timeShots('one shot, 10 figures and 10 props', [-1, 0, 2]);
timeShots('the same, lobbed high over them', [20, 45]);

let headingDeg = 0;
reportTimes('one camera frame', [
  timeOf(() => {
    headingDeg = (headingDeg + 0.1) % 90;
    simOnCameraUpdate({ position: EYE, rotation: [0, -headingDeg, 0], forward: forwardAt(headingDeg, 0), up: UP });
  }),
]);
