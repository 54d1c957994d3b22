/** What a level grants and demands: the weapon, the rounds, the time, the goals. */
import { mpsFromFps } from '#/ballistics/physics';
import { classifyRauIn, RAU_CATEGORIES, type RauCategory } from '#/ballistics/rau';
import { conf } from '#/core/conf';
import { mean } from '#/core/math';
import type { WeaponKey } from '#/sim/engine/weaponProfiles';
import { TIER_BOUNDS } from './levels';
import type { ChallengeDef, LevelCategory, LoadoutKey } from './records';

const { challenges } = conf.sim;

export const MAX_FIGURES = challenges.maxFigures;
export const MAX_BALLOONS = challenges.maxBalloons;
export const CAT_DIST_MAX = challenges.catDistMax;
export const OP_ELITE_AMMO_MULT = challenges.opEliteAmmoMult;
export const ROOKIE_TIME_EARLY_MS = challenges.rookieTimeEarlyMs;
export const ROOKIE_TIME_LATE_MS = challenges.rookieTimeLateMs;
export const SOLDIER_WAVE_TOTAL = challenges.soldier.waveTotal;
export const ZOMBIE_SQUAD = challenges.zombie.squad;
export const ZOMBIE_STOCK = challenges.zombie.stock;
export const ZOMBIE_HP = challenges.zombie.hp;

const EASY_ZOMBIE_BOUNDS = [201, 205];

export interface ChallengeLoadout {
  key: LoadoutKey;
  /** Grams. */
  bb: number;
  fps: number;
  /** The farthest level for which it is handed out. */
  maxBandM: number;
  weapon: WeaponKey;
}

export const LOADOUTS: readonly ChallengeLoadout[] = [
  { key: 'cqb', bb: 0.2, fps: 330, maxBandM: 22, weapon: 'shutter_fn502' },
  { key: 'soporte', bb: 0.25, fps: 360, maxBandM: 35, weapon: 'm4' },
  { key: 'dmr', bb: 0.3, fps: 400, maxBandM: 48, weapon: 'snipper' },
  { key: 'sniper', bb: 0.4, fps: 420, maxBandM: Number.POSITIVE_INFINITY, weapon: 'snipper' },
];

export function categoryOf({ type }: ChallengeDef): LevelCategory {
  if (type === 'range') return 'figure';
  return type === 'zombie' ? 'zombie' : 'balloon';
}

export const effDistMax = (def: ChallengeDef) => Math.min(def.distMax, CAT_DIST_MAX[categoryOf(def)]);
export const effDistMin = (def: ChallengeDef) => Math.min(def.distMin, effDistMax(def));

export const loadoutFor = (def: ChallengeDef): ChallengeLoadout =>
  LOADOUTS.find(({ key, maxBandM }) => (def.loadout ? key === def.loadout : maxBandM >= effDistMax(def))) ??
  LOADOUTS[LOADOUTS.length - 1];

export function challengeMarcadora(def: ChallengeDef): { loadout: ChallengeLoadout; category: RauCategory | null } {
  const loadout = loadoutFor(def);
  return { loadout, category: classifyRauIn(RAU_CATEGORIES, loadout.bb, mpsFromFps(loadout.fps)) };
}

export const attemptShots = ({ tier, format }: ChallengeDef): number =>
  tier === 'easy' ? Number.POSITIVE_INFINITY : format.shots * OP_ELITE_AMMO_MULT;

/** The second half of the easy tier gets less time than the first. */
export function rookieTimeMs({ tier, type, order }: ChallengeDef): number | null {
  if (tier !== 'easy') return null;
  const midpoint = mean(type === 'zombie' ? EASY_ZOMBIE_BOUNDS : TIER_BOUNDS.easy);
  return order <= midpoint ? ROOKIE_TIME_EARLY_MS : ROOKIE_TIME_LATE_MS;
}

export const isAuthored = (def: ChallengeDef): boolean => Boolean(def.placed?.length);

export function attemptTimeMs(def: ChallengeDef): number {
  if (isAuthored(def)) return challenges.attemptMaxMs;
  const ownMs = def.format.mode === 'wave' ? def.format.timeSec * 1000 : challenges.attemptMaxMs;
  return rookieTimeMs(def) ?? Math.min(ownMs, challenges.attemptMaxMs);
}

/** The goal count. A zombie level placed by hand has as many as there is to kill. */
export function attemptTotal({ type, format, placed = [] }: ChallengeDef): number {
  if (type === 'zombie') return placed.filter(({ kind }) => kind !== 'balloon').length || ZOMBIE_STOCK;
  return format.mode === 'wave' ? format.balloons : format.shots;
}

/** How many targets an attempt may place in all. */
export function attemptBudget(def: ChallengeDef): number {
  if (def.type === 'soldier') return SOLDIER_WAVE_TOTAL;
  if (def.type === 'range') return def.format.mode === 'wave' ? 0 : Math.min(def.format.shots, MAX_FIGURES);
  return attemptTotal(def);
}

export const figureHitsFor = ({ tier }: ChallengeDef): number => challenges.figureHp[tier];
export const zombieHitsFor = ({ tier }: ChallengeDef): number => ZOMBIE_HP[tier];
export const targetHpFor = (def: ChallengeDef) => (def.type === 'zombie' ? zombieHitsFor(def) : figureHitsFor(def));

export const isSoldierPatrol = ({ type, motion }: ChallengeDef): boolean =>
  type === 'soldier' && motion.some(({ kind }) => kind === 'slideX');

export const patrolCountOf = (def: ChallengeDef): number => def.patrolCount ?? (isSoldierPatrol(def) ? 1 : 0);

export const usesFigureMechanic = (def: ChallengeDef): boolean =>
  def.type === 'range' || def.type === 'zombie' || (def.type === 'soldier' && !isSoldierPatrol(def));
