/**
 * What a hit does to a figure. Each reaction ends back at the ready, because a figure that survives walks on, and
 * calls its hit with a raised hand as players do, because a figure that is out fades away during the same clip.
 */
import type { Point } from '../../kit/maths';
import { OUTWARD, type Side } from '../skeleton';
import type { Bearing } from './bearings';
import { bothHands, type Foot, hand, loose, type Pose, placed, planted } from './pose';
import { acted } from './timeline';

/**
 * Hands are written as for the left, with +X outward, so this one target flings both arms apart.
 * The low curl leaves the fingers nearly straight.
 */
const FLUNG = loose([0.45, 1.2, 0.24], 0.1, [0.5, -0.8, -0.3]);
const RISING = loose([0.34, 1.36, 0.3], 0.2, [0.7, -0.7, 0]);
const ON_THE_CHEST = hand('chest', [0.13, 1.26, 0.225], {
  towards: [-1, 0.4, -0.1],
  thumb: [0.4, 1, 0],
  elbow: [0.8, -0.6, 0.1],
});

/**
 * Changes the trunk and the left hand and nothing else, so feet, right hand, jaw and weapon carry
 * over from the key before. `wave` swings the wrist outward: 0 gives x 0.32 and y 1.86, 1 gives
 * 0.39 and 1.84.
 */
function callingTheHit(wave: number): Partial<Pose> {
  return {
    hips: [0, 0.918, -0.02],
    pelvis: [0, -6, 0],
    spine: [0, 2, 2],
    chest: [-2, 2, 4],
    head: [2, 4, -5],
    handL: hand('chest', [0.32 + 0.07 * wave, 1.86 - 0.02 * wave, 0.08], {
      towards: [0.1 + 0.3 * wave, 1, 0],
      thumb: [-1, 0, 0],
      curl: 0,
      elbow: [1, -0.1, 0.4],
    }),
  };
}

export function hitInTheHead({ ready, rightHand }: Bearing) {
  const onTheFace = hand('head', [0.1, 1.51, 0.185], {
    towards: [-0.4, 1, -0.05],
    thumb: [1, 0.3, -0.4],
    curl: 0.2,
    elbow: [0.5, -0.8, 0.4],
  });
  // A key inherits what it doesn't name: the jaw opened at 0.1 s stays at 24 until 0.86 s sets 6.
  // For the same reason the right foot, set back at 0.36 s, has to be given its old place again at
  // 1.5 s.
  return acted(ready, [
    [0.1, { hips: [0, 0.91, -0.03], spine: [-5, 0, 0], chest: [-9, 4, 0], head: [-36, 14, 8], jaw: 24 }],
    [0.36, { hips: [0, 0.88, -0.13], head: [-14, 6, 0], footR: [0.17, -0.32, 26], handL: RISING, ...rightHand(FLUNG) }],
    [0.62, { spine: [9, 0, 0], chest: [11, 0, 0], head: [18, 0, 0], handL: onTheFace, ...rightHand(onTheFace) }],
    [0.86, { chest: [12, 8, 0], head: [20, 18, -6], jaw: 6 }],
    [1.1, { chest: [10, -6, 0], head: [16, -14, 6] }],
    [1.5, { ...callingTheHit(0), footR: ready.footR, ...rightHand(ready.handR) }],
    [1.85, callingTheHit(1)],
    [2.15, { handL: RISING }],
    [2.5, ready],
  ]);
}

export function hitInTheChest({ ready, rightHand }: Bearing) {
  const lookingAtThePalm = hand('chest', [0.14, 1.22, 0.35], { towards: [-0.4, 0.5, 1], thumb: [1, 0.2, 0.3] });
  // The feet take turns: right back by 0.36 s, left by 0.72 s, then left home by 1.95 s and right
  // by 2.3 s. A foot that changes place is carried in an arc, so moving both in one span would
  // leave neither on the ground.
  return acted(ready, [
    [0.11, { hips: [0, 0.9, -0.06], spine: [-8, 0, 0], chest: [-11, 9, 0], head: [16, 2, 0], jaw: 24 }],
    [0.36, { hips: [-0.02, 0.88, -0.17], footR: [0.17, -0.36, 26], handL: FLUNG, ...rightHand(FLUNG) }],
    [
      0.72,
      {
        hips: [0, 0.85, -0.24],
        spine: [14, 0, 0],
        chest: [13, 0, 0],
        head: [10, 4, 0],
        footL: [0.16, -0.12, 8],
        handL: ON_THE_CHEST,
        ...rightHand(loose([0.32, 0.95, 0.2])),
      },
    ],
    [1.15, { hips: [0, 0.86, -0.24], spine: [11, 0, 0], chest: [9, 0, 0], head: [24, 6, 0], jaw: 6 }],
    [1.55, { hips: [0, 0.89, -0.2], spine: [5, 0, 0], chest: [4, 4, 0], head: [26, 16, 0], handL: lookingAtThePalm }],
    [1.95, { hips: [0, 0.9, -0.14], head: [4, 8, 0], footL: ready.footL, handL: RISING }],
    [2.3, { ...callingTheHit(0), footR: ready.footR, ...rightHand(ready.handR) }],
    [2.62, callingTheHit(1)],
    [2.94, callingTheHit(-0.5)],
    [3.3, callingTheHit(0.6)],
    [3.65, { handL: RISING }],
    [4.042, ready],
  ]);
}

