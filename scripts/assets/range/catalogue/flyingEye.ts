/** The creature that comes out of the wormhole: an eyeball in a hood of hide, on a bat's wings. It looks along +Z. */
import { Color, type Vector3 } from 'three';
import { sampleClip } from '../kit/clip';
import { blend, ellipsoid, limb, mirrored, without } from '../kit/field';
import type { Model } from '../kit/glb';
import { between, lerp, type Point, smooth, times, vec } from '../kit/maths';
import { facet, flipped, lattice, type Mesh, soft, triangles } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { noise } from '../kit/random';
import { rigid, skeleton, skinned, turn } from '../kit/rig';

const TURN = 2 * Math.PI;
const CENTRE: Point = [0, 0.5, 0];
const RADIUS = 0.15;
const SHOULDER: Point = [0.13, 0.55, -0.05];
const WRIST: Point = [0.27, 0.69, -0.03];
const TAIL_ROOT: Point = [0, 0.43, -0.12];
/** The portal is sized by the longest measure. With a tail longer than their span, the wings pass its mouth. */
const TAIL_TIP: Point = [0, 0.15, -1.05];
// biome-ignore format: one table
const FINGER_TIPS: Point[] = [[0.48, 0.66, -0.07], [0.44, 0.48, -0.09], [0.3, 0.39, -0.09]];
const FLANK: Point = [0.12, 0.43, -0.07];

const HIDE = new Color('#6d4a9c');
const HIDE_DARK = new Color('#3a2560');
const MEMBRANE = new Color('#d0588f');
const PUPIL = new Color('#0b0812');

const hide = ({ x, y, z }: Vector3) => mix(HIDE_DARK, HIDE, smooth(0.1, 0.65, y) + 0.3 * noise(x * 30, y * 30, z * 30));

/** By the angle from the line of sight, in radians. */
function eyeColour(off: number, around: number): Color {
  if (off < 0.22) return PUPIL;
  if (off < 0.52) return mix(PALETTE.lens, PALETTE.signal, smooth(0.2, 0.55, off) + 0.25 * Math.sin(12 * around));
  if (off < 0.58) return HIDE_DARK;
  const vein = Math.max(0, Math.sin(9 * around + 2 * Math.sin(9 * off))) ** 6;
  return mix(PALETTE.chalk, MEMBRANE, smooth(0.6, 1.3, off) * (0.35 + vein));
}

function eyeball(): Mesh {
  return lattice(24, 36, (out, round) => {
    const [off, around] = [1.6 * out, TURN * round];
    const normal = vec(Math.sin(off) * Math.cos(around), Math.sin(off) * Math.sin(around), Math.cos(off));
    return { position: vec(...CENTRE).addScaledVector(normal, RADIUS), normal, colour: eyeColour(off, around) };
  });
}

function body(): Mesh {
  const hood = without(
    0.02,
    ellipsoid([0, 0.5, -0.01], [0.172, 0.172, 0.182]),
    ellipsoid([0, 0.495, 0.13], [0.145, 0.112, 0.14]),
  );
  const horn = blend(
    0.02,
    limb([0.07, 0.63, 0], [0.115, 0.71, 0], 0.034, 0.018),
    limb([0.115, 0.71, 0], [0.1, 0.78, 0.03], 0.018, 0.004),
  );
  const tails = [
    limb(TAIL_ROOT, TAIL_TIP, 0.05, 0.008),
    mirrored(limb([0.06, 0.38, -0.02], [0.1, 0.15, -0.1], 0.03, 0.006)),
  ];
  const shape = blend(0.03, hood, mirrored(horn), ...tails);
  // biome-ignore format: two corners
  const mesh = soft(shape, [[-0.22, 0.1, -1.1], [0.22, 0.82, 0.2]], 1800, hide, 0.005);
  const middle = between(TAIL_ROOT, TAIL_TIP, 0.5);
  return skinned(
    mesh,
    { body: [CENTRE, [0, 0.6, 0], 0.17], tail: [TAIL_ROOT, middle, 0.03], tip: [middle, TAIL_TIP, 0.03] },
    0.04,
  );
}

/** Stretched from the wrist between two ribs, its edge drawn in. */
function web(from: Point, to: Point): Mesh {
  const edge = (share: number) => vec(...between(between(from, to, share), WRIST, 0.22 * Math.sin(Math.PI * share)));
  const shade = (share: number) => mix(HIDE, MEMBRANE, 0.4 + Math.sin(Math.PI * share));
  return times(8, (i) =>
    facet([vec(...WRIST), edge((i + 1) / 8), edge(i / 8)], [HIDE, shade((i + 1) / 8), shade(i / 8)]),
  ).flat();
}

function leftWing(): Mesh {
  const ribs = blend(
    0.015,
    limb(SHOULDER, WRIST, 0.026, 0.016),
    ...FINGER_TIPS.map((tip) => limb(WRIST, tip, 0.012, 0.005)),
  );
  const edges = [...FINGER_TIPS, FLANK];
  const front = [
    ...FINGER_TIPS.flatMap((tip, i) => web(tip, edges[i + 1])),
    ...facet(
      [WRIST, SHOULDER, FLANK].map((point) => vec(...point)),
      [HIDE, HIDE, MEMBRANE],
    ),
  ];
  const back = triangles(front).flatMap((corners) =>
    corners.toReversed().map((vertex) => ({ ...vertex, normal: vertex.normal.clone().negate() })),
  );
  // biome-ignore format: two corners
  return [...soft(ribs, [[0.08, 0.34, -0.13], [0.66, 0.77, 0.02]], 400, hide, 0.004), ...front, ...back];
}

export function flyingEye(): Model {
  const bones = skeleton({
    body: [null, CENTRE],
    eye: ['body', CENTRE],
    left: ['body', SHOULDER],
    right: ['body', [-SHOULDER[0], SHOULDER[1], SHOULDER[2]]],
    tail: ['body', TAIL_ROOT],
    tip: ['tail', between(TAIL_ROOT, TAIL_TIP, 0.5)],
  });

  /** `haste` is 0 on the spot and 1 in full flight. */
  const flight = (name: string, seconds: number, beats: number, haste: number) =>
    sampleClip(name, seconds, bones, (time) => {
      const share = time / seconds;
      const beat = TURN * beats * share;
      const stroke = lerp(24, 36, haste) * Math.sin(beat);
      const sweep = 18 * Math.cos(beat) + 12 * haste;
      bones.body.position.y = CENTRE[1] + 0.02 * (1 - Math.sin(beat - 0.6));
      bones.body.quaternion.copy(turn(16 * haste));
      bones.left.quaternion.copy(turn(0, sweep, stroke));
      bones.right.quaternion.copy(turn(0, -sweep, -stroke));
      bones.tail.quaternion.copy(turn(3 * Math.sin(beat - 1), 7 * Math.sin(TURN * share)));
      bones.tip.quaternion.copy(turn(9 * Math.sin(beat - 2), 14 * Math.sin(TURN * share - 1)));
      // A glance is quick, and then it rests.
      bones.eye.quaternion.copy(turn(-12 * haste, 20 * (1 - haste) * Math.tanh(5 * Math.sin(TURN * share) ** 3)));
    });

  const wing = leftWing();
  return {
    mesh: [...body(), ...rigid(eyeball(), 'eye'), ...rigid(wing, 'left'), ...rigid(flipped(wing), 'right')],
    bones,
    clips: [flight('stand', 3, 5, 0), flight('fly', 1.2, 3, 1)],
    roughness: 0.45,
  };
}
