/** The zombie on its feet: how it waits, closes in, strikes, flinches and falls. */
import type { Point } from '../../kit/maths';
import { clawing } from './bearings';
import { evenGait, type Gait, moving } from './gait';
import { bothHands, hand, loose, type Pose, planted, STANDING } from './pose';
import { acted } from './timeline';

/**
 * The resting hand of LURKING's left side, and of both sides at 0.8 s in flinch. X counts outward
 * from the body on either side, so one point serves both hands.
 */
export const DANGLING = loose([0.27, 0.93, 0.24], 0.3);

/** The hips stand back as far as the hunch brings the head forward, so that the head stays where it can be hit. */
export const LURKING: Pose = {
  ...STANDING,
  hips: [0, 0.905, -0.07],
  pelvis: [3, 6, 2],
  spine: [7, -2, -2],
  chest: [9, -4, 3],
  head: [-17, 0, -14],
  jaw: 8,
  footL: [0.15, 0.03, 14],
  footR: [0.14, -0.14, -10],
  handL: DANGLING,
  handR: clawing([0.24, 1.13, 0.36], 0.8),
};

/**
 * Leaves LURKING and comes back to it at 4 s, so the clip can repeat without a jump. The last key
 * names the whole pose and so clears whatever the earlier ones changed. The head turns slowly out
 * to 28 degrees by 1.5 s, then snaps to -4 within 0.18 s.
 */
export const lurk = acted(LURKING, [
  [
    0.9,
    { hips: [0.035, 0.895, -0.07], chest: [11, 8, 6], head: [-12, 24, -20], handL: loose([0.25, 0.92, 0.28]), jaw: 3 },
  ],
  [1.5, { hips: [0.025, 0.9, -0.07], chest: [9, 6, 4], head: [-14, 28, -8] }],
  [1.68, { head: [-22, -4, 12], jaw: 14 }],
  [
    2.4,
    {
      hips: [-0.02, 0.91, -0.05],
      chest: [2, -8, -2],
      head: [-26, -8, 8],
      jaw: 28,
      handL: clawing([0.3, 1.12, 0.34], 0.3, 0.1),
      handR: clawing([0.27, 1.28, 0.42], 0, 0.1),
    },
  ],
  [
    3.1,
    {
      hips: [-0.025, 0.895, -0.07],
      chest: [11, -8, 0],
      head: [-12, -14, 2],
      jaw: 12,
      handR: clawing([0.23, 1.17, 0.4], 0.6, 0.7),
    },
  ],
  [4, LURKING],
]);

/**
 * Two stances of 0.58 of a cycle add up to 1.16, so there is always a foot on the ground and for
 * part of the cycle both are.
 */
const SHAMBLE = evenGait(1, 1.2, { stance: 0.58, out: 0.115, yaw: 4, behind: 0.11, strike: -10, push: 38, lift: 0.04 });

/**
 * The callback names no feet: those are left to the gait. The hips bob with two waves a cycle, one
 * for each step, but sway with one. The middle angles of pelvis, spine, chest and head swing by
 * -9, 6, 6 and -3, which cancel, so the head keeps facing ahead while the trunk twists; change one
 * and another has to make up for it. The arms move against each other: when wave(0.4) is 1, the
 * left hand is at 1.51 and the right at 1.31.
 */
export const shamble = moving(SHAMBLE, LURKING, (wave) => ({
  hips: [0.03 * wave(0.25), 0.895 - 0.018 * wave(0.05, 2), -0.06],
  pelvis: [3, -9 * wave(), 4 * wave(0.25)],
  spine: [7, 6 * wave(), 1 - 2 * wave(0.25)],
  chest: [8 + 2 * wave(0.12, 2), 6 * wave(), 3 * wave(0.5)],
  head: [-18 + 4 * wave(0.18, 2), -3 * wave(), -14 + 6 * wave(0.4)],
  jaw: 14 + 8 * wave(0.2),
  handL: clawing([0.22, 1.47 + 0.04 * wave(0.4), 0.5], 0.2 + 0.25 * wave(0.55)),
  handR: clawing([0.22, 1.36 - 0.05 * wave(0.4), 0.5], 0.4 - 0.25 * wave(0.55)),
}));

