/*
 * Checks that the ready-made layouts keep their targets apart, and where two footprints stop
 * overlapping.
 */
import { buildPattern, type Footprint, PATTERN_IDS, slotsDisjoint } from './patterns';

test('no pattern has targets that stand in each other', () => {
  expect(PATTERN_IDS.filter((id) => !slotsDisjoint(buildPattern(id, 8)))).toEqual([]);
  expect(buildPattern('v_plates', 2).map(({ dist }) => dist)).toEqual([10, 15]);
});

// Two plates need 0.42 + 0.42 = 0.84 m sideways. A balloon at 2 m reaches down to 1.7 m, below the
// plate's top at 1.9 m; at 2.5 m it clears it.
test.each<[Partial<Footprint>, boolean]>([
  [{ dist: 20.99 }, false],
  [{ dist: 21 }, true],
  [{ lateral: 0.83 }, false],
  [{ lateral: 0.84 }, true],
  [{ kind: 'balloon', base: 2 }, false],
  [{ kind: 'balloon', base: 2.5 }, true],
])('beside a plate at 20 m, %j has room: %s', (other, room) => {
  const plate: Footprint = { kind: 'range', dist: 20, lateral: 0 };
  expect(slotsDisjoint([plate, { ...plate, ...other }])).toBe(room);
});