export function hitInTheGroin({ ready, rightHand }: Bearing) {
  const covering = hand('hips', [0.11, 0.95, 0.2], { towards: [-0.7, -0.8, -0.15], thumb: [-0.7, 0.7, 0], curl: 0.3 });
  // Depth 0 is the first fold and 1 the deepest: the hips sink from 0.8 to 0.72 m and the head
  // goes from 22 degrees back to 8 forward. A depth of -0.3 begins the rise, with the hips at
  // 0.824 m.
  const doubledOver = (sway: number, depth: number): Partial<Pose> => ({
    hips: [0.025 * sway, 0.8 - 0.08 * depth, -0.13],
    pelvis: [22, 8 * sway, 0],
    spine: [14 + 4 * depth, 0, 3 * sway],
    chest: [12 + 4 * depth, 0, 3 * sway],
    head: [-22 + 30 * depth, 0, 6 * sway],
  });
  // Yaw counts outward, so -16 turns the toes in, and pitch 16 lifts the heel. `out` and `z` are
  // kept, so the feet twist on the spot without a step's arc.
  const knockKneed = ([out, z]: Foot): Foot => [out, z, -16, 16];
  return acted(ready, [
    [0.12, { hips: [0, 0.91, -0.1], pelvis: [14, -6, 0], spine: [6, 0, 0], head: [-24, 4, 0], jaw: 26 }],
    [
      0.42,
      {
        ...doubledOver(0, 0),
        footL: knockKneed(ready.footL),
        footR: knockKneed(ready.footR),
        handL: covering,
        ...rightHand({ ...covering, at: [0.11, 0.96, 0.235] }),
      },
    ],
    [0.85, doubledOver(1, 1)],
    [1.25, doubledOver(-1, 0.9)],
    [1.6, { ...doubledOver(0, -0.3), handL: RISING, jaw: 8 }],
    [1.95, { ...callingTheHit(1), hips: [0, 0.86, -0.08], pelvis: [12, 0, 0], footL: ready.footL, footR: ready.footR }],
    [2.25, callingTheHit(0)],
    [2.52, { handL: RISING }],
    [2.875, ready],
  ]);
}

/** Snatches the leg up, hops twice on the other, and tries it gingerly. */
export function hitInTheLeg({ ready, rightHand }: Bearing, side: Side) {
  const [hurt, sound] = side === 'L' ? (['footL', 'footR'] as const) : (['footR', 'footL'] as const);
  const sign = OUTWARD[side];
  const [out, z, yaw] = ready[sound];
  const onTheThigh = hand('thigh', [0.2, 0.72, 0.07], { towards: [-0.3, -1, 0.3], thumb: [-0.5, 0, 1], curl: 0.3 });
  const balancing = loose([0.55, 1.25, 0.14], 0.1, [0.3, -0.8, -0.5]);
  const hands =
    side === 'L' ? { handL: onTheThigh, ...rightHand(balancing) } : { handL: balancing, ...rightHand(onTheThigh) };
  // `air` is 0 on the ground and 1 at the top of a hop: the hips go from 0.85 to 0.97 m and the
  // sound foot rises 5 cm. The hurt foot is held 26 to 38 cm up throughout.
  const hopping = (air: number): Partial<Pose> => ({
    hips: [-0.1 * sign, 0.85 + 0.12 * air, z - 0.05],
    pelvis: [10, 0, 4 * sign],
    spine: [12 - 3 * air, 4 * sign, -6 * sign],
    chest: [10 - 3 * air, 6 * sign, -5 * sign],
    head: [14 - 10 * air, 10 * sign, 0],
    [hurt]: [0.1, -0.04, 6, 42, 0.26 + 0.12 * air],
    [sound]: [out, z, yaw, 18 * air, 0.05 * air],
  });
  const onTiptoe: Foot = [ready[hurt][0], ready[hurt][1], ready[hurt][2], 28];
  const favouring: Point = [-0.07 * sign, 0.88, -0.03];
  // Landings are impacts, so the hips arrive at 1.8 times the span's average speed instead of
  // easing to a stop. At 1.98 s `hips` must follow the spread, or the weight would return before
  // the hurt foot does at 2.35 s.
  return acted(ready, [
    [0.12, { hips: [-0.03 * sign, 0.87, -0.03], pelvis: [6, 10 * sign, -5 * sign], head: [-14, 0, 0], jaw: 24 }],
    [0.42, { ...hopping(0), ...hands }],
    [0.61, hopping(1)],
    [0.8, hopping(0), 'impact'],
    [0.99, hopping(1)],
    [1.18, hopping(0), 'impact'],
    [1.6, { hips: favouring, [hurt]: onTiptoe, handL: RISING, spine: [8, 0, 0], chest: [5, 0, 0], jaw: 6 }],
    [1.98, { ...callingTheHit(0), hips: favouring, ...rightHand(ready.handR) }],
    [2.35, { ...callingTheHit(1), [hurt]: ready[hurt] }],
    [2.65, { handL: RISING }],
    [3, ready],
  ]);
}

