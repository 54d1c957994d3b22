/**
 * The range's plain records. Places are in the field frame: metres from the ground under the shooter, X to the right,
 * Y up, −Z downrange. Angles are degrees unless a name ends in `Rad`.
 */
import type { SightSpec } from '#/equipment/registry/sightZeros';
import type { Vec3 } from './vectors';

/** The camera in the AR world. */
export interface AimPose {
  pos: Vec3;
  fwd: Vec3;
  up: Vec3;
}

/** The camera frame to which the field is anchored. */
export interface EntryPose {
  pos: Vec3;
  /** 0 along the world's −Z, positive to the right. */
  yawRad: number;
}

export interface WeaponPose {
  pos: Vec3;
  rot: Vec3;
}

export interface WindState {
  /** Compass bearing of the field's downrange axis. */
  shotDirDeg: number;
  windFromDeg: number;
  speedMps: number;
  enabled: boolean;
  /** "real" lets the live weather set direction and speed. */
  source: 'manual' | 'real';
}

/** The wind as one shot meets it, m/s: `head` against the flight, `cross` to the shooter's right. */
export interface FieldWind {
  head: number;
  cross: number;
}

export type TargetKind = 'range' | 'balloon' | 'soldier' | 'zombie';

/** Where something stands: at [lateral, base, −dist]. `base` is a figure's feet and a balloon's centre. */
export interface TargetSnap {
  dist: number;
  lateral: number;
  base: number;
}

/** Metres, seconds and m/s. A heading of 0 runs downrange, 90 to the right. */
export type MotionStep =
  | { kind: 'static' }
  | { kind: 'swayX'; amp: number; period: number }
  | { kind: 'bobY'; amp: number; period: number }
  | { kind: 'recede'; rate: number; cap: number }
  | { kind: 'slideX'; rate: number }
  | { kind: 'lineMove'; rate: number; dist: number; headingDeg: number }
  | { kind: 'shuttle'; speed: number; span: number; headingDeg: number }
  | { kind: 'approach'; rate: number; minDist: number };

export interface Movable {
  motion?: readonly MotionStep[];
  /** Radians. */
  phase?: number;
  /** When the motion began, in seconds since the epoch. */
  t0?: number;
}

export interface SimTarget extends TargetSnap, Movable {
  id: number;
  kind: TargetKind;
  /** Key of a registry model. */
  registrySkin?: string;
  /** Set by a challenge. */
  skin?: string;
}

export interface HitResult {
  targetId: number;
  kind: TargetKind;
  zoneId: string;
  scores: boolean;
  /** Right of the target's `lateral`. */
  u: number;
  /** Above the target's `base`. */
  w: number;
  dist: number;
  /** Bodies only: how far in front of the target's plane the BB went in. */
  d?: number;
  /** Moving flat targets only: the flight time in seconds, and where the target then was. */
  tof?: number;
  pos?: Vec3;
}

/** The target that a shot came closest to; `u`, `w` and `miss` count from its aim point. */
export interface ApproachResult {
  targetId: number;
  kind: TargetKind;
  u: number;
  w: number;
  dist: number;
  miss: number;
}

/** An upright rectangle that faces the shooter and stops a BB. */
export interface WallBox {
  dist: number;
  lateral: number;
  halfW: number;
  base: number;
  height: number;
  /** Name on the audio bus. */
  sound?: string;
}

export interface WallHit {
  dist: number;
  tof: number;
  pos: Vec3;
  sound?: string;
}

/** A flight's points and, index for index, the seconds since it began. */
export interface ShotPath {
  pts: Vec3[];
  times: number[];
}

/** An entry of the shot log. It holds all that is needed to fly the shot again. */
export interface ShotRecord extends FieldWind {
  n: number;
  fps: number;
  /** Percent. */
  hop: number;
  /** Grams. */
  bb: number;
  elev: number;
  az: number;
  cant: number;
  carry: number;
  apex: number;
  zeroM: number;
  boreElevAdd: number;
  boreAzAdd: number;
  launchH: number;
  origin: Vec3;
  hit: HitResult | null;
  ricochet?: Vec3[];
}

export interface TargetMark extends Pick<HitResult, 'targetId' | 'u' | 'w' | 'd' | 'zoneId'> {
  /** Number of the shot. */
  n: number;
}

export type SightUnit = SightSpec['unit'];

/** The turrets of the scope, in clicks. */
export interface ScopeDial {
  elev: number;
  windage: number;
  unit: SightUnit;
  clickValue: number;
  /** Loaded from a stored zero. */
  fromMemory: boolean;
}
