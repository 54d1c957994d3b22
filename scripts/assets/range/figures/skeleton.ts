/** The skeleton that every figure shares, in an A pose: feet at y 0, facing +Z, its left at +X. */
import { Matrix4, Quaternion } from 'three';
import { between, type Point, smooth, vec } from '../kit/maths';
import { flipped, type Mesh, moved } from '../kit/mesh';
import { type BoneTable, type Capsule, frame, skeleton, skinned } from '../kit/rig';

export const SIDES = ['L', 'R'] as const;
export type Side = (typeof SIDES)[number];

/** Which way along X is outward. */
export const OUTWARD = { L: 1, R: -1 };

/** The joints of the left side. Whatever is written for the left serves the right as its mirror image. */
export const SHOULDER: Point = [0.2, 1.375, 0];
export const ELBOW: Point = [0.365, 1.155, -0.01];
export const WRIST: Point = [0.52, 0.95, 0.02];
export const HIP: Point = [0.095, 0.9, 0];
export const KNEE: Point = [0.115, 0.5, 0.015];
export const ANKLE: Point = [0.125, 0.1, -0.01];

export const pointOn = (side: Side, [x, y, z]: Point): Point => [x * OUTWARD[side], y, z];

export const turnOn = (side: Side, { x, y, z, w }: Quaternion) =>
  new Quaternion(x, y * OUTWARD[side], z * OUTWARD[side], w);

/** A hand's own axes start at the wrist: +Z to the knuckles, +Y to the thumb, and the left palm faces -X. */
export const HAND_AT_REST = frame(vec(...WRIST).sub(vec(...ELBOW)), vec(0, 0, 1));
const HAND_TO_MODEL = new Matrix4().compose(vec(...WRIST), HAND_AT_REST, vec(1, 1, 1));

/** How far from the wrist the fingers bend. */
export const KNUCKLE = 0.085;
export const MIDDLE_JOINT = 0.135;

const WEAPON: Point = [0, 1.2, 0.3];

type Limb = 'arm' | 'forearm' | 'hand' | 'index' | 'fingers' | 'fingertips' | 'thigh' | 'shin' | 'foot';
type Trunk = 'root' | 'shadow' | 'hips' | 'spine' | 'chest' | 'head' | 'jaw' | 'weapon' | 'magazine';
export type BoneName = Trunk | `${Limb}${Side}`;

function limbs(side: Side) {
  const alongHand = (metres: number) => vec(0, 0, metres).applyMatrix4(HAND_TO_MODEL).toArray();
  const table: Record<Limb, [parent: BoneName, rest: Point]> = {
    arm: ['chest', SHOULDER],
    forearm: [`arm${side}`, ELBOW],
    hand: [`forearm${side}`, WRIST],
    index: [`hand${side}`, alongHand(KNUCKLE)],
    fingers: [`hand${side}`, alongHand(KNUCKLE)],
    fingertips: [`fingers${side}`, alongHand(MIDDLE_JOINT)],
    thigh: ['hips', HIP],
    shin: [`thigh${side}`, KNEE],
    foot: [`shin${side}`, ANKLE],
  };
  return Object.fromEntries(
    Object.entries(table).map(([limb, [parent, rest]]) => [limb + side, [parent, pointOn(side, rest)]]),
  );
}

export function humanoid() {
  const trunk: BoneTable<Trunk> = {
    root: [null, [0, 0, 0]],
    shadow: ['root', [0, 0, 0]],
    hips: ['root', [0, 0.93, 0]],
    spine: ['hips', [0, 1.04, 0]],
    chest: ['spine', [0, 1.2, 0]],
    head: ['chest', [0, 1.49, 0.01]],
    jaw: ['head', [0, 1.55, 0.02]],
    weapon: ['chest', WEAPON],
    magazine: ['weapon', WEAPON],
  };
  return skeleton({ ...trunk, ...limbs('L'), ...limbs('R') } as BoneTable<BoneName>);
}

export type Humanoid = ReturnType<typeof humanoid>;

/** From a weapon's own axes to where its bone rests. */
export const atWeaponBone = (mesh: Mesh) => moved(mesh, new Matrix4().setPosition(...WEAPON));

/** A weighted part of the left side, and its mirror image on the right side's bones. */
export function bothSides(left: Mesh): Mesh {
  const right: Mesh = flipped(left).map((vertex) => ({
    ...vertex,
    weights: vertex.weights?.map(([bone, share]) => [bone.replace(/L$/, 'R'), share]),
  }));
  return [...left, ...right];
}

const SPINE = {
  hips: [[0, 0.88, 0], [0, 0.97, 0], 0.14],
  spine: [[0, 1.05, 0], [0, 1.12, 0], 0.14],
  chest: [[0, 1.22, 0], [0, 1.38, 0], 0.165],
} satisfies Record<string, Capsule>;

const capsule = (side: Side, from: Point, to: Point, radius: number): Capsule => [
  pointOn(side, from),
  pointOn(side, to),
  radius,
];

const arm = (side: Side) => ({
  [`arm${side}`]: capsule(side, SHOULDER, ELBOW, 0.07),
  [`forearm${side}`]: capsule(side, ELBOW, WRIST, 0.065),
});

const leg = (side: Side) => ({
  hips: SPINE.hips,
  [`thigh${side}`]: capsule(side, between(HIP, KNEE, 0.15), KNEE, 0.085),
  [`shin${side}`]: capsule(side, KNEE, ANKLE, 0.085),
});

export const skinTrunk = (mesh: Mesh) => skinned(mesh, SPINE, 0.04);

/** The chest lets go of a sleeve soon after the armpit, or a raised arm would drag a web of cloth with it. */
export function skinArms(mesh: Mesh): Mesh {
  return mesh.flatMap((vertex) => {
    const onTheSleeve = smooth(0.17, 0.26, Math.abs(vertex.position.x));
    const trunk = Object.entries(SPINE).map(([bone, [from, to, radius]]) => [
      bone,
      [from, to, radius - 0.06 * onTheSleeve],
    ]);
    return skinned([vertex], { ...Object.fromEntries(trunk), ...arm('L'), ...arm('R') });
  });
}

/** Below the crotch each leg sees only its own bones: the knees are close enough to drag each other. */
export function skinLegs(mesh: Mesh): Mesh {
  return mesh.flatMap((vertex) => {
    const { x, y } = vertex.position;
    return skinned([vertex], y > 0.72 ? { ...SPINE, ...leg('L'), ...leg('R') } : leg(x > 0 ? 'L' : 'R'));
  });
}

/** The sole stays flat and the shaft follows the shin, or trousers would poke through. */
export function skinFeet(left: Mesh): Mesh {
  const bones = {
    shinL: capsule('L', KNEE, between(KNEE, ANKLE, 0.8), 0.06),
    footL: capsule('L', [0.125, 0.03, -0.04], [0.13, 0.03, 0.15], 0.07),
  };
  return bothSides(skinned(left, bones, 0.016));
}

/** Takes a weighted left hand on its own axes. */
export const bothHandsFrom = (left: Mesh) => bothSides(moved(left, HAND_TO_MODEL));
