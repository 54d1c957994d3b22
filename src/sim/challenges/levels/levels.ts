/** The levels that every installation has. */
import { conf } from '#/core/conf';
import { MOTION_PRESETS } from '#/sim/engine/targets/motion';
import { LEVEL_ROWS, type LevelRow, type SpreadKey, ZOMBIE_PINES, ZOMBIE_ROWS, type ZombieRow } from './levelTables';
import type { ChallengeDef, LevelProp, Tier } from './records';

const { zombie, tierWindCap } = conf.sim.challenges;

export const TIERS = ['easy', 'medium', 'hard'] as const;

/** The first and the last order of each tier. Zombie levels name their tier themselves. */
export const TIER_BOUNDS = { easy: [1, 30], medium: [31, 80], hard: [81, 100] } as const;
export const TIER_WIND_CAP = tierWindCap;
export const SPREAD_PRESETS = { N: 10, M: 15, W: 20 } as const;

const TYPE_BY_LETTER = { b: 'balloon', r: 'range', w: 'wave' } as const;
const STANDARD_SHOTS = 10;
const ZOMBIE_ORDER_BASE = 200;

export const tierOf = (order: number): Tier => TIERS.find((tier) => order <= TIER_BOUNDS[tier][1]) ?? 'hard';

export function defaultSpreadFor(order: number): SpreadKey {
  if (order <= 15) return 'N';
  return order <= 90 ? 'M' : 'W';
}

function numberedLevel(row: LevelRow): ChallengeDef {
  const [order, letter, distMin, distMax, motion, windMaxKmh, sizeScale, wave, ...stars] = row;
  return {
    id: `lvl-${String(order).padStart(3, '0')}`,
    order,
    tier: tierOf(order),
    type: TYPE_BY_LETTER[letter],
    distMin,
    distMax,
    spreadDeg: SPREAD_PRESETS[defaultSpreadFor(order)],
    motion: MOTION_PRESETS[motion],
    windMaxKmh,
    sizeScale,
    format: wave
      ? { mode: 'wave', balloons: wave[0], shots: wave[1], timeSec: wave[2] }
      : { mode: 'standard', shots: STANDARD_SHOTS },
    stars,
  };
}

const PINES = ZOMBIE_PINES.map(([dist, lateral, height]): LevelProp => ({ kind: 'pine', dist, lateral, height }));

function zombieLevel([order, tier, distMin, distMax, spread, windMaxKmh, sizeScale]: ZombieRow): ChallengeDef {
  const [one, two, three] = zombie.starThresholds[tier];
  return {
    id: `z-${String(order - ZOMBIE_ORDER_BASE).padStart(2, '0')}`,
    order,
    tier,
    type: 'zombie',
    distMin,
    distMax,
    spreadDeg: SPREAD_PRESETS[spread],
    motion: MOTION_PRESETS.S,
    windMaxKmh,
    sizeScale,
    format: { mode: 'standard', shots: Math.ceil(zombie.stock * zombie.hp[tier] * zombie.shotMargin[tier]) },
    stars: [one, two, three],
    props: PINES,
  };
}

export const CHALLENGES: readonly ChallengeDef[] = LEVEL_ROWS.map(numberedLevel);
export const ZOMBIE_CHALLENGES: readonly ChallengeDef[] = ZOMBIE_ROWS.map(zombieLevel);
export const ALL_CHALLENGES: readonly ChallengeDef[] = [...CHALLENGES, ...ZOMBIE_CHALLENGES];
