import { conf } from '#/core/conf';
import { clamp, toRad } from '#/core/math';
import { energyJ, type WindComponents } from './physics';

const { sim } = conf.ballistics;

export const PHYS = {
  /** Gravity, m/s². */
  G: 9.81,
  /** Dynamic viscosity of air, Pa·s. */
  MU: 0.0000181,
  /** Gas constants of dry air and water vapour, J/(kg·K). */
  R_DRY: 287.058,
  R_VAP: 461.495,
  C_D: conf.ballistics.dragCoefficient,
  /** Lift coefficient per unit of spin ratio, and its ceiling. */
  CL_SLOPE: conf.ballistics.magnusLiftSlope,
  CL_MAX: conf.ballistics.magnusLiftMax,
  /** Time constant of the spin's decay, s. */
  TAU: conf.ballistics.spinDecayTauS,
  /** Surface speed ÷ muzzle speed at full hop. */
  S_MAX: conf.ballistics.spinRatioMax,
} as const;

const MAX_FLIGHT_S = 6;

export interface Atmos {
  tempC: number;
  /** Relative, in percent. */
  humidity: number;
  altitudeM: number;
}

/** x runs downrange from the muzzle, y to the shooter's left, z up from the bore. */
export interface ShotParams {
  /** Muzzle speed, m/s. */
  v0: number;
  massG: number;
  diameterMm: number;
  /** 0 to 1. */
  hopFraction: number;
  inclineDeg: number;
  /** Rise of the ground to the target. x and the wind run along it, z square to it, so that it only turns gravity. */
  slopeDeg?: number;
  /** Roll about the bore; positive tilts the hop's lift to the right. */
  cantDeg?: number;
  /** Muzzle above the ground. */
  launchHeightM: number;
  /** Line of sight above the bore at the muzzle. */
  sightHeightM: number;
  /** Where the line of sight meets the path; 0 or less makes it horizontal. */
  zeroM: number;
  /** Height at which the line of sight passes `zeroM`, when that is not the path's own. */
  zeroZ?: number;
  atmos: Atmos;
  wind: WindComponents;
}

export interface SimulateOptions {
  /** Time step, s. */
  dt?: number;
  /** Metres between samples. */
  sampleEvery?: number;
  maxX?: number;
}

export interface TrajectorySample {
  t: number;
  x: number;
  z: number;
  /** Positive to the shooter's right. */
  drift: number;
  /** Over the ground. */
  speed: number;
  energy: number;
}

export interface Trajectory {
  samples: TrajectorySample[];
  spinRadps: number;
  losSlope: number;
  sightHeightM: number;
}

/** Moist air, kg/m³. */
export function airDensity({ tempC, humidity, altitudeM }: Atmos): number {
  const T = tempC + 273.15;
  const saturation = 610.78 * Math.exp((17.27 * tempC) / (tempC + 237.3));
  const vapour = (clamp(humidity, 0, 100) / 100) * saturation;
  const p = 101325 * (1 - 0.0000225577 * Math.max(0, altitudeM)) ** 5.25588;
  return (p - vapour) / (PHYS.R_DRY * T) + vapour / (PHYS.R_VAP * T);
}

/** Backspin at the muzzle, rad/s. */
export const spinFromHop = (hopFraction: number, v0: number, radiusM: number): number =>
  radiusM > 0 ? (Math.max(0, hopFraction) * PHYS.S_MAX * v0) / radiusM : 0;

export const reynolds = (density: number, speed: number, diameterM: number): number =>
  (density * speed * diameterM) / PHYS.MU;

/**
 * One BB in the air, flown from sample to sample. It can be launched again and again, so that a solver that tries many
 * hops or angles allocates nothing.
 */
export class Flight {
  t = 0;
  x = 0;
  y = 0;
  z = 0;
  vx = 0;
  vy = 0;
  vz = 0;
  spin = 0;
  private over = false;
  private lastX = 0;
  private lastZ = 0;

  private readonly v0: number;
  private readonly r: number;
  private readonly ground: number;
  private readonly wx: number;
  private readonly wy: number;
  private readonly sinCant: number;
  private readonly cosCant: number;
  private readonly gx: number;
  private readonly gz: number;
  /** ½ρA/m: times a coefficient and the squared air speed it is an acceleration. */
  private readonly k: number;

