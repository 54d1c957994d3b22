/*
 * Checks the range table on a made-up flight of two samples, whose height, speed and energy change
 * linearly, so each expected value can be worked out by hand.
 */
import type { TrajectoryMetrics } from '#/ballistics/solvers';
import type { Trajectory } from '#/ballistics/trajectory';
import { flownTable, rangeTable } from './rangeTable';

/** Falls 10 cm on every 10 m below a level line of sight. */
const upTo = (end: number): Trajectory => ({
  samples: [
    { t: 0, x: 0, z: 0, drift: 0, speed: 100, energy: 1 },
    { t: 1, x: end, z: -end / 100, drift: 0, speed: 100 - end, energy: 0 },
  ],
  spinRadps: 0,
  losSlope: 0,
  sightHeightM: 0,
});

test('a row at every step up to the end, which counts', () => {
  const rows = rangeTable(upTo(100), 50, 10);
  expect(rows.map(({ x }) => x)).toEqual([10, 20, 30, 40, 50]);
  // At 30 m the BB is 0.3 m below the line of sight and has lost 30 of its speed of 100.
  expect(rows[2].dropCm).toBeCloseTo(-30, 9);
  expect(rows[2].speed).toBeCloseTo(70, 9);
  expect(rows[2].energy).toBeCloseTo(0.7, 9);
  expect(rangeTable(upTo(100), 5, 10)).toEqual([]);
  // A step of 0 would never advance, so it has to give no rows.
  expect(rangeTable(upTo(100), 50, 0)).toEqual([]);
});

// A row may lie up to half a metre past the landing: 40 stays for 39.6 but goes for 33.2. The
// flight of 120 stops at the chart's limit.
test.each([
  [33.2, [10, 20, 30]],
  [39.6, [10, 20, 30, 40]],
  [120, [10, 20, 30, 40, 50, 60, 70, 80, 90, 100]],
  [4, []],
])('a BB that lands at %d m', (groundRangeM, distances) => {
  const rows = flownTable(upTo(groundRangeM), { groundRangeM, zeroFarM: 25.5 } as TrajectoryMetrics);
  expect(rows.map(({ x }) => x)).toEqual(distances);
  // The zero at 25.5 is 4.5 from the row at 30 and 5.5 from the one at 20, so only the former is
  // marked.
  expect(rows.filter(({ atZero }) => atZero).map(({ x }) => x)).toEqual(distances.filter((x) => x === 30));
});
