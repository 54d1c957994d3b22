/** @jest-environment jsdom */
import { log } from '#/core/diagnostics/log';
import { closeStage } from '#/core/navigation/stage';
import { accelerometer } from '#/platform/sensors/accelerometer';
import { openShootingSim, resetSim, setSimView } from '#/sim/engine/session';
import { simNonceStore, tooFlatStore } from '#/sim/engine/state';
import { enterRange, frame, hold, settle } from '#/sim/engine/testing/range';
import { startFlatGuard } from './flatGuard';
import { simOnAmbientLight, simOnCameraUpdate, simOnTrackingUpdated } from './poseIntake';
import {
  aimAz,
  aimStore,
  entryPoseStore,
  getPoseStable,
  liveCamYStore,
  poseStableStore,
  trackingStore,
  weaponPoseStore,
} from './poseState';
import { droneLook, droneMove, getDronePose, walkMove, walkRotate, walkStore } from './views';

jest.useFakeTimers();
beforeEach(enterRange);

const azimuth = () => Math.round(aimAz(aimStore.get().fwd));

function msUntilAnchored(): number {
  const start = Date.now();
  for (frame(); !entryPoseStore.get(); ) hold({}, 20);
  return Date.now() - start;
}

test('the field is anchored once tracking has settled, or has failed for long enough', () => {
  resetSim();
  simOnTrackingUpdated(3);
  hold({}, 500);
  simOnTrackingUpdated(2);
  simOnTrackingUpdated(3);
  expect(msUntilAnchored()).toBe(700);

  resetSim();
  expect(msUntilAnchored()).toBe(1900);
  hold({ az: 10 });
  expect(azimuth()).toBe(10);

  openShootingSim();
  expect(msUntilAnchored()).toBe(0);
});

test('lost tracking freezes the aim for a while, and a broken frame for good', () => {
  simOnTrackingUpdated(2);
  hold({ az: 10 }, 1200);
  expect(azimuth()).toBe(0);
  hold({ az: 10 }, 20);
  jest.advanceTimersByTime(200);
  simOnCameraUpdate({ position: [0, 1], forward: [1, 0, 0] });
  simOnCameraUpdate({ position: [0, 1, 0], forward: [Number.NaN, 0, 0] });
  expect(azimuth()).toBe(10);
});

test('a camera at rest wakes no store, and the floor follows only a real change of height', () => {
  const told = jest.fn();
  const stores = [aimStore, entryPoseStore, liveCamYStore, poseStableStore, trackingStore, weaponPoseStore];
  const stops = stores.map((store) => store.subscribe(told));
  hold({}, 1000);
  simOnTrackingUpdated(3);
  for (const stop of stops) stop();
  expect(told).not.toHaveBeenCalled();

  hold({ height: 1.53 });
  expect(liveCamYStore.get()).toBe(1.5);
  hold({ height: 1.56, az: 5 }, 20);
  expect(liveCamYStore.get()).toBe(1.56);
  expect(weaponPoseStore.get().rot[1]).toBe(-5);
  expect(weaponPoseStore.get().pos[1]).toBeLessThan(1.55);
});

test('shaking hides the weapon until the camera has been calm; a turn does not', () => {
  for (let i = 0; i < 30; i++) hold({ az: 2 * i }, 20);
  expect(getPoseStable()).toBe(true);
  for (let i = 0; i < 30; i++) hold({ az: 60 + 4 * (i % 2) }, 20);
  hold({ az: 60 }, 500);
  expect(getPoseStable()).toBe(false);
  hold({ az: 60 }, 400);
  expect(getPoseStable()).toBe(true);
});

test('the walker sets out beside the shooter, and goes where phone and stick have turned him; the drone along its heading', () => {
  setSimView('walk');
  hold({ az: 30 });
  for (let i = 0; i < 30; i++) walkRotate(1);
  walkMove(1, 0.5);
  expect(walkStore.get()).toMatchObject({ oyaw: -60, ox: expect.closeTo(1.2), oz: expect.closeTo(0.1) });

  setSimView('dron');
  droneLook(90 / 2.2, 100);
  for (let i = 0; i < 100; i++) droneMove(1, 0.1);
  expect(getDronePose()).toMatchObject({ ox: 55, oz: expect.closeTo(6), alt: 30 });
});

test('a phone raised from lying flat anchors the field anew', async () => {
  const unwatch = jest.fn();
  const watch = jest.spyOn(accelerometer, 'watch').mockResolvedValue(unwatch);
  const stop = startFlatGuard();
  const nonce = simNonceStore.get();
  const tilt = (deg: number) => {
    watch.mock.calls[0][1]({ x: 0, y: Math.cos((deg * Math.PI) / 180), z: Math.sin((deg * Math.PI) / 180) });
    return [tooFlatStore.get(), simNonceStore.get() - nonce];
  };
  expect([64, 66, 60, 52].map(tilt)).toEqual([
    [false, 0],
    [true, 0],
    [true, 0],
    [false, 1],
  ]);
  stop();
  await settle();
  expect(unwatch).toHaveBeenCalled();
});

test('closing reports the tracking health of a visit that was more than a glance', () => {
  const info = jest.spyOn(log, 'info').mockImplementation(() => {});
  hold({ az: 10 }, 20);
  simOnTrackingUpdated(2, 7);
  hold({ az: 10 }, 700);
  for (const intensity of [100, -1, 'dark', 201]) simOnAmbientLight({ intensity });
  closeStage();
  expect(info.mock.calls[0][2]).toMatchObject({
    view: 'fp',
    gameplay: { shotsTotal: 0 },
    tracking: {
      sessionMs: 1520,
      frames: 76,
      revealMs: 0,
      normalRatio: 0.539,
      frozen: { episodes: 2, totalMs: 1500, maxMs: 800 },
      light: { min: 100, avg: 150.5 },
      timeline: [
        { state: 3, reason: 'none' },
        { tMs: 820, state: 2, reason: 'reason_7' },
      ],
    },
  });

  openShootingSim();
  hold({}, 29 * 20);
  closeStage();
  expect(info).toHaveBeenCalledTimes(1);
});
