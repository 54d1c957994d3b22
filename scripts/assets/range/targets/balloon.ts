/** The balloon fills the ellipse that bursts it. The range turns it by a quarter, so its faces look along X. */
import { CatmullRomCurve3, Color, TubeGeometry } from 'three';
import type { Model } from '../kit/glb';
import { smooth, times, vec } from '../kit/maths';
import { hard, type Mesh, type Vertex } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { tube } from '../kit/solid';
import { BALLOON, BALLOON_CENTRE_Y, BALLOON_SCALE } from './hitAreas';

const { bruise, chalk, lens } = PALETTE;

const RUBBER = new Color('#e23a4e');
const [RADIUS, HALF_HEIGHT] = BALLOON.radii;
const SIDES = 40;
/**
 * The lowest point of the ellipse, from which the knot and ribbon are measured.
 */
const NECK_Y = BALLOON_CENTRE_Y - HALF_HEIGHT;

/** The printed rings from the middle of a face out to the outline, each up to a share of the radius. */
// biome-ignore format: one table
const RINGS: [share: number, colour: Color][] = [
  [0.17, lens], [0.34, RUBBER], [0.5, chalk], [0.66, RUBBER], [0.72, chalk], [0.84, RUBBER], [0.93, RUBBER], [0.98, RUBBER], [1, RUBBER],
];

/**
 * Share runs from 0 at the middle of a face to 1 at the outline, where x is 0, so the two faces
 * meet there without a gap. The point lies on a unit sphere that is then stretched by the radii;
 * the normal is divided by them instead, as an ellipsoid's must be.
 */
function skinAt(face: number, share: number, side: number, colour: Color): Vertex {
  // The remainder makes side 40 the same point as side 0, which closes each ring exactly.
  const angle = ((side % SIDES) / SIDES) * 2 * Math.PI;
  const unit = vec(face * Math.sqrt(1 - share * share), share * Math.sin(angle), share * Math.cos(angle));
  const radii = vec(RADIUS, HALF_HEIGHT, RADIUS);
  return {
    position: unit
      .clone()
      .multiply(radii)
      .add(vec(0, BALLOON_CENTRE_Y, 0)),
    normal: unit.clone().divide(radii).normalize(),
    // The rubber is thicker, and so darker, towards the neck.
    colour: mix(colour, bruise, 0.45 * smooth(-0.4, -1, unit.y)),
  };
}

function face(towardsX: number): Mesh {
  const mesh = RINGS.flatMap(([outer, colour], ring) => {
    const inner = RINGS[ring - 1]?.[0] ?? 0;
    const at = (share: number, side: number) => skinAt(towardsX, share, side, colour);
    return times(SIDES, (side) => {
      const outward = [at(inner, side), at(outer, side + 1), at(outer, side)];
      // The innermost ring starts from a single point, so one triangle a side is enough; the
      // others need two.
      return inner ? [...outward, at(inner, side), at(inner, side + 1), at(outer, side + 1)] : outward;
    }).flat();
  });
  // Mirroring the face along X turns its triangles inside out. Reversing the whole list swaps the
  // corners of each one back, and its order of triangles does not matter.
  return towardsX > 0 ? mesh : mesh.reverse();
}

function knot(): Mesh {
  const cone = (fromY: number, toY: number, radius: number, endRadius: number) =>
    tube(0, fromY, toY, radius, 10, endRadius).rotate([-90, 0, 0]);
  // Two cones that narrow towards each other and overlap by 2 mm, so that they join into one
  // solid. The chalk band below covers the waist between them.
  const neck = cone(NECK_Y - 0.014, NECK_Y + 0.006, 0.01, 0.034).add(
    cone(NECK_Y - 0.044, NECK_Y - 0.012, 0.024, 0.008),
  );
  return [
    ...hard(neck, mix(RUBBER, bruise, 0.4), { edge: 0 }),
    ...hard(cone(NECK_Y - 0.019, NECK_Y - 0.011, 0.014, 0.014), chalk, { edge: 0 }),
  ];
}

function ribbon(): Mesh {
  // Thirteen points from just under the neck down to y = 0, swinging 4 mm wider with each, up to
  // 48 mm at the foot.
  const curl = times(13, (i) => {
    const swing = 0.004 * i;
    return vec(swing * Math.cos(i * 1.1), (NECK_Y - 0.03) * (1 - i / 12), swing * Math.sin(i * 1.1));
  });
  const { attributes } = new TubeGeometry(new CatmullRomCurve3(curl), 32, 0.005, 4).toNonIndexed();
  return times(attributes.position.count, (i) => ({
    position: vec().fromBufferAttribute(attributes.position, i),
    normal: vec().fromBufferAttribute(attributes.normal, i),
    colour: chalk,
  }));
}

export function balloon(): Model {
  return { mesh: [...face(1), ...face(-1), ...knot(), ...ribbon()], roughness: 0.3, drawScale: BALLOON_SCALE };
}
