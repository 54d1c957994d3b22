/** Replicas: air, springs and light metal, with no powder in them. */
import { lerp } from '../kit/maths';
import type { Random } from '../kit/random';
import { mixed, type Signal, through } from './signal';
import { burst, glide, type Mode, outdoors, ring, scatter, scrape } from './sources';

/** A small steel part, as multiples of its lowest note. */
const STEEL_PART: Mode[] = [
  [1, 0.014, 0.8],
  [1.58, 0.018, 1],
  [2.37, 0.011, 0.8],
  [3.21, 0.008, 0.6],
  [4.4, 0.005, 0.4],
];

/**
 * These notes outlast those of a steel part, 0.06 s of decay against 0.018 at most. `ring` runs
 * each for eight decays, so in `shot` the lowest starts at 0.006 s and ends at 0.486, just inside
 * that recipe's 0.5 s.
 */
const SPRING: Mode[] = [
  [820, 0.06, 1],
  [1655, 0.05, 0.7],
  [2510, 0.04, 0.5],
  [3390, 0.03, 0.3],
];

/**
 * Each note is put off by up to 4% with a draw of its own, so two clicks at one pitch still
 * differ. At 1000 Hz the second note lands between 1517 and 1643 Hz.
 */
function click(next: Random, hertz: number): Signal {
  const modes = STEEL_PART.map(([ratio, decay, gain]): Mode => [hertz * ratio * lerp(0.96, 1.04, next()), decay, gain]);
  return mixed([
    [0, 0.8, burst(next, hertz * 2.5, 0.002)],
    [0, 0.6, ring(modes)],
  ]);
}

/** A part that slams home and bounces once, with the whole gun behind it. */
function clack(next: Random, hertz: number): Signal {
  // The last layer is the bounce: 16 ms later, half as strong and 1.4 times as high. The two
  // bursts below the click's pitch give the weight, at 800 and 280 Hz for a clack of 1000.
  return mixed([
    [0, 1, click(next, hertz)],
    [0, 0.55, burst(next, hertz * 0.8, 0.018, 1.2)],
    [0, 0.45, burst(next, hertz * 0.28, 0.014, 2.5)],
    [0.016, 0.5, click(next, hertz * 1.4)],
  ]);
}

/**
 * The frequency is drawn inside the callback, so every grain gets its own.
 */
const rattlingBbs = (next: Random) => scatter(next, 14, 0.16, () => burst(next, lerp(3000, 6000, next()), 0.002, 6));

export function shot(next: Random): Signal {
  const report = mixed([
    [0, 1, burst(next, 3600, 0.004, 0.4)],
    [0, 0.4, glide(330, 130, 0.014)],
    [0, 0.5, burst(next, 380, 0.025, 1.5)],
    [0.001, 0.9, burst(next, through({ 0: 1700, 0.06: 650 }), 0.024, 1.2)],
    [0.004, 0.25, burst(next, 6000, 0.04)],
    [0.006, 0.08, ring(SPRING)],
    [0.058, 0.45, clack(next, 1350)],
  ]);
  return outdoors(next, report, 0.24);
}

// A reload's sound starts with its clip, so the seconds below are those of the hands in `weapons/`.

export function pistolReload(next: Random): Signal {
  // Layers draw from `next` in the order they are written, not by their start, so adding or moving
  // one changes all the random parts after it.
  const handling = mixed([
    [0, 0.25, click(next, 1250)],
    [0, 0.07, scrape(next, 0.15, 1500, 2400, 0.8)],
    [0.15, 0.55, click(next, 2100)],
    [0.17, 0.26, scrape(next, 0.18, 3300, 2100)],
    [0.34, 0.2, click(next, 1650)],
    [0.55, 0.07, scrape(next, 0.3, 1400, 2800, 0.8)],
    [0.85, 0.12, rattlingBbs(next)],
    [1.15, 0.3, click(next, 1500)],
    [1.17, 0.28, scrape(next, 0.18, 1900, 3200)],
    [1.35, 0.9, clack(next, 1150)],
    [1.68, 0.25, click(next, 2300)],
    [1.8, 0.3, scrape(next, 0.07, 2600, 4200)],
    [1.87, 1, clack(next, 1600)],
    [1.87, 0.06, ring(SPRING)],
  ]);
  // A third of the shot's wetness, with reflections over 0.15 s in place of 0.45, keeps the hands
  // close to the ear.
  return outdoors(next, handling, 0.08, 0.15);
}

export function rifleReload(next: Random): Signal {
  // The recipe ends at 2 s and `mastered` fades the last 0.04, so the clack at 1.9 already loses
  // its tail; set much later, the blow itself would go.
  const handling = mixed([
    [0, 0.25, click(next, 900)],
    [0, 0.08, scrape(next, 0.34, 1200, 2200, 0.8)],
    [0.4, 0.55, click(next, 1600)],
    [0.42, 0.3, scrape(next, 0.14, 2300, 1400)],
    [0.55, 0.2, click(next, 1050)],
    [0.66, 0.08, scrape(next, 0.28, 1200, 2600, 0.8)],
    [0.92, 0.15, rattlingBbs(next)],
    [1.2, 0.35, click(next, 1000)],
    [1.21, 0.3, scrape(next, 0.14, 1300, 2300)],
    [1.35, 0.95, clack(next, 780)],
    [1.38, 0.12, rattlingBbs(next)],
    [1.68, 0.35, click(next, 1750)],
    [1.7, 0.26, scrape(next, 0.2, 1700, 3400, 5)],
    [1.9, 1, clack(next, 1080)],
    [1.9, 0.08, ring(SPRING)],
  ]);
  return outdoors(next, handling, 0.08, 0.15);
}
