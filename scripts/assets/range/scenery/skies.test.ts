/*
 * Decodes each built sky to raw pixels and compares the step in green where its two ends meet with
 * the steps between columns inside it.
 */
import sharp from 'sharp';
import { bytesOf } from '../builtFiles';

test.each(['dusk', 'dark'])('the %s sky is twice as wide as high, within a megabyte, and has no seam', async (mood) => {
  const file = bytesOf(`ar/sim_sky_${mood}.jpg`);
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
  // Column width - 1 meets column 0 once the picture is wrapped round. With a usual step of 2
  // levels, a step of 3 already fails.
  expect(stepBetween(width - 1, 0)).toBeLessThan(usualStep * 1.5);
});
