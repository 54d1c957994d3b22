import { lerp } from '../kit/maths';
import { noise, type Random } from '../kit/random';
import { type Curve, mixed, normalised, type Signal, shaped, through } from './signal';
import { outdoors } from './sources';
import { type Utterance, utter } from './voice';

const THROAT = 1.16;

/** No dead throat holds a note. */
function wavering(curve: Curve, depth: number, hertz: number): Curve {
  return (t) => curve(t) * (1 + depth * noise(t * hertz, hertz, 0));
}

/** The voice over its own rumble an octave lower, with a wet rattle, driven hard. */
export function growl(next: Random, utterance: Omit<Utterance, 'size'>): Signal {
  const pitch = wavering(utterance.pitch, 0.07, 7);
  const voicing = wavering(utterance.voicing, 0.15, 5);
  const voice = utter(next, { ...utterance, pitch, voicing, size: THROAT });
  const rumble = utter(next, { ...utterance, pitch: (t) => pitch(t) * 0.49, roughness: 0.9, size: THROAT * 1.12 });
  const both = mixed([
    [0, 1, voice],
    [0, 0.55, rumble],
  ]);
  const rattling = shaped(both, (t) => lerp(1, noise(t * 52, 1, 2), 0.3 * utterance.roughness));
  return normalised(normalised(rattling).map((sample) => Math.tanh(2 * sample)));
}

/** Air drawn in over slack folds. */
function rasp(next: Random, seconds: number): Signal {
  const swell = through({ 0: 0, [seconds * 0.7]: 1, [seconds]: 0 });
  return utter(next, {
    seconds,
    pitch: through({ 0: 26, [seconds]: 44 }),
    voicing: (t) => 0.4 * swell(t),
    breath: (t) => 0.7 * swell(t),
    vowels: { 0: 'oh', [seconds]: 'eh' },
    roughness: 1,
    size: 1.05,
  });
}

/**
 * Played once when an attack lands and in a loop as long as zombies walk: so it opens with the roar, and closes on
 * the breath that the next roar is made of.
 */
export function zombieVoice(next: Random): Signal {
  const roar = growl(next, {
    seconds: 1.8,
    pitch: through({ 0: 115, 0.22: 172, 0.8: 150, 1.4: 98, 1.8: 62 }),
    voicing: through({ 0: 0.4, 0.08: 0.85, 0.9: 0.8, 1.5: 0.4, 1.8: 0 }),
    breath: through({ 0: 0.3, 0.3: 0.45, 1.4: 0.25, 1.8: 0 }),
    vowels: { 0: 'uh', 0.2: 'ah', 0.9: 'ah', 1.4: 'uh', 1.8: 'oh' },
    roughness: 0.7,
  });
  const moan = growl(next, {
    seconds: 1.9,
    pitch: through({ 0: 76, 0.6: 112, 1: 120, 1.5: 86, 1.9: 58 }),
    voicing: through({ 0: 0, 0.25: 0.55, 0.9: 0.8, 1.5: 0.5, 1.9: 0 }),
    breath: through({ 0: 0, 0.2: 0.15, 1.5: 0.2, 1.9: 0 }),
    vowels: { 0: 'oo', 0.5: 'oh', 1: 'ah', 1.5: 'uh', 1.9: 'oo' },
    roughness: 0.3,
  });
  const snarl = growl(next, {
    seconds: 0.85,
    pitch: through({ 0: 62, 0.25: 92, 0.85: 48 }),
    voicing: through({ 0: 0, 0.12: 0.8, 0.5: 0.55, 0.85: 0 }),
    breath: through({ 0: 0, 0.1: 0.35, 0.85: 0 }),
    vowels: { 0: 'uh', 0.3: 'eh', 0.85: 'uh' },
    roughness: 1,
  });
  const voice = mixed([
    [0, 1, roar],
    [1.8, 0.5, rasp(next, 0.65)],
    [2.45, 0.72, moan],
    [4.4, 0.8, snarl],
    [5.25, 0.55, rasp(next, 0.72)],
  ]);
  return outdoors(next, voice, 0.2, 0.6);
}
