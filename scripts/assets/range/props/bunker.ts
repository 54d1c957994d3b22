/** A concrete pillbox: a firing slit towards +Z, a turfed roof, and a steel door behind. */
import { Color } from 'three';
import type { Model } from '../kit/glb';
import { camouflage } from '../kit/markings';
import { type Point, times, vec } from '../kit/maths';
import { hard, type Mesh, type Paint } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { noise, random } from '../kit/random';
import { block, Manifold, type Solid } from '../kit/solid';
import { CONCRETE, crate, drum, lamp, sandbags, weathered } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import { box, lathe, lattice, painted, placed, repeated, rod, SIDES, toned } from './shapes';
import { hazardBand, PAINT_LIFT, signboard } from './signs';

/**
 * Builds the pillbox from solids, turned outlines and small props that share one set of
 * coordinates, with y = 0 as the ground and the firing slit towards +Z. One plan, drawn at several
 * heights, gives the walls, the dark core behind the slit and the roof; earth, entrance, fittings
 * and gun are set against them. All of that is shaded in one go, then the sign is added and the
 * whole is anchored with its shadow.
 */
const TURF = new Color('#4a7040');
const GRASS_TIP = new Color('#8aa866');
const SILL = 1.3;
const LINTEL = 1.8;
const ROOF = 2.85;
/**
 * The plan, the sill and the sign follow FRONT, but the slit, its two posts and the gun carry z
 * values of their own and have to be moved by hand.
 */
const FRONT = 2.4;
const BACK = -2.4;

/** The left half of the plan, as [x, z]. */
// biome-ignore format: an outline
const PLAN = [[1.9, FRONT], [3.2, 1], [3.2, -1.9], [2.7, BACK]];

/** The plan, drawn at each height at its own size. */
function storey(...courses: [y: number, spread: number][]): Solid {
  // Each plan point gives a left and a right corner, scaled about the origin. The hull finds the
  // faces itself, so the order of corners is free, but a hollow in the plan would be filled.
  const corners = courses.flatMap(([y, spread]) =>
    PLAN.flatMap(([x, z]) => SIDES.map((side): [number, number, number] => [side * x * spread, y, z * spread])),
  );
  return Manifold.hull(corners);
}

function shell(): Mesh {
  const concrete = weathered(CONCRETE, 1.1, PALETTE.olive);
  const slit = block([0, (SILL + LINTEL) / 2, 1.9], [8, LINTEL - SILL, 3]);
  // A pour is 0.39 high on a step of 0.38, so neighbours overlap by 0.01 and the union has no gap.
  // The first narrows slightly from 1.12 to 1.11, then sharply to 1.08, where the next begins.
  const pour = (i: number) =>
    storey([i * 0.38, 1.12 - i * 0.04], [i * 0.38 + 0.33, 1.11 - i * 0.04], [i * 0.38 + 0.39, 1.08 - i * 0.04]);
  const walls = Manifold.union([...times(3, pour), storey([1.1, 1], [2.1, 1])]).subtract(slit);
  const mullion = ([x, z]: number[]) => hard(block([x, 1.55, z], [0.45, 0.6, 0.5], 0.08), concrete, { edge: 0.1 });
  const roof = storey([2.02, 1.05], [2.12, 1.13], [2.55, 1.13], [ROOF, 1.02]);
  // The second solid is the core that darkens the slit. It reaches 0.1 past sill and lintel, so
  // its ends are buried in the concrete.
  return [
    ...hard(walls, concrete, { edge: 0, maxEdge: 1.3 }),
    ...hard(storey([SILL - 0.1, 0.82], [LINTEL + 0.1, 0.82]), toned(PALETTE.charcoal, 0.5), { edge: 0 }),
    ...SIDES.flatMap((side) => mullion([side * 1.78, 2.12])),
    ...camouflage(hard(roof, CONCRETE, { edge: 0, maxEdge: 1.1 }), 0.8, [PALETTE.webbing, PALETTE.olive]),
    ...hard(block([0, SILL - 0.06, FRONT], [3.1, 0.16, 0.5], 0.05), concrete, { edge: 0.1 }),
  ];
}

/** A fan of blades, lit as the ground is. */
function tuft(next: () => number): Mesh {
  const blade = (i: number) => {
    const tip = vec((i - 1) * 0.16, 0.24 + next() * 0.16, 0.05);
    const corners = [vec(-0.07, -0.05, 0), vec(0.07, -0.05, 0), tip];
    const face = corners.map((corner) => painted(corner, vec(0, 1, 0), corner === tip ? GRASS_TIP : toned(TURF, 0.6)));
    return placed([...face, ...face.toReversed()], [0, 0, 0], i * 50 - 50);
  };
  return repeated(3, blade);
}

