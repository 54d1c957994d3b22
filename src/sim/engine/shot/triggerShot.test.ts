/** @jest-environment jsdom */
import { toRad } from '#/core/math';
import { closeStage } from '#/core/navigation/stage';
import { vibration } from '#/platform/media/vibration';
import { audio } from '#/sim/audio/bus';
import { resetSimPose, simOnTrackingUpdated } from '#/sim/engine/field/poseIntake';
import { challengePropsStore } from '#/sim/engine/field/props';
import { setWind } from '#/sim/engine/field/wind';
import { simGameplaySnapshot } from '#/sim/engine/gameplaySnapshot';
import { setActiveWeapon, setCal } from '#/sim/engine/loadout';
import { idleReferee, installReferee } from '#/sim/engine/referee';
import { setScoped } from '#/sim/engine/sight/scope';
import { floorDrop } from '#/sim/engine/state';
import { burstsStore } from '#/sim/engine/targets/balloons';
import {
  approachStore,
  isPopped,
  marksStore,
  motionSnapStore,
  targetsStore,
  tauntStore,
} from '#/sim/engine/targets/targetState';
import { addTarget, clearTargets, removeTarget } from '#/sim/engine/targets/targets';
import { near } from '#/sim/engine/testing/geometry';
import { enterRange, fire, hold } from '#/sim/engine/testing/range';
import { shotLocalPts } from './flight';
import { clipTrajAtDist } from './paths';
import { reloadingStore, resetMagazine, roundStore, setSimShotSuppressed, shotLogStore } from './shotState';
import { bbPosStore } from './tracer';

jest.useFakeTimers();
const play = jest.spyOn(audio, 'play').mockImplementation(() => {});
const vibrate = jest.spyOn(vibration, 'vibrate').mockImplementation(() => {});
const played = () => play.mock.calls.map(([name]) => name);

/** The chest of a figure at 10 m, with the rifle zeroed at 30. */
const CHEST = { elev: -2.6 };

beforeEach(async () => {
  installReferee(idleReferee);
  setSimShotSuppressed(false);
  setActiveWeapon('shutter_fn502');
  setCal({ fps: 330, bb: 0.2, hop: 0, zeroM: 30 });
  setWind({ enabled: false });
  await enterRange();
  jest.clearAllMocks();
});

function lastSeenBb() {
  let last = bbPosStore.get();
  const stop = bbPosStore.subscribe(() => {
    last = bbPosStore.get() ?? last;
  });
  jest.advanceTimersByTime(2000);
  stop();
  return last?.pos ?? [0, 0, 0];
}

test('a plate is marked where the BB flew, rings when it arrives and throws it back', () => {
  const told = jest.fn();
  const stops = [marksStore, shotLogStore, roundStore].map((store) => store.subscribe(told));
  const shot = fire(CHEST);
  for (const stop of stops) stop();

  const [x, y] = clipTrajAtDist(shotLocalPts(shot, shot.origin), 10).pop() ?? [];
  expect(shot).toMatchObject({ n: 1, elev: -2.6, az: 0, hit: { zoneId: 'chest', scores: true, dist: 10 } });
  expect(marksStore.get()).toMatchObject([{ n: 1, u: expect.closeTo(x ?? 9, 6), w: expect.closeTo(y ?? 9, 6) }]);
  expect(told).toHaveBeenCalledTimes(1);
  expect(played()).toEqual(['sim.shot', 'sim.impact.plate']);
  expect(play.mock.calls[1][1]).toEqual({ delayMs: expect.closeTo(107, -1), volume: expect.closeTo(0.78, 2) });
  expect(shot.ricochet?.at(-1)?.[2]).toBeGreaterThan(-10);
  expect(lastSeenBb()[2]).toBeGreaterThanOrEqual(-10);
  expect(vibrate).toHaveBeenCalledWith(240);
});

