/** A first-person arm: a fingerless glove whose fingers open, on a sleeve that runs out of the picture. */
import { Box3, Matrix4, Quaternion, type Vector3 } from 'three';
import { blend, type Field, limb, slice, within, wrinkled } from '../kit/field';
import { camouflage, stencil } from '../kit/markings';
import { between, type Point, smooth, vec } from '../kit/maths';
import { type Bounds, hard, type Mesh, moved, soft } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { type BoneTable, frame, rigid, type Skeleton, skinned, worldPosition, worldTurn } from '../kit/rig';
import { block } from '../kit/solid';
import type { Digit, Grip } from './grips';

const { charcoal, khaki, olive, sand, signal, skin, steel, webbing } = PALETTE;

export interface Arm {
  side: 'left' | 'right';
  grip: Grip;
  /** The forearm points at this place, well outside the picture, wherever the hand goes. */
  elbow: Point;
}

/**
 * In the order of the grip's fingers. The thumb comes fifth in digitsOf, past the end of this
 * list, and so falls back to its own radius.
 */
const FINGER_RADII = [0.0102, 0.0104, 0.01, 0.0092];
const THUMB_RADIUS = 0.0116;
const GLOVE = mix(olive, webbing, 0.35);
const SLEEVE_LENGTH = 0.7;

/**
 * The one place where digits get their bone names. The mesh, the bone table and the opening of the
 * hand all go through here, so the names cannot drift apart.
 */
const digitsOf = ({ side, grip }: Arm) =>
  [...grip.fingers, grip.thumb].map((joints, i) => ({
    joints,
    radius: FINGER_RADII[i] ?? THUMB_RADIUS,
    base: `${side}Digit${i}`,
    end: `${side}Digit${i}End`,
  }));

function boundsOf(points: Point[], margin: number): Bounds {
  const { min, max } = new Box3().setFromPoints(points.map((point) => vec(...point))).expandByScalar(margin);
  return [min.toArray(), max.toArray()];
}

const offset = (point: Point, direction: Point, metres: number): Point =>
  vec(...point)
    .addScaledVector(vec(...direction).normalize(), metres)
    .toArray();

/**
 * Each bone of the digit ends 0.7 mm thinner than it starts, at the radius the next begins with,
 * so the joints show no step: 10.2 mm at the knuckle of the first finger, then 9.5 and 8.8. The
 * glove's stall is a wider sleeve over the first bone alone.
 */
function digitMesh(joints: Digit, radius: number): Mesh {
  const bones = joints
    .slice(1)
    .map((joint, i) => limb(joints[i], joint, radius - i * 0.0007, radius - (i + 1) * 0.0007));
  const bare = soft(blend(0.001, ...bones), boundsOf(joints, 0.02), 116, skin, 0.002);
  const stall = within(0.002, limb(joints[0], joints[1], radius + 0.0022, radius + 0.001), stallRegion(joints));
  return [...bare, ...soft(stall, boundsOf(joints.slice(0, 2), 0.02), 76, GLOVE, 0.002)];
}

/** The glove ends just short of a finger's middle joint. */
function stallRegion([knuckle, middle]: Digit): Field {
  // Starting a metre before the knuckle leaves the stall uncut at that end, where it runs into the
  // palm.
  return slice(knuckle, middle, -1, vec(...knuckle).distanceTo(vec(...middle)) - 0.003);
}

/**
 * One blended field of limbs strung between the grip's own points, so the palm follows any grip
 * without a shape of its own. The patch and the studs are pushed out along the back of the hand to
 * lie on its surface.
 */
function palm({ wrist, heel, back, fingers, thumb }: Grip): Mesh {
  const knuckles = fingers.map(([knuckle]) => knuckle);
  const metacarpals = knuckles.map((knuckle) => limb(between(wrist, knuckle, 0.25), knuckle, 0.015, 0.011));
  const field = blend(
    0.01,
    blend(0.008, ...metacarpals),
    limb(wrist, between(wrist, knuckles[1], 0.3), 0.026, 0.021),
    limb(between(wrist, thumb[0], 0.4), thumb[0], 0.021, 0.0135),
    limb(between(wrist, thumb[0], 0.92), between(wrist, knuckles[0], 0.7), 0.011),
    limb(wrist, heel, 0.022, 0.015),
    limb(heel, between(wrist, thumb[0], 0.6), 0.014),
    limb(heel, knuckles[3], 0.014, 0.011),
  );
  const bounds = boundsOf([wrist, heel, thumb[0], ...knuckles], 0.04);
  const patch = limb(
    offset(between(wrist, knuckles[1], 0.42), back, 0.014),
    offset(between(wrist, knuckles[2], 0.62), back, 0.012),
    0.016,
  );
  const glove = stencil(soft(field, bounds, 680, GLOVE, 0.003), patch, khaki);
  const studs = knuckles.map((knuckle) =>
    limb(offset(between(wrist, knuckle, 0.86), back, 0.009), offset(knuckle, back, 0.007), 0.0085),
  );
  return [...glove, ...soft(blend(0.006, ...studs), bounds, 220, charcoal, 0.003)];
}

