/** Five cast blast panels in a row, which fill the rectangle that stops shots. */
import type { Model } from '../kit/glb';
import { type Point, times } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { block, Manifold, slab } from '../kit/solid';
import { CONCRETE, sandbags, varied, weathered } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import { box, disc, placed, plate, polygon, repeated, SIDES, toned } from './shapes';
import { hazardBand, lettering, PAINT_LIFT } from './signs';

/**
 * Takes the first occluder only, and loading fails if the list is empty. Panel width and height
 * follow from it, so the row keeps filling the rectangle when the placement changes.
 */
const [{ halfW: HALF_WIDTH, height: HEIGHT }] = PLACEMENTS.wall.occluders;
const PANELS = 5;
const PANEL_WIDTH = (2 * HALF_WIDTH) / PANELS;
const THICKNESS = 0.3;
const FACE = THICKNESS / 2;

/**
 * Panel 2 is at 0 and panel 0 two widths to the left. Fractions work too: `ties` passes 0.5 to get
 * the joint between panels 0 and 1.
 */
const panelCentre = (index: number) => (index - (PANELS - 1) / 2) * PANEL_WIDTH;

function panel(index: number, next: () => number): Mesh {
  const x = panelCentre(index);
  // Picks the left or right edge of the panel, then a height from 0.8 to 2.1. The centre lies 0.03
  // in front of the face, so a chip of radius 0.14 bites 0.11 deep.
  const chip = (): Point => [x + ((next() < 0.5 ? 1 : -1) * PANEL_WIDTH) / 2, 0.8 + next() * 1.3, FACE + 0.03];
  // Moving comes last, so that the stretch and the tilt act about the chip's own centre.
  const chips = times(2, () =>
    Manifold.sphere(0.14, 4)
      .scale([1, 1.6, 1])
      .rotate([0, 0, 15])
      .translate(...chip()),
  );
  const upright = block([x, HEIGHT / 2, 0], [PANEL_WIDTH, HEIGHT, THICKNESS], 0.04).subtract(Manifold.union(chips));
  // biome-ignore format: a side view
  const foot = slab([[-0.55, 0], [0.55, 0], [0.55, 0.24], [0.14, 0.52], [-0.14, 0.52], [-0.55, 0.24]], PANEL_WIDTH - 0.03, 0.04);
  // Drawn once and shared, so a panel's upright and foot have the same shade.
  const paint = weathered(varied(CONCRETE, next, 0.22), 1.1, mix(PALETTE.earth, PALETTE.olive, 0.6));
  return [
    ...hard(upright, paint, { edge: 0.15, maxEdge: 0.9 }),
    ...hard(foot.translate(x, 0, 0), paint, { edge: 0.15 }),
  ];
}

/** The steel plates that tie each panel to the next. */
function ties(): Mesh {
  // One box passes right through the wall and stands out 0.03 on both faces.
  const tie = (x: number, y: number) =>
    box([x, y, 0], [0.36, 0.15, THICKNESS + 0.06], mix(PALETTE.steel, PALETTE.rust, 0.3));
  return repeated(PANELS - 1, (i) => [0.85, 1.95].flatMap((y) => tie(panelCentre(i + 0.5), y)));
}

/** A crater, with its rim of bright broken concrete. */
function pockmark([x, y]: Point, radius: number): Mesh {
  return [
    ...disc([x, y, FACE + PAINT_LIFT / 2], radius, toned(CONCRETE, 1.3), 6),
    ...disc([x + radius * 0.1, y + radius * 0.15, FACE + PAINT_LIFT], radius * 0.55, PALETTE.steel, 5),
  ];
}

/**
 * Marks one face, modelled towards +Z. It has its own generator, so changes to the panels' draws
 * leave the marks alone.
 */
function markings(seed: number): Mesh {
  const next = random(seed);
  const z = FACE + PAINT_LIFT;
  const stain = (x: number) =>
    // biome-ignore format: a triangle
    polygon([[x - 0.04, 2.1, z], [x, 1.5 + next() * 0.3, z], [x + 0.04, 2.1, z]], mix(CONCRETE, PALETTE.leather, 0.6));
  // Each stain hangs below one of the panel's two dark discs, on alternating sides. Panel 1 has
  // none because its teal plate lies at the same depth and would meet it.
  return [
    ...repeated(PANELS, (i) => [
      ...placed(hazardBand(PANEL_WIDTH - 0.14, 0.22), [panelCentre(i), 2.42, z]),
      ...SIDES.flatMap((side) => disc([panelCentre(i) + side * 0.3, 2.14, z], 0.05, PALETTE.charcoal, 6)),
      ...(i === 1 ? [] : stain(panelCentre(i) + (i % 2 ? 0.3 : -0.3))),
    ]),
    ...plate([panelCentre(1), 1.42, z], 0.94, 0.9, PALETTE.teal),
    ...placed(lettering('07', 0.52, PALETTE.chalk), [panelCentre(1), 1.42, z + PAINT_LIFT]),
    ...repeated(11, (i) => {
      // The list leaves out panel 1, which carries the number, and names panel 3 twice, so of
      // eleven marks four fall to panel 3.
      const x = panelCentre([0, 2, 3, 3, 4][i % 5]) + (next() - 0.5) * 0.8;
      return pockmark([x, 0.75 + next() * 0.9, 0], 0.045 + next() * 0.05);
    }),
  ];
}

export function wall(): Model {
  const next = random(21);
  // The thin steel sheet runs inside all the panels. Its face is at 0.05 and a chip reaches in to
  // 0.04, so steel shows at the bottom of a chip and behind the joints.
  const body = [
    ...repeated(PANELS, (index) => panel(index, next)),
    ...box([0, HEIGHT / 2 - 0.03, 0], [2 * HALF_WIDTH - 0.2, HEIGHT - 0.06, 0.1], PALETTE.steel),
    ...ties(),
    ...placed(sandbags(4, 3, 5), [1.9, 0, 0.74]),
    ...placed(sandbags(2, 2, 9), [-2.5, 0, 0.74]),
  ];
  const mesh = [...shaded(body, 0.5), ...markings(3), ...placed(markings(8), [0, 0, 0], 180)];
  return anchored(PLACEMENTS.wall, mesh, footprint([0, 0.15], 2 * HALF_WIDTH, 1.4, 0.7));
}
