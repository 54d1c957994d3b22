/** How the hands lie on a weapon, on its axes. Each is modelled in its grip, and opens from there. */
import type { Point } from '../kit/maths';

/** From the knuckle to the tip. */
export type Digit = Point[];

export interface Grip {
  /** The middle of what the hand holds. It turns about this point. */
  centre: Point;
  wrist: Point;
  /** The pad of the palm on the little finger's side. */
  heel: Point;
  /** The direction in which the back of the hand faces. */
  back: Point;
  /** The index finger first. */
  fingers: Digit[];
  thumb: Digit;
}

/** Where the front of a pistol grip is at a height. */
const frontStrap = (y: number) => 0.021 + 0.27 * y;

function roundTheGrip(y: number): Digit {
  const z = frontStrap(y);
  // biome-ignore format: one finger to a line
  return [[-0.029, y + 0.006, z - 0.024], [-0.02, y, z + 0.01], [0.008, y - 0.002, z + 0.011], [0.023, y - 0.003, z - 0.006]];
}

function roundTheOtherHand(y: number): Digit {
  const z = frontStrap(y);
  // biome-ignore format: one finger to a line
  return [[0.04, y, z + 0.002], [0.021, y, z + 0.032], [-0.01, y, z + 0.033], [-0.031, y + 0.002, z + 0.02]];
}

function roundTheHandguard(z: number): Digit {
  // biome-ignore format: one finger to a line
  return [[-0.008, 0.006, z - 0.012], [-0.039, 0.03, z], [-0.039, 0.062, z + 0.004], [-0.027, 0.083, z + 0.005]];
}

// biome-ignore format: one finger to a line
export const ON_TRIGGER: Grip = {
  centre: [0, -0.055, -0.021],
  wrist: [-0.018, -0.058, -0.106],
  heel: [-0.01, -0.084, -0.072],
  back: [-1, 0, -0.2],
  fingers: [
    [[-0.029, -0.02, -0.01], [-0.026, -0.017, 0.03], [-0.012, -0.019, 0.05], [0.006, -0.02, 0.051]],
    ...[-0.051, -0.071, -0.09].map(roundTheGrip),
  ],
  thumb: [[0.016, -0.014, -0.056], [0.027, -0.008, -0.027], [0.026, -0.005, -0.006]],
};

// biome-ignore format: one finger to a line
export const CUPPING: Grip = {
  centre: [0, -0.075, -0.005],
  wrist: [0.06, -0.085, -0.074],
  heel: [0.03, -0.09, -0.046],
  back: [1, 0, 0.25],
  fingers: [-0.052, -0.072, -0.091, -0.109].map(roundTheOtherHand),
  thumb: [[0.033, -0.034, -0.016], [0.029, -0.02, 0.018], [0.026, -0.012, 0.041]],
};

// biome-ignore format: one finger to a line
export const ON_HANDGUARD: Grip = {
  centre: [0, 0.05, 0.313],
  wrist: [0.05, -0.014, 0.245],
  heel: [0.016, 0.002, 0.262],
  back: [0.3, -1, 0.1],
  fingers: [0.345, 0.324, 0.303, 0.283].map(roundTheHandguard),
  thumb: [[0.043, 0.034, 0.302], [0.04, 0.055, 0.329], [0.034, 0.065, 0.355]],
};
