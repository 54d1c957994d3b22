/*
 * Checks where motion steps put a target and how a shot meets a target in motion. The table runs
 * step lists through targetAt and compares distance, lateral offset and base. The later tests send
 * a level 50 m/s path through testShotHitMoving, one second into the motion, so each expected hit
 * can be worked out by hand.
 */
import type { MotionStep, SimTarget } from '#/sim/engine/records';
import { levelPath, near, targetOf } from '#/sim/engine/testing/geometry';
import { MOTION_PRESETS, targetAt } from './motion';
import { testShotHitMoving } from './movingHits';

const { L1, LV, R1, S } = MOTION_PRESETS;
const shuttle: MotionStep = { kind: 'shuttle', speed: 2, span: 4, headingDeg: 90 };
const line: MotionStep = { kind: 'lineMove', rate: 2, dist: 10, headingDeg: 0 };
const approach: MotionStep = { kind: 'approach', rate: 1.2, minDist: 2 };
const slide: MotionStep = { kind: 'slideX', rate: -5 };

// Columns are the steps, the start distance, the seconds elapsed and the expected distance,
// lateral and base. The shuttle at 6.5 s has travelled 13 m, which is 5 m into its 8 m lap, so it
// is 3 m from the near end and 1 m past the middle. An approach sets distance and lateral afresh
// from the start, so a sway listed before it is lost and one listed after it counts.
test.each<[string, readonly MotionStep[], number, number, number[]]>([
  ['swaying and bobbing', LV, 30, 0.75, [30, 0.5, 0.3]],
  ['receding to its cap', R1, 20, 99, [35, 0, 0]],
  ['receding to the limit', R1, 40, 10, [45, 0, 0]],
  ['a shuttle at its start', [shuttle], 30, 0, [30, -2, 0]],
  ['a shuttle on its way back', [shuttle], 30, 6.5, [30, 1, 0]],
  ['a line before it begins', [line], 30, -1, [30, 0, 0]],
  ['a line at its end', [line], 30, 9, [40, 0, 0]],
  ['an approach at its end', [approach], 30, 99, [2, 0, 0]],
  ['an approach after a sway', [...L1, approach], 30, 1, [28.8, 0, 0]],
  ['a sway after an approach', [approach, ...L1], 30, 1, [28.8, 0.5, 0]],
  ['a first step from beyond the limit', [approach], 50, 1, [48.8, 0, 0]],
  ['receding from beyond the limit', R1, 50, 5, [50, 0, 0]],
  ['sliding to the edge of the view', [slide], 10, 99, [10, -37.3205, 0]],
  ['sliding to the edge of the field', [slide], 30, 99, [30, -50, 0]],
])('%s', (_, motion, startDist, t, expected) => {
  const { dist, lateral, base } = targetAt(motion, { dist: startDist, lateral: 0, base: 0 }, t, 0);
  expect([dist, lateral, base]).toEqual(near(expected));
});

/** One second after the motion began. */
function shoot(x: number, target: SimTarget) {
  const { pts, times } = levelPath(x, 1.2);
  return testShotHitMoving(pts, times, [{ ...target, t0: 100 }], 101);
}

test('a moving plate has to be led, a moving body does not', () => {
  // The slide has carried the plate to -5 when the shot leaves. The BB needs 0.4 s for 20 m, and
  // in that time the plate goes 2 m further, to -7.
  const plate = targetOf('range', 20, { motion: [slide] });
  expect(shoot(-5, plate)).toBeNull();
  expect(shoot(-7, plate)).toMatchObject({ zoneId: 'chest', tof: expect.closeTo(0.4), pos: near([-7, 0, -20]) });

  // A body is tested where it stands at the shot, so here the hit is at -5 and the led shot
  // misses.
  const soldier = targetOf('soldier', 20, { motion: [slide] });
  expect(shoot(-7, soldier)).toBeNull();
  expect(shoot(-5, soldier)).toMatchObject({ zoneId: 'chest', u: 0 });
});

test('a receding balloon is hit where the BB catches up with it', () => {
  // At the shot the balloon is at 24.5 m and recedes at 1 m/s: 50t = 24.5 + t gives 0.5 s and 25
  // m.
  const hit = shoot(0, targetOf('balloon', 23.5, { base: 1.2, motion: R1 }));
  expect([hit?.dist, hit?.tof]).toEqual(near([25, 0.5]));
  expect(shoot(0, targetOf('range', 20, { motion: S }))).not.toHaveProperty('tof');
});
