import { MathUtils, PerspectiveCamera, Raycaster, Vector2, Vector3 } from 'three';
import type { Vector, Zoom } from '#/platform/ar/contract';

/** The tangent of half the vertical field of view. The HUD's marks count on it. */
const HALF_VIEW = 7 / 13;
const NEAR_M = 0.05;
const FAR_M = 1000;

/** The metres that one dp covers a metre from the eye. The shaders keep thin things visible by it. */
export const dpAtOneMetre = { value: 0 };

/** The camera and what it sees of the world. The scope narrows its view, so the picture stays sharp. */
export class Lens {
  readonly camera = new PerspectiveCamera(60, 1, NEAR_M, FAR_M);
  /** The layout's size in dp. */
  width = 1;
  height = 1;
  magnification = 1;
  shiftX = 0;
  shiftY = 0;

  /** At the centre of the view. */
  get radiansPerDp(): number {
    return (2 * HALF_VIEW) / this.magnification / this.height;
  }

  set(width: number, height: number, { magnification, shiftX, shiftY }: Zoom): void {
    Object.assign(this, { width, height, magnification, shiftX, shiftY });
    const { camera } = this;
    camera.fov = MathUtils.radToDeg(2 * Math.atan(HALF_VIEW / magnification));
    camera.setViewOffset(width, height, -shiftX, -shiftY, width, height);
    dpAtOneMetre.value = this.radiansPerDp;
  }

  /** The line of sight through a place of the view, in dp from the top left. */
  sightAt(x: number, y: number): Raycaster {
    const sight = new Raycaster();
    this.camera.updateMatrixWorld();
    sight.setFromCamera(new Vector2((2 * x) / this.width - 1, 1 - (2 * y) / this.height), this.camera);
    return sight;
  }

  /** Where a point of the world is seen without zoom, in dp from the top left. */
  project(point: Vector): { x: number; y: number } {
    const { x, y, z } = this.camera.worldToLocal(new Vector3(...point));
    const dpPerMetre = this.height / (2 * HALF_VIEW * -z);
    return { x: this.width / 2 + x * dpPerMetre, y: this.height / 2 - y * dpPerMetre };
  }
}