  constructor(
    params: ShotParams,
    private readonly dt: number,
    private readonly sampleEvery: number,
    private readonly maxX: number,
  ) {
    const cant = toRad(params.cantDeg ?? 0);
    const slope = toRad(params.slopeDeg ?? 0);
    this.v0 = params.v0;
    this.r = params.diameterMm / 2 / 1000;
    this.ground = -params.launchHeightM;
    this.wx = -params.wind.headwind;
    this.wy = -params.wind.crosswind;
    this.sinCant = Math.sin(cant);
    this.cosCant = Math.cos(cant);
    this.gx = PHYS.G * Math.sin(slope);
    this.gz = PHYS.G * Math.cos(slope);
    this.k = (0.5 * airDensity(params.atmos) * Math.PI * this.r * this.r) / (params.massG / 1000);
  }

  launch(hopFraction: number, inclineDeg: number): void {
    const incline = toRad(inclineDeg);
    this.t = this.x = this.y = this.z = this.lastX = this.lastZ = 0;
    this.vx = this.v0 * Math.cos(incline);
    this.vy = 0;
    this.vz = this.v0 * Math.sin(incline);
    this.spin = spinFromHop(hopFraction, this.v0, this.r);
    this.over = false;
  }

  /** Flies on to where the next sample is due; false when the flight ends before. */
  advance(): boolean {
    if (this.over) return false;
    const { dt, sampleEvery, maxX, ground, wx, wy, sinCant, cosCant, gx, gz } = this;
    const { C_D, CL_SLOPE, CL_MAX, TAU } = PHYS;
    const half = dt / 2;
    const sixth = dt / 6;
    const drag = this.k * C_D;
    const maxLift = this.k * CL_MAX;
    const spinLift = this.k * CL_SLOPE * this.r;
    // Nothing but time acts on the spin, so each stage of a step sees a fixed share of the spin it began with.
    const decay = dt / TAU;
    const spin2 = 1 - decay / 2;
    const spin3 = 1 - (decay / 2) * spin2;
    const spin4 = 1 - decay * spin3;
    const spinNext = 1 - (decay / 6) * (1 + 2 * spin2 + 2 * spin3 + spin4);

    let { t, x, y, z, vx, vy, vz, spin } = this;
    const lastX = x;
    this.lastX = x;
    this.lastZ = z;
    let due = false;
    let over = false;

    do {
      // Classic Runge–Kutta. The lift coefficient holds the air speed u as a divisor and the lift as a factor, so the
      // two cancel out below its ceiling.
      const lift = spinLift * spin;
      let ux = vx - wx;
      let uy = vy - wy;
      let uz = vz;
      let u = Math.sqrt(ux * ux + uy * uy + uz * uz);
      let d = drag * u;
      let l = Math.min(maxLift * u, lift);
      const ax1 = l * (sinCant * uy - cosCant * uz) - d * ux - gx;
      const ay1 = -l * sinCant * ux - d * uy;
      const az1 = l * cosCant * ux - d * uz - gz;

      ux = vx + half * ax1 - wx;
      uy = vy + half * ay1 - wy;
      uz = vz + half * az1;
      u = Math.sqrt(ux * ux + uy * uy + uz * uz);
      d = drag * u;
      l = Math.min(maxLift * u, lift * spin2);
      const ax2 = l * (sinCant * uy - cosCant * uz) - d * ux - gx;
      const ay2 = -l * sinCant * ux - d * uy;
      const az2 = l * cosCant * ux - d * uz - gz;

      ux = vx + half * ax2 - wx;
      uy = vy + half * ay2 - wy;
      uz = vz + half * az2;
      u = Math.sqrt(ux * ux + uy * uy + uz * uz);
      d = drag * u;
      l = Math.min(maxLift * u, lift * spin3);
      const ax3 = l * (sinCant * uy - cosCant * uz) - d * ux - gx;
      const ay3 = -l * sinCant * ux - d * uy;
      const az3 = l * cosCant * ux - d * uz - gz;

      ux = vx + dt * ax3 - wx;
      uy = vy + dt * ay3 - wy;
      uz = vz + dt * az3;
      u = Math.sqrt(ux * ux + uy * uy + uz * uz);
      d = drag * u;
      l = Math.min(maxLift * u, lift * spin4);
      const ax4 = l * (sinCant * uy - cosCant * uz) - d * ux - gx;
      const ay4 = -l * sinCant * ux - d * uy;
      const az4 = l * cosCant * ux - d * uz - gz;

      x += dt * (vx + sixth * (ax1 + ax2 + ax3));
      y += dt * (vy + sixth * (ay1 + ay2 + ay3));
      z += dt * (vz + sixth * (az1 + az2 + az3));
      vx += sixth * (ax1 + 2 * (ax2 + ax3) + ax4);
      vy += sixth * (ay1 + 2 * (ay2 + ay3) + ay4);
      vz += sixth * (az1 + 2 * (az2 + az3) + az4);
      spin *= spinNext;
      t += dt;

      due = x - lastX >= sampleEvery;
      over = x >= maxX || z <= ground || !(t <= MAX_FLIGHT_S) || vx <= 0;
    } while (!due && !over);

    this.t = t;
    this.x = x;
    this.y = y;
    this.z = z;
    this.vx = vx;
    this.vy = vy;
    this.vz = vz;
    this.spin = spin;
    this.over = over;
    return due;
  }

