/** A ring of real relief, seen from its middle and shaded in a few tones as a poster is. Lengths are in kilometres. */
import { clamp, lerp, radians, smooth, times, vec } from '../kit/maths';
import { noise, random } from '../kit/random';
import { type Canvas, over, type Rgb, ramp, rgb } from './paint';
import { bearingAt, HEIGHT, rowAt, WIDTH } from './panorama';
import type { Theme } from './themes';

const NEAREST = 4;
const FARTHEST = 13;
const STEP = 0.012;
/** Samples along each side of a pixel. */
const FINENESS = 2;
/** Low, from the right of downrange: x is to the right, z ahead. */
const LIGHT = vec(0.96, 0.2, -0.16).normalize();

interface Peak {
  x: number;
  z: number;
  height: number;
  /** Of its foot. */
  radius: number;
}

function ring(seed: number, count: number, distance: number, tallestDegrees: number): Peak[] {
  const next = random(seed);
  return times(count, (i) => {
    const bearing = ((i + next() * 0.7) / count) * 2 * Math.PI;
    const away = distance * lerp(0.92, 1.08, next());
    // The range sinks towards the sunset, to leave the sun in view.
    const sunsetGap = 1 - 0.45 * smooth(0.5, 0.1, Math.abs(bearing - radians(135)));
    const height = away * Math.tan(radians(tallestDegrees)) * lerp(0.55, 1, next()) * sunsetGap;
    return {
      x: Math.sin(bearing) * away,
      z: Math.cos(bearing) * away,
      height,
      radius: height * lerp(1.7, 2.2, next()),
    };
  });
}

const PEAKS = [...ring(8, 30, 11, 12.5), ...ring(21, 40, 6.5, 7)];

/** Sharp crests and round gullies. */
const crests = (x: number, z: number, frequency: number) => 0.35 - Math.abs(noise(x * frequency, 3, z * frequency));

/** Spurs that run down from the summit, and wander as they go. */
function peakHeight(peak: Peak, x: number, z: number): number {
  const [dx, dz] = [x - peak.x, z - peak.z];
  const distance = Math.sqrt(dx * dx + dz * dz) + 1e-6;
  const down = distance / peak.radius;
  if (down > 1.3) return 0;
  const spurs = Math.abs(noise((dx / distance) * 1.7 + peak.x, down * 1.4, (dz / distance) * 1.7 + peak.z));
  return peak.height * Math.max(0, 1 - down * (0.8 + 0.65 * spurs)) ** 1.2;
}

function heightAt(peaks: Peak[], x: number, z: number): number {
  let height = 0;
  for (const peak of peaks) height = Math.max(height, peakHeight(peak, x, z));
  if (height === 0) return 0;
  return height + smooth(0, 0.5, height) * (0.11 * crests(x, z, 1.7) + 0.035 * crests(z, x, 4.3));
}

function shader(theme: Theme) {
  const [rock, snow, haze] = [ramp(theme.rock), ramp(theme.snow), rgb(theme.haze)];
  return (peaks: Peak[], x: number, z: number, height: number): Rgb => {
    const nudge = 0.02;
    const normal = vec(height - heightAt(peaks, x + nudge, z), nudge, height - heightAt(peaks, x, z + nudge));
    const light = clamp(0.24 + 0.9 * normal.normalize().dot(LIGHT));
    const snowLine = 1.25 + 0.5 * crests(x, z, 3.1) + 0.12 * noise(x * 11, 0, z * 11);
    const surface = over(rock(light), snow(light), smooth(0, 0.03, height - snowLine));
    const depth = smooth(NEAREST, FARTHEST, Math.hypot(x, z));
    const valleyMist = Math.exp(-height / lerp(0.18, 0.6, depth));
    const footHills = over(surface, rgb(theme.woods[0]), 0.55 * (1 - depth));
    return over(footHills, haze, clamp(0.08 * depth + lerp(0.55, 1, depth) * valleyMist));
  };
}

/** Walks outward along one bearing; whatever rises above all that came before is in view. From the horizon up. */
function column(bearing: number, shade: ReturnType<typeof shader>): Rgb[] {
  const [sine, cosine] = [Math.sin(bearing), Math.cos(bearing)];
  const peaks = PEAKS.filter(({ x, z, radius }) => {
    return x * sine + z * cosine > 0 && Math.abs(x * cosine - z * sine) < radius * 1.35;
  });
  const samples: Rgb[] = [];
  for (let distance = NEAREST; distance < FARTHEST; distance += STEP) {
    const [x, z] = [sine * distance, cosine * distance];
    const height = heightAt(peaks, x, z);
    const top = (HEIGHT / 2 - rowAt(Math.atan(height / distance) / radians(1))) * FINENESS;
    if (top <= samples.length) continue;
    const colour = shade(peaks, x, z, height);
    while (samples.length < top) samples.push(colour);
  }
  return samples;
}

export function paintMountains(canvas: Canvas, theme: Theme): void {
  const shade = shader(theme);
  for (let x = 0; x < WIDTH; x++) {
    const columns = times(FINENESS, (i) => column(bearingAt(x + (i + 0.5) / FINENESS), shade));
    for (let up = 0; ; up++) {
      const samples = columns.flatMap((samplesUp) => samplesUp.slice(up * FINENESS, (up + 1) * FINENESS));
      if (!samples.length) break;
      const mean = samples.reduce((sum, sample, i) => over(sum, sample, 1 / (i + 1)));
      canvas.paint(x, HEIGHT / 2 - 1 - up, mean, samples.length / FINENESS ** 2);
    }
  }
}
