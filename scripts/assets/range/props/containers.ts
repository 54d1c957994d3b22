/**
 * The container yard. Every container lies across the range with its near side in the plane that stops shots, and
 * spans up to three neighbouring stacks. The yard is too big to bake, so its shade is painted.
 */
import { Color } from 'three';
import type { Model } from '../kit/glb';
import { times, vec } from '../kit/maths';
import type { Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { varied } from './dressing';
import { anchored, footprint } from './finish';
import { type Occluder, PLACEMENTS } from './placements';
import { lattice, painted, placed, plate, SIDES, toned } from './shapes';
import { chevron, lettering } from './signs';

const TIER_HEIGHT = 2.6;
const DEPTH = 2.44;
const LONGEST_SPAN = 3;
const FRAME = 0.16;
const RECESS = 0.09;
/** The near side stands this far before the plane, which then lies within the steel. */
const OVERHANG = 0.12;
/** More than other paint, as the far rows are drawn from 100 m away. */
const SIGN_LIFT = 0.03;

const PAINTS = [
  PALETTE.rust,
  PALETTE.teal,
  new Color('#c29a52'),
  PALETTE.denim,
  new Color('#aeb3bd'),
  new Color('#5d8468'),
];

interface Container {
  dist: number;
  left: number;
  right: number;
  bottom: number;
  top: number;
  spans: number;
  /** No other container stands on some part of it. */
  showsRoof: boolean;
}

const centreZ = (dist: number) => -dist + OVERHANG - DEPTH / 2;

const tiersOf = ({ height }: Occluder) => Math.round(height / TIER_HEIGHT);

function tierOfContainers(stacks: Occluder[], tier: number): Container[] {
  const containers: Container[] = [];
  for (const stack of stacks.filter((candidate) => tiersOf(candidate) > tier)) {
    const { dist, lateral, halfW, height } = stack;
    const showsRoof = tiersOf(stack) === tier + 1;
    const top = showsRoof ? height : (tier + 1) * TIER_HEIGHT;
    const [left, right] = [lateral - halfW, lateral + halfW];
    const last = containers.at(-1);
    const continues = last?.dist === dist && last.right === left && Math.abs(last.top - top) < 0.01;
    if (continues && last.spans < LONGEST_SPAN) {
      Object.assign(last, { right, spans: last.spans + 1, showsRoof: last.showsRoof || showsRoof });
    } else {
      containers.push({ dist, left, right, bottom: tier * TIER_HEIGHT, top, spans: 1, showsRoof });
    }
  }
  return containers;
}

/** One fold of the sheet: how far along it, how deep, how light. The key light comes from the right. */
// biome-ignore format: a table
const DEEP_FOLD = [[0, RECESS, 0.72], [0.28, RECESS, 0.36], [0.38, 0.03, 0.92], [0.92, 0.03, 1.14]];
// biome-ignore format: a table
const SHALLOW_FOLD = [[0, RECESS, 0.55], [0.2, 0.04, 1.1]];

/** Ribbed steel that faces +Z and is centred on the origin, as every side below is. */
function ribs(width: number, height: number, colour: Color, fold: number[][], pitch: number, next: () => number): Mesh {
  const count = Math.round(width / pitch);
  const columns = times(count + 1, (rib) => {
    const wear = next();
    return fold.map(([along, depth, light]) => ({ x: ((rib + along) / count - 0.5) * width, depth, light, wear }));
  })
    .flat()
    .slice(0, count * fold.length + 1);
  const edge = (y: number, dirt: number) =>
    columns.map(({ x, depth, light, wear }) =>
      painted(vec(x, y, -depth), vec(0, 0, 1), toned(mix(colour, PALETTE.leather, dirt * (0.45 + wear ** 2)), light)),
    );
  return lattice([edge(-height / 2, 0.85), edge(height / 2, 0.08)]);
}

/** Posts and rails, and their inner edge in shade. */
function framing(width: number, height: number, colour: Color): Mesh {
  // biome-ignore format: once round
  const corners = [[-1, -1], [1, -1], [1, 1], [-1, 1], [-1, -1]];
  const ring = (inset: number, z: number, light: number) =>
    corners.map(([x, y]) => {
      const position = vec(x * (width / 2 - inset), y * (height / 2 - inset), z);
      return painted(position, vec(0, 0, 1), toned(colour, light * (y > 0 ? 1 : 0.6)));
    });
  return lattice([ring(0, 0, 1.1), ring(FRAME * 0.85, 0, 0.9), ring(FRAME, -RECESS, 0.25)]);
}

function castings(width: number, height: number): Mesh {
  return SIDES.flatMap((x) =>
    SIDES.flatMap((y) =>
      plate([x * (width / 2 - 0.12), y * (height / 2 - 0.1), SIGN_LIFT], 0.24, 0.2, PALETTE.charcoal),
    ),
  );
}

function doors(height: number, colour: Color): Mesh {
  const bar = (x: number) => plate([x, 0, SIGN_LIFT], 0.05, height - 0.16, toned(PALETTE.rock, 1.4));
  return [
    ...plate([0, 0, -RECESS], DEPTH - FRAME, height - FRAME, toned(colour, 0.25)),
    ...SIDES.flatMap((side) => [
      ...plate([side * 0.54, 0, -0.04], 1.02, height - 2 * FRAME, ({ y }) => toned(colour, 0.8 + y * 0.15)),
      ...bar(side * 0.22),
      ...bar(side * 0.72),
      ...plate([side * 0.47, -0.3, 0], 0.62, 0.08, PALETTE.charcoal),
    ]),
  ];
}

/** The owner's mark or the box's number, on a flat panel over the ribs. */
function livery(length: number, colour: Color, next: () => number): Mesh {
  const isPale = colour.g > 0.3;
  const ink = isPale ? PALETTE.charcoal : PALETTE.chalk;
  const isLong = length > 6;
  const mark = isLong
    ? [...placed(chevron(0.7, ink), [-0.85, 0, 0], 0, 0, -90), ...placed(lettering('HX', 0.66, ink), [0.4, 0, 0])]
    : lettering(String(1 + Math.floor(next() * 7)), 0.6, ink);
  const panel = plate([0, 0, -0.01], isLong ? 2.8 : 0.9, isLong ? 1.1 : 0.95, toned(colour, 0.85));
  const x = (next() < 0.5 ? 1 : -1) * (length / 2 - (isLong ? 2.3 : 1));
  return placed([...panel, ...placed(mark, [0, 0, SIGN_LIFT])], [x, 0.3, 0]);
}

const touch = (a: Container, b: Container) =>
  a.dist === b.dist && a.left <= b.right && b.left <= a.right && a.bottom <= b.top + 0.01 && b.bottom <= a.top + 0.01;

/** No container has the paint of one that it touches. */
function paintsOf(yard: Container[], next: () => number): Color[] {
  const chosen: Color[] = [];
  for (const each of yard) {
    const free = PAINTS.filter((paint) => !chosen.some((other, i) => other === paint && touch(each, yard[i])));
    chosen.push(free[Math.floor(next() ** 1.4 * free.length)]);
  }
  return chosen;
}

function container({ dist, left, right, bottom, top, showsRoof }: Container, colour: Color, next: () => number): Mesh {
  const [length, height] = [right - left - 0.03, top - bottom];
  const side = (width: number, tall: number, fold: number[][], pitch: number) => [
    ...framing(width, tall, colour),
    ...ribs(width - FRAME, tall - FRAME, colour, fold, pitch, next),
  ];
  const near = [...side(length, height, DEEP_FOLD, 0.46), ...castings(length, height), ...livery(length, colour, next)];
  // The doors turn towards the middle of the range, where the shooter sees them.
  const inward = left > 0 ? -1 : 1;
  const roof = showsRoof ? side(length, DEPTH, SHALLOW_FOLD, 0.8) : [];
  const body = [
    ...placed(near, [0, 0, DEPTH / 2]),
    ...placed(side(length, height, SHALLOW_FOLD, 0.55), [0, 0, -DEPTH / 2], 180),
    ...placed(
      [...framing(DEPTH, height, colour), ...doors(height, colour)],
      [(inward * length) / 2, 0, 0],
      inward * 90,
    ),
    ...placed(side(DEPTH, height, SHALLOW_FOLD, 0.55), [(-inward * length) / 2, 0, 0], -inward * 90),
    ...placed(roof, [0, height / 2, 0], 0, -90),
  ];
  return placed(body, [(left + right) / 2, (bottom + top) / 2, centreZ(dist)]);
}

export function containers(): Model {
  const { occluders, yaw } = PLACEMENTS.containers;
  const next = random(11);
  const tiers = times(Math.max(...occluders.map(tiersOf)), (tier) => tierOfContainers(occluders, tier));
  const paints = paintsOf(tiers.flat(), next);
  const yard = tiers.flat().flatMap((each, i) => container(each, varied(paints[i], next, 0.12), next));
  const shadow = tiers[0].flatMap(({ dist, left, right }) =>
    footprint([(left + right) / 2, centreZ(dist)], right - left, DEPTH, 1.1),
  );
  const unturned = (mesh: Mesh) => placed(mesh, [0, 0, 0], -yaw);
  return anchored(PLACEMENTS.containers, unturned(yard), unturned(shadow));
}
