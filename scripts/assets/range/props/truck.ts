/** A six-wheeled army truck under canvas, as long and tall as the rectangle that stops shots. It faces +Z. */
import { Color } from 'three';
import type { Model } from '../kit/glb';
import { camouflage } from '../kit/markings';
import { lerp, type Point, times, vec } from '../kit/maths';
import { hard, type Mesh, type Paint } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { noise } from '../kit/random';
import { block, type Profile, slab } from '../kit/solid';
import { GLASS, lamp, weathered } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import {
  beam,
  box,
  disc,
  lathe,
  lattice,
  onBothSides,
  painted,
  piping,
  placed,
  plate,
  polygon,
  repeated,
  rod,
  SIDES,
  toned,
} from './shapes';
import { chevron, hazardBand, lettering, PAINT_LIFT, signboard } from './signs';

/**
 * The truck lies along Z, so the occluder's half width is its half length. Only the bumpers, their
 * markings, the canvas top and the roof hatch follow these two values; the other positions are
 * fixed numbers and need changing by hand if the placement changes.
 */
const [{ halfW: HALF_LENGTH, height: HEIGHT }] = PLACEMENTS.truck.occluders;
const BODY = new Color('#6d7d6b');
const CANVAS = PALETTE.sand;
const HALF_WIDTH = 1.2;
const WHEEL_RADIUS = 0.58;
/**
 * Positions along Z from front to rear. `chassis` picks them by index for the mudguards, so the
 * order matters.
 */
const AXLES = [2.15, -1.2, -2.5];
/**
 * `front` and `rear` are Z positions; `floor` and `rail` are heights.
 */
const BED = { front: 1.2, rear: -3.54, floor: 1.24, rail: 1.76 };
const NOSE = 3.42;

/**
 * The outline is turned about a vertical axis, then the whole wheel is rolled by -90 degrees so
 * that the axle lies along X and the hub faces +X. The lugs' outer faces are at 0.535 + 0.045 =
 * 0.58, exactly `WHEEL_RADIUS`, so a wheel placed at that height touches the ground.
 */
function wheel(): Mesh {
  const rubber = PALETTE.charcoal;
  // biome-ignore format: an outline
  const turned = lathe([
    [0, -0.22, rubber], [0.55, -0.2, rubber], [0.55, 0.14, rubber], [0.46, 0.22, toned(rubber, 1.5)], [0.32, 0.21, rubber],
    [0.27, 0.1, toned(BODY, 1.3)], [0.14, 0.12, BODY], [0, 0.24, PALETTE.rock],
  ], 12);
  const lug = box([0, 0, WHEEL_RADIUS - 0.045], [0.17, 0.42, 0.09], toned(rubber, 1.5));
  const lugs = repeated(12, (i) => placed(lug, [0, 0, 0], i * 30));
  return placed([...turned, ...lugs], [0, 0, 0], 0, 0, -90);
}

/**
 * Covers the wheels from Z position `from` to `to`, with `from` the smaller or equal to it. The
 * front wheel passes 2.15 twice and gets a guard from 1.41 to 2.89; the rear pair shares one from
 * -3.24 to -0.46.
 */
function mudguard(from: number, to: number): Mesh {
  // biome-ignore format: a side view
  const path: Profile = [[from - 0.74, 0.72], [from - 0.5, 1.22], [to + 0.5, 1.22], [to + 0.74, 0.72]];
  return repeated(3, (i) => {
    const [[z, y], [nextZ, nextY]] = [path[i], path[i + 1]];
    return beam([1.02, y, z], [1.02, nextY, nextZ], 0.52, 0.08, toned(PALETTE.olive, 0.7));
  });
}

