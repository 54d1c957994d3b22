import sharp from 'sharp';
import type { Point } from '#/chrono/vision/contract';
import { distance, homography } from '#/chrono/vision/pixels/geometry';
import { clamp } from '#/core/math';
import type { Chance } from './chance';
import { clutter, type Paper, WHITE } from './prints';

/** The focal length as a share of the photo's shorter side: a phone's main camera. */
export const FOCAL_RATIO = 1.05;

export interface Shot {
  width: number;
  height: number;
  distanceM: number;
  /** Where the paper's middle appears, as shares of the photo. */
  at: Point;
  rollDeg: number;
  tiltDeg: number;
  /** The direction of the axis that the paper is tilted about. */
  tiltAxisDeg: number;
  /** How far the paper's middle stands out from its sides. */
  curlMm: number;
  blurPx: number;
  noise: number;
  /** The share of the light that a shadow across the paper takes. */
  shadow: number;
  /** The share of white that a reflection adds at its brightest. */
  glare: number;
  /** 0 for daylight, 1 for the evening sun. */
  warmth: number;
  exposure: number;
  sharpened: boolean;
  exifOrientation: 1 | 3 | 6 | 8;
  quality: number;
}

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const rotated = ({ x, y }: Point, angle: number): Point => ({
  x: x * Math.cos(angle) - y * Math.sin(angle),
  y: x * Math.sin(angle) + y * Math.cos(angle),
});

/** From millimetres on the paper to pixels of the upright photo, through a pinhole. */
export function projection(paper: Paper, shot: Shot): (point: Point) => Point {
  const focal = FOCAL_RATIO * Math.min(shot.width, shot.height);
  const [tilt, axis] = [shot.tiltDeg, shot.tiltAxisDeg].map(radians);
  const away = 1000 * shot.distanceM;
  return (point) => {
    const bulge = -shot.curlMm * Math.cos((Math.PI * point.x) / paper.widthMm);
    const flat = rotated(point, radians(shot.rollDeg) - axis);
    const { x: across, y: depth } = rotated({ x: flat.y, y: bulge }, tilt);
    const { x, y } = rotated({ x: flat.x, y: across }, axis);
    return {
      x: shot.width / 2 + (focal * x + (shot.at.x - 0.5) * shot.width * away) / (away + depth),
      y: shot.height / 2 + (focal * y + (shot.at.y - 0.5) * shot.height * away) / (away + depth),
    };
  };
}

