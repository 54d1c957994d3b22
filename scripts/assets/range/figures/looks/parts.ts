/** Limbs, garments and gear that several figures have. Each garment is one closed shape round the rest pose. */
import type { Color } from 'three';
import {
  blend,
  ellipsoid,
  type Field,
  grow,
  layer,
  limb,
  mirrored,
  pillow,
  slice,
  within,
  wrinkled,
} from '../../kit/field';
import { between, type Point, smooth } from '../../kit/maths';
import { type Bounds, hard, type Mesh, type Paint, soft } from '../../kit/mesh';
import { mix, PALETTE } from '../../kit/palette';
import { rigid, skinned } from '../../kit/rig';
import { block } from '../../kit/solid';
import {
  ANKLE,
  bothHandsFrom,
  bothSides,
  ELBOW,
  HIP,
  KNEE,
  KNUCKLE,
  MIDDLE_JOINT,
  SHOULDER,
  skinArms,
  skinFeet,
  WRIST,
} from '../skeleton';

const { rock, sand, signal } = PALETTE;

/**
 * Lowest and highest corner of the space in which a shape is meshed, in metres, so a garment has
 * to fit its box. This one starts at 0.8 and the next ends at 1.14, which lets shirt and trousers
 * overlap at the waist.
 */
const UPPER_BODY: Bounds = [
  [-0.6, 0.8, -0.24],
  [0.6, 1.56, 0.3],
];
const LOWER_BODY: Bounds = [
  [-0.28, 0.02, -0.22],
  [0.28, 1.14, 0.28],
];
const HEAD: Bounds = [
  [-0.19, 1.36, -0.21],
  [0.19, 1.83, 0.22],
];

export const onTheUpperBody = (shape: Field, triangles: number, paint: Paint) =>
  soft(shape, UPPER_BODY, triangles, paint, 0.011);
export const onTheLowerBody = (shape: Field, triangles: number, paint: Paint) =>
  soft(shape, LOWER_BODY, triangles, paint, 0.011);
export const onTheHead = (shape: Field, triangles: number, paint: Paint) => soft(shape, HEAD, triangles, paint, 0.006);

export const plate = (centre: Point, size: Point, colour: Color, bevel = 0) =>
  hard(block(centre, size, bevel), colour, { edge: 0.25 });

/** 1 at the height `centre`, falling to 0 over `width`. */
const near = (y: number, centre: number, width: number) => 1 - smooth(0, width, Math.abs(y - centre));

/** The slope from the neck to either shoulder. */
export const NAPE = mirrored(limb([0.03, 1.42, -0.015], [0.17, 1.375, -0.005], 0.05, 0.05));

/**
 * Chest and belly overlap between 1.11 and 1.22 and melt together widely, while the neck slope
 * joins more tightly. Vest, harness and hoodie pocket are grown from this shape, so a change here
 * moves them too.
 */
export const TORSO = blend(
  0.025,
  blend(0.07, ellipsoid([0, 1.28, 0], [0.185, 0.17, 0.125]), ellipsoid([0, 1.06, 0.005], [0.15, 0.16, 0.11])),
  NAPE,
);

/** An arm's flesh starts below its joint, or the shoulder stands up in a peak when the arm hangs. */
export const ARM_TOP: Point = [0.205, 1.352, 0];

/**
 * Ends 78% of the way from elbow to wrist. The glove's cuff, which hangs on the forearm bone,
 * covers the rest.
 */
const SLEEVE = blend(0.025, limb(ARM_TOP, ELBOW, 0.075, 0.06), limb(ELBOW, between(ELBOW, WRIST, 0.78), 0.061, 0.046));

/**
 * The wrinkle amount is 0.010 at the waist height of 1.15 and fades to 0.003 by 1.03 and 1.27.
 */
export const SHIRT = wrinkled(blend(0.03, TORSO, mirrored(SLEEVE)), (_, y) => 0.003 + 0.007 * near(y, 1.15, 0.12));