function chassis(): Mesh {
  const steel = PALETTE.steel;
  // biome-ignore format: an outline
  const fuelTank = lathe([[0, -0.52, BODY], [0.34, -0.48, BODY], [0.34, 0.48, BODY], [0, 0.52, BODY]], 10);
  // Modelled for +X only and mirrored at the end. Parts that cross the middle stay out of this
  // list, or they would be doubled.
  const eachSide = [
    ...AXLES.flatMap((z) => placed(wheel(), [1.02, WHEEL_RADIUS, z])),
    ...mudguard(AXLES[0], AXLES[0]),
    ...mudguard(AXLES[2], AXLES[1]),
    ...placed(fuelTank, [0.86, 0.72, 0.2], 0, 90),
    ...SIDES.flatMap((end) =>
      rod([0.86, 0.72, 0.2 + end * 0.24], [0.86, 0.72, 0.2 + end * 0.32], 0.355, PALETTE.charcoal, 10),
    ),
    ...hard(block([0.92, 0.76, 1.06], [0.56, 0.74, 0.56], 0.04), PALETTE.olive),
    ...box([1.02, 0.52, -3.23], [0.48, 0.5, 0.05], PALETTE.charcoal),
    ...box([0.9, 1.12, -3.42], [0.5, 0.26, 0.2], steel),
    ...box([0.9, 1.11, -3.54], [0.36, 0.14, 0.06], PALETTE.rust),
  ];
  // The bumpers stop 0.015 short of the occluder's two ends, which leaves room for the hazard
  // bands that `markings` puts on the ends themselves.
  return [
    ...box([0, 0.84, -0.05], [1.1, 0.8, 6.9], toned(steel, 0.7), 1.2),
    ...AXLES.flatMap((z) => rod([-0.9, WHEEL_RADIUS, z], [0.9, WHEEL_RADIUS, z], 0.2, steel, 6)),
    ...hard(block([0, 0.76, HALF_LENGTH - 0.34], [2.46, 0.38, 0.65], 0.05), steel),
    ...box([0, 0.72, -HALF_LENGTH + 0.09], [2.2, 0.2, 0.15], steel),
    ...onBothSides(eachSide),
  ];
}

/** Mirrors more of the sky the higher it is above `sill`. */
const glassFrom =
  (sill: number): Paint =>
  ({ y }) =>
    mix(toned(GLASS, 0.2), GLASS, (y - sill) * 2);

function cabShell(): Mesh {
  // biome-ignore format: a side view
  const upper: Profile = [[1.42, 1.2], [NOSE, 1.2], [NOSE, 1.84], [3.2, 2.64], [1.42, 2.64]];
  // The lower nose block overlaps the cab from 1.2 to 1.28 in height, so the two join into one
  // solid before the edges are worked.
  const shell = slab(upper, 2 * HALF_WIDTH, 0.08).add(block([0, 1.08, 3.12], [2 * HALF_WIDTH - 0.1, 0.4, 0.56]));
  return camouflage(hard(shell, BODY, { edge: 0.3, maxEdge: 0.7 }), 1.3, [toned(PALETTE.olive, 0.8), PALETTE.khaki]);
}

/**
 * The +X half of the cab's fittings, which `cab` mirrors. That includes half the windscreen: its
 * frame runs from x = 0.03 to 1.07, so mirroring leaves a narrow pillar in the middle.
 */
function cabSide(): Mesh {
  const x = HALF_WIDTH + PAINT_LIFT;
  const glazing = glassFrom(1.95);
  // Built flat round the origin, hence a sill of -0.27, half the glass height below its centre. It
  // is then tilted by 15.4 degrees to match the cab front, which leans back 0.22 over a rise of
  // 0.8; a change to that profile needs a new angle.
  const windscreen = [
    ...plate([0, 0, 0], 1.04, 0.64, PALETTE.charcoal),
    ...plate([0, 0, PAINT_LIFT], 0.94, 0.54, glassFrom(-0.27)),
  ];
  // Called once for the dark frame, 0.05 larger all round, and once for the glass, lifted by
  // `PAINT_LIFT` so that the two faces don't share a plane.
  const sideWindow = (lift: number, margin: number, paint: Paint) =>
    // biome-ignore format: four corners
    polygon([
      [x + lift, 1.95 - margin, 3.17 + margin], [x + lift, 1.95 - margin, 2.15 - margin],
      [x + lift, 2.44 + margin, 2.15 - margin], [x + lift, 2.44 + margin, 3.04 + margin],
    ], paint);
  return [
    ...sideWindow(0, 0.05, PALETTE.charcoal),
    ...sideWindow(PAINT_LIFT, 0, glazing),
    ...placed(plate([0, 0, 0], 0.03, 1.2, PALETTE.charcoal), [x, 1.92, 2.02], 90),
    ...box([x, 1.78, 2.2], [0.06, 0.05, 0.2], PALETTE.rock),
    // biome-ignore format: a path
    ...piping([[HALF_WIDTH, 1.85, 3.25], [1.42, 1.95, 3.3], [1.42, 2.4, 3.3], [HALF_WIDTH, 2.5, 3.1]], 0.02, PALETTE.charcoal),
    ...box([1.42, 2.18, 3.3], [0.18, 0.36, 0.07], PALETTE.charcoal),
    ...placed(lamp(0.16), [0.9, 1.42, NOSE + 0.03]),
    ...box([0.9, 1.7, NOSE], [0.22, 0.08, 0.06], PALETTE.signal),
    ...placed(windscreen, [0.55, 2.22, 3.335], 0, -15.4),
  ];
}

