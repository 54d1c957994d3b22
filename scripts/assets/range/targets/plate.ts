/** The steel figure: cut to the outline that stops a shot, with its scoring zones painted where they score. */
import type { Color } from 'three';
import { blend, limb, pillow, without } from '../kit/field';
import type { Model } from '../kit/glb';
import { type Point, times } from '../kit/maths';
import { hard, type Mesh, soft } from '../kit/mesh';
import { bakeOcclusion, contactShadow } from '../kit/occlusion';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { block, CrossSection, Manifold, type Outline, tube } from '../kit/solid';
import { CHEST, HEAD, PLATE_FACE_Z, PLATE_OUTLINE, PLATE_SCALE, type Spot, type Zone, zoneOutline } from './hitAreas';

const { bark, chalk, charcoal, earth, khaki, olive, rock, rust, sand, signal, steel, webbing } = PALETTE;

const THICKNESS = 0.016;
/**
 * The sheet reaches from here, at 0.024, forward to the face at 0.04, so a change of thickness
 * moves its back and the stand but never the painted face.
 */
const BACK_Z = PLATE_FACE_Z - THICKNESS;
const POST_Z = BACK_Z - 0.045;

type Coat = [area: Outline, colour: Color];

/**
 * With this fill rule an outline is filled whichever way round its points run.
 */
const shape = (spots: Spot[]) => new CrossSection([spots], 'NonZero');
const patch = (centre: Spot, size: Spot) => CrossSection.square(size, true).translate(centre);
const disc = (zone: Zone, share: number) => shape(zoneOutline(zone, share));

// biome-ignore format: one outline to a line
const KIT = {
  vest: [[-0.25, 0.9], [0.21, 0.9], [0.205, 1.25], [0.16, 1.36], [0.19, 1.48], [0.11, 1.54], [0.06, 1.44], [-0.09, 1.44], [-0.13, 1.55], [-0.2, 1.5], [-0.18, 1.36], [-0.24, 1.25]],
  scarf: [[-0.14, 1.6], [-0.12, 1.52], [-0.015, 1.45], [0.09, 1.52], [0.11, 1.6], [-0.015, 1.57]],
  mask: [[-0.15, 1.7], [-0.11, 1.6], [-0.015, 1.56], [0.1, 1.6], [0.14, 1.7]],
  armband: [[0.215, 1.2], [0.37, 1.26], [0.34, 1.32], [0.21, 1.265]],
  glove: [[0.34, 0.6], [0.5, 0.6], [0.5, 0.87], [0.34, 0.82]],
  raisedForearm: [[-0.38, 1.4], [-0.345, 1.29], [-0.275, 1.28], [-0.185, 1.47], [-0.27, 1.54]],
  raisedFist: [[-0.28, 1.52], [-0.205, 1.455], [-0.155, 1.49], [-0.135, 1.56], [-0.15, 1.61], [-0.22, 1.61]],
  raisedCuff: [[-0.305, 1.49], [-0.205, 1.42], [-0.19, 1.452], [-0.28, 1.52]],
} satisfies Record<string, Spot[]>;

/**
 * Blotches and chips each draw from a generator of their own, so changing the number of one leaves
 * the other's pattern alone. Within a function the order of the draws matters: one more call to
 * next shifts all that follow.
 */
function blotches(): Coat[] {
  const next = random(7);
  return times(46, (i): Coat => {
    const centre: Spot = [next() * 0.84 - 0.37, 0.64 + next() * 0.92];
    const corners = times(6, (): Spot => [centre[0] + (next() - 0.5) * 0.15, centre[1] + (next() - 0.5) * 0.11]);
    return [CrossSection.hull([corners]), i % 3 ? khaki : earth];
  });
}

/** Where earlier shots have knocked the paint off. */
function chips(): Coat[] {
  // The chips come after the zones among the coats, so they mark the rings too; only the rim is
  // painted over them.
  const next = random(21);
  return times(16, (): Coat => {
    const centre: Spot = [(next() - 0.5) * 0.42, 0.8 + next() * 0.75];
    return [CrossSection.circle(0.004 + next() * 0.004, 5).translate(centre), rock];
  });
}

/** From the first coat to the last. The zones are dark because a hit mark only adds light. */
function coats(outline: Outline): Coat[] {
  // The first coat covers the whole outline, so no part of the face is left without a colour. Each
  // ring is what the next, smaller disc leaves uncovered: chalk shows on the chest from 0.86 to 1
  // of its radii. The raised arm is first laid down 9 mm larger in charcoal, which leaves a dark
  // edge round the sand and webbing.
  return [
    [outline, sand],
    ...blotches(),
    [shape(KIT.vest), olive],
    ...[-0.145, -0.012, 0.121].map((across): Coat => [patch([across, 0.965], [0.105, 0.11]), webbing]),
    [patch([-0.012, 0.86], [0.5, 0.05]), charcoal],
    [patch([-0.012, 0.86], [0.06, 0.036]), rock],
    [shape(KIT.mask), olive],
    [shape(KIT.scarf), rust],
    [shape(KIT.armband), signal],
    [shape(KIT.glove), olive],
    [shape(KIT.raisedForearm).add(shape(KIT.raisedFist)).offset(0.009, 'Miter'), charcoal],
    [shape(KIT.raisedForearm), sand],
    [shape(KIT.raisedFist), webbing],
    [shape(KIT.raisedCuff), signal],
    [disc(CHEST, 1), chalk],
    [disc(CHEST, 0.86), charcoal],
    [disc(CHEST, 0.58), chalk],
    [disc(CHEST, 0.53), charcoal],
    [disc(CHEST, 0.26), signal],
    [disc(HEAD, 1), chalk],
    [disc(HEAD, 0.78), charcoal],
    [disc(HEAD, 0.32), signal],
    ...chips(),
    [outline.subtract(outline.offset(-0.008, 'Miter', 3)), mix(chalk, sand, 0.4)],
  ];
}