/** The right foot lands short and toe first, turned out. */
const LIMP: Gait = {
  seconds: 1.06,
  metresPerSecond: 1.2,
  left: { stance: 0.62, out: 0.1, yaw: -6, behind: 0.1, strike: -16, push: 40, lift: 0.07 },
  right: { stance: 0.5, out: 0.16, yaw: 34, behind: 0.2, strike: 10, push: 50, lift: 0.05 },
};

/**
 * One wave both shifts and lifts the hips: at 1 they are 0.04 to the left and 0.91 high, at -1 on
 * the midline and 0.866 high, before the small bob of each step. So the body never leans over the
 * right foot, and sinks once a cycle. The turns of the trunk cancel here too: -8, 4, -4 and 8 at
 * rest, -10, 5 and 5 in the swing. The right arm hangs and only swings back and forth.
 */
export const limp = moving(LIMP, LURKING, (wave) => ({
  hips: [0.02 + 0.02 * wave(0.25), 0.888 + 0.022 * wave(0.25) - 0.012 * wave(0.05, 2), -0.08],
  pelvis: [4, -8 - 10 * wave(), -5 * wave(0.3)],
  spine: [5 - 3 * wave(0.25), 4 + 5 * wave(), 1 + 5 * wave(0.3)],
  chest: [7 - 3 * wave(0.3), -4 + 5 * wave(), 2 + 2 * wave(0.4)],
  head: [-16 - 6 * wave(0.42), 8, 14 - 8 * wave(0.45)],
  jaw: 16 - 9 * wave(0.4),
  handL: clawing([0.2, 1.44 + 0.06 * wave(0.35), 0.49], 0.1, 0.35 + 0.25 * wave(0.1)),
  handR: loose([0.3, 0.9, 0.14 + 0.13 * wave(0.12)], 0.25),
}));

/**
 * With 0.37 of a cycle for each foot, 0.74 in all, there are moments when neither touches the
 * ground: this is a run, where the other two gaits are walks.
 */
const CHARGE = evenGait(0.7, 2.6, { stance: 0.37, out: 0.11, yaw: 8, behind: 0.22, strike: -6, push: 56, lift: 0.19 });

/**
 * The trunk leans further than in LURKING, 24 degrees against 19 before the bobbing, so the hips
 * stand further back, at -0.12, and the head tilts up more to keep looking ahead.
 */
export const charge = moving(CHARGE, LURKING, (wave) => {
  // One reach of a clawing hand, with `up` from -1 to 1. At 1 the hand is high, far out and nearer
  // the midline, at [0.23, 1.57, 0.47]; at -1 it is drawn in and down to [0.31, 1.27, 0.35].
  const snatching = (up: number) =>
    clawing([0.27 - 0.04 * up, 1.42 + 0.15 * up, 0.41 + 0.06 * up], -0.5 * up, 0.35 - 0.25 * up);
  // Both hands follow the same wave with opposite signs, so one snatches while the other draws
  // back. Pelvis and chest twist against each other in the same way.
  return {
    hips: [0.02 * wave(0.18), 0.9 - 0.03 * wave(0.17, 2), -0.12],
    pelvis: [11, -10 * wave(-0.1), 4 * wave(0.18)],
    spine: [7, 9 * wave(-0.1), -3 * wave(0.18)],
    chest: [6 + 3 * wave(0.22, 2), 12 * wave(-0.1), 3 * wave(0.4)],
    head: [-26 + 4 * wave(0.28, 2), -10 * wave(-0.1), 9 * wave(0.35)],
    jaw: 24 + 5 * wave(0.25, 2),
    handL: snatching(-wave(-0.05)),
    handR: snatching(wave(-0.05)),
  };
});

