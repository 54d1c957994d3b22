/** The lower half of a sky. It shows through the range's floor, and is the only texture that the ground has. */
import { radians, smooth } from '../kit/maths';
import { fbm, noise } from '../kit/random';
import { type Canvas, over, ramp, rgb, scaled } from './paint';
import { bearingAt, EYE, elevationAt, HEIGHT, WIDTH } from './panorama';
import type { Theme } from './themes';

export function paintMeadow(canvas: Canvas, theme: Theme): void {
  const grass = ramp(theme.meadow);
  const straw = rgb(theme.straw);
  for (let y = HEIGHT / 2; y < HEIGHT; y++) {
    const dip = -elevationAt(y + 0.5);
    const distance = EYE / Math.tan(radians(dip));
    const colour = grass(dip);
    const shade = scaled(colour, 0.5);
    const detail = smooth(0.9, 3, dip);
    const strawShare = 0.34 * detail * smooth(50, 4, dip);
    // Seen from above, blades no longer fray the edge of a patch.
    const fraying = 0.1 * smooth(55, 25, dip);
    for (let x = 0; x < WIDTH; x++) {
      const [sine, cosine] = [Math.sin(bearingAt(x)), Math.cos(bearingAt(x))];
      const blades = noise(sine * 420, dip * 1.6, cosine * 420);
      const patch = fbm(sine * distance * 0.3, 0, cosine * distance * 0.3, 4) + fraying * blades;
      const dry = over(colour, straw, strawShare * smooth(0.1, 0.22, patch));
      canvas.paint(x, y, over(dry, shade, 0.6 * detail * smooth(-0.12, -0.28, patch)));
    }
  }
}
