/*
 * Checks the built WAV files themselves, not the code that makes them. Each is read back into
 * samples, then tested for its start, peak, length and loudness, and the zombie's voice also for
 * its loop.
 */
import { bytesOf } from '../builtFiles';
import { peakOf } from './signal';
import { fromWav } from './wav';

function readSound(name: string) {
  const file = bytesOf(`shooting-sim/audio/${name}.wav`);
  // Byte 24 of a plain WAV header holds the sample rate.
  return { samples: fromWav(file), rate: file.readUInt32LE(24) };
}

/** Of the loudest fifth of a second. */
function decibels({ samples, rate }: ReturnType<typeof readSound>): number {
  const span = rate / 5;
  let most = 0;
  // Windows overlap, moving on by a tenth of their length: 640 samples of 6400 at 32,000 a second.
  for (let start = 0; start < samples.length; start += span / 10) {
    const energy = samples.slice(start, start + span).reduce((sum, sample) => sum + sample ** 2, 0);
    most = Math.max(most, energy);
  }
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
    // Unlike `loudnessOf`, this measure keeps the bass, so sounds mastered to one level can still
    // differ here.
    const levels = Object.keys(LONGEST).map((name) => decibels(readSound(name)));
    expect(Math.max(...levels) - Math.min(...levels)).toBeLessThan(3);
  });

  test("the zombie's voice loops without a click or a pause", () => {
    const { samples, rate } = readSound('zombie');
    expect(peakOf(Float32Array.of(...samples.slice(-2), ...samples.slice(0, 2)))).toBeLessThan(0.002);
    // `mastered` fades the last 0.04 s, so this tenth of a second reaches back to before the fade.
    expect(peakOf(samples.slice(-rate / 10))).toBeGreaterThan(0.01);
  });
});