/** Cargo trousers, bloused `length` of the way down the shin. */
export function trousers(length: number): Field {
  // With a `length` of 0.72 the cuff lies 72% of the way from knee to ankle.
  const cuff = between(KNEE, ANKLE, length);
  const pocket = pillow([0.185, 0.68, 0.01], [0.03, 0.075, 0.06], 0.02);
  // The pocket is blended in before mirroring, so both legs get one.
  const leg = blend(0.02, limb(HIP, KNEE, 0.1, 0.075), limb(KNEE, cuff, 0.076), pocket);
  const seat = ellipsoid([0, 0.93, -0.005], [0.17, 0.12, 0.125]);
  // Folds gather where the cloth bunches, at the cuff, whose height moves with `length`, and round
  // 0.55 near the knee.
  return wrinkled(
    blend(0.03, seat, mirrored(leg)),
    (_, y) => 0.003 + 0.008 * near(y, cuff[1], 0.12) + 0.005 * near(y, 0.55, 0.1),
  );
}

export function armbands(): Mesh {
  // Grown 14 mm from the sleeve, so that the band lies over the shirt's arm and the hoodie's. The
  // box below covers the +X arm, and `bothSides` supplies the other.
  const band = within(0.006, grow(SLEEVE, 0.014), slice(SHOULDER, ELBOW, 0.138, 0.202));
  return bothSides(
    skinArms(
      soft(
        band,
        [
          [0.15, 1.1, -0.11],
          [0.42, 1.4, 0.11],
        ],
        100,
        signal,
      ),
    ),
  );
}

export function pouch([x, y, z]: Point, [width, height, depth]: Point, colour: Color): Mesh {
  // The flap reaches from 0.12 to 0.52 of the height above the middle, so it stands slightly above
  // the pouch's top at 0.5. The added width and depth make it overhang the sides.
  const flap = plate([x, y + height * 0.32, z], [width + 0.006, height * 0.4, depth + 0.012], mix(colour, sand, 0.2));
  return [...plate([x, y, z], [width, height, depth], colour, 0.012), ...flap];
}

/** With the pouch on either hip from which magazines are drawn. */
export function belt(colour: Color, pouchColour: Color): Mesh {
  // A tall ellipsoid cut to heights 0.945 to 1 gives a band with nearly upright sides. The buckle
  // sits at 0.142, which is the ellipsoid's depth.
  const strap = within(0.008, ellipsoid([0, 0.95, 0], [0.188, 0.3, 0.142]), layer(0.945, 1));
  const parts = [
    soft(
      strap,
      [
        [-0.22, 0.92, -0.17],
        [0.22, 1.03, 0.17],
      ],
      90,
      colour,
    ),
    plate([0, 0.972, 0.142], [0.05, 0.04, 0.012], rock),
    ...[0.19, -0.19].map((x) => pouch([x, 0.93, -0.01], [0.055, 0.11, 0.1], pouchColour)),
  ];
  // Bound to the hips alone, so that the belt and its pouches don't bend with the spine or the
  // legs.
  return rigid(parts.flat(), 'hips');
}

export function kneePads(colour: Color): Mesh {
  // The second field keeps what lies in front of 0.045, which leaves a shallow cap.
  const cap = within(0.012, ellipsoid([0.116, 0.5, 0.05], [0.07, 0.088, 0.066]), (_x, _y, z) => 0.045 - z);
  const mesh = soft(
    cap,
    [
      [0.02, 0.39, 0.02],
      [0.21, 0.61, 0.14],
    ],
    70,
    colour,
  );
  // The pad mostly follows the shin but takes 0.3 from the thigh, so it stays over the knee as the
  // leg bends. The weights sum to 1 and name the left leg, which is the +X side.
  return bothSides(
    mesh.map((vertex) => ({
      ...vertex,
      weights: [
        ['shinL', 0.7],
        ['thighL', 0.3],
      ],
    })),
  );
}

export interface Footwear {
  height: number;
  upper: Paint;
  sole: Color;
  laces?: Color;
}

