/** What a level consists of. Lengths are metres; a heading of 0 runs downrange, 90 to the shooter's right. */
import type { ChallengeProp } from '#/sim/engine/field/props';
import type { MotionStep, TargetSnap } from '#/sim/engine/records';

export type Tier = 'easy' | 'medium' | 'hard';
export type LevelType = 'balloon' | 'range' | 'wave' | 'zombie' | 'soldier';
export type LevelCategory = 'balloon' | 'figure' | 'zombie';
export type LoadoutKey = 'cqb' | 'soporte' | 'dmr' | 'sniper';

export type ChallengeFormat =
  { mode: 'standard'; shots: number } | { mode: 'wave'; balloons: number; shots: number; timeSec: number };

export type ChoreoStep =
  | { kind: 'move'; heading: number; dist: number; gait?: string }
  | { kind: 'turn'; heading: number }
  | { kind: 'hold'; ms: number; clip?: string };

export interface ChoreoProgram {
  loop?: boolean;
  steps: readonly ChoreoStep[];
}

export interface PlacedTarget {
  /** "range", "balloon", "zombie" or "registry"; anything else is the default soldier. */
  kind: string;
  dist: number;
  lateral: number;
  base?: number;
  registryKey?: string;
  /** "static", "choreo", "approach" or "sentinel"; anything else paces a circuit. */
  behavior?: string;
  choreo?: ChoreoProgram;
  spanM?: number;
}

/** On an authored level a "sentinel" or "circuit" prop goes back and forth over its span. */
export interface LevelProp extends Omit<ChallengeProp, 'id'> {
  behavior?: string;
  spanM?: number;
  gait?: string;
}

export interface ListedSoldier extends TargetSnap {
  approach?: boolean;
}

export interface ChallengeDef {
  id: string;
  order: number;
  tier: Tier;
  type: LevelType;
  /** Before the category's cap: see `effDistMin` and `effDistMax`. */
  distMin: number;
  distMax: number;
  /** Half the angle of the fan in which the targets stand. */
  spreadDeg: number;
  motion: readonly MotionStep[];
  windMaxKmh: number;
  /** A class of difficulty, as packs give it too. Every target has its full size. */
  sizeScale: number;
  format: ChallengeFormat;
  /** The goals needed for one, two and three stars. */
  stars: readonly [number, number, number];
  props?: readonly LevelProp[];
  /** Makes it an authored level, unless empty. */
  placed?: readonly PlacedTarget[];
  soldiers?: readonly ListedSoldier[];
  patrolCount?: number;
  patrolHalf?: number;
  patrolBase?: number;
  skin?: string;
  /** In place of the one that suits the distance. */
  loadout?: LoadoutKey;
  /** A pack's level that lacks what it needs. It is listed, but never starts. */
  unplayable?: true;
}
