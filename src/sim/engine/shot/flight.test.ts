import { levelPath, near } from '#/sim/engine/testing/geometry';
import { ANCHOR, ANCHOR_BELOW_M, SFX_ATTEN } from '#/sim/engine/tuning';
import { distanceVolume } from './distanceVolume';
import { type ShotAim, shotLocalPath, shotLocalPts, sightSuperElev, simSamples, timeAtBoreX } from './flight';
import { clipPathAtTime, clipTrajAtDist } from './paths';

const shot: ShotAim = { az: 0, elev: 0, fps: 330, hop: 35, cant: 0, bb: 0.25, head: 0, cross: 0 };
const placeAt = (dist: number, more: Partial<ShotAim>) =>
  clipTrajAtDist(shotLocalPts({ ...shot, ...more }, [0, 1.5, 0]), dist).at(-1) ?? [];

test('a zeroed shot meets the line of sight at the zero distance, also where a level one would have landed', () => {
  const eyeM = 1.5 + ANCHOR_BELOW_M;
  const heightAtZero = (zeroM: number, more?: Partial<ShotAim>) => placeAt(zeroM - ANCHOR.fwdM, { zeroM, ...more })[1];
  expect([15, 30].map((zeroM) => heightAtZero(zeroM))).toEqual(near([eyeM, eyeM], 2));
  expect(placeAt(30, { boreElevAdd: 0 })[1]).toBeLessThan(1.5);
  expect(simSamples(0, 330, 0).at(-1)?.x).toBeLessThan(60);
  expect(heightAtZero(60, { hop: 0, bb: 0.2 })).toBeCloseTo(eyeM, 2);
  expect([0, -5, NaN].map((zeroM) => sightSuperElev(330, 0, 0.2, zeroM))).toEqual([0, 0, 0]);
});

test('heading, windage, crosswind and cant all carry to the right', () => {
  expect(placeAt(10, { az: 40, boreAzAdd: 5 })[0]).toBeCloseTo(10);
  expect(placeAt(30, { cross: 3 })[0]).toBeGreaterThan(0.3);
  expect(placeAt(30, { cant: 30 })[0]).toBeGreaterThan(0.1);
  const toTheRight = shotLocalPath({ ...shot, az: 90, cross: 3 }, [0, 1.5, 0]);
  expect(toTheRight.pts.at(-1)?.[2]).toBeGreaterThan(0.3);
});

test('flight times are read between samples, behind the muzzle and past the end', () => {
  const samples = simSamples(0, 330, 0.3);
  const [, a, b] = samples;
  expect(timeAtBoreX(samples, (a.x + b.x) / 2)).toBeCloseTo((a.t + b.t) / 2, 9);
  expect(timeAtBoreX(samples, -a.x)).toBeCloseTo(-a.t, 9);
  expect([timeAtBoreX(samples, 500), timeAtBoreX([], 5)]).toEqual([samples.at(-1)?.t, 0]);
});

test('a path is cut at a time or at a distance', () => {
  const path = levelPath(1, 2);
  const [first, second] = path.pts;
  expect(clipPathAtTime(path, 0.015)).toEqual({ pts: [first, second, near([1, 2, -0.75])], times: [0, 0.01, 0.015] });
  expect(clipPathAtTime(path, -1)).toEqual({ pts: [first], times: [-1] });
  expect(clipPathAtTime(path, 9)).toBe(path);
  expect(clipTrajAtDist(path.pts, 0.7)).toEqual([first, second, [1, 2, -0.7]]);
  expect([clipTrajAtDist(path.pts, -1), clipTrajAtDist(path.pts, 99)]).toEqual([[], path.pts]);
});

test('a sound fades with distance, but never away', () => {
  expect([2, 30, 90].map((dist) => distanceVolume(dist, SFX_ATTEN))).toEqual(near([1, 0.42, 0.12], 2));
});
