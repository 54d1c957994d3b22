/**
 * The studio: a brick workshop. The viewer stands outside it and can turn it, so whichever wall is nearest must
 * vanish. Everything on a wall is therefore flat and faces inwards; its relief and its light are painted.
 */
import { Color, Matrix3, Matrix4, type Vector3 } from 'three';
import type { Model } from '../kit/glb';
import { clamp, smooth } from '../kit/maths';
import type { Mesh, Paint } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { noise, random } from '../kit/random';
import { GLASS, PLANK, TIMBER, varied } from './dressing';
import { tidied } from './finish';
import { ROOM } from './placements';
import { beam, disc, lathe, placed, plate, polygon, repeated, SIDES, sheet, toned } from './shapes';
import { chevron, hazardBand, lettering } from './signs';

const { width: WIDTH, height: HEIGHT } = ROOM;
const HALF = WIDTH / 2;
const BRICKS = ['#a56652', '#9a5d4f', '#ad755b', '#8d5850', '#9f6c5c'].map((hex) => new Color(hex));
const MORTAR = new Color('#6f625e');
/**
 * Parts above 1 make a lamp brighten the brick it is multiplied with, red more than blue.
 */
const LAMPLIGHT = new Color(1.7, 1.5, 1.2);
const PLINTH = 0.3;
const COURSES = 20;
const BRICKS_IN_COURSE = 14;
const JOINT = 0.014;
const LAMPS_X = [-1.25, 1.25];

/** Things on a wall lie in layers, this far apart. */
const layer = (index: number) => index * 0.004;

/** Dim in the corners, warm under each lamp. */
function wallLight({ x, y }: Vector3): Color {
  // The ranges start below zero, so the light at the very edge of a wall is dim but not yet at its
  // lowest.
  const corners = smooth(-0.35, 0.6, HALF - Math.abs(x)) * smooth(-0.5, 0.5, y) * smooth(-0.4, 0.4, HEIGHT - y);
  // The larger of the two pools counts, so they do not add up where they meet. The factors stretch
  // a pool upright: it fades out 1 / 1.3 = 0.77 m to the side but 1 / 0.8 = 1.25 m above and
  // below.
  const pool = Math.max(...LAMPS_X.map((lampX) => smooth(1, 0.1, Math.hypot((x - lampX) * 1.3, (y - 1.75) * 0.8))));
  return mix(mix(PALETTE.shade, new Color(1, 1, 1), corners), LAMPLIGHT, pool);
}

/** A rectangle on the wall, as [centre x, centre y, width, height]. */
type Patch = [x: number, y: number, width: number, height: number];

/**
 * The depth is a layer number, not metres, and may be a fraction: 2.5 lies 10 mm off the wall.
 */
const patch = ([x, y, width, height]: Patch, depth: number, paint: Paint, cell?: number) =>
  plate([x, y, layer(depth)], width, height, paint, cell);

function brickwork(opening: Patch, next: () => number): Mesh {
  const [length, rise] = [WIDTH / BRICKS_IN_COURSE, (HEIGHT - PLINTH) / COURSES];
  // A brick is dropped if it lies wholly within the opening. One that is cut by the edge stays,
  // and the feature, on a higher layer, covers part of it.
  const isHidden = (x: number, y: number) =>
    Math.abs(x - opening[0]) < (opening[2] - length) / 2 && Math.abs(y - opening[1]) < (opening[3] - rise) / 2;
  return repeated(COURSES, (course) =>
    repeated(BRICKS_IN_COURSE + (course % 2), (i) => {
      // Odd courses start half a brick further left and have one brick more; the clamp then cuts
      // their first and last bricks to halves at the corners of the room.
      const start = (i - (course % 2) / 2) * length - HALF;
      const [left, right] = [start, start + length].map((x) => clamp(x, -HALF, HALF));
      const [x, y] = [(left + right) / 2, PLINTH + (course + 0.5) * rise];
      // This returns before any random number is drawn, so a change to an opening also shifts the
      // colours of the bricks, boards and panels that come later.
      if (isHidden(x, y)) return [];
      const colour = varied(BRICKS[Math.floor(next() * BRICKS.length)], next, 0.14);
      // The paint is asked at the four corners, so the two upper ones come out lighter and the
      // face shades from top to bottom.
      return patch([x, y, right - left - JOINT, rise - JOINT], 1, (at) => toned(colour, at.y > y ? 1.15 : 0.85));
    }),
  );
}

/** A raised board: its shadow, its lit upper edge, its face. */
function relief([x, y, width, height]: Patch, depth: number, colour: Color): Mesh {
  // The shadow is 12 mm lower and 12 mm larger on each side, so it is flush with the board's top,
  // shows 12 mm at the sides and 24 mm below.
  return [
    ...patch([x, y - 0.012, width + 0.024, height + 0.024], depth, toned(colour, 0.25)),
    ...patch([x, y, width, height], depth + 0.5, (at) => toned(colour, at.y > y ? 1.15 : 0.85)),
  ];
}

