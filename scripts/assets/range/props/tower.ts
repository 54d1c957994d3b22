/** A timber watchtower: braced legs, a boarded lookout and a tin roof. */
import type { Model } from '../kit/glb';
import { lerp, type Point } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { block } from '../kit/solid';
import { CONCRETE, drum, ladder, lamp, PLANK, sandbags, TIMBER, varied, weathered } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import { beam, box, placed, polygon, repeated, rod, SIDES, toned } from './shapes';
import { signboard } from './signs';

const FLOOR = 5.2;
const EAVES = 7.5;
const PEAK = 8.6;
const HALF_CABIN = 1.6;
/**
 * The heights where the horizontal rails sit. Each neighbouring pair bounds one bay of crossed
 * braces, so three levels give the two bays that `trestle` asks for; another level needs another
 * repeat there.
 */
const BRACE_LEVELS = [0.5, 2.8, FLOOR - 0.2];

/**
 * Calls `make` afresh for each side and then turns the result by a quarter turn more than the
 * last, so sides that draw from a shared generator differ in detail. A side is modelled facing +Z.
 */
const allRound = (make: (side: number) => Mesh) => repeated(4, (side) => placed(make(side), [0, 0, 0], side * 90));

/** A point on the front left (1) or right (-1) leg; the legs spread towards the ground. */
function onLeg(side: number, y: number, outward = 0): Point {
  // At y = 0 the leg is 1.9 out, at `FLOOR` 1.3, and at 2.8 about 1.58. Using the same spread for
  // x and z keeps the leg on the diagonal, so a quarter turn carries it onto the next corner.
  const spread = lerp(1.9, 1.3, y / FLOOR);
  return [side * spread, y, spread + outward];
}

/**
 * Builds one leg only, the one at side 1, because the four turns in `allRound` supply the others.
 */
function trestle(next: () => number): Mesh {
  const cross = (level: number) =>
    SIDES.flatMap((side) => {
      const [from, to] = [
        onLeg(side, BRACE_LEVELS[level], side * 0.04),
        onLeg(-side, BRACE_LEVELS[level + 1], side * 0.04),
      ];
      return beam(from, to, 0.07, 0.17, varied(PLANK, next), 1.6);
    });
  return [
    ...hard(block(onLeg(1, 0.2), [0.7, 0.4, 0.7], 0.07), weathered(CONCRETE, 0.4), { edge: 0.1 }),
    ...beam(onLeg(1, 0.3), onLeg(1, FLOOR), 0.27, 0.27, TIMBER, 1.3),
    ...BRACE_LEVELS.flatMap((y) => {
      const [spread] = onLeg(1, y);
      return box([0, y, spread + 0.12], [2 * spread + 0.5, 0.2, 0.1], varied(TIMBER, next), 2);
    }),
    ...repeated(2, cross),
  ];
}

/** One side of the lookout; the side with the ladder has a gap. */
function parapet(hasGap: boolean, next: () => number): Mesh {
  const boards = 9;
  const width = (2 * HALF_CABIN) / boards;
  const board = (i: number) => {
    // Board 4 is the middle one, so this drops boards 3 to 5 and opens a gap of about 1.07. It
    // returns before any draw, so the missing boards use up no random numbers.
    if (hasGap && Math.abs(i - 4) <= 1) return [];
    const colour = varied(next() < 0.25 ? PLANK : toned(PALETTE.webbing, 1.2), next);
    return box([(i - 4) * width, FLOOR + 0.5, HALF_CABIN], [width - 0.025, 1.1 + next() * 0.06, 0.06], colour);
  };
  // Each side has one corner post, at positive x; the post at its other end belongs to the
  // neighbouring side.
  const corner = HALF_CABIN - 0.04;
  return [
    ...repeated(boards, board),
    ...(hasGap ? [] : box([0, FLOOR + 1.1, HALF_CABIN], [2 * HALF_CABIN, 0.09, 0.22], PLANK, 1.1)),
    ...box([0, FLOOR - 0.04, HALF_CABIN + 0.04], [2 * HALF_CABIN + 0.3, 0.24, 0.14], TIMBER, 1.2),
    ...beam([corner, FLOOR, corner], [corner, EAVES + 0.1, corner], 0.18, 0.18, TIMBER, 1.2),
    ...beam([-corner, EAVES, corner], [corner, EAVES, corner], 0.12, 0.18, TIMBER),
    ...SIDES.flatMap((side) =>
      beam([side * corner, EAVES - 0.55, corner], [side * 1.05, EAVES, corner], 0.08, 0.1, PLANK),
    ),
  ];
}

