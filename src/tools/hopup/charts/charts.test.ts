/*
 * Checks the geometry behind both charts without rendering anything: the ticks and scale of
 * sideView, the projection of isoView and the helpers that cut and thin a path. Flights are built
 * by hand from a few points, so the expected labels and pixels can be worked out on paper.
 */
import type { Trajectory } from '#/ballistics/trajectory';
import { polyline } from '#/ui/charts/paths';
import { hasDropOff, nearest, samplesWithin, splitAt, thinned } from './flight';
import { isoView } from './isoView';
import { sideView } from './sideView';

/** A path through the given points, with a level line of sight along the bore. */
function flight(points: [x: number, z: number, drift?: number][]): Trajectory {
  // Time, speed and energy are zero because these tests look at positions alone.
  const samples = points.map(([x, z, drift = 0]) => ({ t: 0, x, z, drift, speed: 0, energy: 0 }));
  return { samples, spinRadps: 0, losSlope: 0, sightHeightM: 0 };
}

/**
 * Samples from 0 to 130 m, 0.1 m apart, which is longer than the ranges asked for, so the cutting
 * is tested too. Dividing i by 10 instead of adding up 0.1 makes the sample at 100 exact.
 */
const long = flight(Array.from({ length: 1301 }, (_, i) => [i / 10, 0]));
const labels = (ticks: { label: string }[]) => ticks.map(({ label }) => label).join(' ');

// Launched at 1.5 m, a rise of 0.8 reaches 2.3 m and gets a scale up to 3.0, while a level path
// gets 2.0. In imperial units the same 2.0 m reads 6.6 feet.
test.each([
  [100, 0, 'metric', '0 20 40 60 80 100', '2.0 1.0 0.0'],
  [100, 0, 'imperial', '0 20 40 60 80 100', '6.6 3.3 0.0'],
  [30, 0.8, 'metric', '0 5 10 15 20 25 30', '3.0 1.5 0.0'],
  [70, -1.5, 'metric', '0 10 20 30 40 50 60 70', '2.0 1.0 0.0'],
] as const)('side view over %d m with a path up to %d m, %s', (rangeM, z, units, distances, heights) => {
  const trajectory = flight([
    [0, 0],
    [20, z],
  ]);
  const scene = { trajectory, samples: trajectory.samples, rangeM, launchM: 1.5, targetZ: 0, units };
  const view = sideView(scene, 342, 234);
  expect(labels(view.distances)).toBe(distances);
  expect(labels(view.heights)).toBe(heights);
  // Pixel y grows downwards, so the ground has the larger value.
  expect(view.point(0, 0)).toEqual([30, 212]);
  expect(view.point(rangeM, view.topM)).toEqual([330, 12]);
});

test('an aim point above the path raises the side view', () => {
  const scene = { trajectory: long, samples: long.samples, rangeM: 100, launchM: 1.5, units: 'metric' } as const;
  // The aim point stands 1.5 + 5 = 6.5 m above the ground, and the scale leaves 1 m above it. One
  // below the ground leaves the scale to the path.
  expect(sideView({ ...scene, targetZ: 5 }, 342, 234).topM).toBe(7.5);
  expect(sideView({ ...scene, targetZ: -5 }, 342, 234).topM).toBe(2);
});

// Imperial rungs stand at the same metres as metric ones and only their labels are converted: 25 m
// reads 27 yards. From 60 to 61 m the spacing goes from 20 to 25.
test.each([
  [100, 'metric', '0 25 50 75 100'],
  [100, 'imperial', '0 27 55 82 109'],
  [60, 'metric', '0 20 40 60'],
  [61, 'metric', '0 25 50'],
] as const)('rungs of the isometric view over %d m, %s', (rangeM, units, rungs) => {
  const view = isoView({ samples: long.samples, rangeM, launchM: 1.5, units }, 322, 210);
  expect(labels(view.rungs)).toBe(rungs);
});

// A drift of 0.1 m still gets a half width of 0.3, and a drift to the left counts by its size.
test('the isometric view is as wide as the drift, and all of it lies inside the drawing', () => {
  for (const [drift, halfWidthM] of [
    [0.1, 0.3],
    [-2.5, 2.5],
  ]) {
    const { samples } = flight([
      [0, 0],
      [40, 0.6, drift / 2],
      [80, -1.5, drift],
    ]);
    const view = isoView({ samples, rangeM: 100, launchM: 1.5, units: 'metric' }, 322, 210);
    expect(view.halfWidthM).toBe(halfWidthM);
    const corners = [0, 100].flatMap((x) => [view.point(x, -halfWidthM), view.point(x, halfWidthM)]);
    for (const [x, y] of [...corners, ...samples.map((at) => view.point(at.x, at.drift, 1.5 + at.z))]) {
      // The margins are 14 at the sides and 16 above and below: 322 - 14 = 308 and 210 - 16 = 194.
      expect(x).toBeGreaterThanOrEqual(14);
      expect(x).toBeLessThanOrEqual(308);
      expect(y).toBeGreaterThanOrEqual(16);
      expect(y).toBeLessThanOrEqual(194);
    }
  }
});

test('a drawn path keeps its end and is cut where the drop-off begins', () => {
  const samples = samplesWithin(long, 100);
  // 1001 samples over 140 give a step of 7 and 144 points. 1000 is no multiple of 7, so the end
  // survives only because the last sample is always kept.
  const points = thinned(samples, samples.length / 140);
  expect(points.length).toBeLessThan(150);
  expect(points.at(-1)?.x).toBe(100);

  const [near, beyond] = splitAt(points, 40);
  // The very same sample, not an equal copy. With points 0.7 m apart the cut falls at 40.6, the
  // one before it being 39.9.
  expect(near.at(-1)).toBe(beyond[0]);
  expect(beyond[0].x).toBeGreaterThanOrEqual(40);
  expect(near.at(-2)?.x).toBeLessThan(40);
  expect(splitAt(points, null)).toEqual([points, []]);
  // Both bounds are strict, so a limit exactly 0.5 m from either end does not count.
  expect([0.5, 0.6, 79.4, 79.5].map((effectiveM) => hasDropOff(effectiveM, 80))).toEqual([false, true, true, false]);

  expect(nearest(samples, 25.04)?.x).toBe(25);
  // Numbers that are not finite come out as 0.0, which keeps the path data readable for SVG.
  expect(
    polyline([
      [Number.NaN, 1.25],
      [2, Number.POSITIVE_INFINITY],
    ]),
  ).toBe('M0.0 1.3L2.0 0.0');
});
