/** The lower half of a sky. It shows through the range's floor, and is the only texture that the ground has. */
import { radians, smooth } from '../kit/maths';
import { fbm, noise } from '../kit/random';
import { type Canvas, over, ramp, rgb, scaled } from './paint';
import { bearingAt, EYE_HEIGHT, elevationAt, HEIGHT, WIDTH } from './panorama';
import type { Theme } from './themes';

/** The floor ends a few steps behind the player. There the meadow takes on its colour, or the edge looks like a shore. */
const floorShare = (ahead: number, dip: number) => 0.85 * smooth(0.7, -0.15, ahead) * smooth(65, 22, dip);

export function paintMeadow(canvas: Canvas, theme: Theme): void {
  const grass = ramp(theme.meadow);
  const straw = rgb(theme.straw);
  const floor = rgb(theme.floor);
  for (let y = HEIGHT / 2; y < HEIGHT; y++) {
    const dip = -elevationAt(y + 0.5);
    const distance = EYE_HEIGHT / Math.tan(radians(dip));
    const green = grass(dip);
    const detail = smooth(0.9, 3, dip);
    const strawShare = 0.34 * detail * smooth(50, 4, dip);
    // Seen from above, blades no longer fray the edge of a patch.
    const fraying = 0.1 * smooth(55, 25, dip);
    for (let x = 0; x < WIDTH; x++) {
      const [sine, cosine] = [Math.sin(bearingAt(x)), Math.cos(bearingAt(x))];
      const blades = noise(sine * 420, dip * 1.6, cosine * 420);
      const patch = fbm(sine * distance * 0.3, 0, cosine * distance * 0.3, 4) + fraying * blades;
      const share = floorShare(cosine, dip);
      const colour = over(green, floor, share);
      // With no floor over them, the patches need less strength.
      const strength = 1 - 0.5 * share;
      const dry = over(colour, straw, strength * strawShare * smooth(0.1, 0.22, patch));
      canvas.paint(x, y, over(dry, scaled(colour, 0.5), strength * 0.6 * detail * smooth(-0.12, -0.28, patch)));
    }
  }
}
