import type { Point } from '../kit/maths';

/** Where the range looks for a figure's parts. A cylinder stands upright, and its middle radius is half its height. */
export interface HitVolume {
  shape: 'ellipsoid' | 'cylinder';
  centre: Point;
  radii: Point;
}

export const SOLDIER_VOLUMES = {
  head: { shape: 'ellipsoid', centre: [0, 1.62, 0.04], radii: [0.12, 0.14, 0.12] },
  chest: { shape: 'cylinder', centre: [0, 1.3, 0.02], radii: [0.22, 0.26, 0.16] },
  groin: { shape: 'cylinder', centre: [0, 0.91, 0.02], radii: [0.17, 0.14, 0.15] },
  leftLeg: { shape: 'cylinder', centre: [0.1, 0.4, 0.02], radii: [0.13, 0.4, 0.15] },
  rightLeg: { shape: 'cylinder', centre: [-0.1, 0.4, 0.02], radii: [0.13, 0.4, 0.15] },
} satisfies Record<string, HitVolume>;

export const ZOMBIE_VOLUMES = {
  head: { shape: 'ellipsoid', centre: [0, 1.54, 0.04], radii: [0.12, 0.14, 0.12] },
  chest: { shape: 'cylinder', centre: [0, 1.24, 0.02], radii: [0.27, 0.33, 0.18] },
  legs: { shape: 'cylinder', centre: [0, 0.45, 0.02], radii: [0.22, 0.46, 0.15] },
} satisfies Record<string, HitVolume>;
