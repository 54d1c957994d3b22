/*
 * Checks how a tap is placed on the target and which impact it removes.
 */
import { tappedImpact, tappedPoint } from './targetTap';

test('the square spans the outer circle, with y up', () => {
  expect(tappedPoint(160, 160, 320)).toEqual({ x: 0, y: 0 });
  expect(tappedPoint(0, 0, 320)).toEqual({ x: -9, y: 9 });
  // 320 pixels span 18 cm, so 80 pixels right of the middle are 4.5 cm.
  expect(tappedPoint(240, 320, 320)).toEqual({ x: 4.5, y: -9 });
});

// Of two equally near impacts the first goes, and 0.7 is already out of reach.
test.each([
  { xs: [0.6, -0.2, 5], removes: 1 },
  { xs: [0.5, -0.5], removes: 0 },
  { xs: [0.7], removes: null },
  { xs: [], removes: null },
])('among impacts at $xs a tap on the bull removes $removes', ({ xs, removes }) => {
  const impacts = xs.map((x) => ({ x, y: 0 }));
  expect(tappedImpact(impacts, { x: 0, y: 0 })).toBe(removes);
});