function cab(): Mesh {
  // The silencer stands between the bed's front at 1.2 and the cab's back at 1.42. With its centre
  // at 1.31 and a radius of 0.11 it just fills that space, so moving either one means moving it
  // too.
  const silencer = rod([1, 1.2, 1.31], [1, 2.3, 1.31], 0.11, PALETTE.steel, 6);
  // biome-ignore format: an outline
  const hatch = lathe([[0.5, 0, BODY], [0.46, 0.09, PALETTE.olive], [0, HEIGHT - 2.64, BODY]], 10);
  // The hatch rests on the cab roof at 2.64 and its outline ends at `HEIGHT - 2.64`, which puts
  // its crown at `HEIGHT`.
  return [
    ...cabShell(),
    ...onBothSides([...cabSide(), ...silencer, ...rod([1, 2.3, 1.31], [1, 2.72, 1.31], 0.06, PALETTE.charcoal)]),
    ...box([0, 1.9, 1.31], [1.6, 1.4, 0.24], PALETTE.charcoal),
    ...plate([0, 1.42, NOSE + PAINT_LIFT], 1.3, 0.62, toned(PALETTE.charcoal, 0.6)),
    ...repeated(4, (i) => box([0, 1.19 + i * 0.15, NOSE + 0.03], [1.3, 0.06, 0.06], BODY)),
    ...placed(hatch, [0, 2.64, 2.3]),
  ];
}

function bed(): Mesh {
  const length = BED.front - BED.rear;
  const middle = (BED.front + BED.rear) / 2;
  const y = (BED.floor + BED.rail) / 2;
  const tall = BED.rail - BED.floor;
  // Five stakes in four equal steps. The 0.06 inset is half a stake's width, so the end stakes
  // finish flush with the bed.
  const stake = (i: number) =>
    box([HALF_WIDTH, y, BED.rear + 0.06 + (i * (length - 0.12)) / 4], [0.1, tall, 0.12], PALETTE.olive);
  const board = (i: number) =>
    box(
      [0, BED.floor + (i + 0.5) * (tall / 3), middle],
      [2 * HALF_WIDTH, tall / 3 - 0.025, length],
      weathered(toned(BODY, 0.9 + 0.12 * i)),
      2.4,
    );
  // The dark box is slightly smaller than the boards around it and shows as shadow through the
  // 0.025 gaps between them.
  return [
    ...box([0, y, middle], [2 * HALF_WIDTH - 0.06, tall, length - 0.06], PALETTE.charcoal),
    ...repeated(3, board),
    ...onBothSides(repeated(5, stake)),
  ];
}

