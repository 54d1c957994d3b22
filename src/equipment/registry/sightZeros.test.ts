import {
  emptySightSpec,
  isZeroStale,
  removeZero,
  type SightZero,
  sanitizeSightSpec,
  upsertZero,
  zeroAt,
} from './sightZeros';

const zero = (distM: number, elevClicks = 4): SightZero => ({
  distM,
  elevClicks,
  windageClicks: 0,
  fps: 400,
  hopPct: 40,
  bbMassG: 0.28,
  heightCm: 4,
  calibratedAt: '2026-01-01T10:00:00.000Z',
});

test('a sight holds one zero for each distance, nearest first', () => {
  const sight = [zero(50), zero(20), zero(50, 9)].reduce(upsertZero, emptySightSpec(4, 'mrad', 0.1));
  expect(sight).toEqual({ heightCm: 4, unit: 'mrad', clickValue: 0.1, zeros: [zero(20), zero(50, 9)] });
  expect(zeroAt(sight, 50)).toEqual(zero(50, 9));
  expect(zeroAt(removeZero(sight, 50), 50)).toBeNull();
  expect(zeroAt(null, 50)).toBeNull();
  expect(sanitizeSightSpec(sight)).toBe(sight);
  expect(sanitizeSightSpec({ ...sight, zeros: [zero(20), zero(25), zero(100)] })?.zeros).toEqual([zero(20)]);
});

test.each([
  [{}, false],
  [{ fps: 400.5, hopPct: 39.5, bbMassG: 0.28, heightCm: 4 }, false],
  [{ fps: 400.51 }, true],
  [{ fps: null, hopPct: 41 }, true],
  [{ bbMassG: 0.2802 }, true],
  [{ heightCm: 4.01 }, true],
])('with %j now, a zero is stale: %s', (current, stale) => {
  expect(isZeroStale(zero(40), current)).toBe(stale);
});
