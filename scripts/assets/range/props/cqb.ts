/** A plywood house, open to the sky, for close quarters, with a raised lookout over its rooms. */
import { Color } from 'three';
import type { Model } from '../kit/glb';
import type { Point } from '../kit/maths';
import type { Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { crate, drum, ladder, lamp, PLANK, sandbags, TIMBER, varied, weathered } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import { beam, box, lathe, placed, repeated, sheet, toned } from './shapes';
import { chevron, hazardBand, lettering, PAINT_LIFT, signboard } from './signs';

/**
 * Builds the house from a table of walls, each a string with one letter per bay. Every wall is
 * made flat along X from its own origin, bay by bay with posts and a top plate, and then turned
 * and moved into place. One random sequence runs through the walls and then the upper room, so an
 * extra draw anywhere changes the colours after it. The painted marks join after the shading, so
 * they keep their full colour.
 */
const PLYWOOD = new Color('#b5a692');
const BAY = 1.5;
const HEIGHT = 2.5;
const THICKNESS = 0.08;
const FACE = THICKNESS / 2 + PAINT_LIFT;
const FRONT = 3.75;

/** The heights between which a bay is boarded: plain, braced, painted, window, door. */
// biome-ignore format: a table
const BOARDING: Record<string, [from: number, to: number][]> = {
  '-': [[0, HEIGHT]],
  '/': [[0, HEIGHT]],
  '=': [[0, HEIGHT]],
  W: [[0, 1.05], [1.9, HEIGHT]],
  D: [[2.1, HEIGHT]],
};

/** Seen from outside, a wall runs to the right from its start. */
interface Wall {
  start: Point;
  yaw: number;
  bays: string;
  isInner?: boolean;
}

/**
 * Walls fit a grid of 1.5 m bays: eight letters span the 12 m front, five the 7.5 m side. The
 * first four run once round the house, each starting where the last one ended, and the last four
 * do the same for the upper room. The end of each wall must fall on a post of another, as
 * partition sets none there.
 */
const WALLS: Wall[] = [
  { start: [-6, 0, FRONT], yaw: 0, bays: '/W=D-W=W' },
  { start: [6, 0, FRONT], yaw: 90, bays: '/W=D/' },
  { start: [6, 0, -FRONT], yaw: 180, bays: '/W-/D=W/' },
  { start: [-6, 0, -FRONT], yaw: 270, bays: '=W/W/' },
  { start: [-6, 0, -0.75], yaw: 0, bays: '-D/-=/D-', isInner: true },
  { start: [-1.5, 0, FRONT], yaw: 90, bays: '/D-', isInner: true },
  { start: [1.5, 0, -0.75], yaw: 90, bays: 'W/', isInner: true },
  { start: [-6, HEIGHT, -0.75], yaw: 0, bays: 'W=W' },
  { start: [-1.5, HEIGHT, -0.75], yaw: 90, bays: 'WD' },
  { start: [-1.5, HEIGHT, -FRONT], yaw: 180, bays: '/W-' },
  { start: [-6, HEIGHT, -FRONT], yaw: 270, bays: 'W/' },
];

/**
 * A kind that is missing from BOARDING makes this throw. A teal bay draws one random number and
 * the others two, so changing a letter also shifts the colours of later bays.
 */
function bay(kind: string, x: number, { start: [, floor], isInner }: Wall, next: () => number): Mesh {
  const colour = varied(kind === '=' ? PALETTE.teal : mix(PLYWOOD, PALETTE.khaki, next() * 0.6), next, 0.12);
  // Dim indoors, so that doors and windows read from afar and a figure shows in them.
  const indoors = mix(colour, PALETTE.shade, 0.72);
  // Boards are painted before the wall is lifted to its floor, so their y starts at 0 upstairs
  // too. Without this test the upper room would have ground dirt at its foot.
  const paint = (tone: Color) => (floor ? tone : weathered(tone));
  const brace = beam([x - BAY / 2, 0.1, 0], [x + BAY / 2, HEIGHT - 0.1, 0], 0.14, 0.11, PLANK);
  const boards = BOARDING[kind].flatMap(([from, to]) => {
    // The sheet is centred on x = 0, so the copy turned by 180 covers the same bay from behind.
    const board = (tone: Color) =>
      sheet([-BAY / 2, from, THICKNESS / 2], [BAY, 0, 0], [0, to - from, 0], paint(tone), 0.9);
    // Just the edges of an opening get a trim: 1.05 and 1.9 for a window, 2.1 for a door, none for
    // a full board.
    const trims = [from, to].filter((y) => y > 0 && y < HEIGHT);
    return [
      ...placed(board(isInner ? indoors : colour), [x, 0, 0]),
      ...placed(board(indoors), [x, 0, 0], 180),
      ...trims.flatMap((y) => beam([x - BAY / 2, y, 0], [x + BAY / 2, y, 0], 0.18, 0.09, TIMBER)),
    ];
  });
  return kind === '/' ? [...boards, ...brace] : boards;
}

function partition(wall: Wall, next: () => number): Mesh {
  const { start, yaw, bays } = wall;
  const length = bays.length * BAY;
  const parts = [
    ...[...bays].flatMap((kind, i) => bay(kind, (i + 0.5) * BAY, wall, next)),
    ...repeated(bays.length, (i) => beam([i * BAY, 0, 0], [i * BAY, HEIGHT, 0], 0.15, 0.19, varied(TIMBER, next))),
    // Each wall's plate lies at a height of its own, or two would flicker where they cross.
    ...box([length / 2, HEIGHT + next() * 0.03, 0], [length + 0.22, 0.13, 0.23], TIMBER),
  ];
  return placed(parts, start, yaw);
}

/** The floor and the tin roof of the upper room. */
function lookout(next: () => number): Mesh {
  // Sheets are 0.78 wide on a step of 0.75, and every other one lies 0.03 higher, so the overlaps
  // do not share a plane.
  const tin = (i: number) => box([(i - 3) * 0.75, (i % 2) * 0.03, 0], [0.78, 0.06, 3.8], varied(PALETTE.rust, next));
  // The ladder leans towards the upper room and meets its doorway, the second bay of the 'WD'
  // wall, whose middle is at z = -3.
  return [
    ...box([-3.75, HEIGHT, -2.25], [4.5, 0.1, 3], PLANK, 1.5),
    ...placed(repeated(7, tin), [-3.75, 2 * HEIGHT + 0.2, -2.25], 0, 4),
    ...box([-3.75, 2 * HEIGHT + 0.13, -FRONT], [4.6, 0.24, 0.14], TIMBER),
    ...placed(ladder(HEIGHT + 0.8, 0.8, PLANK), [-0.65, 0, -3], 90),
    ...placed(lamp(0.22), [-1.5, 2 * HEIGHT - 0.3, -0.5], 20, 20),
  ];
}

function tyres(count: number): Mesh {
  const rubber = PALETTE.charcoal;
  // biome-ignore format: an outline
  const tyre = lathe([[0.34, 0, rubber], [0.44, 0.12, rubber], [0.36, 0.26, toned(rubber, 1.4)], [0.22, 0.26, toned(rubber, 1.8)], [0, 0.1, toned(rubber, 0.3)]], 9);
  // A tyre is 0.26 high on a step of 0.25, so each sinks slightly into the one below.
  return repeated(count, (i) => placed(tyre, [(i % 2) * 0.06, i * 0.25, 0]));
}

function markings(): Mesh {
  // This lies just in front of the boards. The x values below are the middles of bays in the front
  // wall, such as -2.25 for its third letter, so the marks must move if that string changes.
  const z = FRONT + FACE;
  return [
    ...placed(hazardBand(1.34, 0.26), [-0.75, 2.29, z]),
    ...placed(lettering('C', 0.9, PALETTE.chalk), [-2.25, 1.5, z]),
    ...placed(lettering('3', 0.9, PALETTE.chalk), [3.75, 1.5, z]),
    ...repeated(2, (i) => placed(chevron(0.5, PALETTE.signal), [0.55 + i * 0.36, 1.45, z], 0, 0, 90)),
    ...placed(signboard('C3', 0.5, PALETTE.charcoal, PALETTE.chalk), [-3.75, HEIGHT + 1.4, -0.75 + FACE]),
  ];
}

export function cqb(): Model {
  const next = random(41);
  const body = [
    ...WALLS.flatMap((wall) => partition(wall, next)),
    ...lookout(next),
    ...placed(sandbags(4, 3, 14), [2.3, 0, FRONT + 0.4]),
    ...placed(crate(1), [-5.1, 0, FRONT + 0.75], 10),
    ...placed(drum(PALETTE.rust), [-4.05, 0, FRONT + 0.55]),
    ...placed(drum(PALETTE.teal), [3.4, 0, 0.6]),
    ...placed(tyres(3), [5.2, 0, FRONT + 0.65]),
  ];
  return anchored(PLACEMENTS.cqb, [...shaded(body, 0.9, 0.8), ...markings()], footprint([0, 0.2], 12, 8, 1.1, 0.5));
}
