import { Euler, MathUtils, Quaternion, Vector3 } from 'three';
import type { CameraPose, Vector } from '#/platform/ar/contract';
import type { Angles } from '#/platform/sensors/contract';

export const EYE: Vector = [0, 1.5, 0];
/** Heading, pitch, roll. In any other order the angles would leap while the player turns on the spot. */
export const TURN_ORDER = 'YXZ';

const X = new Vector3(1, 0, 0);
const Y = new Vector3(0, 1, 0);
const Z = new Vector3(0, 0, 1);
/** The sensors have Z up, the scene has Y up. */
const ROOM_TO_SCENE = new Quaternion().setFromAxisAngle(X, -Math.PI / 2);
const MAX_DRAG_PITCH = MathUtils.degToRad(85);
/** Browsers round the angles to 0.1°, which shows as steps, the more so through a scope. */
const SMOOTHING_MS = 16;
const SETTLED_RAD = 1e-5;

const euler = new Euler();
const turn = new Quaternion();
const direction = new Vector3();

function headingOf(orientation: Quaternion): number {
  direction.set(0, 0, -1).applyQuaternion(orientation);
  if (Math.abs(direction.y) < 0.9) return Math.atan2(-direction.x, -direction.z);
  // A phone that lies flat looks nowhere: its right edge tells where it will look when it is raised.
  direction.copy(X).applyQuaternion(orientation);
  return Math.atan2(-direction.z, direction.x);
}

/** Where the player looks: as the sensors say, or as the view was dragged while they are silent. */
export class Gaze {
  readonly orientation = new Quaternion();
  private readonly wanted = new Quaternion();
  /** Turns the heading that the sensors had at first to -Z. */
  private readonly centring = new Quaternion();
  private sensed = false;
  private steered: Quaternion | null = null;

  reset(): void {
    this.sensed = false;
    for (const part of [this.orientation, this.wanted, this.centring]) part.identity();
  }

  /** From now on the present heading is -Z. */
  centre(): void {
    turn.setFromAxisAngle(Y, -headingOf(this.wanted));
    this.centring.premultiply(turn);
    this.orientation.copy(this.wanted.premultiply(turn));
  }

  sense({ alpha, beta, gamma, screen }: Angles): void {
    if (!this.sensed) this.centring.identity();
    this.wanted
      .setFromEuler(euler.set(beta, gamma, alpha, 'ZXY'))
      .multiply(turn.setFromAxisAngle(Z, -screen))
      .premultiply(ROOM_TO_SCENE)
      .premultiply(this.centring);
    if (!this.sensed) this.centre();
    this.sensed = true;
  }

  /** The picture follows the finger: by so many radians to the right and down. */
  drag(right: number, down: number): void {
    if (this.sensed || this.steered) return;
    const { x: pitch, y: heading } = euler.setFromQuaternion(this.wanted, TURN_ORDER);
    euler.set(MathUtils.clamp(pitch + down, -MAX_DRAG_PITCH, MAX_DRAG_PITCH), heading + right, 0);
    this.orientation.copy(this.wanted.setFromEuler(euler));
  }

  /** While the sensors are silent it looks along -Z at this pitch. Without one it goes back to where it was dragged. */
  steer(pitchDeg?: number): void {
    this.steered = pitchDeg === undefined ? null : new Quaternion().setFromAxisAngle(X, MathUtils.degToRad(pitchDeg));
  }

  advance(ms: number, magnification: number): void {
    const { orientation } = this;
    const wanted = (!this.sensed && this.steered) || this.wanted;
    if (orientation.angleTo(wanted) < SETTLED_RAD) orientation.copy(wanted);
    else orientation.slerp(wanted, 1 - Math.exp(-ms / (SMOOTHING_MS * Math.sqrt(magnification))));
  }

  pose(): CameraPose {
    const { x, y, z } = euler.setFromQuaternion(this.orientation, TURN_ORDER);
    return {
      position: EYE,
      rotation: [MathUtils.radToDeg(x), MathUtils.radToDeg(y), MathUtils.radToDeg(z)],
      forward: direction.set(0, 0, -1).applyQuaternion(this.orientation).toArray(),
      up: direction.copy(Y).applyQuaternion(this.orientation).toArray(),
    };
  }
}
