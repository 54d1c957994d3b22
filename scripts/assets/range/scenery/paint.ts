/** Pictures are painted in sRGB, 0..255, as a painter mixes: blends in linear light would look washed out. */
import sharp, { type Sharp } from 'sharp';
import { clamp, lerp } from '../kit/maths';

export type Rgb = readonly [red: number, green: number, blue: number];

/** Colours by a value, such as the degrees above the horizon. */
export type Stops = Record<number, string>;

export function rgb(hex: string): Rgb {
  const value = Number.parseInt(hex.slice(1), 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
}

export function over(below: Rgb, above: Rgb, opacity: number): Rgb {
  return [lerp(below[0], above[0], opacity), lerp(below[1], above[1], opacity), lerp(below[2], above[2], opacity)];
}

/**
 * A factor above 1 may push a part past 255. That is allowed until toImage.
 */
export const scaled = ([red, green, blue]: Rgb, factor: number): Rgb => [red * factor, green * factor, blue * factor];

/**
 * Needs at least two stops, in any order. With stops at 0, 10 and 30, a value of 15 lies a quarter
 * of the way from the second colour to the third.
 */
export function ramp(stops: Stops): (value: number) => Rgb {
  const sorted = Object.entries(stops)
    .map(([at, hex]) => ({ at: Number(at), colour: rgb(hex) }))
    .sort((a, b) => a.at - b.at);
  return (value) => {
    const above = sorted.findIndex(({ at }) => at >= value);
    // Below the first stop this picks the first pair and above the last stop the last pair. The
    // clamp then holds the end colour.
    const next = above < 0 ? sorted.length - 1 : Math.max(1, above);
    const [from, to] = [sorted[next - 1], sorted[next]];
    return over(from.colour, to.colour, clamp((value - from.at) / (to.at - from.at)));
  };
}

export class Canvas {
  private readonly pixels: Float32Array;

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.pixels = new Float32Array(width * height * 3);
  }

  paint(x: number, y: number, colour: Rgb, opacity = 1): void {
    // Both coordinates must be whole numbers inside the picture. An x beyond the edge would land
    // in a neighbouring row, so callers wrap it themselves.
    const at = (y * this.width + x) * 3;
    for (let part = 0; part < 3; part++) this.pixels[at + part] = lerp(this.pixels[at + part], colour[part], opacity);
  }

  toImage(): Sharp {
    // The clamped array rounds and limits each part, so 260 becomes 255. A plain byte array would
    // wrap it round to 4.
    return sharp(new Uint8ClampedArray(this.pixels), { raw: { width: this.width, height: this.height, channels: 3 } });
  }
}
