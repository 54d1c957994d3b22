import type { WeaponPose } from '#/sim/engine/records';
import type { Vec3 } from '#/sim/engine/vectors';
import { emaAlpha, isPoseJittering, poseWithinBand, smoothPose } from './poseFilters';

const from: WeaponPose = { pos: [0, 0, 0], rot: [170, 0, 0] };
const to: WeaponPose = { pos: [0, 0, 2], rot: [-170, 0, 0] };

test('a pose is blended and compared the short way round', () => {
  expect([emaAlpha(16, 48), emaAlpha(16, 0), emaAlpha(-5, 48)]).toEqual([expect.closeTo(0.2835, 4), 1, 0]);
  expect(smoothPose(from, to, 0.5)).toEqual({ pos: [0, 0, 1], rot: [180, 0, 0] });
  expect(smoothPose(null, to, 0.5)).toBe(to);
  expect(poseWithinBand(from, to, 2, 20)).toBe(true);
  expect(poseWithinBand(from, to, 1.9, 20)).toBe(false);
  expect(poseWithinBand(from, to, 2, 19)).toBe(false);
});

test.each<[string, number, (frame: number) => number, boolean]>([
  ['shaking', 20, (frame) => (frame % 2) * 10, true],
  ['a steady turn through 180°', 20, (frame) => ((frame * 2 + 340) % 360) - 180, false],
  ['a slight tremor', 20, (frame) => (frame % 2) * 1.5, false],
  ['too few frames', 3, (frame) => (frame % 2) * 90, false],
])('jitter: %s', (_, length, yaw, jitters) => {
  const ring = Array.from({ length }, (_, frame): Vec3 => [0, yaw(frame), 0]);
  expect(isPoseJittering(ring, 30, 6)).toBe(jitters);
});