/** When an attack lands, and the screen flashes. */
const BLOW = 1.6;

/**
 * Steps in with the left foot, closes both hands by 0.72 s, rears back and drives the head
 * forward. Pelvis, spine and chest go from -28 degrees together at 1.3 s to 42 at BLOW, while the
 * hips travel 0.23 forward. Keys before the impact must stay earlier than BLOW, which the other
 * attacks share. The right heel lifts for the lunge and is put back at 2.15 s; the left foot
 * returns only with the last key.
 */
export const headbutt = acted(LURKING, [
  [
    0.45,
    { hips: [0, 0.87, 0.08], footL: [0.15, 0.36, 8], ...bothHands(clawing([0.33, 1.48, 0.47], -0.5, 0.05)), jaw: 18 },
  ],
  [0.72, { pelvis: [4, -6, 0], head: [-18, 6, 0], ...bothHands(clawing([0.19, 1.45, 0.49], 0, 0.85)) }],
  [
    1.3,
    {
      hips: [0, 0.89, 0.04],
      pelvis: [-6, -6, 0],
      spine: [-10, 0, 0],
      chest: [-12, 0, 0],
      head: [-30, 6, 0],
      jaw: 30,
      ...bothHands(clawing([0.2, 1.26, 0.48], 0.2, 0.9)),
    },
  ],
  [
    BLOW,
    {
      hips: [0, 0.85, 0.27],
      pelvis: [16, -4, 0],
      spine: [14, 0, 0],
      chest: [12, 0, 0],
      head: [8, 4, 0],
      jaw: 0,
      footR: [0.14, -0.14, -10, 32],
      ...bothHands(clawing([0.36, 1.15, 0.1], 0.5, 0.9)),
    },
    'impact',
  ],
  [1.8, { hips: [0, 0.84, 0.28], chest: [15, 0, 0], head: [14, 0, 8] }],
  [2.15, { hips: [0, 0.88, 0.05], pelvis: [6, 0, 0], spine: [8, 0, 0], head: [-14, 10, -12], footR: LURKING.footR }],
  [2.6, LURKING],
]);

/**
 * A loose hand curled all the way, 1 where DANGLING has 0.3. `elbow` steers the way the elbow
 * points, which matters most when the arm is drawn back or raised overhead.
 */
const fist = (at: Point, elbow?: Point) => loose(at, 1, elbow);

/** One wide haymaker with the right. */
export const haymaker = acted(LURKING, [
  [
    0.5,
    {
      hips: [0, 0.88, 0.04],
      pelvis: [3, -14, 0],
      footL: [0.16, 0.32, 6],
      handL: clawing([0.2, 1.44, 0.48], 0),
      jaw: 16,
    },
  ],
  [
    1.25,
    {
      hips: [-0.04, 0.88, -0.02],
      pelvis: [0, -30, 0],
      spine: [-2, -14, 3],
      chest: [-4, -18, 4],
      head: [-4, 52, 0],
      jaw: 28,
      handL: clawing([0.46, 1.36, 0.38], 0.1),
      handR: fist([0.52, 1.5, -0.08], [0.5, -0.5, -0.7]),
    },
  ],
  [
    1.48,
    {
      hips: [-0.02, 0.87, 0.1],
      pelvis: [4, -12, 0],
      spine: [2, -6, 0],
      chest: [0, -8, 0],
      head: [-10, 22, 0],
      handL: loose([0.42, 1.2, 0.24], 0.5),
      handR: fist([0.62, 1.5, 0.2], [0.6, -0.3, -0.7]),
    },
  ],
  [
    BLOW,
    {
      hips: [0.02, 0.86, 0.22],
      pelvis: [10, 14, 0],
      spine: [8, 10, -3],
      chest: [6, 14, -4],
      head: [-20, -32, 0],
      footR: [0.14, -0.14, -10, 34],
      handL: loose([0.34, 1.05, 0.02], 0.6),
      handR: fist([0.36, 1.55, 0.46], [0.9, -0.1, -0.3]),
    },
    'impact',
  ],
  [
    1.85,
    {
      hips: [0.04, 0.84, 0.25],
      spine: [14, 16, -4],
      chest: [10, 22, -4],
      handR: fist([-0.02, 1.28, 0.42], [0.8, -0.3, 0.2]),
      jaw: 8,
    },
  ],
  [
    2.2,
    {
      hips: [0, 0.88, 0.05],
      pelvis: [5, 8, 0],
      spine: [8, 4, 0],
      chest: [9, 4, 0],
      head: [-14, -10, -8],
      footR: LURKING.footR,
    },
  ],
  [2.6, LURKING],
]);