/** From the wrist at the origin along +Z, with +Y on the side of the hand's back. */
function forearm(side: Arm['side']): Mesh {
  const wrist: Point = [0, 0, 0];
  const end: Point = [0, 0, SLEEVE_LENGTH];
  const elbow: Point = [0, 0, 0.26];
  const cloth = blend(0.004, limb(wrist, elbow, 0.031, 0.052), limb(elbow, end, 0.052, 0.06));
  // The right sleeve is shifted by 3 for the folds and shifted back inside the cloth, so its shape
  // stays in place while its folds are taken from elsewhere. Y and Z are swapped on the way in and
  // again for the cloth, which makes the second coordinate of the folds the one along the arm.
  const seed = side === 'left' ? 0 : 3;
  // The folds run round the arm, and die out under the cuff.
  const folds = wrinkled(
    (x, z, y) => cloth(x - seed, y, z),
    (_x, z) => 0.006 * smooth(0.06, 0.1, z),
  );
  // The sleeve is cut off at 0.05, under the cuff that covers 0.042 to 0.064. Folds start at 0.06,
  // so the cloth is smooth where the cuff closes over it.
  const shape = within(0.006, (x, y, z) => folds(x + seed, z, y), slice(wrist, end, 0.05, SLEEVE_LENGTH));
  const sleeve = camouflage(soft(shape, boundsOf([wrist, end], 0.075), 520, sand, 0.007), 21);
  const band = (from: number, to: number, radius: number) =>
    within(0.004, limb(wrist, end, radius), slice(wrist, end, from, to));
  const nearWrist = boundsOf([wrist, [0, 0, 0.05]], 0.048);
  return [
    sleeve,
    soft(limb(wrist, [0, 0, 0.06], 0.0255, 0.028), nearWrist, 120, GLOVE, 0.004),
    soft(band(0.008, 0.027, 0.031), nearWrist, 140, charcoal, 0.003),
    hard(block([0, 0.031, 0.0175], [0.024, 0.006, 0.015], 0.002), steel),
    soft(band(0.042, 0.064, 0.0405), nearWrist, 180, signal, 0.003),
  ].flat();
}

export function armMesh(arm: Arm): Mesh {
  const { side, grip, elbow } = arm;
  const wrist = vec(...grip.wrist);
  // Turns the forearm's +Z towards the elbow and its +Y towards the back of the hand, then moves
  // its origin to the wrist.
  const ontoWrist = new Matrix4().compose(wrist, frame(vec(...elbow).sub(wrist), vec(...grip.back)), vec(1, 1, 1));
  // A digit has just two bones: one from knuckle to middle joint, and one for all that lies
  // beyond, so its last joint never bends by itself.
  const digits = digitsOf(arm).flatMap(({ joints, radius, base, end }) =>
    skinned(
      digitMesh(joints, radius),
      { [base]: [joints[0], joints[1], radius], [end]: [joints[1], joints[joints.length - 1], radius] },
      0.002,
    ),
  );
  return [...rigid(palm(grip), `${side}Hand`), ...digits, ...rigid(moved(forearm(side), ontoWrist), `${side}Forearm`)];
}

/**
 * Each entry holds a bone's parent and its place in the grip, in the same space as the mesh. The
 * forearm hangs from the hand, not the hand from the forearm: the hand is what gets moved, and
 * aimForearm then corrects the arm behind it.
 */
export function armBones(arm: Arm, parent: string): BoneTable<string> {
  const hand = `${arm.side}Hand`;
  const table: BoneTable<string> = {
    [hand]: [parent, arm.grip.centre],
    [`${arm.side}Forearm`]: [hand, arm.grip.wrist],
  };
  for (const { joints, base, end } of digitsOf(arm)) {
    table[base] = [hand, joints[0]];
    table[end] = [base, joints[1]];
  }
  return table;
}

/**
 * A positive turn about this axis swings the outer bone into line with the inner one, which
 * straightens the digit. The three joints must not lie in a line, or there is no axis to find.
 */
function hingeOf([knuckle, middle, next]: Digit): Vector3 {
  return vec(...next)
    .sub(vec(...middle))
    .cross(vec(...middle).sub(vec(...knuckle)))
    .normalize();
}

/** At 0 the hand is in its grip and at 1 wide open; below 0 it closes further. */
export function openHand(bones: Skeleton, arm: Arm, amount: number): void {
  // The end bone is carried by the base, so the turns add up: at 1 a fingertip has turned by 1.4
  // radians and the thumb's by 0.5. Rotations are set, not added, so calling this on every frame
  // does not build up.
  for (const { joints, base, end } of digitsOf(arm)) {
    const angle = amount * (joints === arm.grip.thumb ? 0.25 : 0.7);
    bones[base].quaternion.setFromAxisAngle(hingeOf(joints), angle);
    bones[end].quaternion.setFromAxisAngle(hingeOf(joints), angle);
  }
}

/**
 * Call this once the hand and the bones above it are posed, since it reads where the wrist is now.
 * It finds the swing from the resting direction of the elbow to the present one.
 */
export function aimForearm(bones: Skeleton, { side, elbow }: Arm): void {
  const bone = bones[`${side}Forearm`];
  const atRest = vec(...elbow)
    .sub(bone.rest)
    .normalize();
  const wanted = vec(...elbow)
    .sub(worldPosition(bone))
    .normalize();
  const swing = new Quaternion().setFromUnitVectors(atRest, wanted);
  // The parent's turn is undone first, so that the forearm ends up with just the swing in world
  // space, however the hand is tilted.
  bone.quaternion.copy(worldTurn(bone.parentBone).invert().multiply(swing));
}
