import type { CaptureFormat, ChunkListener } from './contract';

/** The filter's length. At 7 kHz it passes up to 6 kHz and stops from 8 kHz on. */
const FILTER_S = 0.00135;

const gcd = (a: number, b: number): number => (b === 0 ? a : gcd(b, a % b));

/** A windowed sinc whose centre lies `shift` of a sample after its middle tap. `cutoff` is in cycles per sample. */
function lowPass(taps: number, cutoff: number, shift: number, gain: number): number[] {
  const weights = Array.from({ length: taps }, (_, tap) => {
    const t = tap - (taps / 2 - 1) - shift;
    const sinc = t === 0 ? 2 * cutoff : Math.sin(2 * Math.PI * cutoff * t) / (Math.PI * t);
    return sinc * (0.54 + 0.46 * Math.cos((2 * Math.PI * t) / taps));
  });
  const sum = weights.reduce((total, weight) => total + weight);
  return weights.map((weight) => (weight * gain) / sum);
}

/**
 * Takes blocks of any length at the device's rate and hands on chunks at the format's. 48 kHz is no multiple of that, so
 * an output sample may lie between two input samples: there is a filter for each such place, and the place is counted
 * in whole numbers, so that no time is gained or lost however long the run.
 */
export function createDecimator(deviceRate: number, format: CaptureFormat, onChunk: ChunkListener, fullScale = 1) {
  const common = gcd(deviceRate, format.rawRateHz);
  const phases = format.rawRateHz / common;
  const stride = deviceRate / common;
  const taps = 4 * Math.ceil((FILTER_S * deviceRate) / 4);
  const cutoff = Math.min(format.antiAliasHz / deviceRate, 0.5);
  const filters = Array.from({ length: phases }, (_, phase) => lowPass(taps, cutoff, phase / phases, 1 / fullScale));

  // Begins with half a filter of silence, which takes the filter's delay out.
  let held = new Float32Array(taps / 2 - 1);
  let nextPlace = 0;
  let delivered = 0;

  return (block: ArrayLike<number>): void => {
    const input = new Float32Array(held.length + block.length);
    input.set(held);
    input.set(block, held.length);
    const count = Math.max(0, Math.ceil(((input.length - taps + 1) * phases - nextPlace) / stride));
    const raw = new Float32Array(count);
    filterInto(raw, input, filters, nextPlace, stride);

    const end = nextPlace + count * stride;
    held = input.slice(Math.floor(end / phases));
    nextPlace = end % phases;
    delivered += count;
    if (count > 0) onChunk(raw, delivered - count);
  };
}

function filterInto(output: Float32Array, input: Float32Array, filters: number[][], from: number, stride: number) {
  const phases = filters.length;
  const taps = filters[0].length;
  for (let n = 0, place = from; n < output.length; n++, place += stride) {
    const phase = place % phases;
    const weights = filters[phase];
    let sum = 0;
    for (let tap = 0, i = (place - phase) / phases; tap < taps; tap += 4, i += 4) {
      sum +=
        weights[tap] * input[i] +
        weights[tap + 1] * input[i + 1] +
        weights[tap + 2] * input[i + 2] +
        weights[tap + 3] * input[i + 3];
    }
    output[n] = sum;
  }
}
