/** The tree lines and the tufts of the meadow, as vector shapes to lay over a sky. */
import { lerp, radians, times } from '../kit/maths';
import { fbm, type Random, random } from '../kit/random';
import { bearingAt, EYE_HEIGHT, FLOOR_EDGE, HEIGHT, PIXELS_PER_DEGREE, rowAt, WIDTH } from './panorama';
import type { Theme } from './themes';

type Outline = [x: number, elevation: number][];

/** From far to near; in degrees, but for the `spacing` of the trees in pixels. */
const TREE_LINES = [
  { ground: 2, swell: 1.4, treeHeight: 0.6, spacing: 2 },
  { ground: 0.9, swell: 1.2, treeHeight: 1.1, spacing: 3.6 },
  { ground: -0.3, swell: 0.3, treeHeight: 2, spacing: 5.2 },
];

// biome-ignore format: one side of a fir, as shares of its height outward and up
const FIR = [[0.3, 0.08], [0.13, 0.28], [0.23, 0.26], [0.09, 0.5], [0.16, 0.48], [0.05, 0.72], [0.1, 0.7]];

const TUFT_COUNT = 9000;

/**
 * Reads the noise on a circle, so that x = 0 and x = WIDTH get the same value and the hills meet
 * at the seam.
 */
const noiseAround = (x: number, frequency: number, seed: number) =>
  fbm(Math.sin(bearingAt(x)) * frequency, seed, Math.cos(bearingAt(x)) * frequency, 3);

/** What crosses an edge of the picture comes in again at the other. */
function polygon(outline: Outline, fill: string, opacity = 1): string {
  // An outline that reaches x = -3 is drawn again 4096 pixels to the right, where that point falls
  // at 4093.
  const shifts = [0];
  if (outline.some(([x]) => x < 0)) shifts.push(WIDTH);
  if (outline.some(([x]) => x > WIDTH)) shifts.push(-WIDTH);
  const copies = shifts.map((shift) => {
    const points = outline.map(([x, elevation]) => `${(x + shift).toFixed(1)},${rowAt(elevation).toFixed(1)}`);
    return `<polygon fill="${fill}" fill-opacity="${opacity}" points="${points.join(' ')}"/>`;
  });
  return copies.join('');
}

function fir(x: number, foot: number, height: number): Outline {
  const side = (sign: number): Outline =>
    FIR.map(([out, up]) => [x + sign * out * height * PIXELS_PER_DEGREE, foot + up * height]);
  // Runs from the foot up the left side to the tip and down the right. Without the reversal the
  // outline would cross itself.
  return [[x, foot - 0.1], ...side(-1), [x, foot + height], ...side(1).reverse()];
}

function treeLine(theme: Theme, index: number, next: Random): string {
  const { ground, swell, treeHeight, spacing } = TREE_LINES[index];
  // The lower limit of -0.5 keeps the crest above FLOOR_EDGE, the bottom of the hill's polygon,
  // which would otherwise fold over.
  const crest = (x: number) => Math.max(-0.5, ground + swell * noiseAround(x, 5, index * 9));
  const span = `x1="0" x2="0" y1="${rowAt(3 - index * 1.2)}" y2="${rowAt(-7 - index * 12)}"`;
  const stops = `<stop stop-color="${theme.woods[index]}"/><stop offset="1" stop-color="${theme.haze}"/>`;
  // Measured in the picture's own space, so hill and trees share one mist. By default each shape
  // would stretch the whole gradient over its own height.
  const mist = `<linearGradient id="mist${index}" gradientUnits="userSpaceOnUse" ${span}>${stops}</linearGradient>`;
  const fill = `url(#mist${index})`;

  // 513 points, the last of them exactly on the right edge.
  const hill: Outline = times(WIDTH / 8 + 1, (i) => [i * 8, crest(i * 8)]);
  const shapes = [polygon([[0, FLOOR_EDGE], ...hill, [WIDTH, FLOOR_EDGE]], fill)];
  for (let x = 0; x < WIDTH; x += spacing * lerp(0.4, 1.6, next())) {
    // `height` is in degrees. The foot goes 0.3 degrees below the crest, so no gap shows where the
    // hill slopes.
    const height = treeHeight * lerp(0.55, 1.2, next()) * (1 + noiseAround(x, 14, index + 30));
    shapes.push(polygon(fir(x, crest(x) - 0.3, height), fill));
  }
  return mist + shapes.join('');
}

function tuft(theme: Theme, next: Random): string {
  // From 2.5 to 26.5 m away, with more tufts near than far.
  const distance = 2.5 + 24 * next() ** 1.5;
  const x = next() * WIDTH;
  // Leaves bare patches, so fewer than TUFT_COUNT tufts are drawn.
  if (noiseAround(x, 3 + distance * 0.6, distance * 0.7) < -0.05) return '';
  // The angle at which the eye sees the ground at that distance: about 31.6 degrees down at 2.5 m.
  const foot = -Math.atan(EYE_HEIGHT / distance) / radians(1);
  // Degrees again, shrinking with distance: at most 2 at 2.5 m, and 0.2 at 25 m.
  const height = lerp(2.2, 5, next()) / distance;
  const blades = [-1, 0, 1].flatMap(
    (blade): Outline => [
      [x + (blade - 0.4) * height * 2, foot],
      [x + (blade + next() - 0.5) * height * 6, foot + height * lerp(0.6, 1, next())],
      [x + (blade + 0.4) * height * 2, foot],
    ],
  );
  return next() < 0.5 ? polygon(blades, theme.straw, 0.35) : polygon(blades, theme.tuft, 0.55);
}

export function plants(theme: Theme): string {
  // Trees and tufts draw from one sequence, so a change to the trees also moves every tuft. Later
  // shapes cover earlier ones, hence far lines first and tufts last.
  const next = random(5);
  const shapes = [...TREE_LINES.map((_, i) => treeLine(theme, i, next)), ...times(TUFT_COUNT, () => tuft(theme, next))];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}">${shapes.join('')}</svg>`;
}
