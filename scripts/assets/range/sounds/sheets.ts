/** Each sound as its waveform over its spectrogram. */
import { readFileSync } from 'node:fs';
import { join, parse } from 'node:path';
import { ASSETS } from '../groups';
import { times } from '../kit/maths';
import type { Picture, Sheet } from '../review/sheet';
import { Canvas, ramp, rgb } from '../scenery/paint';
import { loudnessOf } from './master';
import { recipes } from './recipes';
import { peakOf, RATE, type Signal, samplesIn } from './signal';
import { fromWav } from './wav';

const WAVE_HEIGHT = 100;
const SPECTRUM_HEIGHT = 220;
const [LOWEST, HIGHEST] = [80, 14_000];
const heat = ramp({ '-85': '#000008', '-65': '#301060', '-48': '#b03060', '-32': '#f89030', '-15': '#ffffd0' });

function drawWave(canvas: Canvas, signal: Signal): void {
  // A sample of 1 falls on row 0, silence on row 50 and -1 on row 99.
  const rowOf = (sample: number) => Math.round(((1 - sample) / 2) * (WAVE_HEIGHT - 1));
  for (let x = 0; x < canvas.width; x++) {
    // `subarray` drops the fractions of its bounds, so neighbouring columns meet without gap or
    // overlap: 16,000 samples over 346 columns give 0 to 46, then 46 to 92.
    const part = signal.subarray((x * signal.length) / canvas.width, ((x + 1) * signal.length) / canvas.width);
    for (let y = rowOf(Math.max(...part)); y <= rowOf(Math.min(...part)); y++) canvas.paint(x, y, rgb('#57f08a'));
  }
}

/** Octaves are equally high. Low notes are given longer, to tell them apart; high ones less, to place them. */
function drawSpectrum(canvas: Canvas, signal: Signal): void {
  for (let row = 0; row < SPECTRUM_HEIGHT; row++) {
    // Row 0 is 14,000 Hz, and halfway down, at row 110, it is the geometric mean of the two
    // limits, about 1058 Hz.
    const hertz = HIGHEST * (LOWEST / HIGHEST) ** (row / SPECTRUM_HEIGHT);
    // Forty-five waves, but never more than 0.035 s: the limit holds below about 1286 Hz, while
    // 9000 Hz gets 0.005 s, or 160 samples.
    const span = samplesIn(Math.min(0.035, 45 / hertz));
    // The window's weights add up to 2, which makes up for the half that a sine loses when
    // multiplied by itself, so a steady tone of amplitude 1 reads as about 0 dB.
    const taper = (i: number) => (4 / span) * Math.sin((Math.PI * i) / span) ** 2;
    const [sines, cosines] = [Math.sin, Math.cos].map((wave) =>
      times(span, (i) => taper(i) * wave((2 * Math.PI * hertz * i) / RATE)),
    );
    for (let x = 0; x < canvas.width; x++) {
      const start = Math.round((x * signal.length) / canvas.width - span / 2);
      // The window is centred on its column, so near both ends it reaches outside the signal;
      // those samples count as silence.
      const match = (wave: number[]) => wave.reduce((sum, value, i) => sum + value * (signal[start + i] ?? 0), 0);
      // Sine and cosine together give the strength whatever the phase. The tiny addend keeps the
      // logarithm finite in silence, at -180 dB.
      canvas.paint(x, WAVE_HEIGHT + row, heat(20 * Math.log10(Math.hypot(match(sines), match(cosines)) + 1e-9)));
    }
  }
}

async function picture(file: string, width: number): Promise<Picture> {
  const signal = fromWav(readFileSync(join(ASSETS, file)));
  const canvas = new Canvas(width, WAVE_HEIGHT + SPECTRUM_HEIGHT);
  drawWave(canvas, signal);
  drawSpectrum(canvas, signal);
  const figures = `${signal.length / RATE} s, ${loudnessOf(signal).toFixed(1)} dB, peak ${peakOf(signal).toFixed(2)}`;
  return { png: await canvas.toImage().png().toBuffer(), label: `${parse(file).name} ${figures}` };
}

const files = recipes.map(({ file }) => file);
const pictures = (chosen: string[], width: number) => Promise.all(chosen.map((file) => picture(file, width)));

export const sheets: Sheet[] = [
  { name: 'sounds-short', columns: 4, tiles: () => pictures(files.slice(0, -4), 346) },
  { name: 'sounds-long', columns: 1, tiles: () => pictures(files.slice(-4), 1396) },
];
