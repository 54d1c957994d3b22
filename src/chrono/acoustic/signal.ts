/** Full scale is ±1. */
export type Samples = ArrayLike<number>;

/** Magnitudes are not scaled: only their ratios mean something. */
export interface Spectrum {
  freqs: Float64Array;
  mags: Float64Array;
}

export const samplesIn = (ms: number, rate: number): number => Math.round((ms * rate) / 1000);

/** Radix 2: both lists have the same length, a power of two. */
function fftInPlace(re: Float64Array, im: Float64Array): void {
  const size = re.length;
  for (let i = 1, j = 0; i < size; i++) {
    let bit = size >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i >= j) continue;
    const real = re[i];
    const imaginary = im[i];
    re[i] = re[j];
    im[i] = im[j];
    re[j] = real;
    im[j] = imaginary;
  }
  for (let half = 1; half < size; half *= 2) {
    const stepRe = Math.cos(Math.PI / half);
    const stepIm = -Math.sin(Math.PI / half);
    for (let block = 0; block < size; block += 2 * half) {
      let wRe = 1;
      let wIm = 0;
      for (let a = block, b = block + half; a < block + half; a++, b++) {
        const tRe = wRe * re[b] - wIm * im[b];
        const tIm = wRe * im[b] + wIm * re[b];
        re[b] = re[a] - tRe;
        im[b] = im[a] - tIm;
        re[a] += tRe;
        im[a] += tIm;
        const turned = wRe * stepRe - wIm * stepIm;
        wIm = wRe * stepIm + wIm * stepRe;
        wRe = turned;
      }
    }
  }
}

/** Under a Hann window, padded with zeros to a power of two. */
export function magnitudeSpectrum(samples: Samples, rate: number): Spectrum {
  const count = samples.length;
  let size = 1;
  while (size < count) size *= 2;
  const re = new Float64Array(size);
  const im = new Float64Array(size);
  const turn = (2 * Math.PI) / Math.max(1, count - 1);
  for (let n = 0; n < count; n++) re[n] = samples[n] * (0.5 - 0.5 * Math.cos(turn * n));
  fftInPlace(re, im);

  const freqs = new Float64Array(size >> 1);
  const mags = new Float64Array(size >> 1);
  for (let k = 0; k < mags.length; k++) {
    freqs[k] = (k * rate) / size;
    mags[k] = Math.sqrt(re[k] * re[k] + im[k] * im[k]);
  }
  return { freqs, mags };
}

/** The strongest frequency in the band; 0 when it has less than `minRel` of the strongest anywhere. */
export function peakOf({ freqs, mags }: Spectrum, loHz: number, hiHz: number, minRel = 0): number {
  let strongest = 0;
  let best = 0;
  let b = 0;
  for (let k = 0; k < mags.length; k++) {
    const mag = mags[k];
    if (mag > strongest) strongest = mag;
    if (mag > b && k > 0 && k < mags.length - 1 && freqs[k] >= loHz && freqs[k] <= hiHz) {
      best = k;
      b = mag;
    }
  }
  if (best === 0 || b < minRel * strongest) return 0;
  const a = mags[best - 1];
  const c = mags[best + 1];
  const bend = a - 2 * b + c;
  // At the band's edge the bin may lie on a slope, where the parabola's top is anywhere.
  const offset = bend === 0 || a > b || c > b ? 0 : (0.5 * (a - c)) / bend;
  return (best + offset) * freqs[1];
}

/** Both ends count. */
export function energyOf({ freqs, mags }: Spectrum, loHz = 0, hiHz = Number.POSITIVE_INFINITY): number {
  let energy = 0;
  for (let k = 0; k < mags.length && freqs[k] <= hiHz; k++) if (freqs[k] >= loHz) energy += mags[k] * mags[k];
  return energy;
}

export const dominantFrequency = (samples: Samples, rate: number, loHz: number, hiHz: number, minRel = 0.25): number =>
  peakOf(magnitudeSpectrum(samples, rate), loHz, hiHz, minRel);

export const bandEnergy = (samples: Samples, rate: number, loHz: number, hiHz: number): number =>
  energyOf(magnitudeSpectrum(samples, rate), loHz, hiHz);

export const totalEnergy = (samples: Samples, rate: number): number => energyOf(magnitudeSpectrum(samples, rate));