/** A lumpy bank of earth under long grass. */
function mound(at: Point, [width, height, depth]: Point, seed: number): Mesh {
  const next = random(seed);
  // The rise goes from 0 at the rim to 1 at the crown, where the radius is 0. The swell depends on
  // place and seed alone, so tufts stand on the same lumps that the rings draw.
  const surface = (angle: number, rise: number) => {
    const radius = 1 - rise ** 1.5;
    const [x, z] = [Math.sin(angle) * radius, Math.cos(angle) * radius];
    const swell = 1 + 0.2 * noise(x * 2.5 + seed, 0, z * 2.5);
    return vec(x * width, Math.sin((rise * Math.PI) / 2) ** 1.5 * height, z * depth).multiplyScalar(swell);
  };
  const grass: Paint = ({ x, y, z }) => mix(TURF, PALETTE.earth, 0.15 + noise(x * 1.6, y * 1.6, z * 1.6));
  const [rings, sides] = [6, 16];
  const ring = (i: number) =>
    times(sides + 1, (side) => {
      // The remainder gives the last column the angle 0 instead of a full turn, so it repeats the
      // first exactly and the seam closes.
      const point = surface(((side % sides) / sides) * 2 * Math.PI, i / rings);
      return painted(point, vec(point.x / width ** 2, 1 / height, point.z / depth ** 2).normalize(), grass);
    });
  const tufts = repeated(22, () =>
    placed(tuft(next), surface(next() * 2 * Math.PI, 0.15 + next() * 0.6).toArray(), next() * 180),
  );
  return placed([...lattice(times(rings + 1, ring)), ...tufts], at);
}

/** Faces +Z. */
function entrance(): Mesh {
  const porch = block([0, 1.1, 0.2], [1.9, 2.2, 0.9], 0.07).subtract(block([0, 0.9, 0.7], [1.1, 2, 0.6]));
  return [
    ...hard(porch, weathered(CONCRETE), { edge: 0.1 }),
    ...box([0, 0.95, 0.42], [1.04, 1.86, 0.08], weathered(PALETTE.teal), 1),
    ...repeated(2, (i) => box([0, 0.45 + i, 0.48], [1, 0.12, 0.05], PALETTE.steel)),
    ...box([0.32, 0.98, 0.5], [0.06, 0.3, 0.08], PALETTE.signal),
    ...placed(hazardBand(1.5, 0.16), [0, 2.03, 0.65 + PAINT_LIFT]),
  ];
}

function roofFittings(): Mesh {
  const { steel, rust, charcoal } = PALETTE;
  // biome-ignore format: an outline
  const cupola = lathe([[0.72, 0, steel], [0.7, 0.4, steel], [0.62, 0.4, steel], [0.62, 0.52, toned(charcoal, 0.4)], [0.72, 0.52, steel], [0.52, 0.78, steel], [0, 0.9, steel]], 12);
  // biome-ignore format: an outline
  const vent = lathe([[0.11, 0, rust], [0.11, 0.9, rust], [0.26, 0.9, charcoal], [0, 1.1, rust]], 8);
  return [
    ...placed(cupola, [-1.3, ROOF + 0.05, 0.3]),
    ...placed(vent, [1.7, ROOF, -0.9]),
    ...placed(vent, [2.5, ROOF - 0.3, -1.5]),
    ...rod([-2.5, ROOF, -1.6], [-2.5, ROOF + 2.2, -1.6], 0.025, charcoal),
    ...placed(lamp(0.2), [1.5, ROOF + 0.3, 2.05], 0, 10),
    ...rod([1.5, ROOF, 2.05], [1.5, ROOF + 0.2, 2.05], 0.05, charcoal),
  ];
}

/**
 * The barrel is turned upright along Y, and the pitch of 88 lays it two degrees short of level.
 * Its rear end starts at z = 1.9, hidden in the dark core, whose front is at 0.82 * 2.4 = 1.97.
 */
function machineGun(): Mesh {
  const { charcoal, steel, signal } = PALETTE;
  // biome-ignore format: an outline
  const barrel = lathe([[0.09, 0, steel], [0.09, 0.7, steel], [0.04, 0.72, steel], [0.04, 1, charcoal], [0.06, 1, signal], [0.06, 1.12, signal], [0, 1.12, charcoal]], 6);
  return placed(barrel, [-0.3, 1.52, 1.9], 22, 88);
}

export function bunker(): Model {
  // The second row of sandbags is turned by 47 to follow the slanted corner, which runs 1.3 in x
  // and 1.4 in z.
  const body = [
    ...shell(),
    ...mound([0, ROOF - 0.02, -0.2], [2.9, 0.42, 2.1], 1),
    ...SIDES.flatMap((side) => mound([side * 3.1, 0, -0.7], [2.2, 1.5, 2.4], 4 + side)),
    ...placed(entrance(), [0.6, 0, BACK - 0.1], 180),
    ...roofFittings(),
    ...machineGun(),
    ...placed(sandbags(4, 3, 6), [-1.3, 0, 2.95]),
    ...placed(sandbags(3, 3, 12), [3.05, 0, 2.12], 47),
    ...placed(crate(0.8), [-1.3, 0, -3.15], 12),
    ...placed(drum(PALETTE.rust), [-2.2, 0, -3]),
  ];
  // The sign hangs on the roof's upright edge: 1.13 is the spread of that edge, and 2.335 is
  // halfway between its heights of 2.12 and 2.55. It has to follow when the roof changes.
  const sign = placed(signboard('B4', 0.25, PALETTE.chalk, PALETTE.rust), [0.9, 2.335, FRONT * 1.13 + PAINT_LIFT]);
  return anchored(PLACEMENTS.bunker, [...shaded(body, 0.8), ...sign], footprint([0, 0], 7.2, 5.6, 1.3));
}
