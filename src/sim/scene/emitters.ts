/*
 * Defines the particle emitters for drifting wind, flames, a balloon's burst and sparks, all with
 * the same sprite. The wind emitter is computed for each call because its velocity follows the
 * wind; the others are constants built when the module loads. Values in pairs give the least and
 * the most, and the fades of the burst and the sparks end at their longest lifetime.
 */
import type { Emitter, OverAge } from '#/platform/ar/contract';
import {
  ARC_COLORS,
  POP_COUNT,
  SOLDIER_DEMAT_MS,
  WIND_BASE_SIZE,
  WIND_BLEND,
  WIND_BOX,
  WIND_DRIFT_FACTOR,
  WIND_DRIFT_JITTER,
  WIND_FALL,
  WIND_LIFETIME,
  WIND_MAX,
  WIND_OPACITY,
  WIND_RATE,
  WIND_SCALE,
  ZOMBIE_FIRE_FLAME,
} from '#/sim/engine/tuning';
import { scale, type Vec3 } from '#/sim/engine/vectors';
import { simAssets } from '#/sim/registry/simAssets';

const sprite = simAssets.windParticle;

/**
 * A value that starts between `least` and `most` and falls to 0 between `fromMs` and `toMs`. With
 * equal bounds, as in `vanishing(1, 1, 600, 1000)`, it starts at exactly 1, begins to fall at 600
 * ms and is 0 at 1000 ms.
 */
const vanishing = (least: number, most: number, fromMs: number, toMs: number): OverAge<number> => ({
  start: [least, most],
  changes: [{ fromMs, toMs, value: 0 }],
});

/** Emits `count` particles once, over `durationMs`. */
function puff(count: number, durationMs: number): Pick<Emitter, 'durationMs' | 'max' | 'perSecond'> {
  // Rounded up so that the burst does not come out short: 18 particles over 220 ms need 81.8 per
  // second, and 82 gives 18.04 where 81 would give 17.8.
  const rate = Math.ceil((count * 1000) / durationMs);
  return { durationMs, max: count, perSecond: [rate, rate] };
}

/** `wind` is its velocity in the AR world. */
export function windEmitter(wind: Vec3): Emitter {
  // Takes just the horizontal drift from the wind; the vertical speed comes from `WIND_FALL`. The
  // jitter then widens x and z to both sides.
  const [x, , z] = scale(wind, WIND_DRIFT_FACTOR);
  return {
    sprite,
    size: WIND_BASE_SIZE,
    blend: WIND_BLEND === 'Alpha' ? 'alpha' : 'add',
    durationMs: 5000,
    loop: true,
    lifeMs: WIND_LIFETIME,
    perSecond: WIND_RATE,
    max: WIND_MAX,
    spawn: { box: WIND_BOX },
    velocity: [
      [x - WIND_DRIFT_JITTER, WIND_FALL[0], z - WIND_DRIFT_JITTER],
      [x + WIND_DRIFT_JITTER, WIND_FALL[1], z + WIND_DRIFT_JITTER],
    ],
    opacity: {
      start: [0, 0],
      changes: [
        { fromMs: 0, toMs: 700, value: WIND_OPACITY },
        { fromMs: 3500, toMs: 4500, value: 0 },
      ],
    },
    scale: { start: WIND_SCALE },
  };
}

const flame = ZOMBIE_FIRE_FLAME;

/**
 * A flame swells to 1.2 by 150 ms and shrinks to 0.15 at 1000 ms while it cools from hot through
 * mid to ember. These ages are fixed here but the lifetime comes from the tuning, so a new
 * lifetime there does not stretch them.
 */
export const FLAME: Emitter = {
  sprite,
  size: flame.sprite,
  blend: 'add',
  durationMs: 1000,
  loop: true,
  carried: true,
  lifeMs: flame.lifetime,
  perSecond: flame.emission,
  max: flame.maxParticles,
  spawn: { box: flame.base },
  velocity: [
    [-flame.spread, flame.rise[0], -flame.spread],
    [flame.spread, flame.rise[1], flame.spread],
  ],
  opacity: vanishing(1, 1, 600, 1000),
  scale: {
    start: [0.8, 1.4],
    changes: [
      { fromMs: 0, toMs: 150, value: 1.2 },
      { fromMs: 150, toMs: 1000, value: 0.15 },
    ],
  },
  color: {
    start: [flame.colorHot, flame.colorHot],
    changes: [
      { fromMs: 0, toMs: 450, value: flame.colorMid },
      { fromMs: 450, toMs: 1000, value: flame.colorEmber },
    ],
  },
};

/**
 * At most six colours, hence at most six emitters for a burst. They share `POP_COUNT` evenly, with
 * at least one particle each, so rounding can shift the total: a count of 40 over six colours
 * would give 7 each, 42 in all.
 */
const POP_COLORS = ARC_COLORS.slice(0, 6);
const POP_EMIT_MS = 150;

/** One for each colour of a balloon's burst. */
export const CONFETTI: readonly Emitter[] = POP_COLORS.map((color) => ({
  sprite,
  size: 0.12,
  leastDp: 7,
  ...puff(Math.max(1, Math.round(POP_COUNT / POP_COLORS.length)), POP_EMIT_MS),
  lifeMs: [700, 1300],
  spawn: { sphere: 0.12 },
  velocity: [
    [-2.2, -1, -2.2],
    [2.2, 3.2, 2.2],
  ],
  acceleration: [0, -4.5, 0],
  color: { start: [color, color] },
  opacity: vanishing(1, 1, 900, 1300),
  scale: vanishing(0.09, 0.15, 1000, 1300),
  rotation: { start: [0, 360], changes: [{ fromMs: 0, toMs: 1300, value: 720 }] },
}));

/**
 * Counted back from the end of the dematerialising, so the sparks are gone when the figure is.
 */
const SPARKS_FADE_FROM_MS = SOLDIER_DEMAT_MS - 150;

/**
 * The shortest-lived sparks last 60% of `SOLDIER_DEMAT_MS`, and none outlasts it.
 */
export const SPARKS: Emitter = {
  sprite,
  size: 0.1,
  leastDp: 4,
  ...puff(18, 220),
  lifeMs: [Math.round(0.6 * SOLDIER_DEMAT_MS), SOLDIER_DEMAT_MS],
  spawn: { box: [0.18, 1.7, 0.12] },
  velocity: [
    [-0.25, 1.2, -0.25],
    [0.25, 2.8, 0.25],
  ],
  color: { start: ['#bfe3ff', '#ffffff'] },
  opacity: vanishing(1, 1, SPARKS_FADE_FROM_MS, SOLDIER_DEMAT_MS),
  scale: vanishing(0.05, 0.11, SPARKS_FADE_FROM_MS, SOLDIER_DEMAT_MS),
};