/** Canvas over five hoops, sagging between them. */
function tilt(): Mesh {
  const bays = 4;
  // biome-ignore format: the left half of a hoop, as [x, y, normal x, normal y]
  const half = [[1.23, 1.68, 1, 0], [1.22, 2.05, 1, 0], [1.19, 2.48, 1, 0.2], [1.02, 2.69, 0.5, 1], [0.5, HEIGHT, 0.1, 1]];
  // Adds the right half by walking the left one backwards with x negated, giving ten points in one
  // continuous run. `toReversed` copies, so `half` keeps its order.
  const hoop = [...half, ...half.toReversed().map(([x, y, outX, outY]) => [-x, y, -outX, outY])];
  const stations = [0, 0.08, 0.5, 0.92];
  // Four stations in each of four bays, plus one row to close the front: 17 rows. Row 16 has
  // `along` 0 in bay 4, which lands exactly on `BED.front`.
  const rows = times(bays * stations.length + 1, (i) => {
    const along = stations[i % stations.length];
    const z = lerp(BED.rear, BED.front, (Math.floor(i / stations.length) + along) / bays);
    // Zero at a hoop, about 0.5 at station 0.08 and 1 in mid-bay, so the cloth drops quickly
    // beside a hoop and flattens out between.
    const sag = Math.sqrt(Math.sin(along * Math.PI));
    return hoop.map(([x, y, outX, outY]) => {
      const normal = vec(outX, outY, 0).normalize();
      // The cloth moves inwards by up to 0.06. The bottom edge, at 1.68, is below the limit and
      // stays straight.
      const position = vec(x, y, z).addScaledVector(normal, y > 1.7 ? -0.06 * sag : 0);
      // Tilts the normal along the truck only after the position is taken, so the sag itself stays
      // in the hoop's plane. Hoop rows are set to 0; the formula alone would give them 0.45 and
      // light them as if they leaned forwards.
      normal.setZ(along ? (0.5 - along) * 0.9 : 0).normalize();
      return painted(position, normal, toned(CANVAS, 1.05 - 0.3 * sag + 0.14 * noise(x * 2, y * 2, z * 2)));
    });
  });
  const end = (z: number) => hoop.map(([x, y]): Point => [x, y, z]);
  // Eight straps, each centred in its eighth of the length, so none falls on a hoop. They reach
  // from 1.51 to 1.81 and bridge the canvas edge and the bed rail.
  const strap = (i: number) =>
    box([1.22, 1.66, lerp(BED.rear, BED.front, (i + 0.5) / 8)], [0.05, 0.3, 0.05], PALETTE.leather);
  return [
    ...lattice(rows),
    ...polygon(end(BED.front), toned(CANVAS, 0.8)),
    ...polygon(end(BED.rear).reverse(), toned(CANVAS, 0.8)),
    ...placed(plate([0, 0, 0], 1.7, 0.7, PALETTE.charcoal), [0, 2.1, BED.rear - PAINT_LIFT], 180),
    ...rod([-0.92, 2.48, BED.rear + 0.02], [0.92, 2.48, BED.rear + 0.02], 0.085, CANVAS, 6),
    ...onBothSides(repeated(8, strap)),
  ];
}

function markings(): Mesh {
  const roundel = [
    ...disc([0, 0, 0], 0.3, PALETTE.olive, 14),
    ...placed(chevron(0.34, PALETTE.chalk), [0, 0, PAINT_LIFT]),
  ];
  // Side markings are turned to each side instead of going through `onBothSides`, because a
  // mirrored number would read backwards. The roundel sits in mid-bay, between the hoops at -1.17
  // and 0.015, and far enough out to clear the sagging cloth.
  return [
    ...SIDES.flatMap((side) => [
      ...placed(roundel, [side * 1.225, 2.17, -0.58], side * 90),
      ...placed(lettering('34', 0.28, PALETTE.chalk), [side * (HALF_WIDTH + PAINT_LIFT), 1.58, 2.7], side * 90),
      ...placed(hazardBand(0.6, 0.2), [side * 0.85, 0.76, HALF_LENGTH]),
    ]),
    ...placed(signboard('HX34', 0.13, PALETTE.charcoal, PALETTE.chalk), [0, 0.76, HALF_LENGTH - PAINT_LIFT / 2]),
    ...placed(hazardBand(2.1, 0.16), [0, 0.72, -HALF_LENGTH], 180),
  ];
}

export function truck(): Model {
  const mesh = [...shaded([...chassis(), ...cab(), ...bed(), ...tilt()], 0.5, 0.8), ...markings()];
  return anchored(PLACEMENTS.truck, mesh, footprint([0, 0], 2.3, 6.7, 0.9, 0.7));
}
