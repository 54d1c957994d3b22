/** What a surface does to a BB that strikes it. */
import type { TargetKind } from '#/sim/engine/records';
import { dot, normalize, scale, sub, type Vec3 } from '#/sim/engine/vectors';

/** The shares that a bounce leaves of the speed into the surface, of the speed along it, and of the spin. */
export interface RicochetMaterial {
  eN: number;
  eT: number;
  spinKeep: number;
}

export const RICOCHET_MATERIALS = {
  plate: { eN: 0.35, eT: 0.68, spinKeep: 0.4 },
  wall: { eN: 0.3, eT: 0.62, spinKeep: 0.35 },
  container: { eN: 0.38, eT: 0.68, spinKeep: 0.4 },
  body: { eN: 0.08, eT: 0.4, spinKeep: 0.15 },
  ground: { eN: 0.28, eT: 0.58, spinKeep: 0.3 },
} satisfies Record<string, RicochetMaterial>;

export const materialForHit = (kind: TargetKind): RicochetMaterial =>
  kind === 'soldier' || kind === 'zombie' ? RICOCHET_MATERIALS.body : RICOCHET_MATERIALS.plate;

/** A box that rings like a plate is made of steel. */
export const materialForWall = (sound?: string): RicochetMaterial =>
  sound?.includes('plate') ? RICOCHET_MATERIALS.container : RICOCHET_MATERIALS.wall;

/** Of a face that is turned toward the shooter. */
export const FACE_NORMAL_Z: Vec3 = [0, 0, 1];
export const GROUND_NORMAL: Vec3 = [0, 1, 0];

export const cylinderNormal = (p: Vec3, cx: number, cz: number, rx: number, rz: number): Vec3 =>
  normalize([(p[0] - cx) / rx ** 2, 0, (p[2] - cz) / rz ** 2]);

export function ellipsoidNormal(p: Vec3, cx: number, cy: number, cz: number, rx: number, ry: number, rz: number): Vec3 {
  return normalize([(p[0] - cx) / rx ** 2, (p[1] - cy) / ry ** 2, (p[2] - cz) / rz ** 2]);
}

/** A BB that grazes the surface or is leaving it is only slowed along it. */
export function reflect(velocity: Vec3, normal: Vec3, { eN, eT }: RicochetMaterial): Vec3 {
  const outward = normalize(normal);
  const outwardSpeed = dot(velocity, outward);
  const along = scale(sub(velocity, scale(outward, outwardSpeed)), eT);
  return outwardSpeed < 0 ? sub(along, scale(outward, eN * outwardSpeed)) : along;
}
