/** How the range draws each first-person weapon. The files are made to come out right under exactly these numbers. */
import { Euler, MathUtils, Matrix4, Vector3 } from 'three';
import { ANCHOR } from '#/sim/engine/tuning';
import { WEAPONS, type WeaponKey, type WeaponProfile } from '#/sim/engine/weaponProfiles';

export interface Placement {
  /** From the camera, in metres. */
  position: [number, number, number];
  /** Degrees about X, Y and Z. */
  rotation: [number, number, number];
  scale: number;
}

const placementOf = ({ pos0, rot0, scale0 }: WeaponProfile): Placement => ({
  position: pos0,
  rotation: rot0,
  scale: scale0,
});

export const PLACEMENTS: Record<WeaponKey, Placement> = {
  shutter_fn502: placementOf(WEAPONS.shutter_fn502),
  m4: placementOf(WEAPONS.m4),
  snipper: placementOf(WEAPONS.snipper),
};

/** Must be the order in which the scene applies a node's angles. Only the pistol is turned about several axes. */
const ROTATION_ORDER = 'XYZ';

/** From the model, already in metres, to the camera. */
export function placementMatrix({ position, rotation }: Placement): Matrix4 {
  const [x, y, z] = rotation.map(MathUtils.degToRad);
  return new Matrix4().makeRotationFromEuler(new Euler(x, y, z, ROTATION_ORDER)).setPosition(...position);
}

/** The point, `depth` metres before the camera, that the HUD's muzzle mark covers: a third of the half view down. */
export function underMuzzleMark(depth: number): Vector3 {
  const halfView = depth * ANCHOR.tanHalfV;
  // A third has no exact binary form, but three has.
  return new Vector3(0, halfView / (1 / ANCHOR.ndcY), -depth);
}
