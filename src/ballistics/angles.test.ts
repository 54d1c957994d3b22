import { COMPASS_8, COMPASS_16, circularMean, nearestCompass, normDeg } from './angles';

test.each([
  [COMPASS_8, 350, 'card_n'],
  [COMPASS_16, 200, 'card_ssw'],
  [COMPASS_16, 11.25, 'card_n'],
  [COMPASS_16, 348.75, 'card_n'],
  [COMPASS_16, 349, 'card_n'],
  [COMPASS_8, 292.5, 'card_w'],
])('bearings fall to the nearest point (%#)', (points, bearing, key) => {
  expect(nearestCompass(points, bearing).key).toBe(key);
});

test('headings are averaged around the circle', () => {
  const mean = (...degs: number[]) =>
    circularMean(
      degs.map((deg) => ({ t: 0, deg })),
      1000,
      500,
    );
  expect(mean(350, 10)?.deg).toBeCloseTo(0, 9);
  expect(mean(350, 10)?.r).toBeCloseTo(0.985, 3);
  expect(mean(0, 90)?.deg).toBeCloseTo(45, 9);
  expect(mean(0, 90)?.r).toBeCloseTo(Math.SQRT1_2, 9);
  expect(
    circularMean(
      [
        { t: 0, deg: 90 },
        { t: 9000, deg: 20 },
      ],
      1000,
      1001,
    )?.deg,
  ).toBeCloseTo(20, 9);
  expect(circularMean([{ t: 0, deg: 90 }], 1000, 1001)).toBeNull();
  expect([-10, 360, 720, -360].map(normDeg)).toEqual([350, 0, 0, 0]);
});