export function boots({ height, upper, sole, laces }: Footwear): Mesh {
  const bounds: Bounds = [
    [0.03, -0.02, -0.11],
    [0.23, height + 0.03, 0.22],
  ];
  // The ankle's upper end stays at 0.1 or higher, so a low shoe keeps an ankle that points
  // upwards.
  const foot = blend(
    0.04,
    limb([0.125, 0.08, -0.012], [0.121, Math.max(height, 0.1), 0], 0.054, 0.046 + height * 0.06),
    ellipsoid([0.13, 0.04, 0.07], [0.06, 0.058, 0.11]),
    ellipsoid([0.125, 0.04, -0.018], [0.056, 0.06, 0.06]),
  );
  // Reads the foot at the fixed height 0.035, which gives the sole upright sides, 6 mm wider than
  // the foot. It ends at 0.032 while the upper starts at 0.015, so the two overlap.
  const tread = within(0.006, (x, _y, z) => foot(x, 0.035, z) - 0.006, layer(0, 0.032));
  // Pairs of height and depth, running back as they climb the ankle. Rows too near the top are
  // dropped: a height of 0.12 would keep just the first.
  const lacing = [
    [0.1, 0.078],
    [0.122, 0.06],
    [0.15, 0.054],
  ].filter(([y]) => y < height - 0.01);
  return skinFeet([
    ...soft(within(0.008, foot, layer(0.015, height)), bounds, 140, upper),
    ...soft(tread, bounds, 60, sole),
    ...(laces ? lacing.flatMap(([y, z]) => plate([0.126, y, z], [0.05, 0.011, 0.016], laces)) : []),
  ]);
}

export interface HandLook {
  palm: Paint;
  fingers?: Paint;
  /** 1 is a padded glove. */
  girth?: number;
  /** How far the fingers fan out. */
  spread?: number;
}

/**
 * Modelled as a left hand about its own wrist, with the fingers along +Z, and then placed on both
 * arms by `bothHandsFrom`.
 */
export function hands({ palm, fingers = palm, girth = 1, spread = 0 }: HandLook): Mesh {
  const shape = (field: Field, triangles: number, paint: Paint) =>
    soft(
      field,
      [
        [-0.07, -0.09, -0.11],
        [0.06, 0.11, 0.22],
      ],
      triangles,
      paint,
      0.004,
    );
  // The tip moves out in proportion to the finger's distance from the middle. With a spread of
  // 0.5, a finger at -0.035 ends at -0.0525 and reaches 0.015 further.
  const finger = (y: number, tip: number) =>
    limb([0, y, KNUCKLE], [0, y * (1 + spread), tip + spread * 0.03], 0.015 * girth, 0.0125 * girth);
  const back = blend(
    0.014,
    limb([0, 0, 0], [0, 0, 0.015], 0.033 * girth),
    pillow([0, 0, 0.05], [0.021 * girth, 0.048, 0.046], 0.019 * girth),
    limb([-0.012, 0.03, 0.025], [-0.034, 0.066, 0.075], 0.02 * girth, 0.014 * girth),
  );
  const cuff = limb([0, 0, -0.06], [0, 0, -0.005], 0.04 * girth, 0.034 * girth);
  // Three fingers form one shape on shared bones, while the index finger stays apart because it
  // has a bone of its own.
  const threeFingers = blend(0.002, finger(0.012, 0.172), finger(-0.012, 0.168), finger(-0.035, 0.156));
  // The two segments stop 15 mm short of the middle joint on either side, which leaves room for
  // the bend to pass from one bone to the other.
  const joints = {
    fingersL: [[0, 0, KNUCKLE], [0, 0, MIDDLE_JOINT - 0.015], 0.02],
    fingertipsL: [[0, 0, MIDDLE_JOINT + 0.015], [0, 0, 0.2], 0.02],
  } as const;
  return bothHandsFrom([
    ...rigid(shape(cuff, 36, palm), 'forearmL'),
    ...rigid(shape(back, 110, palm), 'handL'),
    ...rigid(shape(finger(0.036, 0.16), 30, fingers), 'indexL'),
    ...skinned(shape(threeFingers, 130, fingers), joints, 0.007),
  ]);
}
