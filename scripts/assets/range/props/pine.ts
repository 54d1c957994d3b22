/** Tiers of drooping, toothed boughs, dark at the trunk and light at the tip. */
import { Matrix4 } from 'three';
import type { Model } from '../kit/glb';
import { lerp, vec } from '../kit/maths';
import { facet, hard, type Mesh, moved } from '../kit/mesh';
import { bakeOcclusion, contactShadow } from '../kit/occlusion';
import { mix, PALETTE } from '../kit/palette';
import { random } from '../kit/random';
import { tube } from '../kit/solid';
import { anchored } from './finish';
import { PLACEMENTS } from './placements';
import { repeated, SIDES, toned } from './shapes';

/**
 * Grows the tree from tiers of boughs round a plain trunk, from the lowest tier up to the tip.
 * Each bough is a few flat triangles hung on a curved rib, and chance varies its heading, height,
 * length and light. The finished crown is shaded, doubled with a darker underside, joined to the
 * trunk and anchored.
 */
const HEIGHT = 12;
const LOWEST_TIER = 3.3;
/**
 * At least 2, as tier divides by TIERS - 1.
 */
const TIERS = 12;

/** In shares of the bough's length. */
const TEETH = [
  { from: 0, to: 0.45, width: 0.33 },
  { from: 0.45, to: 0.72, width: 0.27 },
  { from: 0.72, to: 1, width: 0.13 },
];

/** Grows along +Z. */
function bough(length: number, droop: number, light: number): Mesh {
  // The rib falls steeply at the trunk and flattens outwards, and its end lies 0.9 * droop *
  // length below its root.
  const rib = (along: number) => vec(0, -droop * length * (1.35 * along - 0.45 * along ** 2), length * along);
  const colour = (along: number) =>
    along < 0.6
      ? mix(PALETTE.needleDark, PALETTE.needle, along / 0.6)
      : mix(PALETTE.needle, PALETTE.needleTip, ((along - 0.6) / 0.4) * light);

  return SIDES.flatMap((side) =>
    TEETH.flatMap(({ from, to, width }) => {
      const out = Math.min(to + 0.12, 0.93);
      // Each tooth starts just under the one before it.
      const root = rib(Math.max(0, from - 0.25)).sub(vec(0, from ? 0.01 : 0, 0));
      const tip = rib(out).add(vec(side * width * length, -width * length * 0.55, 0));
      const corners = [root, rib(to), tip];
      const colours = [colour(from - 0.25), colour(to), colour(out + 0.1)];
      // Mirroring a tooth flips its winding, so the left side reverses corners and colours
      // together to keep facing up.
      return side > 0 ? facet(corners, colours) : facet(corners.toReversed(), colours.toReversed());
    }),
  );
}

function tier(index: number, next: () => number): Mesh {
  const rise = index / (TIERS - 1);
  const count = Math.round(lerp(9, 5, rise));
  const height = lerp(LOWEST_TIER, HEIGHT, rise ** 0.9);
  // The last term is almost nothing until the top tiers: 0.32 on the eleventh and 1 on the
  // twelfth, which folds the tip into a spire.
  const droop = lerp(0.6, 1.1, rise ** 2) + rise ** 12;
  return repeated(count, (i) => {
    // The jitter stays within half a gap, so boughs never swap places, and the turn per tier keeps
    // them from standing in columns.
    const heading = ((i + next() * 0.5) / count) * 2 * Math.PI + index * 2.4;
    const place = new Matrix4().makeRotationY(heading).setPosition(0, height - next() * 0.35 * (1 - rise), 0);
    const length = lerp(2.9, 0.5, rise ** 0.95) * lerp(0.8, 1.12, next());
    return moved(bough(length, droop, lerp(0.5, 1, next())), place);
  });
}

function trunk(): Mesh {
  const wood = tube(0, 0, 10, 0.27, 7, 0.04)
    .add(tube(0, 0, 0.6, 0.44, 7, 0.22))
    .rotate([-90, 0, 0]);
  return hard(wood, ({ y }) => mix(PALETTE.bark, PALETTE.needleDark, y / 4), { edge: 0 });
}

export function pine(): Model {
  const next = random(7);
  // Normals lean out from the trunk, so that the crown shades as one mass and not as confetti.
  const crown = repeated(TIERS, (index) => tier(index, next)).map((vertex) => ({
    ...vertex,
    normal: vertex.position.clone().setY(0).normalize().add(vertex.normal).normalize(),
  }));
  // Reversing the whole list flips each triangle's winding and still keeps its three corners
  // together. The map has made a new array, so the crown itself stays as it was.
  const underside = crown.map((vertex) => ({ ...vertex, colour: toned(vertex.colour, 0.45) })).reverse();
  const mesh = [...bakeOcclusion(crown, 1.5, { strength: 0.6 }), ...underside, ...trunk()];
  return { ...anchored(PLACEMENTS.pine, mesh, contactShadow(2.8, 2.8)), roughness: 1 };
}