/**
 * Extruding starts at z = 0, and the shift then brings the front to PLATE_FACE_Z.
 */
const cutFromSheet = (area: Outline) => area.extrude(THICKNESS).translate([0, 0, BACK_Z]);

/** The coats lie side by side in one plane: stacked, they would flicker at a distance. */
function paintedFace(outline: Outline): Mesh {
  // What no coat has claimed yet. Going from the last coat down to the first, each takes only its
  // share of this, so the pieces never overlap and together fill the outline.
  let bare = outline;
  return coats(outline)
    .reverse()
    .flatMap(([area, colour]) => {
      const showing = bare.intersect(area);
      bare = bare.subtract(area);
      // Only the front of each piece is kept. Its sides would be walls inside the steel, and the
      // outer edge and the back come from the sheet in plate.
      return showing.isEmpty() ? [] : hard(cutFromSheet(showing), colour).filter(({ normal }) => normal.z > 0.9);
    });
}

/**
 * A pillow with a short neck at its +Z end, and a groove pressed across the top by a limb that
 * lies along X. The box handed to soft has to hold all of it: the neck ends about 0.22 past the
 * centre, and the box at 0.25.
 */
function sandbag([x, y, z]: Point, colour: Color): Mesh {
  const filled = blend(
    0.03,
    pillow([x, y, z], [0.085, 0.048, 0.16], 0.046),
    limb([x, y, z + 0.15], [x, y + 0.015, z + 0.2], 0.012, 0.022),
  );
  const bag = without(0.03, filled, limb([x - 0.1, y + 0.075, z], [x + 0.1, y + 0.075, z + 0.03], 0.022));
  return soft(
    bag,
    [
      [x - 0.12, y - 0.07, z - 0.2],
      [x + 0.12, y + 0.08, z + 0.25],
    ],
    170,
    colour,
    0.01,
  );
}

function stand(): Mesh {
  const wood = mix(bark, khaki, 0.3);
  // A block round the post, a flat bar against the back of the sheet and a six-sided bolt behind.
  // The block and the bar both end at BACK_Z, so they touch the sheet without coming through it.
  const clamp = (y: number) => [
    ...hard(block([-0.01, y, POST_Z], [0.1, 0.05, 0.09], 0.004), charcoal),
    ...hard(block([-0.01, y, BACK_Z - 0.006], [0.3, 0.05, 0.012]), charcoal),
    ...hard(tube(y, POST_Z - 0.058, POST_Z, 0.014, 6).translate([-0.01, 0, 0]), rock),
  ];
  // The hull of a wide bar below and a narrow one above is a plate that tapers from 0.3 to 0.09.
  const gusset = Manifold.hull([
    block([-0.01, 0.05, POST_Z], [0.3, 0.02, 0.012]),
    block([-0.01, 0.22, POST_Z], [0.09, 0.02, 0.012]),
  ]);
  // The pieces overlap instead of being joined into one solid, which lets each keep its own colour
  // and edge settings. Everything hangs on POST_Z, so the stand moves as a whole.
  return [
    hard(block([-0.01, 0.76, POST_Z], [0.075, 1.4, 0.075], 0.008), wood, { maxEdge: 0.2, edge: 0.3 }),
    hard(block([-0.01, 0.15, POST_Z], [0.097, 0.24, 0.097], 0.006), steel),
    hard(block([-0.01, 0.225, POST_Z], [0.1, 0.03, 0.1], 0.006), signal, { edge: 0.1 }),
    hard(gusset, steel),
    hard(block([-0.01, 0.025, POST_Z], [0.62, 0.05, 0.07], 0.006), steel, { maxEdge: 0.15 }),
    [-0.28, 0.26].flatMap((x) => hard(block([x, 0.02, POST_Z], [0.055, 0.04, 0.62], 0.006), steel, { maxEdge: 0.2 })),
    sandbag([-0.27, 0.075, POST_Z - 0.04], khaki),
    sandbag([0.25, 0.075, POST_Z + 0.03], webbing),
    clamp(0.8),
    clamp(1.36),
  ].flat();
}

export function plate(): Model {
  const outline = shape(PLATE_OUTLINE);
  // The opposite of the filter in paintedFace: this keeps the edge and the back and drops the
  // front, which would otherwise lie in the same plane as the paint. Below, only the stand is
  // given baked shading, with the sheet as something that shades it, so the paint keeps its plain
  // colours.
  const sheet = hard(cutFromSheet(outline), mix(steel, rock, 0.6), { edge: 0 }).filter(({ normal }) => normal.z < 0.9);
  return {
    mesh: [...paintedFace(outline), ...sheet, ...bakeOcclusion(stand(), 0.15, { surroundings: sheet })],
    shadow: contactShadow(0.6, 0.5),
    drawScale: PLATE_SCALE,
  };
}