/** One slope of the roof, in strips of tin with a standing seam between them. */
function roofSlope(next: () => number): Mesh {
  const strips = 6;
  const reach = 2.15;
  const eave = (i: number): Point => [lerp(-reach, reach, i / strips), EAVES, reach];
  // Straight up the slope from `eave(i)` to the edge shared with the next slope. For i = 3, x is 0
  // and the point is the peak; for i = 0 and i = 6 it coincides with the eave, so the outermost
  // strips shrink to triangles.
  const hip = (i: number): Point => {
    const [x] = eave(i);
    return [x, lerp(PEAK, EAVES, Math.abs(x) / reach), Math.abs(x)];
  };
  const strip = (i: number) => {
    // Both orders go round the same way and differ only in the corner they start from.
    const corners =
      i < strips / 2 ? [eave(i), eave(i + 1), hip(i + 1), hip(i)] : [hip(i), eave(i), eave(i + 1), hip(i + 1)];
    // Strip 0 gets no seam, since its eave and hip are one point and the beam would have no
    // length.
    const seam = i ? beam(eave(i), hip(i), 0.05, 0.07, toned(PALETTE.rust, 0.6)) : [];
    return [...polygon(corners, varied(mix(PALETTE.rust, PALETTE.leather, next() * 0.4), next)), ...seam];
  };
  return [
    ...repeated(strips, strip),
    ...polygon([eave(strips), eave(0), [0, PEAK - 0.1, 0]], TIMBER),
    ...beam(eave(0), hip(strips / 2), 0.12, 0.08, PALETTE.steel),
    ...box([0, EAVES - 0.04, reach], [2 * reach, 0.13, 0.05], PLANK),
  ];
}

export function tower(): Model {
  // One generator with a fixed start feeds every side in turn, so an extra draw anywhere shifts
  // the colours and sizes of all that is built after it. Side 1, turned to +X, has the gap because
  // the ladder stands there.
  const next = random(31);
  const body = [
    ...allRound((side) => [...trestle(next), ...parapet(side === 1, next), ...roofSlope(next)]),
    ...box([0, FLOOR, 0], [2 * HALF_CABIN, 0.12, 2 * HALF_CABIN], PLANK, 1.1),
    ...placed(ladder(FLOOR + 0.9, 1.05, PLANK), [2.65, 0, 0], 90),
    ...placed(lamp(0.27), [0.95, FLOOR + 1.5, HALF_CABIN + 0.05], 15, 12),
    ...rod([0.95, FLOOR + 1.1, HALF_CABIN], [0.95, FLOOR + 1.3, HALF_CABIN], 0.06, PALETTE.charcoal),
    ...rod([0, PEAK - 0.1, 0], [0, PEAK + 1.2, 0], 0.03, PALETTE.charcoal),
    ...box([0.33, PEAK + 1, 0], [0.6, 0.32, 0.02], PALETTE.signal),
    ...placed(sandbags(5, 3, 2), [0, 0, 2.5]),
    ...placed(drum(PALETTE.teal), [-2.55, 0, 0.9]),
  ];
  const sign = placed(signboard('A1', 0.45, PALETTE.charcoal, PALETTE.chalk), [-0.35, FLOOR + 0.58, HALF_CABIN + 0.05]);
  // The signs join after `shaded` has run, so their paint is left as it was made. The second copy
  // is turned, not mirrored, so it still reads correctly from behind.
  const mesh = [...shaded(body, 0.8, 0.8), ...sign, ...placed(sign, [0, 0, 0], 180)];
  return anchored(PLACEMENTS.tower, mesh, footprint([0, 0.2], 4, 4.4, 1.2, 0.45));
}
