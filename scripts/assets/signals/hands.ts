import { COLORS, merged, type Piece, type Point, stroke } from './shapes';

const { glove, gloveShade } = COLORS;

/** A finger along a line; fingers that bend have more than one. */
const finger = (d: string, width: number): Piece => ({ d, width, fill: glove });
const flesh = (d: string): Piece => ({ d, fill: glove });

const FINGERS = {
  index: { x: 15, base: -33, length: 27, width: 9.6 },
  middle: { x: 4.8, base: -35, length: 31, width: 9.8 },
  ring: { x: -5.4, base: -34, length: 28, width: 9.4 },
  pinky: { x: -15, base: -30, length: 22, width: 8.6 },
};
type Finger = keyof typeof FINGERS;

const PALM = flesh(
  'M-9.5 -2C-15 -10 -20 -18 -19.5 -31Q-19 -36 -13 -37L13 -39Q19.5 -38 19.8 -32C20 -20 15 -10 9.5 -2A9.6 9.6 0 0 1 -9.5 -2Z',
);

const THUMBS = {
  out: 'M10 -10L23 -22L31 -36',
  beside: 'M11 -10L21 -20L25 -37',
  up: 'M10 -14L24 -20L42 -22',
  across: 'M14 -12L6 -17L-7 -19',
};

/** Each stretched finger comes with the degrees that it leans to the thumb's side; the others are curled in. */
function hand(stretched: Partial<Record<Finger, number>>, thumb: keyof typeof THUMBS, lines = ''): string {
  const straight: Piece[] = [];
  const curled: Piece[] = [];
  for (const name of ['index', 'middle', 'ring', 'pinky'] as const) {
    const { x, base, length, width } = FINGERS[name];
    const lean = stretched[name];
    if (lean === undefined) {
      curled.push(finger(`M${x} ${base - 3}V${base + 13}`, width));
    } else {
      const a = (lean * Math.PI) / 180;
      straight.push(
        finger(`M${x * 0.9} ${base + 6}L${x + Math.sin(a) * length} ${base - Math.cos(a) * length}`, width),
      );
    }
  }
  const thumbPiece = finger(THUMBS[thumb], 11);
  const over = thumb === 'across';
  return [
    merged([PALM, ...straight, ...(over ? [] : [thumbPiece])]),
    stroke(lines, gloveShade, 2.2),
    merged(curled, 1.6),
    over ? merged([thumbPiece], 1.8) : '',
  ].join('');
}

const TOGETHER = { index: 0, middle: 0, ring: 0, pinky: 0 };

/** Where the eye has to be that looks through the ring hand. */
export const RING: Point = [20, -53];

/**
 * Every hand has its wrist at 0,0 and its fingers up, and is a right hand whose palm faces the viewer: the thumb is on
 * the right. Mirrored, the same drawing is a left hand, or a right hand seen from its back.
 */
export const HANDS = {
  open: hand(TOGETHER, 'out', 'M-13 -27Q0 -22 14 -28M14 -24Q4 -20 3 -6'),
  back: hand(TOGETHER, 'beside', 'M-15 -31V-26M-5 -34V-28M5 -35V-29M14 -33V-27'),
  fist: hand({}, 'across'),
  pointing: hand({ index: 0 }, 'across'),
  twoFingers: hand({ index: 17, middle: -13 }, 'across'),
  threeFingers: hand({ index: 0, middle: 0, ring: 0 }, 'across'),
  pistol: hand({ index: 0, middle: 0 }, 'up'),
  thumbUp: hand({}, 'up'),

  /** Seen from the thumb's side; the palm faces right. */
  flat:
    merged([
      flesh(
        'M-9.5 -2C-12 -14 -11 -26 -9 -36C-7 -50 -5 -60 -2 -66Q1 -70 4 -66C6 -56 7 -44 8 -34C11 -24 12 -12 9.5 -2A9.6 9.6 0 0 1 -9.5 -2Z',
      ),
    ]) + merged([finger('M3 -10L9 -22L11 -36', 10)], 2),

  /** Bent as if it held water. */
  cupped: merged([
    PALM,
    finger('M-13 -30L-16 -44L-9 -56', 10),
    finger('M-4 -34L-5 -52L4 -64', 10),
    finger('M6 -35L6 -53L15 -63', 10),
    finger('M15 -32L17 -47L25 -55', 9.6),
    finger('M10 -10L24 -16L33 -27', 11),
  ]),

  ring:
    merged([PALM, finger('M3 -34L-5 -70', 9.6), finger('M-6 -33L-18 -63', 9.4), finger('M-14 -28L-29 -50', 8.6)]) +
    merged([finger('M20 -68.5A15.5 15.5 0 1 1 19.9 -68.5Z', 9.4)], 2.4),

  /** Index and little finger are the ears, the others a muzzle that points right. */
  dog:
    merged([PALM, finger('M13 -32L17 -62', 9.6), finger('M-15 -28L-17 -54', 8.8)]) +
    merged([finger('M-4 -33L14 -37L38 -27', 10), finger('M8 -12L24 -14L38 -21', 10.5)], 2),

  /** Thumb and fingers apart, to close around a neck from below. */
  grasping: merged([
    flesh('M-9.5 -2C-16 -8 -20 -14 -18 -24Q0 -32 18 -24C20 -14 16 -8 9.5 -2A9.6 9.6 0 0 1 -9.5 -2Z'),
    finger('M12 -14L23 -25L24 -41', 11.5),
    finger('M-6 -16L-13 -28L-13 -46', 10),
    finger('M-12 -14L-22 -27L-24 -45', 10),
    finger('M-13 -10L-29 -20L-34 -38', 9.4),
  ]),

  /** Thumb and index on both sides of a chin, as one strokes a beard. */
  chin:
    merged([PALM, finger('M13 -18L20 -30L17 -44', 11.5), finger('M-14 -28L-17 -40L-11 -52', 10)]) +
    merged([finger('M-14 -27L-13 -14', 9.2), finger('M-4.4 -29L-4 -15', 9.4), finger('M5.2 -27L5 -15', 9.2)], 1.6),
};

export type HandName = keyof typeof HANDS;
