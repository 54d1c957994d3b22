/*
 * Pins the group figures, ring scores and ratios to known numbers. The cases include no impacts, a
 * single one, odd and even counts, and values right on a limit.
 */
import { angularMrad, computeMetrics, onSheetRate } from './groupMetrics';
import { ringScore, withinTarget } from './target';

const at = (...points: number[][]) => points.map(([x, y]) => ({ x, y }));

// In the row of four the mean point is (4, 0) and the radii are 1, 6, 3 and 2, so their mean is 3
// and their median 2.5. The impact at (0.3, -0.3) lies right on the dead band and still counts as
// centred.
test.each([
  { impacts: at(), figures: [0, 0, 0, 0], direction: 'center center' },
  { impacts: at([1, -2]), figures: [0, 0, 0, 2.236], direction: 'down right' },
  { impacts: at([0.3, -0.3]), figures: [0, 0, 0, 0.424], direction: 'center center' },
  { impacts: at([0, 0], [-3, 4]), figures: [5, 2.5, 2.5, 2.5], direction: 'up left' },
  { impacts: at([3, 0], [10, 0], [1, 0], [2, 0]), figures: [9, 3, 2.5, 4], direction: 'center right' },
  { impacts: at([0, -12], [0, 9], [0, 3]), figures: [21, 8, 9, 0], direction: 'center center' },
])('group, mean radius, CEP and offset of $impacts.length impacts: $figures', ({ impacts, figures, direction }) => {
  const { groupSizeCm, meanRadiusCm, cepCm, mpiOffsetCm, mpiDirection } = computeMetrics(impacts);
  expect([groupSizeCm, meanRadiusCm, cepCm, mpiOffsetCm]).toEqual(figures.map((cm) => expect.closeTo(cm, 3)));
  expect(`${mpiDirection.vertical} ${mpiDirection.horizontal}`).toBe(direction);
});

test('single impacts are measured from the bull, and a line counts for the better ring', () => {
  expect(computeMetrics(at([3, 4], [6, 8])).perImpact.map(({ rCm }) => rCm)).toEqual([5, 10]);
  // A radius of 8.5 scores nothing although the target reaches out to 9.
  expect([0, 1, 1.01, 8, 8.5].map(ringScore)).toEqual([8, 8, 7, 1, 0]);
  expect([9, 9.01].map(withinTarget)).toEqual([true, false]);
});

test('a rate needs declared shots and an angle a distance', () => {
  // Five impacts from four declared shots would be 1.25 and are capped at 1.
  expect([onSheetRate(9, 10), onSheetRate(5, 4), onSheetRate(3, 0)]).toEqual([0.9, 1, null]);
  expect([10, 0, -1, Number.NaN, null].map((metres) => angularMrad(3, metres))).toEqual([3, null, null, null, null]);
});
