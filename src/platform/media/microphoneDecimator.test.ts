import { createDecimator } from './microphoneDecimator';

const format = { sampleRate: 44100, rawRateHz: 14700, antiAliasHz: 7000, chunkMs: 80 };
const wave = (hz: number, rate: number, n: number) => Math.sin((2 * Math.PI * hz * n) / rate);

/** Two seconds of a tone, in blocks of uneven lengths. */
function decimated(hz: number, rate: number): number[] {
  const output: number[] = [];
  const decimate = createDecimator(rate, format, (raw, startSample) => {
    expect(startSample).toBe(output.length);
    output.push(...raw);
  });
  const input = Float32Array.from({ length: 2 * rate }, (_, n) => wave(hz, rate, n));
  for (let from = 0, length = 1; from < input.length; from += length) {
    length = (length * 7 + 3) % 4001;
    decimate(input.subarray(from, from + length));
  }
  return output;
}

const largest = (values: number[]) => Math.max(...values.slice(50).map(Math.abs));

test.each([44100, 48000, 96000])('from %i Hz a tone keeps its level and its time, and none folds down', (rate) => {
  const output = decimated(3500, rate);
  expect(2 * 14700 - output.length).toBeLessThan(12);
  expect(largest(output.map((sample, n) => sample - wave(3500, 14700, n)))).toBeLessThan(0.01);
  expect(largest(decimated(9000, rate))).toBeLessThan(0.01);
});
