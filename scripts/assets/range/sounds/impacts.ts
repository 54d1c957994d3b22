/** What a BB sounds like on each thing that it can hit. */
import { lerp, times } from '../kit/maths';
import type { Random } from '../kit/random';
import { mixed, type Signal, shaped, through } from './signal';
import { burst, glide, type Mode, outdoors, ring, scatter, scrape } from './sources';
import { utter } from './voice';
import { growl } from './zombie';

/** A plate is never quite even, so its notes come in close pairs that beat. */
const STEEL_PLATE: Mode[] = [
  [612, 0.13, 0.35],
  [1187, 0.16, 0.8],
  [1194, 0.15, 0.5],
  [1873, 0.13, 1],
  [1884, 0.11, 0.45],
  [2716, 0.09, 0.7],
  [3541, 0.07, 0.55],
  [4630, 0.045, 0.45],
  [5912, 0.03, 0.35],
  [7480, 0.018, 0.3],
];

/**
 * The longest decay is 0.034 s against the plate's 0.16, so this is heard as a knock and not as a
 * ring.
 */
const HELMET: Mode[] = [
  [640, 0.028, 0.7],
  [1130, 0.034, 1],
  [1790, 0.022, 0.8],
  [2870, 0.016, 0.6],
  [4310, 0.009, 0.4],
];

const MASONRY: Mode[] = [
  [430, 0.016, 0.7],
  [980, 0.014, 0.8],
  [1660, 0.011, 1],
  [2950, 0.007, 0.7],
];

/**
 * The lesser notes run from 400 to 8000 Hz, spread evenly by octaves and not by hertz: a draw of
 * 0.5 gives about 1789 Hz, where an even spread would give 4200.
 */
export function onSteel(next: Random): Signal {
  // The crowd of lesser notes is what tells a sheet from a bell.
  const clatter = times(60, (): Mode => [400 * 20 ** next(), lerp(0.025, 0.1, next()), next()]);
  // `ring` brings its sum to a peak of 1, so the sixty notes of the clatter weigh about as much as
  // the ten of the plate, whatever their number.
  const strike = mixed([
    [0, 0.8, burst(next, 5000, 0.002)],
    [0, 1.1, ring(clatter)],
    [0, 1, ring(STEEL_PLATE)],
    [0, 0.2, burst(next, 3200, 0.035, 1.5)],
    [0, 0.2, glide(300, 190, 0.025)],
  ]);
  return outdoors(next, strike, 0.12);
}

export function onWall(next: Random): Signal {
  // Grains that die within a few milliseconds, each at its own frequency, are heard as separate
  // crumbs.
  const grit = scatter(next, 16, 0.22, () => burst(next, lerp(2500, 7000, next()), 0.0018, 3));
  const strike = mixed([
    [0, 1, burst(next, 3800, 0.004)],
    [0, 0.8, ring(MASONRY)],
    [0, 0.55, burst(next, 1500, 0.024)],
    [0.03, 0.2, grit],
    // The BB whirs away.
    [0.012, 0.16, burst(next, through({ 0: 4300, 0.25: 2100 }), 0.07, 22)],
  ]);
  return outdoors(next, strike, 0.2, 0.3);
}

export function balloonPop(next: Random): Signal {
  // The fourth power turns the sine into short flaps with silence between them: 68 a second, the
  // first at its height after 7.4 ms and gone by 14.7. These times count from the start of the
  // rubber, which the mix sets 0.025 s after the pop.
  const rubber = shaped(burst(next, 900, 0.04, 1.5), (t) => Math.sin(2 * Math.PI * 34 * t) ** 4);
  const confetti = scatter(next, 40, 0.4, () => burst(next, lerp(4500, 9000, next()), 0.003, 2));
  const pop = mixed([
    [0, 1, burst(next, 3000, 0.006, 0.4)],
    [0, 0.7, glide(620, 280, 0.008)],
    [0, 0.7, burst(next, 1100, 0.02)],
    [0.025, 0.25, rubber],
    [0.06, 0.06, confetti],
  ]);
  return outdoors(next, pop, 0.3);
}

