import { COMPASS_8, COMPASS_16 } from '#/ballistics/angles';
import { stepBb, stepBearing, stepModelSize, stepShotHeight, stepWeapon, stepWindSpeed } from './steps';

test('a value between two entries steps from the nearest, and stops or wraps at the ends', () => {
  expect([stepBb(0.26, 1), stepBb(0.26, -1), stepBb(0.48, 1), stepBb(0.2, -1)]).toEqual([0.28, 0.23, 0.48, 0.2]);
  expect([stepBearing(COMPASS_8, 100, 1), stepBearing(COMPASS_8, 100, -1)]).toEqual([135, 45]);
  expect(stepBearing(COMPASS_16, 350, -1)).toBe(337.5);
  expect([stepWeapon('snipper', 1), stepWeapon('shutter_fn502', -1)]).toEqual(['shutter_fn502', 'snipper']);
  expect([stepShotHeight(1.45, 1), stepShotHeight(1.35, 1), stepShotHeight(1.7, 1)]).toEqual([1.5, 1.4, 1.7]);
});

test('the wind steps by whole units of what is shown', () => {
  expect(stepWindSpeed(5.2, 'metric', 1)).toBeCloseTo(20 / 3.6);
  expect(stepWindSpeed(40 / 3.6, 'metric', 1)).toBeCloseTo(40 / 3.6);
  expect(stepWindSpeed(11.1, 'imperial', 1)).toBeCloseTo(11.176);
  expect(stepWindSpeed(0, 'imperial', -1)).toBe(0);
});

test('a model grows and shrinks by a factor, and never vanishes', () => {
  expect([stepModelSize(0.65, 1), stepModelSize(0.65, -1), stepModelSize(0.00052, -1)]).toEqual([
    0.689, 0.6132, 0.0005,
  ]);
});
