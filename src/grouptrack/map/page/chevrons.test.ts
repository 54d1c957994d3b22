/*
 * Checks the spacing, limit and direction of chevrons on a path with a corner and a leg of no
 * length.
 */
import { METRES_PER_DEGREE } from '#/core/geo';
import { chevronsAlong } from './chevrons';

/** North, a halt, and as far east again. */
function corner(metres: number) {
  const leg = metres / 2 / METRES_PER_DEGREE;
  const turn = { lat: leg, lon: 0 };
  return [{ lat: 0, lon: 0 }, turn, turn, { lat: leg, lon: leg }];
}

test('chevrons point along their leg, 25 m apart at the least and 14 at the most', () => {
  expect(chevronsAlong(corner(20))).toEqual([]);
  // Chevrons fall at 25, 50, 75 and 100 m, and the corner is at 55 m.
  expect(chevronsAlong(corner(110)).map(({ bearing }) => Math.round(bearing))).toEqual([0, 0, 90, 90]);
  expect([13, 14]).toContain(chevronsAlong(corner(7000)).length);
});