test.each([
  ['shutter_fn502', 330, 0.2, 0, 30],
  ['m4', 330, 0.25, 0, 40],
  ['snipper', 450, 0.32, 60, 50],
] as const)('the %s hits what its crosshair covers at the zero distance, also through a scope', (...loadout) => {
  const [weapon, fps, bb, hop, zeroM] = loadout;
  setActiveWeapon(weapon);
  setCal({ fps, bb, hop, zeroM });
  for (const scoped of [false, true]) {
    setScoped(scoped);
    const shot = fire({ elev: -1 });
    const covered = [0, floorDrop() - zeroM * Math.tan(toRad(1)), -zeroM];
    expect(clipTrajAtDist(shotLocalPts(shot, shot.origin), zeroM).pop()).toEqual(near(covered, 2));
  }
});

test('a shot in the middle of a swing goes where the last trusted frame looked', () => {
  for (const az of [1, 2, 3, 4, 5, 6]) {
    hold({ az }, 20);
    expect(fire().az).toBe(az);
  }
  simOnTrackingUpdated(2);
  hold({ az: 40 }, 20);
  expect(fire().az).toBe(6);
});

test('a wind from the left carries the mark to the right', () => {
  const calm = fire(CHEST);
  setWind({ enabled: true, shotDirDeg: 0, windFromDeg: 270, speedMps: 8 });
  const windy = fire();
  expect(windy.cross).toBe(8);
  expect(calm.hit?.u).toBeCloseTo(0, 3);
  expect(windy.hit?.u).toBeGreaterThan(0.05);
  expect(approachStore.get()?.u).toBeCloseTo((windy.hit?.u ?? 0) + 0.012, 6);
});

test('a shot meets the wind along its own heading, and leans with the phone', () => {
  setWind({ enabled: true, shotDirDeg: 0, windFromDeg: 0, speedMps: 5 });
  expect(fire({ az: 30, cant: 12 })).toMatchObject({ head: 4.33, cross: 2.5, cant: 12 });
});

test.each([
  [6, null, 'sim.impact.wall'],
  [10, 'chest', 'sim.impact.plate'],
])('a wall at %d m before a plate at 10', (dist, zone, sound) => {
  challengePropsStore.set([{ id: 0, kind: 'wall', dist, lateral: 0 }]);
  const shot = fire(CHEST);
  expect(shot.hit?.zoneId ?? null).toBe(zone);
  expect(marksStore.get()).toHaveLength(zone ? 1 : 0);
  expect(played()).toEqual(['sim.shot', sound]);
  expect(shot.ricochet?.[0][2]).toBeCloseTo(-dist, 1);
  expect(lastSeenBb()[2]).toBeGreaterThanOrEqual(-dist);
});

test('a moving plate has to be led by the flight time', () => {
  clearTargets();
  // Comes from the left at 5 m/s, and is straight ahead after a second.
  addTarget('range', 10, 0, [{ kind: 'slideX', rate: 5 }], undefined, -5);
  const [{ id }] = targetsStore.get();
  jest.advanceTimersByTime(750);
  const led = fire(CHEST);
  expect(motionSnapStore.get()[id].lateral).toBeLessThan(-0.5);
  expect(led.hit).toMatchObject({ zoneId: 'chest', u: expect.closeTo(0, 1) });
  expect(marksStore.get()).toMatchObject([{ targetId: id, u: led.hit?.u }]);
  jest.advanceTimersByTime(110);
  expect(fire().hit).toBeNull();
});

test('a balloon bursts when the BB arrives, lets it through and comes back', () => {
  clearTargets();
  addTarget('balloon', 10, 1.2);
  const [{ id }] = targetsStore.get();
  const shot = fire(CHEST);
  expect([shot.hit?.zoneId, shot.ricochet, isPopped(id), played()]).toEqual(['bull', undefined, false, ['sim.shot']]);
  jest.advanceTimersByTime(120);
  expect([isPopped(id), played().at(-1)]).toEqual([true, 'sim.balloon']);
  expect(burstsStore.get()).toMatchObject([{ pos: [0, 1.2, -10] }]);
  expect(fire().hit).toBeNull();
  expect(lastSeenBb()[2]).toBeLessThan(-12);
  expect([isPopped(id), burstsStore.get(), marksStore.get()]).toEqual([false, [], []]);
});

