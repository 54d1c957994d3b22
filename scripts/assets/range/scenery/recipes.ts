/*
 * Turns the painters of this folder into image files, each recipe pairing a path with a function
 * that makes its bytes. A sky is painted as pixels on one canvas, then gets its trees and tufts
 * laid over it as vector shapes before it is encoded. The painting waits until a recipe's `build`
 * is called.
 */
import sharp from 'sharp';
import { smooth } from '../kit/maths';
import type { Recipe } from '../kit/recipe';
import { paintAir } from './air';
import { backdrop } from './backdrop';
import { paintMeadow } from './meadow';
import { paintMountains } from './mountains';
import { Canvas } from './paint';
import { HEIGHT, WIDTH } from './panorama';
import { plants } from './plants';
import { DARK, DUSK, type Theme } from './themes';

function sky(theme: Theme, quality: number): Promise<Buffer> {
  const canvas = new Canvas(WIDTH, HEIGHT);
  paintAir(canvas, theme);
  // The air must be there first, as the ridges blend into it along their crests.
  paintMountains(canvas, theme);
  paintMeadow(canvas, theme);
  // A scope magnifies the picture eight times, so the colour keeps its full resolution.
  return canvas
    .toImage()
    .composite([{ input: Buffer.from(plants(theme)) }])
    .jpeg({ quality, chromaSubsampling: '4:4:4' })
    .toBuffer();
}

/** A bright core in a soft halo. White throughout, as each emitter tints it: dust, flame, confetti and sparks. */
function particle(): Promise<Buffer> {
  const size = 64;
  // Clear pixels are white too, or filtering would draw a dark rim around each particle.
  const pixels = new Uint8Array(size * size * 4).fill(255);
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      // Reaches 1 a pixel before the border, which therefore stays fully clear.
      const outward = Math.hypot(x + 0.5 - size / 2, y + 0.5 - size / 2) / (size / 2 - 1);
      pixels[(y * size + x) * 4 + 3] = Math.round(255 * smooth(1, 0.2, outward) ** 1.3);
    }
  }
  return sharp(pixels, { raw: { width: size, height: size, channels: 4 } })
    .png()
    .toBuffer();
}

const picture = (file: string, make: () => Promise<Buffer>): Recipe => ({
  file,
  build: async () => ({ bytes: await make() }),
});

export const recipes = [
  picture('ar/sim_sky_dusk.jpg', () => sky(DUSK, 93)),
  picture('ar/sim_sky_dark.jpg', () => sky(DARK, 95)),
  picture('ar/3d_bg.jpg', () => backdrop().toImage().jpeg({ quality: 88 }).toBuffer()),
  picture('shooting-sim/textures/wind_particle.png', particle),
];
