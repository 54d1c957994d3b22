/** Two of the undead, both 1.7 m and pale enough for the night's lights: a gaunt one and a bloated one. */
import { Color, type Vector3 } from 'three';
import {
  blend,
  ellipsoid,
  type Field,
  grow,
  layer,
  limb,
  mirrored,
  pillow,
  within,
  without,
  wrinkled,
} from '../../kit/field';
import { stencil } from '../../kit/markings';
import { between, type Point, smooth } from '../../kit/maths';
import { dropInside, type Mesh, type Paint, soft } from '../../kit/mesh';
import { mix, PALETTE } from '../../kit/palette';
import { noise } from '../../kit/random';
import { rigid } from '../../kit/rig';
import { ANKLE, ELBOW, HIP, KNEE, skinArms, skinLegs, WRIST } from '../skeleton';
import { ARM_TOP, boots, hands, NAPE, onTheHead, onTheLowerBody, onTheUpperBody, plate } from './parts';

/**
 * Shapes are built as fields, functions of a point that are negative inside and positive outside,
 * and only then turned into meshes with a paint. The same field often serves several times: as a
 * body, grown outwards as clothing, and as the test for which skin the clothing hides. Each figure
 * joins its top, legs, head, boots and hands into one flat mesh, each part arriving with its bone
 * weights set or set as it is added. Heights are in metres from the ground, so parts that must
 * meet share the same numbers.
 */
const { bruise, chalk, charcoal, denim, earth, khaki, leather, lens, needleDark, pallor, rust, steel, teal } = PALETTE;
const JEANS = new Color('#5f78b4');
const HOLLOW = mix(bruise, charcoal, 0.8);

/**
 * The paint depends on position alone, so separate meshes given the same flesh carry one
 * continuous pattern where they meet.
 */
const mottled =
  (skin: Color) =>
  ({ x, y, z }: Vector3) =>
    mix(skin, bruise, noise(x * 9, y * 9, z * 9) * 0.6);

/**
 * Colour falls where the noise exceeds `level`, so a higher level leaves smaller stains. The lower
 * factor on y draws the patches out vertically.
 */
const stained = (mesh: Mesh, colour: Color, level = 0.25) =>
  stencil(mesh, (x, y, z) => level - noise(x * 13 + 5, y * 8, z * 13), colour);

/** How far a torn edge strays. */
const rag = (x: number, z: number) => 0.05 * noise(x * 34, 0, z * 34);

const teeth = (places: Point[]) => places.flatMap((at) => plate(at, [0.013, 0.018, 0.008], chalk));

/** The jaw takes what lies below the mouth and before the neck. */
function withJaw(face: Mesh, mouthHeight: number): Mesh {
  // The share is a product, so a vertex must pass all three tests to follow the jaw: below the
  // mouth, far enough forward and above the neck. With the mouth at 1.506, a vertex at 1.518 stays
  // wholly on the head and one at 1.494, if z is past 0.06 and y above 1.45, goes wholly to the
  // jaw.
  return face.map((vertex) => {
    const { y, z } = vertex.position;
    const share = smooth(mouthHeight + 0.012, mouthHeight - 0.012, y) * smooth(0.01, 0.06, z) * smooth(1.42, 1.45, y);
    // Nearly whole shares snap to a single bone; in between, the two weights add up to 1, so the
    // cheek stretches when the jaw opens.
    if (share < 0.02) return { ...vertex, weights: [['head', 1]] };
    if (share > 0.98) return { ...vertex, weights: [['jaw', 1]] };
    return {
      ...vertex,
      weights: [
        ['head', 1 - share],
        ['jaw', share],
      ],
    };
  });
}

/**
 * One box serves the eyes of both heads, so an eye that is moved or enlarged must still fit it.
 * The largest, of radius 0.027 at z 0.106, reaches z 0.133 of the 0.16 allowed.
 */
const eyeball = (at: Point, radius: number, paint: Paint) =>
  soft(
    ellipsoid(at, [radius, radius, radius]),
    [
      [-0.09, 1.54, 0.04],
      [0.09, 1.66, 0.16],
    ],
    50,
    paint,
    0.003,
  );

