/*
 * Checks the stepping of scale and distance, the starting values taken from an asset, and the size
 * of the reveal prism.
 */
import type { ArAsset } from '#/sim/registry/arAssets';
import { fmtScale, prismLabels, prismWorldDims, steppedDistance, steppedScale } from './measures';
import { assetSubject, TEST_SUBJECT } from './subjects';
import { sampleAsset } from './testing/sampleAsset';

// 92.105263 plus 1 is rounded to 93, as a scale above 1 shows no decimals. Down from 1 the step is
// already a tenth, and 0.001 is the floor.
test.each<[number, 1 | -1, number, string]>([
  [92.105263, 1, 93, '93'],
  [92.105263, -1, 91, '91'],
  [1, -1, 0.9, '0.9'],
  [0.9, 1, 1, '1'],
  [0.1, -1, 0.09, '0.09'],
  [0.001, -1, 0.001, '0.001'],
])('a scale of %d stepped by %d is %d', (scale, direction, stepped, shown) => {
  expect(steppedScale(scale, direction)).toBe(stepped);
  expect(fmtScale(stepped)).toBe(shown);
});

// 5 itself counts as far only on the way up.
test('the distance takes long steps beyond 5 m, and stops at half a metre', () => {
  expect([4.5, 5].map((metres) => steppedDistance(metres, 1))).toEqual([5, 7]);
  expect([7, 5, 0.5].map((metres) => steppedDistance(metres, -1))).toEqual([5, 4.5, 0.5]);
});

// 1.8 / 1.6 gives 1.125. An explicit 0 is kept and not replaced by a default.
test.each<[Partial<ArAsset>, number, number]>([
  [{ bbox_h: 1.6, target_height_m: 1.8 }, 1.125, 4],
  [{ bbox_h: 1.6 }, 1.25, 4],
  [{ bbox_h: 1.6, initial_scale: 0, initial_distance_m: 0 }, 0, 0],
  [{ target_height_m: 2.25, scale: 3 }, 3, 5],
  [{ category: 'character', scale: 3 }, 100, 2],
])('an asset with %j starts at scale %d and %d m', (fields, scale0, dist0) => {
  expect(assetSubject(sampleAsset(fields))).toMatchObject({ scale0, dist0 });
});

// The height of 3.5 is twice the labelled 1.75, so width and depth double too, while the labels
// stay.
test("a figure's prism has a person's measures at any scale, an object's its own", () => {
  const figure = prismWorldDims(TEST_SUBJECT, 175);
  expect(figure).toEqual({ w: expect.closeTo(1.4), h: 3.5, d: expect.closeTo(0.8) });
  expect(prismLabels(TEST_SUBJECT, figure)).toEqual({ x: 0.7, y: 1.75, z: 0.4 });
  const crate = assetSubject(sampleAsset({ bbox_w: 1, bbox_h: 2, bbox_d: 3 }));
  expect(prismLabels(crate, prismWorldDims(crate, 2))).toEqual({ x: 2, y: 4, z: 6 });
});