  speed(): number {
    return Math.sqrt(this.vx * this.vx + this.vy * this.vy + this.vz * this.vz);
  }

  /**
   * Flies on until the height at `x` is known, and reads it as `heightAt` would. Distances have to be asked for in
   * rising order.
   */
  heightAt(x: number): number {
    while (this.x < x && this.advance());
    if (this.x <= x) return this.z;
    return this.lastZ + ((this.z - this.lastZ) * (x - this.lastX)) / (this.x - this.lastX);
  }
}

export function simulate(
  params: ShotParams,
  { dt = sim.dtS, sampleEvery = sim.sampleEveryM, maxX = sim.maxRangeM }: SimulateOptions = {},
): Trajectory {
  const { massG, sightHeightM, zeroM, zeroZ } = params;
  const flight = new Flight(params, dt, sampleEvery, maxX);
  flight.launch(params.hopFraction, params.inclineDeg);
  const spinRadps = flight.spin;

  const samples: TrajectorySample[] = [];
  const sample = () => {
    const speed = flight.speed();
    // Subtracted from 0, because the negative of 0 would read "-0".
    samples.push({ t: flight.t, x: flight.x, z: flight.z, drift: 0 - flight.y, speed, energy: energyJ(massG, speed) });
  };
  sample();
  while (flight.advance()) sample();
  sample();

  const losSlope = zeroM > 0 ? ((zeroZ ?? interpolate(samples, zeroM, 'z')) - sightHeightM) / zeroM : 0;
  return { samples, spinRadps, losSlope, sightHeightM };
}

/** Height of the line of sight at distance x. */
export const losAt = (trajectory: Trajectory, x: number): number => trajectory.sightHeightM + trajectory.losSlope * x;
export const heightAt = (trajectory: Trajectory, x: number): number => interpolate(trajectory.samples, x, 'z');
/** Positive above the line of sight. */
export const dropAt = (trajectory: Trajectory, x: number): number => heightAt(trajectory, x) - losAt(trajectory, x);
export const speedAt = (trajectory: Trajectory, x: number): number => interpolate(trajectory.samples, x, 'speed');
export const energyAt = (trajectory: Trajectory, x: number): number => interpolate(trajectory.samples, x, 'energy');
export const driftAt = (trajectory: Trajectory, x: number): number => interpolate(trajectory.samples, x, 'drift');
export const timeAt = (trajectory: Trajectory, x: number): number => interpolate(trajectory.samples, x, 't');

/** Before the first sample and past the last, the end value holds. */
function interpolate(samples: TrajectorySample[], x: number, field: keyof TrajectorySample): number {
  let lo = 0;
  let hi = samples.length - 1;
  if (x <= samples[lo].x) return samples[lo][field];
  if (x >= samples[hi].x) return samples[hi][field];
  while (hi - lo > 1) {
    const mid = (lo + hi) >> 1;
    if (samples[mid].x < x) lo = mid;
    else hi = mid;
  }
  const a = samples[lo];
  const b = samples[hi];
  return a[field] + ((b[field] - a[field]) * (x - a.x)) / (b.x - a.x || 1);
}
