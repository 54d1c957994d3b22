/** A steel truss bridge on concrete piers, with a timber ramp at each end. It runs along Z. */
import type { Model } from '../kit/glb';
import type { Point } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { block, slab } from '../kit/solid';
import { CONCRETE, PLANK, sandbags, TIMBER, varied, weathered } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import { beam, box, onBothSides, placed, repeated, SIDES, toned } from './shapes';
import { hazardBand, PAINT_LIFT, signboard } from './signs';

const BAYS = 5;
const BAY = 2.2;
const HALF_SPAN = (BAYS * BAY) / 2;
const HALF_WIDTH = 1.8;
const DECK = 1.4;
const RAMP = 3.6;
const STEEL = PALETTE.rust;

/**
 * With `i` from 0 to BAYS, z runs from -5.5 to 5.5 in steps of 2.2.
 */
const lowerJoint = (i: number): Point => [HALF_WIDTH, DECK - 0.1, i * BAY - HALF_SPAN];

/** The upper chord is bowed. */
function upperJoint(i: number): Point {
  // Half a bay on from the lower joints, so each upper joint stands over the middle of its bay.
  // The first is at z = -4.4 and height 3.32, the middle one at z = 0 and 3.9.
  const z = (i + 0.5) * BAY - HALF_SPAN;
  return [HALF_WIDTH, DECK + 2.5 - 0.9 * (z / HALF_SPAN) ** 2, z];
}

/**
 * One side only, at +X; `bridge` passes it through `onBothSides`. Two members rise from the lower
 * joints of each bay to its upper joint, and the outermost pair is as thick as the upper chord.
 */
function truss(next: () => number): Mesh {
  const member = (from: Point, to: Point, size: number) =>
    beam(from, to, size, size, varied(mix(STEEL, PALETTE.leather, next() * 0.3), next, 0.12), 1.3);
  const gusset = (at: Point) => box(at, [0.29, 0.42, 0.56], toned(STEEL, 0.55));
  return [
    ...box([HALF_WIDTH, DECK - 0.1, 0], [0.22, 0.36, 2 * HALF_SPAN], weathered(STEEL, 0.1), 1.1),
    ...repeated(BAYS, (i) => [
      ...member(lowerJoint(i), upperJoint(i), i ? 0.15 : 0.23),
      ...member(lowerJoint(i + 1), upperJoint(i), i < BAYS - 1 ? 0.15 : 0.23),
      ...gusset(upperJoint(i)),
    ]),
    ...repeated(BAYS - 1, (i) => member(upperJoint(i), upperJoint(i + 1), 0.23)),
    ...repeated(BAYS + 1, (i) => gusset(lowerJoint(i))),
    ...box([HALF_WIDTH - 0.12, DECK + 0.9, 0], [0.06, 0.1, 2 * HALF_SPAN - 1.2], PALETTE.rock, 2.5),
  ];
}

/** Boards laid across, from z = 0 to `length`. */
function decking(length: number, next: () => number): Mesh {
  // Rounds to whole boards, then stretches the pitch to fill the length exactly: a ramp of 3.83
  // gets 9 boards at 0.425. Their tops lie at y = 0, so callers place them at deck height.
  const count = Math.round(length / 0.45);
  const pitch = length / count;
  return repeated(count, (i) =>
    box(
      [(next() - 0.5) * 0.08, -0.05, (i + 0.5) * pitch],
      [2 * HALF_WIDTH - 0.3, 0.1, pitch - 0.035],
      varied(PLANK, next, 0.25),
    ),
  );
}

/**
 * Built with the end of the span at z = 0 and the ramp falling towards +Z; `bridge` moves it out
 * and turns it for each end.
 */
