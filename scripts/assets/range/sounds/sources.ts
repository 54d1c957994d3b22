/** The raw stuff of knocks and scrapes. A `decay` is the seconds in which a sound falls to a third. */
import { lerp, smooth } from '../kit/maths';
import type { Random } from '../kit/random';
import { type Curve, filtered, generate, type Layer, mixed, normalised, RATE, type Signal, shaped } from './signal';

/** After this many decays nothing can be heard. */
const DECAYS = 8;

export const hiss = (next: Random, seconds: number) => generate(seconds, () => next() * 2 - 1);

/** Dying noise around a frequency: a crack, a puff, a slap. */
export function burst(next: Random, hertz: number | Curve, decay: number, sharpness = 0.7): Signal {
  const noise = filtered(hiss(next, decay * DECAYS), 'band', hertz, sharpness);
  return normalised(shaped(noise, (t) => Math.exp(-t / decay)));
}

export type Mode = readonly [hertz: number, decay: number, gain: number];

/** A struck body, by the notes that it rings with. */
export function ring(modes: Mode[]): Signal {
  const notes = modes.map(([hertz, decay, gain]): Layer => {
    return [0, gain, generate(decay * DECAYS, (t) => Math.sin(2 * Math.PI * hertz * t) * Math.exp(-t / decay))];
  });
  return normalised(mixed(notes));
}

/** A note that glides as it dies: downward the weight of a blow, upward a bubble. */
export function glide(fromHertz: number, toHertz: number, decay: number): Signal {
  let phase = 0;
  return generate(decay * DECAYS, (t) => {
    phase += (2 * Math.PI * lerp(toHertz, fromHertz, Math.exp(-t / decay))) / RATE;
    return Math.sin(phase) * Math.exp(-t / decay);
  });
}

/** One part sliding in another, or cloth on cloth: noise that catches and slips. */
export function scrape(next: Random, seconds: number, fromHertz: number, toHertz: number, sharpness = 3): Signal {
  const catching = normalised(filtered(hiss(next, seconds), 'low', 90));
  const rough = hiss(next, seconds).map((sample, i) => sample * (0.3 + Math.abs(catching[i])));
  const noise = filtered(rough, 'band', (t) => lerp(fromHertz, toHertz, t / seconds), sharpness);
  return normalised(shaped(noise, (t) => smooth(0, seconds * 0.3, t) * smooth(seconds, seconds * 0.75, t)));
}

/** Small things that land one after another, ever fewer and fainter. */
export function scatter(next: Random, count: number, seconds: number, grain: () => Signal): Signal {
  const grains = Array.from({ length: count }, (): Layer => {
    const lateness = next() ** 1.7;
    return [lateness * seconds, lerp(0.4, 1, next()) * Math.exp(-2.5 * lateness), grain()];
  });
  return normalised(mixed(grains));
}

/** Open ground: a wash of faint reflections, duller the later they come, and one answer from the trees. */
export function outdoors(next: Random, dry: Signal, wetness: number, seconds = 0.45): Signal {
  const count = 160;
  const [near, far] = [filtered(dry, 'low', 4500), filtered(dry, 'low', 1800)];
  const reflections = Array.from({ length: count }, (): Layer => {
    const lateness = next();
    const gain = ((next() < 0.5 ? -3 : 3) * wetness * Math.exp(-4.5 * lateness)) / Math.sqrt(count);
    return [0.012 + lateness * seconds, gain, next() > lateness * 2 ? near : far];
  });
  return mixed([[0, 1, dry], [0.17, wetness * 0.3, far], ...reflections]);
}