function draw(svg: string, viewBox: number[], width: number, height: number) {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${viewBox.join(' ')}"
    preserveAspectRatio="none">${svg}</svg>`;
  return sharp(Buffer.from(picture)).removeAlpha();
}

/** Narrow enough for each to be flat. */
const STRIPS = 24;

/** Paints the paper into the scene, each pixel as the mean of several rays. */
async function hang(scene: Buffer, paper: Paper, shot: Shot): Promise<void> {
  const project = projection(paper, shot);
  const { widthMm, heightMm } = paper;
  const spanPx = distance(project({ x: -widthMm / 2, y: 0 }), project({ x: widthMm / 2, y: 0 }));
  const rays = spanPx < 300 ? 5 : spanPx < 900 ? 3 : 2;
  const columns = Math.round(Math.max(1200, 1.5 * spanPx));
  const rows = Math.round((columns * heightMm) / widthMm);
  const blank = `<rect x="-999" y="-999" width="1998" height="1998" fill="${WHITE}"/>`;
  const print = await draw(blank + paper.svg, [-widthMm / 2, -heightMm / 2, widthMm, heightMm], columns, rows)
    .raw()
    .toBuffer();
  const behind = Buffer.from(scene);
  const sums = new Int16Array(scene.length);

  for (let strip = 0; strip < STRIPS; strip++) {
    const [left, right] = [strip / STRIPS, (strip + 1) / STRIPS];
    const shares = [
      { x: left, y: 0 },
      { x: right, y: 0 },
      { x: right, y: 1 },
      { x: left, y: 1 },
    ];
    const quad = shares.map(({ x, y }) => project({ x: (x - 0.5) * widthMm, y: (y - 0.5) * heightMm }));
    const [origin] = quad;
    const toPaper = homography(
      quad.map(({ x, y }) => ({ x: x - origin.x, y: y - origin.y })),
      shares,
    );
    for (const [y, from, to] of scanLines(quad, rays, shot)) {
      for (let ray = from; ray < to; ray++) {
        const share = toPaper((ray + 0.5) / rays - origin.x, y - origin.y);
        const texel =
          3 *
          (clamp(Math.floor(share.y * rows), 0, rows - 1) * columns +
            clamp(Math.floor(share.x * columns), 0, columns - 1));
        const pixel = 3 * (Math.floor(y) * shot.width + Math.floor(ray / rays));
        for (let channel = 0; channel < 3; channel++)
          sums[pixel + channel] += print[texel + channel] - behind[pixel + channel];
      }
    }
  }
  for (let i = 0; i < scene.length; i++) if (sums[i] !== 0) scene[i] = Math.round(behind[i] + sums[i] / rays ** 2);
}

/** For each line of rays that meets the quad: its y, its first ray inside and the first one beyond. */
function* scanLines(quad: Point[], rays: number, { width, height }: Shot): Generator<[number, number, number]> {
  for (let y = 0.5 / rays; y < height; y += 1 / rays) {
    const crossings = quad.flatMap((a, i) => {
      const b = quad[(i + 1) % 4];
      return a.y < y === b.y < y ? [] : [a.x + ((y - a.y) * (b.x - a.x)) / (b.y - a.y)];
    });
    const rayAt = (x: number) => Math.round(clamp(x, 0, width) * rays);
    if (crossings.length > 0) yield [y, rayAt(Math.min(...crossings)), rayAt(Math.max(...crossings))];
  }
}

/** Light, the sensor's noise and the tone curve. All before it happens in linear light, as in a lens. */
function expose(scene: Buffer, paper: Paper, shot: Shot, dice: Chance): void {
  const project = projection(paper, shot);
  const somewhere = () =>
    project({ x: dice.between(-0.5, 0.5) * paper.widthMm, y: dice.between(-0.5, 0.5) * paper.heightMm });
  const span = distance(project({ x: -paper.widthMm / 2, y: 0 }), project({ x: paper.widthMm / 2, y: 0 }));
  const [edge, shine] = [somewhere(), somewhere()];
  const normal = rotated(
    { x: 1 / (dice.between(0.02, 0.25) * span + 4 * shot.blurPx), y: 0 },
    dice.between(0, 2 * Math.PI),
  );
  const tint = [1, 1 - 0.25 * shot.warmth, 1 - 0.5 * shot.warmth].map((share) => 16 * share * shot.exposure);
  const curve = Float32Array.from({ length: 4096 }, (_, i) => 255 * (i / 4095) ** (1 / 2.2));
  const grain = Float32Array.from(
    { length: 65_521 },
    () => shot.noise * (dice.between(-1.2, 1.2) + dice.between(-1.2, 1.2)),
  );
  const out = new Uint8ClampedArray(scene.buffer, scene.byteOffset, scene.length);
  for (let y = 0, i = 0; y < shot.height; y++) {
    for (let x = 0; x < shot.width; x++) {
      const light = 1 - shot.shadow * clamp(0.5 + (x - edge.x) * normal.x + (y - edge.y) * normal.y, 0, 1);
      const veil = (255 * shot.glare) / (1 + (12 * ((x - shine.x) ** 2 + (y - shine.y) ** 2)) / span ** 2);
      for (let channel = 0; channel < 3; channel++, i++) {
        out[i] = curve[Math.min(4095, (out[i] * light + veil) * tint[channel]) | 0] + grain[i % grain.length];
      }
    }
  }
}

/** It leaves halos, as a phone's does. */
const SHARPENING = { width: 3, height: 3, kernel: [-1, -1, -1, -1, 16, -1, -1, -1, -1] };
const STORED_TURN = { 1: 0, 3: 180, 6: 270, 8: 90 };

/** A JPEG of the paper before a cluttered background. */
export async function photograph(paper: Paper, shot: Shot, dice: Chance): Promise<Buffer> {
  const { width, height } = shot;
  const raw = { raw: { width, height, channels: 3 } } as const;
  const scene = await draw(clutter(dice, width, height), [0, 0, width, height], width, height)
    .raw()
    .toBuffer();
  await hang(scene, paper, shot);
  const blurred = await sharp(scene, raw)
    .blur({ sigma: shot.blurPx, precision: 'float', minAmplitude: 0.01 })
    .raw()
    .toBuffer();
  expose(blurred, paper, shot, dice);
  const finished = shot.sharpened ? await sharp(blurred, raw).convolve(SHARPENING).raw().toBuffer() : blurred;
  return sharp(finished, raw)
    .rotate(STORED_TURN[shot.exifOrientation])
    .withMetadata({ orientation: shot.exifOrientation })
    .jpeg({ quality: shot.quality })
    .toBuffer();
}