function gauntHead(flesh: Paint): Mesh {
  // Kept apart from the skull because the hair grows from the cranium alone, without the jaw, brow
  // or ears.
  const cranium = ellipsoid([0, 1.6, 0.015], [0.097, 0.093, 0.105]);
  const skull = blend(
    0.02,
    cranium,
    pillow([0, 1.52, 0.055], [0.06, 0.062, 0.055], 0.04),
    limb([0, 1.42, -0.01], [0, 1.53, 0.01], 0.042),
    mirrored(limb([0.015, 1.612, 0.108], [0.062, 1.626, 0.088], 0.014)),
    limb([0, 1.585, 0.11], [0, 1.556, 0.122], 0.011),
    mirrored(ellipsoid([0.098, 1.58, 0.01], [0.016, 0.028, 0.016])),
  );
  const hollows = blend(
    0.001,
    mirrored(ellipsoid([0.04, 1.59, 0.115], [0.031, 0.028, 0.034])),
    ellipsoid([0.003, 1.506, 0.11], [0.042, 0.02, 0.05]),
  );
  // The hairline slopes with z: at z 0.1 hair begins near 1.685, at z -0.08 near 1.586. The grown
  // cranium tops out at 1.702, so little is left in front and more hangs behind.
  const hair = within(0.005, grow(cranium, 0.009), (x, y, z) => 1.63 + z * 0.55 + rag(x, z) - y);
  // The field that cuts the sockets and mouth also colours them. The cut surface lies right at its
  // zero, so the 4 mm of growth is what puts the walls inside the dark area.
  const face = stencil(onTheHead(without(0.01, skull, hollows), 900, flesh), grow(hollows, 0.004), HOLLOW);
  const fixed = [
    onTheHead(hair, 200, charcoal),
    eyeball([0.039, 1.588, 0.094], 0.016, lens),
    eyeball([-0.039, 1.588, 0.094], 0.014, lens),
    teeth([
      [-0.02, 1.518, 0.102],
      [-0.003, 1.518, 0.105],
      [0.021, 1.518, 0.102],
    ]),
  ];
  // The mouth height matches the mouth's ellipsoid, and the two rows of teeth lie on either side
  // of it, at 1.518 on the head and 1.492 on the jaw, so they part when the jaw drops.
  return [
    ...withJaw(face, 1.506),
    ...rigid(fixed.flat(), 'head'),
    ...rigid(
      teeth([
        [-0.012, 1.492, 0.1],
        [0.012, 1.492, 0.1],
      ]),
      'jaw',
    ),
  ];
}

function gauntTop(flesh: Paint): Mesh {
  const arm = blend(0.015, limb(ARM_TOP, ELBOW, 0.048, 0.036), limb(ELBOW, WRIST, 0.044, 0.026));
  const trunk = blend(
    0.06,
    ellipsoid([0, 1.29, -0.01], [0.18, 0.16, 0.115]),
    ellipsoid([0, 1.04, 0], [0.135, 0.17, 0.1]),
    mirrored(arm),
  );
  // Cloth is kept above the limit: sleeves, beyond 22 cm from the middle, end near 1.24 and the
  // body's hem hangs to about 0.99, both made ragged by `rag`.
  const shirt = within(
    0.006,
    wrinkled(grow(trunk, 0.016), () => 0.006),
    (x, y, z) => (Math.abs(x) > 0.22 ? 1.24 : 0.99) + rag(x, z) - y,
  );
  const flank = limb([-0.11, 1.22, 0.1], [-0.08, 1.1, 0.11], 0.062, 0.045);
  const rips = blend(
    0.02,
    limb([0, 1.47, 0.09], [0.005, 1.37, 0.12], 0.06, 0.03),
    flank,
    limb([0.06, 1.33, -0.14], [0, 1.16, -0.12], 0.06, 0.035),
  );
  const cloth = stained(onTheUpperBody(shirt, 1100, mix(chalk, teal, 0.25)), khaki, 0.35);
  // The rips are coloured onto the shirt after the stains, so they cover them; the cloth itself
  // stays whole.
  const torn = stencil(cloth, (x, y, z) => rips(x, y, z) + rag(x, y) * 0.3, mix(bruise, needleDark, 0.4));
  // Clipped to the trunk grown by 24 mm, the ribs stand about 8 mm proud of the shirt's 16 mm,
  // over the rip on the flank.
  const ribs = [1.23, 1.19, 1.15].map((y) =>
    within(0.003, grow(trunk, 0.024), limb([-0.135, y - 0.02, 0.075], [-0.055, y, 0.115], 0.013)),
  );
  // A point belongs to the tie only if all three terms are negative: within its width, below 1.43
  // and in front. The middle drifts sideways on the way down, and the smaller of two widths
  // applies. At y 1.22 the middle is at x 0.032 and the half-width 0.028; below about 1.166 the
  // second width takes over and closes to a point at 1.12.
  const tie = within(0.004, grow(trunk, 0.03), (x, y, z) =>
    Math.max(
      Math.abs(x - (1.42 - y) * 0.16) - Math.min(0.012 + (1.42 - y) * 0.08, (y - 1.12) * 0.7),
      y - 1.43,
      0.03 - z,
    ),
  );
  const details = [
    ...soft(
      blend(0.002, ...ribs),
      [
        [-0.18, 1.09, 0.02],
        [0, 1.27, 0.16],
      ],
      110,
      chalk,
      0.005,
    ),
    ...soft(
      tie,
      [
        [-0.06, 1.1, 0.02],
        [0.1, 1.46, 0.17],
      ],
      110,
      rust,
      0.005,
    ),
  ];
  // Skin inside the shirt is dropped by testing against the shirt's field, so changing the shirt's
  // shape also changes which skin remains.
  return skinArms([...dropInside(onTheUpperBody(trunk, 700, flesh), shirt), ...torn, ...details]);
}