test('the last round reloads, also through a weapon swap, but not after the range has closed', () => {
  const empty = (rounds: number) => Array.from({ length: rounds }, () => fire()).pop();
  setSimShotSuppressed(true);
  clearTargets();
  expect(empty(16)?.n).toBe(15);
  expect([roundStore.get(), reloadingStore.get(), played()]).toEqual([15, true, []]);
  jest.advanceTimersByTime(3099);
  expect([roundStore.get(), reloadingStore.get(), played()]).toEqual([0, true, ['sim.reload.shutter_fn502']]);
  jest.advanceTimersByTime(1);

  empty(15);
  setActiveWeapon('snipper');
  expect(reloadingStore.get()).toBe(false);
  jest.advanceTimersByTime(3100);
  expect(played().at(-1)).toBe('sim.reload.snipper');

  addTarget('balloon', 20, 3, [{ kind: 'swayX', amp: 1, period: 3 }]);
  expect(empty(10)?.n).toBe(40);
  jest.advanceTimersByTime(50);
  closeStage();
  expect([jest.getTimerCount(), motionSnapStore.get(), bbPosStore.get()]).toEqual([0, {}, null]);
});

test('soldiers take marks and taunt after three misses, but not during an attempt', () => {
  clearTargets();
  addTarget('soldier', 10);
  const [{ id }] = targetsStore.get();
  const taunts = tauntStore.get();
  const miss = () => fire({ az: 20 });
  for (const shoot of [miss, miss, () => fire(CHEST), miss, miss]) shoot();
  expect([marksStore.get().length, tauntStore.get() - taunts]).toEqual([1, 0]);
  miss();
  expect([tauntStore.get() - taunts, played().at(-1)]).toEqual([1, 'sim.taunt']);

  const told: unknown[] = [];
  let dead = false;
  installReferee({
    ...idleReferee,
    isAttemptActive: () => true,
    isDeadPending: () => dead,
    onSolidHit: (hit) => told.push(hit.zoneId),
    challengeOnShot: (shot) => told.push(shot === shotLogStore.get()[0]),
  });
  fire(CHEST);
  expect(told).toEqual(['chest', true]);
  dead = true;
  expect([fire().hit, fire().hit, fire().hit, approachStore.get()?.targetId]).toEqual([null, null, null, id]);
  expect([marksStore.get().length, tauntStore.get() - taunts]).toEqual([1, 1]);
});

test('a target put up in the way of earlier misses shows them, and gives them back when it goes', () => {
  clearTargets();
  for (const look of [CHEST, { az: 20 }, CHEST]) fire(look);
  addTarget('range', 10);
  addTarget('range', 10.5);
  expect(targetsStore.get()).toHaveLength(1);
  expect(marksStore.get().map(({ n }) => n)).toEqual([3, 1]);
  expect(shotLogStore.get().map(({ hit }) => hit?.zoneId)).toEqual(['chest', undefined, 'chest']);
  removeTarget(targetsStore.get()[0].id);
  expect([marksStore.get(), shotLogStore.get().filter(({ hit }) => hit)]).toEqual([[], []]);

  for (let dist = 11; dist < 25; dist++) addTarget('range', dist, 0, [{ kind: 'static' }], undefined, 70);
  expect(targetsStore.get()).toHaveLength(8);
  expect(targetsStore.get()[0]).toEqual({ id: expect.any(Number), kind: 'range', dist: 11, lateral: 50, base: 0 });
});

test('log, marks and telemetry keep the newest', () => {
  for (let n = 0; n < 51; n++) {
    fire(CHEST);
    resetMagazine();
  }
  const { shots, shotsTotal, shotsOmitted } = simGameplaySnapshot();
  expect([shotLogStore.get().at(-1)?.n, marksStore.get().at(-1)?.n]).toEqual([2, 12]);
  expect([shotsTotal, shotsOmitted, shots[0].n, shots[39].n, shots[0].path.length]).toEqual([50, 10, 51, 12, 10]);
  resetSimPose();
  expect(fire()).toMatchObject({ n: 52, az: 0, origin: [0.08, 1.47, -0.52] });
});
