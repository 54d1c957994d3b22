/** A throat: pulses of the vocal folds and breath, through the resonances of a mouth. */
import { lerp } from '../kit/maths';
import type { Random } from '../kit/random';
import { type Curve, filtered, generate, normalised, RATE, type Signal, through } from './signal';
import { hiss } from './sources';

/** A man's first three formants, in hertz. */
const VOWELS = {
  ah: [760, 1220, 2600],
  eh: [590, 1650, 2520],
  uh: [610, 1130, 2450],
  oh: [480, 840, 2450],
  oo: [350, 800, 2300],
};
const UPPER_FORMANTS = [3400, 4400, 5500, 6600, 7800, 9000, 10_300];
const BANDWIDTHS = [90, 110, 160, 250, 330, 500, 700, 1000, 1300, 1600];
const PRESENCE = 2.5;

export type Vowel = keyof typeof VOWELS;

export interface Utterance {
  seconds: number;
  pitch: Curve;
  /** How strongly the folds sound, 0..1. */
  voicing: Curve;
  breath: Curve;
  /** By their seconds; two at least. */
  vowels: Record<number, Vowel>;
  /** From 0, a clear voice, to 1, a growl. */
  roughness: number;
  /** Of the throat, against an average man's. */
  size?: number;
}

/** The change of airflow through the folds. No two pulses are alike, and in a growl every second one is weak. */
function folds(next: Random, { seconds, pitch, voicing, roughness }: Utterance): Signal {
  const spread = (amount: number) => 1 + amount * (next() + next() - 1);
  let [phase, speed, strength, pulses] = [0, 1, 1, 0];
  return generate(seconds, (t) => {
    phase += (pitch(t) * speed) / RATE;
    if (phase >= 1) {
      phase -= 1;
      pulses++;
      speed = spread(lerp(0.015, 0.2, roughness));
      strength = spread(lerp(0.1, 0.6, roughness)) * (pulses % 2 ? 1 - 0.6 * roughness : 1);
    }
    // A pressed voice keeps the folds shut for longer, and is brighter for it.
    const opening = phase / lerp(0.8, 0.45, voicing(t));
    return opening < 1 ? voicing(t) * strength * (2 * opening - 3 * opening ** 2) : 0;
  });
}

function resonated(signal: Signal, hertz: Curve, bandwidth: Curve): Signal {
  let [last, beforeLast] = [0, 0];
  return signal.map((sample, i) => {
    const radius = Math.exp((-Math.PI * bandwidth(i / RATE)) / RATE);
    const feedback = 2 * radius * Math.cos((2 * Math.PI * hertz(i / RATE)) / RATE);
    const output = (1 - feedback + radius ** 2) * sample + feedback * last - radius ** 2 * beforeLast;
    [last, beforeLast] = [output, last];
    return output;
  });
}

function formantCurves({ vowels, size = 1 }: Utterance): Curve[] {
  const moving = [0, 1, 2].map((formant) =>
    through(Object.fromEntries(Object.entries(vowels).map(([at, vowel]) => [at, VOWELS[vowel][formant] / size]))),
  );
  return [...moving, ...UPPER_FORMANTS.map((hertz) => () => hertz / size)];
}

export function utter(next: Random, utterance: Utterance): Signal {
  const { seconds, breath, voicing } = utterance;
  const pulses = folds(next, utterance);
  const air = filtered(hiss(next, seconds), 'band', 1300, 0.5);
  // Breath that passes the folds flutters with them, which fuses the two into one voice.
  let sound: Signal = pulses.map((pulse, i) => pulse + air[i] * breath(i / RATE) * (1.2 + 2 * Math.abs(pulse)));
  for (const [index, hertz] of formantCurves(utterance).entries()) {
    // Open folds damp the mouth's ringing.
    sound = resonated(sound, hertz, (t) => BANDWIDTHS[index] + 130 * (1 - voicing(t)));
  }
  // A raised voice is brighter than speech, and the upper formants are what a phone plays best.
  const presence = filtered(sound, 'high', 2200);
  return normalised(filtered(sound, 'high', 110).map((sample, i) => sample + PRESENCE * presence[i]));
}
