/** Three ways for a zombie to get up. Each starts on the ground and ends where its idle clip begins. */
import { clawing } from './bearings';
import { bothHands, type Foot, hand, loose, type Pose, planted } from './pose';
import { acted } from './timeline';
import { DANGLING, LURKING, PRONE_HEAD } from './undead';

/**
 * Tied to the thigh, so a hand resting here rides along as the leg straightens. Given to both
 * hands, it puts each on its own side.
 */
const ON_THE_KNEE = hand('thigh', [0.13, 0.62, 0.11], { towards: [-0.2, -1, 0], thumb: [-1, 0, 0], curl: 0.35 });

/**
 * The default pitch of 76 is above 60, where the solver takes a foot as dragged, so between two
 * such keys it slides without a step's arc. The 58 and 52 used further down keep the same `z`, so
 * the toe holds its spot as the heel sinks.
 */
const onToes = (z: number, pitch = 76): Foot => [0.14, z, 2, pitch];

/**
 * A whole pose, because the keys of `acted` hold nothing but changes to it. `LURKING` supplies
 * what isn't laid down here, such as the jaw and the weapon. A pitch of 145 rolls the feet over
 * their toes until the soles face up.
 */
const FACE_DOWN: Pose = {
  ...LURKING,
  hips: [0, 0.135, 0.05],
  pelvis: [88, 0, 0],
  spine: [0, 0, 0],
  chest: [2, 0, 0],
  head: PRONE_HEAD,
  footL: onToes(-1.09, 145),
  footR: onToes(-1.09, 145),
  ...bothHands(planted(0.36, 0.5)),
};

/** Shoves itself up from its face, plants a foot and stands. */
export const pushUp = acted(FACE_DOWN, [
  [0.25, { head: [-35, 10, 0], chest: [-6, 0, 0], jaw: 20 }],
  [0.65, { hips: [0, 0.19, 0.02], pelvis: [72, 0, 0], spine: [-10, 0, 0], chest: [-8, 0, 0], head: [-30, 0, -10] }],
  [
    1.1,
    {
      hips: [0, 0.48, -0.14],
      pelvis: [80, 0, 0],
      spine: [6, 0, 0],
      chest: [6, 0, 0],
      head: [-20, 0, 0],
      footL: onToes(-0.82),
      footR: onToes(-0.82),
    },
  ],
  [
    1.55,
    {
      hips: [-0.02, 0.5, -0.22],
      pelvis: [42, 0, 0],
      spine: [14, 0, 0],
      footL: LURKING.footL,
      handL: ON_THE_KNEE,
      handR: clawing([0.26, 1.2, 0.42], 0.3),
    },
  ],
  [
    2.05,
    {
      hips: [0.04, 0.73, -0.16],
      pelvis: [34, 0, 0],
      chest: [12, 0, 0],
      head: [-10, 0, 10],
      footR: onToes(-0.82, 58),
      jaw: 6,
    },
  ],
  [
    2.5,
    {
      hips: [0.03, 0.88, -0.08],
      pelvis: [10, 4, 0],
      spine: [10, 0, 0],
      head: [-28, 0, 6],
      footR: LURKING.footR,
      ...bothHands(DANGLING),
      jaw: 26,
    },
  ],
  [3.083, LURKING],
]);

/**
 * A negative pitch turns the foot about its heel, toes up. At -68 it counts as dragged, but
 * drawing the right foot in to a flat key in `sitUp` is a step: it covers 0.64 m and rises the
 * full 9 cm.
 */
const heelDown = (out: number, z: number): Foot => [out, z, 18, -68];

/**
 * Pitched -88 where `FACE_DOWN` has 88. The hips lie 0.42 m behind the origin with the feet in
 * front of it, so that the figure rises onto feet drawn in under it, its hips 4 cm from the origin
 * by 5.15 s.
 */
const ON_ITS_BACK: Pose = {
  ...LURKING,
  hips: [0, 0.125, -0.42],
  pelvis: [-88, 0, 0],
  spine: [0, 0, 0],
  chest: [-2, 0, 0],
  head: [-6, 40, 0],
  footL: heelDown(0.17, 0.5),
  footR: heelDown(0.16, 0.5),
  ...bothHands(hand('ground', [0.38, 0.05, -0.4], { towards: [0.3, 0, 1], thumb: [-1, 0, 0.3], elbow: [1, 0, -0.3] })),
};

/**
 * Behind the hips, which are at z -0.42, so the arms prop the trunk. The left hand goes down at
 * 2.65 s and the right at 3.1 s, before the hips lift at 3.45 s.
 */
const PROPPED = hand('ground', [0.29, 0.045, -0.5], { towards: [1, -0.1, -0.2], thumb: [0.2, 0, 1], curl: 0.05 });