export function gauntZombie(): Mesh {
  const flesh = mottled(pallor);
  const leg = blend(0.02, limb(HIP, KNEE, 0.085, 0.06), limb(KNEE, ANKLE, 0.06, 0.058));
  const cloth = wrinkled(blend(0.03, ellipsoid([0, 0.92, 0], [0.155, 0.11, 0.115]), mirrored(leg)), () => 0.006);
  // One leg is torn off at about 0.36 and the other at 0.22, which leaves more of one shin bare.
  const trousers = within(0.006, cloth, (x, y, z) => (x > 0 ? 0.36 : 0.22) + rag(x, z) - y);
  // The shins are thinner than the trouser legs, 0.044 against about 0.06, so they stay inside the
  // cloth until it ends.
  const shins = mirrored(limb(between(KNEE, ANKLE, 0.15), ANKLE, 0.044, 0.03));
  // The finger paint runs from plain skin at z 0.13 to full bruise at z 0.2.
  return [
    gauntTop(flesh),
    skinLegs([...stained(onTheLowerBody(trousers, 850, JEANS), steel), ...onTheLowerBody(shins, 120, flesh)]),
    gauntHead(flesh),
    boots({ height: 0.115, upper: leather, sole: charcoal }),
    hands({ palm: pallor, fingers: ({ z }) => mix(pallor, bruise, (z - 0.13) / 0.07), girth: 0.78, spread: 0.7 }),
  ].flat();
}

const LILAC = new Color('#b3a6dc');
const BRAIN = new Color('#f08fb0');
const OILSKIN = new Color('#dcc04e');

