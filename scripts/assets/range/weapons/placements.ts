/** How the range draws each first-person weapon. The files are made to come out right under exactly these numbers. */
import { Euler, MathUtils, Matrix4, Vector3 } from 'three';

export interface Placement {
  /** From the camera, in metres. */
  position: [number, number, number];
  /** Degrees about X, Y and Z. */
  rotation: [number, number, number];
  scale: number;
}

export const PLACEMENTS = {
  shutter_fn502: { position: [-0.03, -0.18, -0.27], rotation: [-10, 185, -10], scale: 0.65 },
  m4: { position: [0, -0.14, -0.35], rotation: [0, 180, 0], scale: 0.037 },
  snipper: { position: [0, -0.14, -0.35], rotation: [0, 180, 0], scale: 0.0026 },
} satisfies Record<string, Placement>;

/** Must be the order in which the scene applies a node's angles. Only the pistol is turned about several axes. */
const ROTATION_ORDER = 'XYZ';

/** From the model, already in metres, to the camera. */
export function placementMatrix({ position, rotation }: Placement): Matrix4 {
  const [x, y, z] = rotation.map(MathUtils.degToRad);
  return new Matrix4().makeRotationFromEuler(new Euler(x, y, z, ROTATION_ORDER)).setPosition(...position);
}

/** The point, `depth` metres before the camera, that the HUD's muzzle mark covers: a third of the half view down. */
export const underMuzzleMark = (depth: number) => new Vector3(0, (-depth * 7) / 13 / 3, -depth);
