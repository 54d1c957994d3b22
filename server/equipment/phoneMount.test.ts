/** @jest-environment node */
import type { Point } from './meshFiles';
import { phoneMount } from './phoneMount';

/**
 * Adds up the signed volumes of the tetrahedra between the origin and each triangle: a sixth of
 * the triple product, and another 1000 to get from mm³ to cm³. Triangles wound inside out would
 * make the sum negative.
 */
const volumeCm3 = (facets: ReturnType<typeof phoneMount>) =>
  facets.reduce((sum, { points: [[ax, ay, az], [bx, by, bz], [cx, cy, cz]] }) => {
    return sum + (ax * (by * cz - bz * cy) - ay * (bx * cz - bz * cx) + az * (bx * cy - by * cx)) / 6000;
  }, 0);

test.each([
  ['r', Number.POSITIVE_INFINITY],
  ['l', Number.POSITIVE_INFINITY],
  ['r', 3],
] as const)('the mount for side %s in steps of %d is one closed, printable surface', (hand, step) => {
  const facets = phoneMount(hand, step);
  const edges = new Map<string, number>();
  for (const { points } of facets) {
    for (const [index, from] of points.entries()) {
      const to = points[(index + 1) % 3] as Point;
      const forward = from < to;
      const key = forward ? `${from} ${to}` : `${to} ${from}`;
      // An edge walked one way counts 1 and the other way -1, so neighbours wound alike cancel out
      // and a hole leaves a remainder.
      edges.set(key, (edges.get(key) ?? 0) + (forward ? 1 : -1));
    }
  }
  expect([...edges.values()].filter((open) => open !== 0)).toEqual([]);
  expect(volumeCm3(facets)).toBeCloseTo(44.41, 1);
  const reach = facets.flatMap(({ points }) => points.map(([x]) => x));
  expect([Math.min(...reach), Math.max(...reach)]).toEqual(hand === 'r' ? [-17, 107] : [-107, 17]);
});
