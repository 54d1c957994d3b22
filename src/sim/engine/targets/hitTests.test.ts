/*
 * Checks the hit tests against straight, level paths and a few hand-made ones. The cases go from
 * the zone struck on one target, through the choice between several targets, to the measuring of
 * misses and the walls in between. Expected values are offsets from the target, not positions on
 * the field.
 */
import type { TargetKind, WallBox } from '#/sim/engine/records';
import { levelPath, near, targetOf } from '#/sim/engine/testing/geometry';
import type { Vec3 } from '#/sim/engine/vectors';
import { firstWallHit, nearestApproach, testShotHit } from './hitTests';

test.each<[TargetKind, number, number, string | undefined]>([
  ['range', 0, 1.159, 'chest'],
  ['range', 0, 1.765, 'head'],
  ['range', 0, 0.8, 'plate'],
  ['range', 0, 0.6, undefined],
  ['range', 0.4, 0.7, undefined],
  ['balloon', 0.2, 0.2, 'bull'],
  ['balloon', 0.3, 0.3, undefined],
  ['soldier', 0, 1.65, 'head'],
  ['soldier', 0.13, 1.62, undefined],
  ['soldier', 0, 0.9, 'groin'],
  ['soldier', 0.1, 0.4, 'leg_l'],
  ['soldier', -0.1, 0.4, 'leg_r'],
  ['zombie', 0, 1.5, 'chest'],
  ['zombie', 0, 1.6, 'head'],
])('%s at (%d, %d): %s', (kind, u, w, zoneId) => {
  // The target stands 3 m to the side and 1 m up, and the path is shifted alike, so a hit reports
  // the table's offsets only if both shifts are subtracted.
  const hit = testShotHit(levelPath(u + 3, w + 1).pts, [targetOf(kind, 20, { lateral: 3, base: 1 })]);
  if (!zoneId) expect(hit).toBeNull();
  else expect(hit).toMatchObject({ zoneId, scores: zoneId !== 'plate', u: expect.closeTo(u), w: expect.closeTo(w) });
});

test('a body is hit on its surface, also from the side and from above', () => {
  const hitBy = (...pts: Vec3[]) => {
    const hit = testShotHit(pts, [targetOf('soldier', 20)]);
    return hit && [hit.u, hit.w, hit.d];
  };
  expect(hitBy(...levelPath(0, 1.3).pts)).toEqual(near([0, 1.3, 0.18]));
  // Crossing from the left at z = -19.98, the BB is 0.02 m in front of the target's plane at 20 m.
  expect(hitBy([-1, 1.3, -19.98], [1, 1.3, -19.98])).toEqual(near([-0.22, 1.3, 0.02]));
  expect(hitBy([0.15, 2, -20], [0.15, 1.5, -20], [0.15, 1.1, -20])).toEqual(near([0.15, 1.5, 0]));
  // A single point makes no segment, so even one inside the body hits nothing.
  expect(hitBy([0, 1.3, -20])).toBeNull();
});

test('the nearest target takes the hit, and of two as near the first', () => {
  const targets = [targetOf('range', 30), targetOf('range', 20, { id: 2 }), targetOf('soldier', 20, { id: 3 })];
  // Distances are those of the targets, not of the surfaces struck, so the soldier ties with the
  // second target and loses by order.
  expect(testShotHit(levelPath(0, 1.2).pts, targets)?.targetId).toBe(2);
});

test('a miss is measured from the chest of the closest target that the BB reached', () => {
  const { pts } = levelPath(1, 1.7);
  const beyond = targetOf('balloon', 70, { lateral: 1, base: 1.7 });
  // The balloon is dead in line, but the path ends before 70 m. The soldier's chest is off by 0.3
  // and 0.4, hence a miss of 0.5.
  const approach = nearestApproach(pts, [beyond, targetOf('range', 10), targetOf('soldier', 30, { lateral: 0.7 })]);
  expect(approach?.kind).toBe('soldier');
  expect([approach?.u, approach?.w, approach?.miss]).toEqual(near([0.3, 0.4, 0.5]));
  expect(nearestApproach(pts, [beyond])).toBeNull();
});

test('the nearest box in the way stops the BB, but not one level with the target', () => {
  const { pts, times } = levelPath(1, 1.5);
  const box = (dist: number, more?: Partial<WallBox>) => ({ dist, lateral: 0, halfW: 2, base: 0, height: 2, ...more });
  // The path at x = 1 and height 1.5 clears the box that is 1 m high and passes beside the one
  // that spans 2 to 6.
  const walls = [box(30), box(5, { height: 1 }), box(6, { lateral: 4 }), box(10.25, { sound: 'clang' }), box(20)];
  expect(firstWallHit(pts, times, walls, Infinity)).toEqual({
    dist: 10.25,
    tof: expect.closeTo(0.205, 6),
    pos: [1, 1.5, -10.25],
    sound: 'clang',
  });
  expect(firstWallHit(pts, times, walls, 10.25)).toBeNull();
});
