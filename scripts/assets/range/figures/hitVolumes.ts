import { TARGET_SPECS, type TargetSpec } from '#/sim/engine/targets/kinds';
import type { Point } from '../kit/maths';

/** Where the range looks for a figure's parts. A cylinder stands upright, and its middle radius is half its height. */
export interface HitVolume {
  shape: 'ellipsoid' | 'cylinder';
  centre: Point;
  radii: Point;
}

function volumesOf({ volumes = [] }: TargetSpec): Record<string, HitVolume> {
  const entries = volumes.map((volume): [string, HitVolume] => {
    const { id, cx, cy, cz, rx, rz } = volume;
    const centre: Point = [cx, cy, cz];
    return volume.shape === 'sphere'
      ? [id, { shape: 'ellipsoid', centre, radii: [rx, volume.ry, rz] }]
      : [id, { shape: 'cylinder', centre, radii: [rx, volume.hy, rz] }];
  });
  return Object.fromEntries(entries);
}

export const SOLDIER_VOLUMES = volumesOf(TARGET_SPECS.soldier);
export const ZOMBIE_VOLUMES = volumesOf(TARGET_SPECS.zombie);
