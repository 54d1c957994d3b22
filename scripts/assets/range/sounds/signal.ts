import { clamp, lerp } from '../kit/maths';

/** Samples a second: all that a phone's speaker gives, at two thirds of the usual size. */
export const RATE = 32_000;

export type Signal = Float32Array;

/** A value over the seconds of a sound. */
export type Curve = (seconds: number) => number;

export type Layer = readonly [startSeconds: number, gain: number, signal: Signal];

export const samplesIn = (seconds: number) => Math.round(seconds * RATE);

export const generate = (seconds: number, curve: Curve): Signal =>
  Float32Array.from({ length: samplesIn(seconds) }, (_, i) => curve(i / RATE));

export const shaped = (signal: Signal, gain: Curve): Signal => signal.map((sample, i) => sample * gain(i / RATE));

export const peakOf = (signal: Signal) => signal.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), 0);

/** With a peak of 1, so that the gains of a mix can be read against each other. */
export function normalised(signal: Signal): Signal {
  const peak = peakOf(signal);
  return signal.map((sample) => sample / peak);
}

/** Straight lines through values by their seconds, level before the first and after the last. */
export function through(points: Record<number, number>): Curve {
  const moments = Object.keys(points)
    .map(Number)
    .sort((a, b) => a - b);
  return (seconds) => {
    const upcoming = moments.findIndex((moment) => moment >= seconds);
    const next = upcoming < 0 ? moments.length - 1 : Math.max(1, upcoming);
    const [from, to] = [moments[next - 1], moments[next]];
    return lerp(points[from], points[to], clamp((seconds - from) / (to - from)));
  };
}

export function mixed(layers: Layer[]): Signal {
  const sum = new Float32Array(Math.max(...layers.map(([start, , signal]) => samplesIn(start) + signal.length)));
  for (const [start, gain, signal] of layers) {
    const offset = samplesIn(start);
    for (let i = 0; i < signal.length; i++) sum[offset + i] += gain * signal[i];
  }
  return sum;
}

/** A state-variable filter of two poles, which stays calm while its frequency moves. */
export function filtered(
  signal: Signal,
  pass: 'low' | 'band' | 'high',
  hertz: number | Curve,
  sharpness = 0.7,
): Signal {
  let bandState = 0;
  let lowState = 0;
  return signal.map((sample, i) => {
    const step = Math.tan((Math.PI * (typeof hertz === 'number' ? hertz : hertz(i / RATE))) / RATE);
    const high = (sample - (1 / sharpness + step) * bandState - lowState) / (1 + step / sharpness + step * step);
    const band = step * high + bandState;
    const low = step * band + lowState;
    bandState = step * high + band;
    lowState = step * band + low;
    return { low, band, high }[pass];
  });
}
