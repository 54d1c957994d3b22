/*
 * Pins the wall's widths, the helix's end and the pacing of the flight, with figures that follow
 * from the table of widths and the default spiral.
 */
import { arcLength, DEFAULT_SPIRAL, entryPose, uAtProgress, wallFraction } from './geometry';

test('the crawl goes one and three quarter turns along the wall', () => {
  // 0.9785 lies halfway between the entries at 0.957 and 1, so its width is halfway between 0.901
  // and 1.
  expect([-1, 0.5, 0.9785, 2].map(wallFraction)).toEqual([0.024, 0.385, expect.closeTo(0.9505), 1]);
  expect(entryPose(0.2)).toEqual(entryPose(0.34));
  expect(entryPose(1)).toMatchObject({ theta: expect.closeTo(630), r: 1.702, z: expect.closeTo(0.431), scale: 1 });
});

test("the creature's speed grows with its size", () => {
  const flight = { ...DEFAULT_SPIRAL, entry: 'fly' } as const;
  const ownLengths = (at: number) =>
    (uAtProgress(at + 0.01, flight) - uAtProgress(at, flight)) / wallFraction(uAtProgress(at + 0.005, flight));
  expect(ownLengths(0.95) / ownLengths(0.05)).toBeCloseTo(1, 1);
  expect([0, 1].map((progress) => uAtProgress(progress))).toEqual([0.34, expect.closeTo(1)]);
  expect(arcLength(flight)).toBeCloseTo(6.897 * 0.66);
});
