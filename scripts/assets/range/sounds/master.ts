import { smooth } from '../kit/maths';
import { filtered, RATE, type Signal, samplesIn, shaped } from './signal';

/** In dB below full scale. */
const LOUDNESS = -19;
const CEILING = 0.85;
/** The ear sums a sound up over about this long. */
const EAR_SECONDS = 0.2;

/** Of the loudest moment, in dB, leaving out the bass that a phone cannot play. */
export function loudnessOf(signal: Signal): number {
  const heard = filtered(signal, 'high', 250);
  const span = samplesIn(EAR_SECONDS);
  let energy = 0;
  let most = 0;
  for (let i = 0; i < heard.length; i++) {
    energy += heard[i] ** 2 - (i >= span ? heard[i - span] ** 2 : 0);
    most = Math.max(most, energy);
  }
  return 10 * Math.log10(most / span);
}

/** Turns the volume down around each peak, which keeps the wave's shape where clipping would flatten it. */
function limited(signal: Signal): Signal {
  const gains = signal.map((sample) => Math.min(1, CEILING / Math.abs(sample)));
  const [release, attack] = [Math.exp(1 / samplesIn(0.006)), Math.exp(1 / samplesIn(0.001))];
  for (let i = 1; i < gains.length; i++) gains[i] = Math.min(gains[i], gains[i - 1] * release);
  for (let i = gains.length - 2; i >= 0; i--) gains[i] = Math.min(gains[i], gains[i + 1] * attack);
  return signal.map((sample, i) => sample * gains[i]);
}

/** Cut to length, as loud as all the others, and at rest at both ends, so that it plays and loops without a click. */
export function mastered(raw: Signal, seconds: number): Signal {
  const cut = new Float32Array(samplesIn(seconds));
  cut.set(raw.subarray(0, cut.length));
  const faded = shaped(filtered(cut, 'high', 60), (t) => smooth(0, 6 / RATE, t) * smooth(seconds, seconds - 0.04, t));
  let sound = faded;
  let gain = 1;
  // The limiter takes back part of each rise.
  for (let round = 0; round < 12; round++) {
    gain *= 10 ** ((LOUDNESS - loudnessOf(sound)) / 20);
    sound = limited(shaped(faded, () => gain));
  }
  return sound;
}