/**
 * The hood lies one layer before the round lamp and starts at its centre, y = 2, so the lower half
 * of the lamp is what shows.
 */
function sconce(x: number): Mesh {
  // biome-ignore format: four corners
  const hood = polygon([[x - 0.13, 2, layer(4)], [x + 0.13, 2, layer(4)], [x + 0.04, 2.12, layer(4)], [x - 0.04, 2.12, layer(4)]], PALETTE.charcoal);
  return [
    ...patch([x, 2.26, 0.02, 0.28], 3, PALETTE.charcoal),
    ...disc([x, 2, layer(3)], 0.055, toned(LAMPLIGHT, 0.8)),
    ...hood,
  ];
}

const WINDOW: Patch = [0, 1.5, 1.5, 1.1];
/**
 * A height of 2.06 about a centre at 1.03 brings the foot of the door to the floor.
 */
const DOOR: Patch = [0, 1.03, 1.1, 2.06];
const BOARD: Patch = [0, 1.45, 1.4, 0.9];

function steelWindow(): Mesh {
  const [, y, width, height] = WINDOW;
  // Across the pane the weight runs from about 0.1 at the bottom to about 1 at the top, from
  // orange to dark glass.
  const dusk: Paint = (at) => mix(new Color('#ffc79a'), toned(GLASS, 0.9), (at.y - y) / height + 0.55);
  // The trees stand on the pane's lower edge, 1.5 - 0.5 = 1, behind the bars on layer 5. At 0.11 m
  // apart and 0.18 m wide they overlap into one wood.
  const pine = (x: number, tall: number) =>
    // biome-ignore format: a triangle
    polygon([[x - 0.09, 1, layer(4)], [x + 0.09, 1, layer(4)], [x, 1 + tall, layer(4)]], PALETTE.needle);
  return [
    ...relief(WINDOW, 2, PALETTE.charcoal),
    ...patch([0, y, width - 0.1, height - 0.1], 3, dusk),
    ...repeated(12, (i) => pine((i - 5.5) * 0.11, 0.26 + 0.14 * noise(i * 1.7, 0, 0))),
    ...repeated(3, (i) => patch([(i - 1) * 0.35, y, 0.025, height], 5, PALETTE.charcoal)),
    ...SIDES.flatMap((side) => patch([0, y + side * 0.17, width, 0.025], 5, PALETTE.charcoal)),
    ...SIDES.flatMap((side) => relief([0, y + side * (height / 2 + 0.04), width + 0.2, 0.1], 6, PALETTE.rock)),
  ];
}

function steelDoor(): Mesh {
  // The frame begins at layer 4 because the skirting, on layers 2 and 2.5, runs on across the
  // doorway.
  return [
    ...patch(DOOR, 4, PALETTE.charcoal),
    ...relief([0, 1.02, 0.96, 1.96], 5, PALETTE.teal),
    ...[0.62, 1.48].flatMap((y) => relief([0, y, 0.68, 0.66], 6, toned(PALETTE.teal, 1.2))),
    ...relief([0.36, 1.05, 0.16, 0.035], 7, PALETTE.chalk),
    ...placed(hazardBand(0.92, 0.13), [0, 0.14, layer(7)]),
    ...placed(lettering('01', 0.24, PALETTE.chalk), [0, 1.48, layer(7)]),
  ];
}

function targetBoard(): Mesh {
  const rings = [PALETTE.chalk, PALETTE.charcoal, PALETTE.chalk, PALETTE.charcoal, PALETTE.signal];
  // Five discs lie on one another, half a layer apart, with radii from 0.28 down to 0.056; each
  // leaves a ring of the one below in sight.
  const target = (x: number) =>
    rings.flatMap((colour, i) => disc([x, 1.45, layer(4 + i / 2)], 0.28 - i * 0.056, colour, 20));
  return [
    ...relief(BOARD, 2, TIMBER),
    ...patch([0, 1.45, 1.3, 0.8], 3, PALETTE.sand),
    ...SIDES.flatMap((side) => target(side * 0.32)),
  ];
}

function banner(): Mesh {
  return [
    ...relief(BOARD, 2, PALETTE.olive),
    ...placed(chevron(0.36, PALETTE.signal), [-0.38, 1.45, layer(3)]),
    ...placed(lettering('HX', 0.36, PALETTE.chalk), [0.25, 1.45, layer(3)]),
  ];
}

