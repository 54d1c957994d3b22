/** The free flight of a bounced BB. Unlike a shot it may go any way, spin about any axis and skip off the ground. */
import { PHYS } from '#/ballistics/trajectory';
import type { ShotPath } from '#/sim/engine/records';
import { len, mix, normalize, type Vec3 } from '#/sim/engine/vectors';
import { GROUND_NORMAL, RICOCHET_MATERIALS, type RicochetMaterial, reflect } from './surfaces';

const MAX_STEPS = 4096;
/** A slow BB comes to rest only this near the ground, and not at the top of its arc. */
const REST_HEIGHT_M = 0.03;
const ZERO: Vec3 = [0, 0, 0];

export interface Magnus {
  /** Lift: acceleration = kMag × lift coefficient × (air speed)². */
  kMag: number;
  /** Lift coefficient per unit of spin ratio, and its ceiling. */
  clSlope: number;
  clMax: number;
  /** The BB's radius. */
  rM: number;
  /** Time constant of the spin's decay, s. */
  tau?: number;
}

const NO_LIFT: Magnus = { kMag: 0, clSlope: 0, clMax: 0, rM: 0 };

export interface ArcOptions {
  g?: number;
  dt?: number;
  maxT?: number;
  groundY?: number;
  groundMat?: RicochetMaterial;
  groundBounces?: number;
  minSpeed?: number;
  /** Drag: acceleration = dragK × (air speed)². */
  dragK?: number;
  wind?: Vec3;
  /** rad/s. */
  spin?: Vec3;
  magnus?: Magnus;
}

export function dragKFor(massG: number, diameterMm: number, airDensity: number, cd: number): number {
  if (!(massG > 0)) return 0;
  return (0.5 * airDensity * cd * Math.PI * (diameterMm / 2000) ** 2) / (massG / 1000);
}

/** The acceleration of a BB by its velocity and its spin's lift; the one array it answers with is used again. */
function accelerationIn({ g = PHYS.G, dragK = 0, wind = ZERO, spin = ZERO, magnus = NO_LIFT }: ArcOptions) {
  const [windX, windY, windZ] = wind;
  const [axisX, axisY, axisZ] = normalize(spin);
  const maxLift = magnus.kMag * magnus.clMax;
  const result: Vec3 = [0, 0, 0];

  return (vx: number, vy: number, vz: number, spinLift: number): Vec3 => {
    const ux = vx - windX;
    const uy = vy - windY;
    const uz = vz - windZ;
    const airSpeed = Math.sqrt(ux * ux + uy * uy + uz * uz);
    const drag = dragK * airSpeed;
    // Below its ceiling the lift coefficient is divided by the air speed, which cancels out.
    const lift = Math.min(maxLift * airSpeed, spinLift);
    result[0] = lift * (axisY * uz - axisZ * uy) - drag * ux;
    result[1] = lift * (axisZ * ux - axisX * uz) - drag * uy - g;
    result[2] = lift * (axisX * uy - axisY * ux) - drag * uz;
    return result;
  };
}

/** One Runge–Kutta step from time `t`: it changes `velocity` in place and answers the new position. */
function stepperFor(options: ArcOptions, dt: number) {
  const { spin = ZERO, magnus = NO_LIFT } = options;
  const { tau = Infinity } = magnus;
  const firstLift = magnus.kMag * magnus.clSlope * magnus.rM * len(spin);
  const accelerate = accelerationIn(options);
  const half = dt / 2;
  const sixth = dt / 6;

  return (position: Vec3, velocity: Vec3, t: number): Vec3 => {
    const lift = firstLift * Math.exp(-t / tau);
    const vx = velocity[0];
    const vy = velocity[1];
    const vz = velocity[2];

    let a = accelerate(vx, vy, vz, lift);
    const ax1 = a[0];
    const ay1 = a[1];
    const az1 = a[2];
    a = accelerate(vx + half * ax1, vy + half * ay1, vz + half * az1, lift);
    const ax2 = a[0];
    const ay2 = a[1];
    const az2 = a[2];
    a = accelerate(vx + half * ax2, vy + half * ay2, vz + half * az2, lift);
    const ax3 = a[0];
    const ay3 = a[1];
    const az3 = a[2];
    a = accelerate(vx + dt * ax3, vy + dt * ay3, vz + dt * az3, lift);

    velocity[0] = vx + sixth * (ax1 + 2 * (ax2 + ax3) + a[0]);
    velocity[1] = vy + sixth * (ay1 + 2 * (ay2 + ay3) + a[1]);
    velocity[2] = vz + sixth * (az1 + 2 * (az2 + az3) + a[2]);
    return [
      position[0] + dt * (vx + sixth * (ax1 + ax2 + ax3)),
      position[1] + dt * (vy + sixth * (ay1 + ay2 + ay3)),
      position[2] + dt * (vz + sixth * (az1 + az2 + az3)),
    ];
  };
}

export function kineticArc(start: Vec3, startVelocity: Vec3, options: ArcOptions = {}): ShotPath {
  const { dt = 0.008, maxT = 1.5, groundY = 0, groundMat = RICOCHET_MATERIALS.ground, minSpeed = 0.5 } = options;
  const step = stepperFor(options, dt);
  const pts = [start];
  const times = [0];
  let bouncesLeft = options.groundBounces ?? 1;
  let position = start;
  let velocity: Vec3 = [...startVelocity];
  let t = 0;
  let resting = false;

  while (!resting && t < maxT && pts.length <= MAX_STEPS) {
    const velocityBefore: Vec3 = [velocity[0], velocity[1], velocity[2]];
    const next = step(position, velocity, t);
    if (position[1] > groundY && next[1] <= groundY) {
      const fraction = (position[1] - groundY) / (position[1] - next[1]);
      position = mix(position, next, fraction);
      position[1] = groundY;
      velocity = reflect(mix(velocityBefore, velocity, fraction), GROUND_NORMAL, groundMat);
      t += dt * fraction;
      resting = bouncesLeft <= 0 || len(velocity) < minSpeed;
      bouncesLeft -= 1;
    } else {
      position = next;
      t += dt;
      resting = Math.abs(position[1] - groundY) <= REST_HEIGHT_M && len(velocity) < minSpeed;
    }
    pts.push(position);
    times.push(t);
  }
  return { pts, times };
}
