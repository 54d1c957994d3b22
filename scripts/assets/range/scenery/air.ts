/** The upper half of a sky. Noise is read at points in space, never at pixels: no seam, and no pinch at the pole. */
import { lerp, radians, smooth } from '../kit/maths';
import { fbm, random } from '../kit/random';
import { type Canvas, over, type Rgb, ramp, rgb, scaled } from './paint';
import { bearingAt, elevationAt, HEIGHT, PIXELS_PER_DEGREE, rowAt, WIDTH } from './panorama';
import type { Theme } from './themes';

const STAR_COUNT = 2600;
const STARLIGHT = rgb('#e8f0ff');

/**
 * The angle in degrees between a direction and the orb's centre, by the spherical law of cosines.
 * Both bearings are in radians, both elevations in degrees.
 */
function degreesFromOrb({ orb }: Theme, bearing: number, elevation: number): number {
  const [up, orbUp] = [radians(elevation), radians(orb.elevation)];
  const cosine = Math.sin(up) * Math.sin(orbUp) + Math.cos(up) * Math.cos(orbUp) * Math.cos(bearing - orb.bearing);
  // At the orb's very centre rounding can lift the cosine just above 1, where acos gives NaN.
  return Math.acos(Math.min(1, cosine)) / radians(1);
}

function paintGradient(canvas: Canvas, theme: Theme): void {
  const air = ramp(theme.air);
  const glow = rgb(theme.glow.colour);
  for (let y = 0; y < HEIGHT / 2; y++) {
    const elevation = elevationAt(y + 0.5);
    const colour = air(elevation);
    // Higher up, a warm glow over the blue would turn grey.
    const lowness = smooth(theme.orb.elevation + 28, theme.orb.elevation - 2, elevation);
    for (let x = 0; x < WIDTH; x++) {
      const away = degreesFromOrb(theme, bearingAt(x), elevation);
      // The halo falls to about 37% of its strength at `glow.degrees` from the orb, and to 14% at
      // twice that.
      const halo = theme.glow.strength * Math.exp(-away / theme.glow.degrees);
      canvas.paint(x, y, over(colour, glow, halo * lowness));
    }
  }
}

function paintStars(canvas: Canvas, theme: Theme): void {
  const next = random(11);
  for (let star = 0; star < STAR_COUNT; star++) {
    // The area of a sky below an elevation grows with its sine, so an even draw put through asin
    // spreads the stars evenly instead of crowding them at the pole. The factor 0.97 stops them at
    // about 76 degrees, which keeps `stretch` below 4.2.
    const elevation = Math.asin(next() * 0.97) / radians(1);
    // The fourth power leaves few bright stars: a draw of 0.5 gives a magnitude of only 0.06.
    const [centreX, centreY, magnitude] = [next() * WIDTH, rowAt(elevation), next() ** 4];
    const darkness = smooth(theme.stars.above * 0.4, theme.stars.above, elevation);
    const brightness = theme.stars.brightness * darkness * lerp(0.25, 1, magnitude);
    const radius = lerp(0.6, 1, magnitude);
    // A row covers less sky the higher it lies. At 60 degrees a star must be painted twice as wide
    // to look round.
    const stretch = 1 / Math.cos(radians(elevation));
    for (let y = Math.round(centreY - 2); y <= centreY + 2; y++) {
      for (let x = Math.round(centreX - 2 * stretch); x <= centreX + 2 * stretch; x++) {
        const distance = Math.hypot((x - centreX) / stretch, y - centreY);
        canvas.paint((x + WIDTH) % WIDTH, y, STARLIGHT, brightness * Math.exp(-((distance / radius) ** 2)));
      }
    }
  }
}

function paintOrb(canvas: Canvas, theme: Theme): void {
  const { elevation, radius, colour, mottling } = theme.orb;
  const light = rgb(colour);
  for (let y = Math.floor(rowAt(elevation + radius * 3)); y < rowAt(elevation - radius * 3); y++) {
    for (let x = 0; x < WIDTH; x++) {
      const away = degreesFromOrb(theme, bearingAt(x), elevationAt(y + 0.5));
      if (away > radius * 3) continue;
      const seas = smooth(-0.05, 0.15, fbm(x / 13, y / 13, 4, 3));
      canvas.paint(x, y, light, 0.3 * smooth(radius * 3, 0, away) ** 2);
      // The rim softens over a pixel and a half, about 0.13 degrees. Inside it the disc covers the
      // halo just painted.
      canvas.paint(x, y, scaled(light, 1 - mottling * seas), smooth(radius, radius - 1.5 / PIXELS_PER_DEGREE, away));
    }
  }
}

/** Long streaks that flatten towards the horizon, lit from below, each in a thin veil. */
function paintCloudRow(canvas: Canvas, y: number, lit: Rgb, shade: Rgb): void {
  const elevation = elevationAt(y + 0.5);
  // The noise must exceed this for cloud to form. It is 0.2 from 9 to 30 degrees and rises to 0.8
  // at 3 and 58, the limits of the rows that paintAir asks for, so the clouds thin out before they
  // stop.
  const thinning = 0.2 + 0.6 * (1 - smooth(3, 9, elevation) * smooth(58, 30, elevation));
  const radius = 5 * Math.cos(radians(elevation));
  // Rises by 1.2 per degree at the horizon but only 0.3 at 27 degrees. The faster the noise
  // changes with height, the flatter the streaks.
  const up = 11 * Math.log(1 + elevation / 9);
  for (let x = 0; x < WIDTH; x++) {
    const east = Math.sin(bearingAt(x)) * radius;
    const north = Math.cos(bearingAt(x)) * radius;
    const mass = fbm(east, up, north, 4);
    if (mass < thinning - 0.25) continue;
    const billows = 0.06 * fbm(east * 11, up * 5, north * 11, 2);
    const density = mass + billows - thinning;
    // Compares the cloud here with the cloud slightly lower down. Where there is less below, this
    // is an underside and catches the light.
    const underlit = mass + billows * 0.8 - fbm(east, up - 0.22, north, 3);
    const light = 0.55 * smooth(-0.06, 0.1, underlit) + 0.45 * smooth(0.12, 0.17, underlit);
    canvas.paint(x, y, over(shade, lit, 0.5), 0.22 * smooth(-0.18, 0.02, density));
    canvas.paint(x, y, over(shade, lit, light), 0.88 * smooth(0, 0.035, density));
  }
}

/**
 * The order is that of depth: the orb hides the stars behind it, and the clouds pass in front of
 * both.
 */
export function paintAir(canvas: Canvas, theme: Theme): void {
  paintGradient(canvas, theme);
  paintStars(canvas, theme);
  paintOrb(canvas, theme);
  const [lit, shade] = [ramp(theme.cloudLit), ramp(theme.cloudShade)];
  for (let y = Math.floor(rowAt(58)); y < rowAt(3); y++) {
    paintCloudRow(canvas, y, lit(elevationAt(y)), shade(elevationAt(y)));
  }
}
