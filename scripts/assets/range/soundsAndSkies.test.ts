/*
 * Checks the built WAV and JPEG files on disk, not the code that makes them. Sounds are decoded to
 * samples between -1 and 1, from which the tests take length, peaks and loudness; skies are
 * decoded to raw pixels and compared column against column. LONGEST both limits each sound's
 * length and lists the sounds whose loudness must match.
 */
import { readFileSync } from 'node:fs';
import sharp from 'sharp';

/**
 * Relies on a plain 44-byte header: the rate stands at byte 24, the length of the data in bytes at
 * 40, and each sample takes two bytes.
 */
function readSound(name: string) {
  const file = readFileSync(`assets/shooting-sim/audio/${name}.wav`);
  const samples = Array.from({ length: file.readUInt32LE(40) / 2 }, (_, i) => file.readInt16LE(44 + i * 2) / 32768);
  return { samples, rate: file.readUInt32LE(24) };
}

const peakOf = (samples: number[]) => samples.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), 0);

/** Of the loudest fifth of a second. */
function decibels({ samples, rate }: ReturnType<typeof readSound>): number {
  // The window moves by a tenth of its own length, so a short burst is not split between two
  // windows and measured too low.
  const span = rate / 5;
  let most = 0;
  for (let start = 0; start < samples.length; start += span / 10) {
    const energy = samples.slice(start, start + span).reduce((sum, sample) => sum + sample ** 2, 0);
    most = Math.max(most, energy);
  }
  // Windows that run past the end are still divided by the full span, so a short tail counts as
  // quieter, not louder. A steady 0.1 gives -20.
  return 10 * Math.log10(most / span);
}

/** The seconds after which the audio bus takes a sound's voice back. */
const LONGEST = {
  shot: 0.9,
  sheet: 0.9,
  wall: 0.9,
  balloon: 0.9,
  soldier_impact: 0.9,
  soldier_headshoot: 0.9,
  soldier_groin_impact: 0.9,
  zombie_impact: 0.9,
  recharge: 2,
  recharge_m4: 2,
  soldier_laughter: 5,
  zombie: 6,
};

describe('the built sounds', () => {
  test.each(Object.entries(LONGEST))('%s starts at once, is not clipped and ends within %d s', (name, seconds) => {
    const { samples, rate } = readSound(name);
    expect(samples.length / rate).toBeLessThanOrEqual(seconds);
    expect(peakOf(samples.slice(0, rate / 100))).toBeGreaterThan(0.01);
    expect(peakOf(samples)).toBeLessThan(0.9);
  });

  test('are equally loud', () => {
    const levels = Object.keys(LONGEST).map((name) => decibels(readSound(name)));
    expect(Math.max(...levels) - Math.min(...levels)).toBeLessThan(3);
  });

  test("the zombie's voice loops without a click or a pause", () => {
    const { samples, rate } = readSound('zombie');
    // These four samples meet where the loop wraps round, so all must be near silence.
    expect(peakOf([...samples.slice(-2), ...samples.slice(0, 2)])).toBeLessThan(0.002);
    expect(peakOf(samples.slice(-rate / 10))).toBeGreaterThan(0.01);
  });
});

test.each(['dusk', 'dark'])('the %s sky is twice as wide as high, within a megabyte, and has no seam', async (mood) => {
  const file = readFileSync(`assets/ar/sim_sky_${mood}.jpg`);
  const { data, info } = await sharp(file).raw().toBuffer({ resolveWithObject: true });
  const { width, height, channels } = info;
  expect(width).toBe(2 * height);
  expect(file.length).toBeLessThanOrEqual(1_000_000);

  function stepBetween(left: number, right: number): number {
    const green = (x: number, y: number) => data[(y * width + x) * channels + 1];
    let sum = 0;
    for (let y = 0; y < height; y++) sum += Math.abs(green(left, y) - green(right, y));
    return sum / height;
  }
  // The nearest borders of JPEG's blocks, since the seam is one too.
  const usualStep = (stepBetween(7, 8) + stepBetween(width - 9, width - 8)) / 2;
  // Once the picture is wrapped round, the last column and the first are neighbours.
  expect(stepBetween(width - 1, 0)).toBeLessThan(usualStep * 1.5);
});
