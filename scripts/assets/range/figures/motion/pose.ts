/** A pose is a few targets; the solver finds the limbs. Angles are [pitch, yaw, roll] in degrees. */
import { Quaternion } from 'three';
import { type Point, vec } from '../../kit/maths';
import { frame, turn } from '../../kit/rig';

/**
 * What a target moves with. Points on the body are written where they lie in the rest pose, points on the weapon and
 * its magazine on the weapon's own axes. A hand on `thigh` lies on the thigh of its own side.
 */
export type Anchor = 'ground' | 'hips' | 'chest' | 'head' | 'thigh' | 'weapon' | 'magazine';

export interface Placement {
  on: Anchor;
  at: Point;
  rotation: Quaternion;
}

/** Written as for the left hand, so +X is outward on either side. */
export interface Hand {
  on: Anchor;
  /** The wrist. */
  at: Point;
  /** Without one the hand carries on the line of the forearm. */
  rotation?: Quaternion;
  /** From 0, flat, to 1, a fist. */
  curl: number;
  /** The index finger's own curl. */
  index?: number;
  /** Where the elbow points, on the chest's axes. */
  elbow?: Point;
}

/** Where the foot would stand if it were flat, `out` and `yaw` outward. Pitch rolls it onto the toe or the heel. */
export type Foot = readonly [out: number, z: number, yaw: number, pitch?: number, lift?: number];

export interface Pose {
  hips: Point;
  pelvis: Point;
  spine: Point;
  chest: Point;
  head: Point;
  /** Degrees open. */
  jaw: number;
  footL: Foot;
  footR: Foot;
  handL: Hand;
  handR: Hand;
  weapon: Placement;
  magazine: Placement;
}

export const placed = (on: Anchor, at: Point, angles: Point = [0, 0, 0]): Placement => ({
  on,
  at,
  rotation: turn(...angles),
});

export const SEATED = placed('weapon', [0, 0, 0]);

/** A relaxed hand that travels with the chest. */
export const loose = (at: Point, curl = 0.35, elbow?: Point): Hand => ({ on: 'chest', at, curl, elbow });

interface HandShape extends Partial<Pick<Hand, 'curl' | 'index' | 'elbow'>> {
  /** Where the knuckles point. */
  towards: Point;
  thumb: Point;
}

export function hand(on: Anchor, wrist: Point, { towards, thumb, ...shape }: HandShape): Hand {
  return { on, at: wrist, rotation: frame(vec(...towards), vec(...thumb)), curl: 0.15, ...shape };
}

const HOLLOW_OF_THE_FIST = vec(-0.036, 0, 0.075);

/** A hand closed round something whose middle is at `centre`. */
export function gripping(on: Anchor, centre: Point, shape: HandShape): Hand {
  const open = hand(on, centre, { curl: 0.78, ...shape });
  const hollow = HOLLOW_OF_THE_FIST.clone().applyQuaternion(open.rotation ?? new Quaternion());
  const wrist = vec(...centre).sub(hollow);
  return { ...open, at: wrist.toArray() };
}

/** Palm flat on the ground. */
export const planted = (out: number, z: number, elbow: Point = [0.7, -0.5, -0.6]) =>
  hand('ground', [out, 0.04, z], { towards: [0.25, -0.08, 1], thumb: [-1, 0, 0.25], curl: 0.05, elbow });

export const bothHands = (each: Hand) => ({ handL: each, handR: each });

export const HANGING = loose([0.29, 0.87, 0.06]);

/** Upright, with empty hands. */
export const STANDING: Pose = {
  hips: [0, 0.922, 0],
  pelvis: [0, 0, 0],
  spine: [1, 0, 0],
  chest: [1, 0, 0],
  head: [-2, 0, 0],
  jaw: 0,
  footL: [0.145, 0.02, 9],
  footR: [0.145, -0.04, 12],
  ...bothHands(HANGING),
  weapon: placed('chest', [0, 1.2, 0.3]),
  magazine: SEATED,
};
