import type { AimPose, WindState } from '#/sim/engine/records';
import { near } from '#/sim/engine/testing/geometry';
import { ANCHOR, floorDropForShotHeight } from '#/sim/engine/tuning';
import { NO_WIND, resolveFieldWind, windFieldVec, windWorldVec } from './fieldWind';
import {
  cantDeg,
  elevationDeg,
  fieldAzimuthDeg,
  muzzleAnchorField,
  scopeMuzzleField,
  shotOriginFor,
  worldToField,
} from './frame';

const aim: AimPose = { pos: [2, 1.2, 3], fwd: [1, 0, 0], up: [0, 1, 0] };
const entry = { pos: aim.pos, yawRad: Math.PI / 2 };
const drop = floorDropForShotHeight(1.45);

test('the field lies ahead of the entry pose, with the muzzle at its set height however high the phone is', () => {
  expect(worldToField([12, 1.2, 6], entry, 1.2, drop)).toEqual(near([3, 1.5397, -10]));
  expect(muzzleAnchorField(aim, entry, 1.2, drop, ANCHOR)).toEqual(near([0, 1.45, -0.5]));
  expect(scopeMuzzleField(aim, entry, 1.2, drop, 0.05)).toEqual(near([0, 1.4897, 0]));
  expect(shotOriginFor(90, [0, 1.47, -0.52])).toEqual(near([0.52, 1.47, 0]));
});

test('right, up and a lean to the right are positive', () => {
  expect(fieldAzimuthDeg([1, 0, 1], entry)).toBeCloseTo(45);
  expect(fieldAzimuthDeg([-1, 0, 1], entry)).toBeCloseTo(135);
  expect(fieldAzimuthDeg([1, 0, 1], null)).toBe(0);
  expect(elevationDeg([1, 1, 0])).toBeCloseTo(45);
  expect(cantDeg([0, 0, -2], [1, 1, 0])).toBeCloseTo(45);
  expect(cantDeg([1, 1, 0], [-1, 1, -Math.SQRT2])).toBeCloseTo(-45);
  expect(cantDeg([0, 1, 0], [1, 0, 0])).toBe(0);
});

test('a wind from downrange blows at the shooter, and from the left at one who turns right', () => {
  const wind: WindState = { shotDirDeg: 70, windFromDeg: 70, speedMps: 5, enabled: true, source: 'manual' };
  expect(resolveFieldWind(wind, 90)).toEqual({ head: expect.closeTo(0), cross: expect.closeTo(5) });
  expect(windFieldVec(wind)).toEqual(near([0, 0, 5]));
  expect(windWorldVec(wind, entry.yawRad)).toEqual(near([-5, 0, 0]));
  expect(resolveFieldWind({ ...wind, enabled: false }, 0)).toEqual(NO_WIND);
});