/** Staggers, drops to its knees and pitches over. It is down before the shortest wait for the fade, 1.75 s, is over. */
export function death({ ready, rightHand }: Bearing) {
  const armed = ready.handR.on === 'weapon';
  // Ties the gun to the ground, so it falls on a path of its own instead of following the body.
  // Unarmed, it gives no changes and the weapon's target stays as it was.
  const dropped = (height: number, roll: number) =>
    armed ? { weapon: placed('ground', [-0.47, height, 0.98], [0, -14, roll]) } : {};
  // `bounce` is in metres of hip height. At 0.025 the hips are at 0.205, the spine's pitch drops
  // from 4 to 2.5 degrees and the head's from -2 to -12.
  const prone = (bounce: number): Partial<Pose> => ({
    hips: [0, 0.18 + bounce, 0.58],
    pelvis: [80, 0, 0],
    spine: [4 - 60 * bounce, 0, 0],
    chest: [6, 0, 0],
    head: [-2 - 400 * bounce, 62, 0],
  });
  // At 1.45 s an armed figure's right hand goes back to its grip on the gun; that must follow
  // `bothHands`, or the planted hand would win. The empty key at 2.5 s repeats the pose of 1.8 s,
  // so the body lies still and does not return to `ready`.
  return acted(ready, [
    [0.11, { hips: [0, 0.9, -0.08], spine: [-9, 0, 0], chest: [-13, 10, 0], head: [-18, 0, 0], jaw: 26 }],
    [0.3, { hips: [0, 0.87, -0.2], footR: [0.14, -0.46, 8], handL: FLUNG, ...rightHand(FLUNG) }],
    [
      0.54,
      { hips: [0, 0.8, -0.27], pelvis: [4, 0, 0], spine: [6, 0, 0], footL: [0.15, -0.44, 4], handL: ON_THE_CHEST },
    ],
    [
      0.88,
      { hips: [0, 0.5, 0.08], chest: [2, 4, 0], footL: [0.15, -0.44, 4, 72], footR: [0.14, -0.46, 8, 72] },
      'impact',
    ],
    [1.08, { hips: [0, 0.48, 0.2], pelvis: [18, 0, 0], spine: [12, 0, 0], chest: [10, 0, 0], head: [26, 10, 0] }],
    [
      1.26,
      {
        hips: [0, 0.4, 0.42],
        pelvis: [48, 0, 0],
        head: [0, 30, 0],
        handL: loose([0.4, 1.35, 0.28], 0.1),
        ...dropped(0.42, -30),
      },
    ],
    [
      1.45,
      {
        ...prone(0),
        ...bothHands(planted(0.44, 1.14)),
        ...(armed && { handR: ready.handR }),
        ...dropped(0.09, -70),
        footL: [0.15, -0.46, 4, 100],
        footR: [0.14, -0.48, 8, 100],
      },
      'impact',
    ],
    [1.58, { ...prone(0.025), footL: [0.15, -0.46, 4, 120, 0.12] }],
    [1.8, { ...prone(0), ...dropped(0.035, -86), footL: [0.18, -0.55, 4, 140], footR: [0.14, -0.52, 8, 135], jaw: 12 }],
    [2.5, {}],
  ]);
}