function abutment(next: () => number): Mesh {
  const concrete = weathered(CONCRETE, 0.9, PALETTE.olive);
  // A fall of 1.3 over 3.6 is about 19.9 degrees. Dividing RAMP by the cosine gives the length
  // along the slope, and the boards end with their tops 0.1 above the ground.
  const slope = Math.atan2(DECK - 0.1, RAMP);
  // biome-ignore format: a side view
  const pier = slab([[-0.9, 0], [0.7, 0], [0.55, DECK - 0.3], [-0.6, DECK - 0.3]], 2 * HALF_WIDTH + 0.9, 0.08);
  // biome-ignore format: a side view
  const stringer = slab([[0.3, 0], [RAMP + 0.3, 0], [0.3, DECK - 0.12]], 2 * HALF_WIDTH - 0.5);
  // The handrail's centre line falls to about 1.68 at z = 2 and 1.28 at z = 3.2, so the two timber
  // posts end inside it. Change its angle and their heights together.
  const eachSide = [
    ...hard(block([HALF_WIDTH + 0.05, 1.1, 0.62], [0.62, 2.2, 0.62], 0.06), concrete, { edge: 0.1 }),
    ...placed(hazardBand(0.5, 0.25), [HALF_WIDTH + 0.05, 1.9, 0.93 + PAINT_LIFT]),
    ...placed(hazardBand(0.5, 0.25), [HALF_WIDTH + 0.36 + PAINT_LIFT, 1.9, 0.62], 90),
    ...beam([1.6, 0, 3.2], [1.6, 1.3, 3.2], 0.14, 0.14, TIMBER),
    ...beam([1.6, 0, 2], [1.6, 1.65, 2], 0.14, 0.14, TIMBER),
    ...placed(box([0, 0, 1.4], [0.18, 0.1, 2.8], PLANK), [1.6, 2.08, 0.8], 0, 18.5),
  ];
  // The sandbags stay outside `onBothSides`, so each abutment has them on one side only, and the
  // half turn puts the two piles at opposite corners.
  return [
    ...hard(pier, concrete, { edge: 0.1, maxEdge: 1.6 }),
    ...hard(stringer, weathered(PALETTE.khaki), { maxEdge: 2 }),
    ...placed(decking(RAMP / Math.cos(slope), next), [0, DECK, 0.35], 0, (slope * 180) / Math.PI),
    ...onBothSides(eachSide),
    ...placed(sandbags(3, 2, 4), [HALF_WIDTH + 0.05, 0, 2], 90),
  ];
}

export function bridge(): Model {
  // One seeded sequence runs through truss, deck and both abutments in turn, so an extra draw
  // early on changes the look of everything after it.
  const next = random(17);
  const body = [
    ...onBothSides(truss(next)),
    ...placed(decking(2 * HALF_SPAN + 0.7, next), [0, DECK, -HALF_SPAN - 0.35]),
    ...box([0, DECK - 0.18, 0], [2 * HALF_WIDTH - 0.4, 0.14, 2 * HALF_SPAN], PALETTE.charcoal),
    ...[0, 180].flatMap((yaw) => placed(placed(abutment(next), [0, 0, HALF_SPAN]), [0, 0, 0], yaw)),
  ];
  // The rail's faces are at x = 1.71 and 1.65; signs at 1.73 and 1.63 clear them by 0.02, one
  // facing out and one in.
  const sign = signboard('B2', 0.36, PALETTE.chalk, PALETTE.teal);
  const signs = SIDES.flatMap((side) => [
    ...placed(sign, [side * (HALF_WIDTH - 0.07), DECK + 0.9, 0], side * 90),
    ...placed(sign, [side * (HALF_WIDTH - 0.17), DECK + 0.9, 0], -side * 90),
  ]);
  const shadow = footprint([0, 0], 2 * HALF_WIDTH + 0.4, 2 * (HALF_SPAN + RAMP) - 0.6, 1, 0.55);
  // The signs join after `shaded`, so the shading neither darkens them nor counts them as cover.
  return anchored(PLACEMENTS.bridge, [...shaded(body, 0.7, 0.8), ...signs], shadow);
}