function bloatedHead(flesh: Paint): Mesh {
  const skull = blend(
    0.03,
    ellipsoid([0, 1.595, 0.02], [0.1, 0.09, 0.105]),
    ellipsoid([0, 1.51, 0.04], [0.112, 0.068, 0.098]),
    limb([0, 1.43, 0], [0, 1.5, 0.01], 0.07),
  );
  const features = blend(
    0.01,
    skull,
    ellipsoid([0, 1.562, 0.13], [0.022, 0.017, 0.02]),
    mirrored(ellipsoid([0.112, 1.575, 0.01], [0.022, 0.03, 0.014])),
  );
  const sockets = blend(
    0.001,
    ellipsoid([0.044, 1.598, 0.122], [0.036, 0.034, 0.026]),
    ellipsoid([-0.042, 1.594, 0.122], [0.027, 0.023, 0.024]),
  );
  const hollows = blend(0.001, sockets, ellipsoid([0, 1.51, 0.135], [0.062, 0.016, 0.05]));
  // The skull is cut off above about 1.648, some 37 mm below its top, which leaves an opening for
  // the brain.
  const opened = within(0.006, without(0.008, features, hollows), (x, y, z) => y - 1.648 - rag(x, z) * 0.25);
  const lobes = mirrored(ellipsoid([0.034, 1.648, 0.015], [0.048, 0.05, 0.078]));
  const folds = (x: number, y: number, z: number) => Math.abs(noise(x * 42, y * 42, z * 42));
  // Where the noise crosses zero the surface sinks 5 mm into the lobes; at a fold of 0.5 it stands
  // 1 mm proud.
  const brain: Field = (x, y, z) => lobes(x, y, z) + 0.005 - 0.012 * folds(x, y, z);
  // The brain's paint reuses `folds`, so the creases that sink are also the darker ones. The
  // larger eye is two balls, the dark one reaching z 0.136, just ahead of the pale one's 0.133.
  const fixed = [
    onTheHead(brain, 380, ({ x, y, z }) => mix(bruise, BRAIN, 0.35 + 2.5 * folds(x, y, z))),
    eyeball([0.044, 1.598, 0.106], 0.027, chalk),
    eyeball([0.048, 1.6, 0.127], 0.009, charcoal),
    eyeball([-0.042, 1.594, 0.104], 0.014, lens),
  ];
  const face = stencil(onTheHead(opened, 900, flesh), grow(hollows, 0.004), HOLLOW);
  const tusks = teeth([
    [-0.036, 1.505, 0.124],
    [0.002, 1.502, 0.131],
    [0.038, 1.505, 0.124],
  ]);
  return [...withJaw(face, 1.51), ...rigid(fixed.flat(), 'head'), ...rigid(tusks, 'jaw')];
}

export function bloatedZombie(): Mesh {
  const flesh = mottled(LILAC);
  const mud = mix(OILSKIN, earth, 0.6);
  const belly = blend(
    0.06,
    ellipsoid([0, 1.29, -0.005], [0.18, 0.15, 0.13]),
    ellipsoid([0, 1.07, 0.025], [0.205, 0.2, 0.175]),
    NAPE,
  );
  const arm = blend(0.02, limb(ARM_TOP, ELBOW, 0.072, 0.058), limb(ELBOW, between(ELBOW, WRIST, 0.9), 0.064, 0.04));
  // The leg stops a third of the way down the shin because the tall boots take over from there.
  const leg = blend(0.02, limb(HIP, KNEE, 0.11, 0.084), limb(KNEE, between(KNEE, ANKLE, 0.35), 0.084, 0.08));
  const waders = within(
    0.008,
    blend(
      0.05,
      grow(belly, 0.018),
      wrinkled(mirrored(leg), () => 0.006),
    ),
    layer(0, 1.11),
  );
  const straps = mirrored(pillow([0.095, 1.35, 0], [0.022, 0.2, 0.4], 0.005));
  // Cut from the belly at the same 18 mm of growth as the waders, the bib and straps lie flush
  // with them.
  const bib = within(0.006, grow(belly, 0.018), blend(0.008, pillow([0, 1.18, 0], [0.12, 0.11, 0.4], 0.02), straps));
  const body = stained(onTheUpperBody(blend(0.025, belly, mirrored(arm)), 1400, flesh), mix(LILAC, bruise, 0.7), 0.5);
  const front = [
    ...soft(
      bib,
      [
        [-0.15, 1.04, -0.2],
        [0.15, 1.53, 0.25],
      ],
      600,
      OILSKIN,
      0.006,
    ),
    ...plate([0, 1.18, 0.196], [0.11, 0.07, 0.03], denim, 0.006),
    ...[0.095, -0.095].flatMap((x) => plate([x, 1.285, 0.139], [0.036, 0.036, 0.024], steel, 0.006)),
  ];
  // Only skin inside the waders is dropped; the bib is no part of that test, so the skin beneath
  // it stays.
  return [
    skinArms([...dropInside(body, waders), ...front]),
    skinLegs(stained(onTheLowerBody(waders, 1300, OILSKIN), mud, 0.35)),
    bloatedHead(flesh),
    boots({ height: 0.35, upper: mix(teal, needleDark, 0.5), sole: charcoal }),
    hands({ palm: LILAC, fingers: ({ z }) => mix(LILAC, bruise, (z - 0.13) / 0.08), girth: 1.05, spread: 0.45 }),
  ].flat();
}
