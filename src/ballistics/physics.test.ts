import {
  chargeCurrentA,
  chargeTimeH,
  effectiveRange,
  energyJ,
  fps020Equivalent,
  fpsForMass,
  fpsFromMps,
  mpsForEnergy,
  mpsFromFps,
  recommendedBb,
  windComponents,
} from './physics';

test('a replica gives every BB the same energy', () => {
  expect(energyJ(0.2, mpsFromFps(330))).toBeCloseTo(1.0117141056, 10);
  expect(fpsForMass(330, 0.2, 0.25)).toBeCloseTo(295.16, 2);
  expect(fpsFromMps(mpsForEnergy(0.25, energyJ(0.2, mpsFromFps(330))))).toBeCloseTo(fpsForMass(330, 0.2, 0.25), 9);
  expect(fps020Equivalent(0.25, mpsFromFps(300))).toBeCloseTo(335.41, 2);
  expect([fpsForMass(0, 0.2, 0.25), fpsForMass(330, 0, 0.25), fpsForMass(330, 0.2, -1)]).toEqual([NaN, NaN, NaN]);
  expect(mpsForEnergy(0, 1)).toBe(0);
});

test('rules of thumb', () => {
  expect([0.99, 1, 1.99, 5, Number.NaN].map(recommendedBb)).toEqual([
    [0.2, 0.25],
    [0.25, 0.28],
    [0.28, 0.32],
    [0.32, 0.4],
    [0.32, 0.4],
  ]);
  expect(effectiveRange(0.2, mpsFromFps(330))).toEqual([40, 50]);
  expect([effectiveRange(0, 100), effectiveRange(0.2, 0)]).toEqual([
    [0, 0],
    [0, 0],
  ]);
  expect([chargeTimeH(1300, 1300), chargeTimeH(1300, 0), chargeTimeH(Number.NaN, 1)]).toEqual([1.15, 0, NaN]);
  expect(chargeCurrentA(1300, 2)).toBeCloseTo(2.6, 12);
});

test.each([
  [0, 0, 5, 0],
  [90, 270, -5, 0],
  [0, 90, 0, -5],
  [350, 260, 0, 5],
])('shooting towards %d°, a wind from %d° is %d ahead and %d across', (shotDir, windFrom, ahead, across) => {
  const { headwind, crosswind } = windComponents(shotDir, windFrom, 5);
  expect(headwind).toBeCloseTo(ahead, 12);
  expect(crosswind).toBeCloseTo(across, 12);
});
