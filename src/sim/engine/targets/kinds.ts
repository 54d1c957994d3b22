/** What a shot can hit on each kind of target, in metres from its `lateral` and `base`. The models are built to this. */
import type { TargetKind } from '#/sim/engine/records';

export const TARGET_KINDS: readonly TargetKind[] = ['range', 'balloon', 'soldier', 'zombie'];

/** Inside the outline but in no zone. It does not score. */
export const PLATE_ZONE_ID = 'plate';

/** An ellipse in the target's plane. */
export interface HitZone {
  id: string;
  cx: number;
  cy: number;
  rx: number;
  ry: number;
}

/** An ellipsoid, or an upright cylinder of half-height `hy`. `cz` counts toward the shooter. */
export type HitVolume = { id: string; cx: number; cy: number; cz: number; rx: number; rz: number } & (
  | { shape: 'sphere'; ry: number }
  | { shape: 'cylinder'; hy: number }
);

export type Outline = readonly [u: number, w: number][];

/** A flat target has zones, a body has volumes. */
export interface TargetSpec {
  kind: TargetKind;
  height: number;
  halfWidth: number;
  /** Stands on the ground; otherwise `base` is its centre. */
  groundBased: boolean;
  outline?: Outline;
  zones?: readonly HitZone[];
  volumes?: readonly HitVolume[];
}

// biome-ignore format: one part of the body to a line
const PLATE_OUTLINE: Outline = [
  [-0.196, 0.626], [0.18, 0.626], [0.172, 0.658], [0.236, 0.682], [0.204, 0.95], [0.216, 1.19],
  [0.38, 0.822], [0.36, 0.778], [0.376, 0.662], [0.388, 0.746], [0.436, 0.694], [0.424, 0.63], [0.456, 0.634],
  [0.468, 0.694], [0.412, 0.866], [0.392, 1.054], [0.272, 1.39], [0.076, 1.558],
  [0.116, 1.73], [0.1, 1.838], [0.068, 1.882], [-0.024, 1.902], [-0.108, 1.846], [-0.128, 1.726], [-0.104, 1.666],
  [-0.144, 1.59], [-0.208, 1.598], [-0.368, 1.402], [-0.344, 1.302], [-0.236, 1.27],
  [-0.216, 0.858], [-0.248, 0.682], [-0.184, 0.658], [-0.196, 0.63],
];

export const TARGET_SPECS: Readonly<Record<TargetKind, TargetSpec>> = {
  range: {
    kind: 'range',
    height: 1.9,
    halfWidth: 0.42,
    groundBased: true,
    outline: PLATE_OUTLINE,
    zones: [
      { id: 'chest', cx: -0.012, cy: 1.159, rx: 0.192, ry: 0.192 },
      { id: 'head', cx: -0.017, cy: 1.765, rx: 0.087, ry: 0.087 },
    ],
  },
  balloon: {
    kind: 'balloon',
    height: 0.6,
    halfWidth: 0.32,
    groundBased: false,
    zones: [{ id: 'bull', cx: 0, cy: 0, rx: 0.32, ry: 0.38 }],
  },
  soldier: {
    kind: 'soldier',
    height: 1.8,
    halfWidth: 0.28,
    groundBased: true,
    volumes: [
      { id: 'head', shape: 'sphere', cx: 0, cy: 1.62, cz: 0.04, rx: 0.12, ry: 0.14, rz: 0.12 },
      { id: 'chest', shape: 'cylinder', cx: 0, cy: 1.3, cz: 0.02, rx: 0.22, rz: 0.16, hy: 0.26 },
      { id: 'groin', shape: 'cylinder', cx: 0, cy: 0.91, cz: 0.02, rx: 0.17, rz: 0.15, hy: 0.14 },
      // He faces the shooter, so his left is on the right.
      { id: 'leg_l', shape: 'cylinder', cx: 0.1, cy: 0.4, cz: 0.02, rx: 0.13, rz: 0.15, hy: 0.4 },
      { id: 'leg_r', shape: 'cylinder', cx: -0.1, cy: 0.4, cz: 0.02, rx: 0.13, rz: 0.15, hy: 0.4 },
    ],
  },
  zombie: {
    kind: 'zombie',
    height: 1.7,
    halfWidth: 0.28,
    groundBased: true,
    volumes: [
      { id: 'chest', shape: 'cylinder', cx: 0, cy: 1.24, cz: 0.02, rx: 0.27, rz: 0.18, hy: 0.33 },
      { id: 'head', shape: 'sphere', cx: 0, cy: 1.54, cz: 0.04, rx: 0.12, ry: 0.14, rz: 0.12 },
      { id: 'legs', shape: 'cylinder', cx: 0, cy: 0.45, cz: 0.02, rx: 0.22, rz: 0.15, hy: 0.46 },
    ],
  },
};