/** An arm stirs; it sits bolt upright, looks about, draws in its feet and rocks up onto them. */
export const sitUp = acted(ON_ITS_BACK, [
  [0.5, { handR: clawing([0.24, 1.3, 0.49], -0.2, 0.05) }],
  [0.8, { handR: clawing([0.22, 1.33, 0.5], 0.3, 0.7), head: [0, 0, 0], jaw: 24 }],
  [1.1, { ...bothHands(clawing([0.22, 1.33, 0.5])), head: [8, 0, 0] }],
  [
    1.9,
    { hips: [0, 0.14, -0.42], pelvis: [-22, 0, 0], spine: [12, 0, 0], chest: [12, 0, 0], head: [-14, 0, -12], jaw: 10 },
  ],
  [2.3, { chest: [14, 12, 0], head: [-4, 40, -14] }],
  [2.65, { chest: [14, -10, 0], head: [-4, -34, 10], handL: PROPPED, footR: [0.14, -0.14, -10] }],
  [3.1, { pelvis: [-32, 0, 0], chest: [12, 0, 0], head: [6, 0, 0], footL: LURKING.footL, handR: PROPPED }],
  [3.45, { hips: [0, 0.17, -0.4], pelvis: [-20, 0, 0], spine: [14, 0, 0], chest: [16, 0, 0], head: [-10, 0, 0] }],
  [
    3.9,
    {
      hips: [0, 0.42, -0.28],
      pelvis: [30, 0, 0],
      head: [-36, 0, 8],
      ...bothHands(clawing([0.26, 1.5, 0.44])),
      jaw: 22,
    },
  ],
  [
    4.5,
    {
      hips: [0.02, 0.72, -0.22],
      pelvis: [34, 4, 0],
      spine: [16, 0, 0],
      chest: [14, 0, 0],
      head: [-6, 0, 0],
      ...bothHands(ON_THE_KNEE),
    },
  ],
  [
    5.15,
    {
      hips: [-0.02, 0.91, -0.04],
      pelvis: [-2, 6, 0],
      spine: [0, 0, 0],
      chest: [-2, 0, 0],
      head: [-24, 0, 12],
      ...bothHands(DANGLING),
      jaw: 28,
    },
  ],
  [5.792, LURKING],
]);

/**
 * `FACE_DOWN` moved back by 0.43 m at hips and feet. The crawl makes up that distance: by 2.1 s
 * the hips are at z 0.04 and the feet at -1.08, about where `pushUp` begins.
 */
const CRAWLING: Pose = {
  ...FACE_DOWN,
  hips: [0, 0.135, -0.38],
  footL: onToes(-1.52, 145),
  footR: onToes(-1.52, 145),
  ...bothHands(planted(0.36, 0.1)),
};

/**
 * A hand held 34 cm up, reaching forward. The key after it plants the same hand at nearly the same
 * `z` with an impact, so the palm slaps down. Tied to the ground, it then stays put while the body
 * is pulled up to it.
 */
const groping = (z: number) =>
  hand('ground', [0.26, 0.34, z], { towards: [0, 0.6, 1], thumb: [-1, 0, 0], curl: 0.1, elbow: [1, 0, -0.3] });

/** Drags itself forward by the hands, kneels, howls, and is drawn upright like a puppet, the head coming last. */
export const crawlUp = acted(CRAWLING, [
  [0.5, { spine: [-8, 0, 0], chest: [-10, 0, 6], head: [-42, 0, 0], handR: groping(0.5), jaw: 22 }],
  [0.75, { handR: planted(0.24, 0.52) }, 'impact'],
  [
    1.3,
    {
      hips: [0, 0.14, -0.16],
      pelvis: [84, -6, 0],
      footL: onToes(-1.3, 145),
      footR: onToes(-1.2, 135),
      handL: groping(0.62),
      chest: [-12, 0, -6],
    },
  ],
  [1.55, { handL: planted(0.26, 0.62) }, 'impact'],
  [
    2.1,
    {
      hips: [0, 0.17, 0.04],
      pelvis: [76, 4, 0],
      chest: [-10, 0, 0],
      footL: onToes(-1.08, 140),
      footR: onToes(-1.08, 140),
      jaw: 6,
    },
  ],
  [
    2.7,
    {
      hips: [0, 0.48, 0],
      pelvis: [84, 0, 0],
      spine: [8, 0, 0],
      chest: [8, 0, 0],
      head: [10, 0, 0],
      footL: onToes(-0.66),
      footR: onToes(-0.66),
    },
  ],
  [
    3.25,
    {
      hips: [0, 0.48, -0.14],
      pelvis: [14, 0, 0],
      spine: [12, 0, 0],
      chest: [12, 0, 0],
      head: [24, 0, 0],
      ...bothHands(DANGLING),
    },
  ],
  [
    3.7,
    {
      hips: [0, 0.5, -0.08],
      pelvis: [-4, 0, 0],
      spine: [-8, 0, 0],
      chest: [-12, 0, 0],
      head: [-30, 0, 0],
      ...bothHands(loose([0.56, 1.16, 0.12], 0.5)),
      jaw: 32,
    },
  ],
  [4, { chest: [-14, 0, 0], head: [-34, 0, 10] }],
  [
    4.5,
    {
      hips: [-0.02, 0.5, -0.16],
      pelvis: [20, 0, 0],
      spine: [12, 0, 0],
      chest: [12, 0, 0],
      head: [16, 0, 0],
      footL: LURKING.footL,
      ...bothHands(DANGLING),
      jaw: 6,
    },
  ],
  [
    4.95,
    {
      hips: [0.04, 0.76, -0.14],
      pelvis: [28, 0, 0],
      spine: [20, 0, 0],
      chest: [18, 0, 0],
      footR: onToes(-0.66, 52),
      ...bothHands(loose([0.24, 1.2, 0.46])),
    },
  ],
  [
    5.45,
    {
      hips: [0.02, 0.9, -0.07],
      pelvis: [4, 4, 0],
      spine: [8, 0, 0],
      chest: [10, 0, 0],
      head: [30, 0, 0],
      footR: LURKING.footR,
      ...bothHands(DANGLING),
    },
  ],
  [5.68, { head: [-24, 0, -18], jaw: 22 }],
  [6, LURKING],
]);