/** A swipe with the left that falls short, then both fists from overhead. */
export const hammerBlow = acted(LURKING, [
  [
    0.32,
    { spine: [2, 10, 0], chest: [2, 16, 0], head: [-8, -26, 0], handL: clawing([0.5, 1.52, 0.14], -0.8, 0.2), jaw: 18 },
  ],
  [
    0.62,
    {
      hips: [0, 0.87, 0.06],
      spine: [10, -12, 0],
      chest: [9, -18, 0],
      head: [-18, 22, 0],
      footR: [0.15, 0.3, 6],
      handL: clawing([0.05, 1.3, 0.46], 0.4, 0.6),
    },
  ],
  [
    0.9,
    { spine: [2, 0, 0], chest: [0, 0, 0], head: [-8, -4, 0], ...bothHands(fist([0.18, 1.55, 0.38], [0.8, -0.6, 0.1])) },
  ],
  [
    1.32,
    {
      hips: [0, 0.9, 0.08],
      pelvis: [-4, 4, 0],
      spine: [-8, 0, 0],
      chest: [-10, 0, 0],
      head: [6, -4, 0],
      jaw: 30,
      ...bothHands(fist([0.1, 1.85, 0.06], [0.9, 0, 0.5])),
    },
  ],
  [
    BLOW,
    {
      hips: [0, 0.84, 0.22],
      pelvis: [14, 4, 0],
      spine: [12, 0, 0],
      chest: [10, 0, 0],
      head: [-28, -4, 0],
      footL: [0.15, 0.03, 14, 24],
      ...bothHands(fist([0.07, 1.56, 0.47], [0.8, -0.6, 0])),
    },
    'impact',
  ],
  [1.82, { hips: [0, 0.8, 0.22], spine: [18, 0, 0], chest: [15, 0, 0], jaw: 8, ...bothHands(fist([0.1, 1.22, 0.46])) }],
  [2.2, { hips: [0, 0.88, 0.06], pelvis: [6, 4, 0], spine: [8, 0, 0], chest: [9, 0, 0], footL: LURKING.footL }],
  [2.6, LURKING],
]);

/**
 * The first key of both flinch and fallForward, so a hit that staggers and one that kills begin
 * alike. A change here alters both. It names no feet, which therefore stay where they were.
 */
const THROWN_BACK: Partial<Pose> = {
  hips: [0, 0.9, -0.11],
  pelvis: [-3, 12, 0],
  spine: [-5, 6, 0],
  chest: [-8, 14, -4],
  head: [-26, -10, 10],
  jaw: 30,
  handL: loose([0.46, 1.12, 0.24], 0.1),
  handR: clawing([0.36, 1.3, 0.38], -0.4, 0.05),
};

/**
 * The jolt takes only 0.12 s and the recovery the rest. The left foot steps back from 0.03 to
 * -0.32 to catch the hips as they go on backwards, and must be home again at 1.5 s, before the
 * last key settles the body.
 */