/** Faces +Z from z = 0. */
function wallWith(opening: Patch, feature: Mesh, next: () => number): Mesh {
  const masonry = [
    ...patch([0, HEIGHT / 2, WIDTH, HEIGHT], 0, MORTAR, 0.5),
    ...brickwork(opening, next),
    ...repeated(5, (i) =>
      relief([(i - 2) * 0.795, PLINTH / 2 + 0.012, 0.775, PLINTH - 0.024], 2, varied(PALETTE.rock, next, 0.1)),
    ),
  ];
  // The light is worked out while the wall still faces +Z, since it reads x as the way along the
  // wall. The feature joins afterwards and keeps its own colours.
  const lit = masonry.map((vertex) => ({ ...vertex, colour: wallLight(vertex.position).multiply(vertex.colour) }));
  return [...lit, ...feature, ...LAMPS_X.flatMap(sconce)];
}

/** Dark, because the studio's lamp shines straight down on it. */
function floor(next: () => number): Mesh {
  const boards = 18;
  const pitch = WIDTH / boards;
  const light = ({ x, z }: Vector3) => 0.14 + 0.4 * smooth(2.6, 0.4, Math.hypot(x, z));
  const board = (x: number, from: number, to: number) => {
    const colour = varied(mix(PLANK, TIMBER, next()), next, 0.12);
    // The second edge runs towards -Z, which turns the face upwards. Boards stop 4 mm short at
    // either end, and the dark sheet below shows through the gaps.
    return sheet(
      [x + 0.005, 0.003, to - 0.004],
      [pitch - 0.01, 0, 0],
      [0, 0, from - to + 0.008],
      (at) => toned(colour, light(at)),
      0.8,
    );
  };
  const strip = (i: number) => {
    // The joints shift by 0.45 m from strip to strip and repeat after three, so neighbouring
    // strips have no joint in line.
    const joints = [-HALF, -1.3 + (i % 3) * 0.45, 0.4 + (i % 3) * 0.45, HALF];
    return repeated(3, (j) => board(i * pitch - HALF, joints[j], joints[j + 1]));
  };
  return [...sheet([-HALF, 0, HALF], [WIDTH, 0, 0], [0, 0, -WIDTH], toned(TIMBER, 0.08)), ...repeated(boards, strip)];
}

function ceiling(): Mesh {
  const plaster: Paint = ({ x, z }) => mix(PALETTE.shade, PALETTE.sand, smooth(2.9, 0.3, Math.hypot(x, z)));
  // biome-ignore format: an outline
  const lamp = lathe([[0, -0.09, toned(LAMPLIGHT, 0.8)], [0.2, -0.06, toned(LAMPLIGHT, 0.8)], [0.24, -0.06, PALETTE.charcoal], [0.22, 0, PALETTE.charcoal]], 14);
  // Here the second edge runs towards +Z, so the ceiling faces down. The beams have no ends, as
  // they run from wall to wall.
  return [
    ...sheet([-HALF, HEIGHT, -HALF], [WIDTH, 0, 0], [0, 0, WIDTH], plaster, 0.5),
    ...repeated(4, (i) => beam([-HALF, HEIGHT - 0.05, i - 1.5], [HALF, HEIGHT - 0.05, i - 1.5], 0.13, 0.1, TIMBER)),
    ...placed(lamp, [0, HEIGHT, 0]),
  ];
}

/** From metres to the units that the studio scales back, which differ across and upwards. */
function inRoomUnits(mesh: Mesh): Mesh {
  const { width, height, centreX, centreZ } = ROOM.units;
  const stretch = new Matrix4()
    .makeScale(width / WIDTH, height / HEIGHT, width / WIDTH)
    .setPosition(centreX, 0, centreZ);
  // Across and upwards are scaled differently, so normals need a matrix of their own to stay at
  // right angles to their faces.
  const forNormals = new Matrix3().getNormalMatrix(stretch);
  // Vertices of a face can share one normal vector, so each is cloned; changing it in place would
  // transform it several times.
  return mesh.map((vertex) => ({
    ...vertex,
    position: vertex.position.clone().applyMatrix4(stretch),
    normal: vertex.normal.clone().applyNormalMatrix(forNormals),
  }));
}

export function room(): Model {
  // One seeded sequence serves the walls and then the floor, so a build repeats exactly, but
  // another order of calls would recolour the room.
  const next = random(53);
  // Each wall moves back to z = -HALF first and turns about the room's centre second. The window
  // ends up at -Z, the door at -X, the banner at +Z and the targets at +X.
  const walls = [
    wallWith(WINDOW, steelWindow(), next),
    wallWith(DOOR, steelDoor(), next),
    wallWith(BOARD, banner(), next),
    wallWith(BOARD, targetBoard(), next),
  ].flatMap((wall, side) => placed(placed(wall, [0, 0, -HALF]), [0, 0, 0], side * 90));
  return { mesh: inRoomUnits(tidied([...walls, ...floor(next), ...ceiling()])), roughness: 1 };
}