/** The slap on the cloth, the weight behind it, and the gear that stirs. */
function thud(next: Random, hertz: number): Signal {
  // At 240 Hz the noise centres on 720 and the glide sinks from 312 towards 144, so a lower
  // `hertz` makes the whole body heavier while the slap and the cloth stay as they are.
  return mixed([
    [0, 0.7, burst(next, 2600, 0.004)],
    [0, 0.8, burst(next, hertz * 3, 0.02, 1)],
    [0, 0.5, glide(hertz * 1.3, hertz * 0.6, 0.02)],
    [0.02, 0.09, scrape(next, 0.14, 3200, 2000, 0.8)],
  ]);
}

export function onBody(next: Random): Signal {
  // The curves run on the grunt's own seconds, and the mix starts it 0.08 s after the blow. The
  // voice stops at 0.17 but the breath goes on to 0.24, so it ends in a sigh.
  const grunt = utter(next, {
    seconds: 0.24,
    pitch: through({ 0: 150, 0.04: 168, 0.2: 92 }),
    voicing: through({ 0: 0, 0.015: 1, 0.08: 0.75, 0.17: 0 }),
    breath: through({ 0: 0.1, 0.13: 0.3, 0.24: 0 }),
    vowels: { 0: 'uh', 0.08: 'uh', 0.24: 'oo' },
    roughness: 0.4,
  });
  const hit = mixed([
    [0, 1, thud(next, 240)],
    [0.08, 0.6, grunt],
  ]);
  return outdoors(next, hit, 0.12, 0.25);
}

export function onHelmet(next: Random): Signal {
  const cry = utter(next, {
    seconds: 0.36,
    pitch: through({ 0: 200, 0.06: 262, 0.16: 228, 0.32: 135 }),
    voicing: through({ 0: 0, 0.02: 1, 0.17: 0.85, 0.32: 0 }),
    breath: through({ 0: 0.1, 0.25: 0.22, 0.36: 0 }),
    vowels: { 0: 'ah', 0.14: 'ah', 0.24: 'oh', 0.34: 'oo' },
    roughness: 0.22,
  });
  const hit = mixed([
    [0, 0.9, burst(next, 4500, 0.0025)],
    [0, 1, ring(HELMET)],
    [0.12, 0.42, cry],
  ]);
  return outdoors(next, hit, 0.14, 0.3);
}

export function onGroin(next: Random): Signal {
  const slide = through({ 0: 190, 0.09: 385, 0.26: 360, 0.48: 240, 0.62: 150 });
  const groan = utter(next, {
    seconds: 0.66,
    // The wobble of 8 Hz deepens with `t`, so the groan starts steady and ends shaky. At 0.5 s the
    // slide is at about 227 Hz and the wobble moves it by at most 2.5%, some 6 Hz.
    pitch: (t) => slide(t) * (1 + 0.05 * t * Math.sin(2 * Math.PI * 8 * t)),
    voicing: through({ 0: 0, 0.04: 0.95, 0.3: 0.8, 0.5: 0.5, 0.63: 0 }),
    breath: through({ 0: 0.1, 0.5: 0.25, 0.66: 0 }),
    vowels: { 0: 'uh', 0.14: 'oh', 0.4: 'oh', 0.66: 'oo' },
    roughness: 0.16,
    size: 0.95,
  });
  const hit = mixed([
    [0, 1, thud(next, 180)],
    [0.11, 0.42, groan],
  ]);
  return outdoors(next, hit, 0.12, 0.25);
}

export function onZombie(next: Random): Signal {
  // One draw sets both ends of the glide, so each bubble rises by the same ratio: from 1000 Hz
  // towards 1700.
  const bubbles = scatter(next, 14, 0.16, () => {
    const hertz = lerp(450, 1700, next());
    return glide(hertz, hertz * 1.7, lerp(0.004, 0.01, next()));
  });
  const snarl = growl(next, {
    seconds: 0.32,
    pitch: through({ 0: 105, 0.06: 128, 0.32: 60 }),
    voicing: through({ 0: 0, 0.04: 0.85, 0.32: 0 }),
    breath: through({ 0: 0.1, 0.08: 0.35, 0.32: 0 }),
    vowels: { 0: 'eh', 0.32: 'uh' },
    roughness: 0.85,
  });
  // The wet slap falls from 2800 to 650 Hz within 0.1 s, which is when the snarl comes in.
  const hit = mixed([
    [0, 0.9, thud(next, 170)],
    [0, 0.8, burst(next, through({ 0: 2800, 0.1: 650 }), 0.04, 3)],
    [0.012, 0.45, bubbles],
    [0.1, 0.4, snarl],
  ]);
  return outdoors(next, hit, 0.12, 0.25);
}