export const flinch = acted(LURKING, [
  [0.12, THROWN_BACK],
  [0.42, { hips: [0.02, 0.88, -0.2], chest: [-3, 20, -5], head: [4, -4, 16], footL: [0.18, -0.32, 24] }],
  [
    0.8,
    {
      hips: [0.01, 0.85, -0.23],
      spine: [14, 0, 0],
      chest: [14, 4, 0],
      head: [6, 0, -8],
      jaw: 6,
      ...bothHands(DANGLING),
    },
  ],
  [1.1, { hips: [-0.02, 0.88, -0.17], pelvis: [3, 6, 0], spine: [9, 0, 0], head: [-26, -6, 12], jaw: 26 }],
  [1.5, { hips: [-0.01, 0.9, -0.09], chest: [9, -4, 2], head: [-20, 0, -6], footL: LURKING.footL }],
  [1.83, LURKING],
]);

/**
 * The face is turned 66 degrees aside, since the body lies on its front. `flat` builds on it, so
 * it also decides how fallForward ends.
 */
export const PRONE_HEAD: Pose['head'] = [-4, 66, 0];

/**
 * The feet keep their places while only the pitch grows, from 0 through 6 and 38 to 95, so the
 * body tips over its toes without sliding. The right foot's place repeats the one that fallForward
 * gives it at 0.36 s.
 */
const onToes = (pitch: number): Partial<Pose> => ({ footL: [0.15, -0.36, 6, pitch], footR: [0.14, -0.42, 0, pitch] });

/**
 * Placed against the ground and not the body, beside the hips that `flat` puts at 0.66, with the
 * fingers pointing back towards the feet.
 */
const limpOnTheGround = hand('ground', [0.36, 0.05, 0.62], {
  towards: [0.3, 0, -1],
  thumb: [-1, 0, 0],
  elbow: [1, 0, -0.4],
});

/**
 * Pelvis and chest add up to 90 degrees, which lays the trunk level. A bounce of 0.035 raises the
 * hips to 0.17, bends the spine by -3.15 degrees and tips the head from -4 to -14.5; 0 is lying
 * still. Hands, feet and jaw are left to the caller.
 */
const flat = (bounce: number): Partial<Pose> => ({
  hips: [0, 0.135 + bounce, 0.66],
  pelvis: [88, 0, 0],
  spine: [-90 * bounce, 0, 0],
  chest: [2, 0, 0],
  head: [PRONE_HEAD[0] - 300 * bounce, PRONE_HEAD[1], 0],
});

/** Reels back, hangs for a moment, and goes over like a plank. */
export const fallForward = acted(LURKING, [
  [0.12, THROWN_BACK],
  [0.36, { hips: [0, 0.89, -0.22], footR: [0.14, -0.42, 0], head: [-34, 0, 4] }],
  [
    0.64,
    {
      hips: [0, 0.9, -0.3],
      pelvis: [2, 0, 0],
      chest: [0, 4, 0],
      ...onToes(0),
      ...bothHands(loose([0.32, 0.9, 0.08])),
    },
  ],
  [
    0.92,
    {
      hips: [0, 0.89, -0.14],
      pelvis: [14, 0, 0],
      spine: [4, 0, 0],
      chest: [6, 0, 0],
      head: [20, 6, -8],
      ...onToes(6),
    },
  ],
  [1.22, { hips: [0, 0.7, 0.3], pelvis: [42, 0, 0], head: [-8, 24, 0], ...onToes(38), handL: loose([0.44, 1.2, 0.2]) }],
  [1.48, { ...flat(0), ...onToes(95), handL: planted(0.42, 1.32), handR: limpOnTheGround }, 'impact'],
  [1.62, { ...flat(0.035), footL: [0.15, -0.4, 6, 130, 0.2], footR: [0.14, -0.42, 0, 115, 0.08] }],
  [1.88, { ...flat(0), footL: [0.17, -0.46, 6, 145], footR: [0.14, -0.48, 0, 145], jaw: 14 }],
  [2.542, { jaw: 4 }],
]);
