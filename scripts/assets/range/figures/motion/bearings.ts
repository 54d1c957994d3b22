/** How a figure carries itself: what its clips have in common, and the clips that depend on what it holds. */
import type { Point } from '../../kit/maths';
import { evenGait, moving, type Wave } from './gait';
import { gripping, type Hand, hand, loose, type Pose, placed, SEATED, STANDING } from './pose';
import { acted, type Key, type Motion } from './timeline';

/**
 * Each bearing is a resting pose with the motions built on it. Small functions give a partial pose
 * for one number, such as a gait's wave, a recoil or a jolt; `moving` lays them over the resting
 * pose in a cycle, and `acted` strings them together as timed keys. Hands are often placed on the
 * weapon or the magazine, so moving the object carries the hand along. Figures without a weapon
 * get their firing and reloading from `mimed`, and the general gestures draw on `ready` and
 * `rightHand`.
 */
export interface Bearing {
  /** Every clip but the gaits starts from this pose, and all but the death and the turn come back to it. */
  ready: Pose;
  /** What becomes of the right hand when the left is needed: it does as given, unless it has a weapon to hold. */
  rightHand(free: Hand): Partial<Pose>;
  walk: Motion;
  run: Motion;
  fire: Motion;
  reload: Motion;
}

/** Patrols walk at 1.3 m/s and scripted figures at 1.4: one clip serves both. */
const WALK = evenGait(0.94, 1.35, {
  stance: 0.57,
  out: 0.105,
  yaw: 6,
  behind: 0.06,
  strike: -18,
  push: 44,
  lift: 0.05,
});
/**
 * A stance below half the cycle leaves moments with both feet in the air. Each foot is down for
 * about 0.22 s of the 0.66 s, and one cycle covers 2.11 m of ground.
 */
const RUN = evenGait(0.66, 3.2, { stance: 0.33, out: 0.085, yaw: 4, behind: 0.13, strike: -8, push: 58, lift: 0.24 });

/**
 * The hips dip twice a cycle, once for each footfall, and are lowest just after it. The yaws add
 * up to nothing along the body, -8 + 6 + 7 - 5, so the shoulders twist against the hips while the
 * face stays forward.
 */
const walking = (wave: Wave): Partial<Pose> => ({
  hips: [0.018 * wave(0.25), 0.905 - 0.018 * wave(0.03, 2), 0],
  pelvis: [2, -8 * wave(), 3 * wave(0.2)],
  spine: [1, 6 * wave(), -2 * wave(0.2)],
  chest: [1 + wave(0.1, 2), 7 * wave(), -1.5 * wave(0.2)],
  head: [-3, -5 * wave(), 0],
});

/**
 * The body leans 12 degrees forward in all and the head tips back 10, which keeps the gaze nearly
 * level. The yaws again almost cancel.
 */
const running = (wave: Wave): Partial<Pose> => ({
  hips: [0.01 * wave(0.15), 0.905 - 0.032 * wave(0.15, 2), -0.04],
  pelvis: [7, -9 * wave(-0.1), 3 * wave(0.15)],
  spine: [3, 9 * wave(-0.1), -2 * wave(0.15)],
  chest: [2 + 2 * wave(0.2, 2), 11 * wave(-0.1), -wave(0.15)],
  head: [-10, -10 * wave(-0.1), 0],
});

/** Each arm swings against its own leg. */
const swinging = (forward: number, handAt: (forward: number) => Hand) => ({
  handL: handAt(-forward),
  handR: handAt(forward),
});

const ON_GRIP = gripping('weapon', [0, -0.05, -0.022], {
  towards: [-0.3, 0, 1],
  thumb: [0, 1, 0.1],
  index: 0.2,
  elbow: [0.7, -0.7, -0.3],
});
const ON_HANDGUARD = gripping('weapon', [0, 0.042, 0.225], {
  towards: [-0.8, 0.35, 0.5],
  thumb: [0.35, 0, 1],
  curl: 0.68,
  elbow: [0.5, -0.9, -0.1],
});
/**
 * Held on the magazine and not on the weapon, so during the reload the keys need only move the
 * magazine and the left hand follows.
 */
const ON_MAGAZINE = gripping('magazine', [0, -0.11, 0.115], {
  towards: [-0.2, 0.2, 1],
  thumb: [0, 1, -0.2],
  elbow: [0.8, -0.6, -0.3],
});

/**
 * Each unit of `dip` lowers the weapon 4 mm and tips it one degree further: a dip of 2 gives a
 * height of 1.207 and a pitch of 31.
 */
const lowReady = (dip = 0) => placed('chest', [-0.03, 1.215 - dip * 0.004, 0.29], [29 + dip, 52, 0]);

/**
 * The pelvis is turned 12 degrees away for a bladed stance, and the spine's 2 and the head's 10
 * bring the face back to the front.
 */
const RIFLE_READY: Pose = {
  ...STANDING,
  hips: [0, 0.916, 0],
  pelvis: [0, -12, 0],
  spine: [2, 2, 0],
  chest: [2, 0, 0],
  head: [-3, 10, 0],
  footL: [0.15, 0.07, 6],
  footR: [0.155, -0.09, 24],
  handL: ON_HANDGUARD,
  handR: ON_GRIP,
  weapon: lowReady(),
};

/** `kick` is 1 at the height of the recoil. */
const shouldered = (kick: number): Partial<Pose> => ({
  hips: [0, 0.895, -0.02 - 0.008 * kick],
  pelvis: [3, -28, 0],
  spine: [4 - kick, -6, -2],
  chest: [3 - 2.5 * kick, -7 - 2 * kick, -2],
  head: [6 - kick, 38, 13],
  handR: { ...ON_GRIP, elbow: [1, -0.45, 0] },
  weapon: placed('ground', [-0.125, 1.385 + 0.012 * kick, 0.31 - 0.04 * kick], [-4.5 * kick, 0, 0]),
});

/**
 * The kick peaks after 0.06 s and is over after 0.24 s, so shots must lie further apart than that
 * or their keys would overlap. The rifle's closest pair leaves 0.3 s.
 */
const shots = (moments: number[], aiming: (kick: number) => Partial<Pose>) =>
  moments.flatMap((at): Key[] => [
    [at, aiming(0)],
    [at + 0.06, aiming(1)],
    [at + 0.24, aiming(0)],
  ]);

/**
 * The last shot has settled by 1.49. The empty key at 1.85 changes nothing and so holds the aim
 * until the weapon comes down.
 */
const fireRifle = acted(RIFLE_READY, [
  [0.42, { ...shouldered(0), footR: [0.16, -0.2, 45] }],
  ...shots([0.64, 0.95, 1.25], shouldered),
  [1.85, {}],
  [2.4, RIFLE_READY],
]);

const belowTheWell = placed('weapon', [0.01, -0.08, 0], [-8, 0, 0]);
const atThePouch = (height: number) => placed('hips', [0.2, height, 0.02], [0, -10, 0]);
/**
 * A jolt lifts the weapon and tips its pitch together: 0.02 gives 2 cm and 4 degrees.
 */
const presented = (jolt: number) => placed('chest', [-0.07, 1.26 + jolt, 0.28], [-26 - jolt * 200, 36, -14]);
const onTheBolt = (out: number) =>
  hand('weapon', [out, -0.03, 0.03], { towards: [-0.2, 0.8, 0.6], thumb: [0, 0.6, -0.8], elbow: [0.7, -0.8, 0] });

/**
 * The left hand takes the magazine first, then goes with it from the well to the hip and back. It
 * may leave for the bolt only once the magazine is seated at 1.84, since until then the magazine's
 * place decides the hand's. The small jolts after 1.84 and 2.24 answer the two impacts.
 */
const reloadRifle = acted(RIFLE_READY, [
  [0.42, { weapon: presented(0), handL: ON_MAGAZINE, head: [16, 4, 4], chest: [4, 2, 0] }],
  [0.62, { magazine: belowTheWell }],
  [0.98, { magazine: atThePouch(1.06), head: [24, 30, 0], chest: [6, 10, -3] }],
  [1.14, { magazine: atThePouch(1) }],
  [1.34, { magazine: atThePouch(1.1) }],
  [1.7, { magazine: belowTheWell, head: [16, 4, 4], chest: [4, 2, 0] }],
  [1.84, { magazine: SEATED }, 'impact'],
  [1.92, { weapon: presented(0.02) }],
  [2.14, { weapon: presented(0), handL: onTheBolt(0.14) }],
  [2.24, { handL: onTheBolt(0.06) }, 'impact'],
  [2.34, { weapon: presented(0.008), head: [6, 8, 0] }],
  [2.9, RIFLE_READY],
]);

export const RIFLEMAN: Bearing = {
  ready: RIFLE_READY,
  // The offered hand is ignored. The right hand stays on the grip, and the weapon is lowered to
  // the side instead.
  rightHand: () => ({ weapon: placed('chest', [-0.3, 1.17, 0.29], [-52, -8, 0]) }),
  walk: moving(WALK, RIFLE_READY, (wave) => ({ ...walking(wave), weapon: lowReady(2 * wave(0.12, 2)) })),
  run: moving(RUN, RIFLE_READY, (wave) => ({
    ...running(wave),
    weapon: placed('chest', [-0.05 + 0.025 * wave(-0.1), 1.22 - 0.012 * wave(0.22, 2), 0.28], [12, 62, 0]),
  })),
  fire: fireRifle,
  reload: reloadRifle,
};

/**
 * The thumb's direction is at right angles to the pointing finger for any `raised`, because the
 * two products, `raised` and `-raised`, cancel out.
 */
const fingerGun = (at: Point, raised: number) =>
  hand('chest', at, { towards: [-0.15, raised, 1], thumb: [0, 1, -raised], curl: 1, index: 0, elbow: [0.6, -0.8, 0] });
const cupped = (at: Point) =>
  hand('chest', at, { towards: [-0.8, 0.1, 0.6], thumb: [0.6, 0.2, 0.8], curl: 0.5, elbow: [0.7, -0.7, -0.2] });
/**
 * Only z varies: the reload goes from 0.39 to 0.26, which draws the hand 13 cm back as if pulling
 * a slide.
 */
const overTheSlide = (z: number) =>
  hand('chest', [0.03, 1.42, z], { towards: [-1, 0.1, 0.2], thumb: [-0.2, 0, -1], curl: 0.55, elbow: [1, -0.4, 0] });

/** With nothing to shoot with, a figure goes through the drill with a pointed finger. */
function mimed(ready: Pose): Pick<Bearing, 'fire' | 'reload'> {
  // Both hands rise 5 cm with the kick, but the right one comes back 4 cm and the left 3 cm, while
  // the finger tilts upwards.
  const aiming = (kick: number): Partial<Pose> => ({
    hips: [0, 0.895, -0.02],
    pelvis: [3, -8, 0],
    spine: [3 - kick, 5, 0],
    chest: [1 - 3 * kick, 5, 0],
    head: [3 - 2 * kick, 0, 7],
    handR: fingerGun([0.06, 1.45 + 0.05 * kick, 0.49 - 0.04 * kick], 0.1 + 0.7 * kick),
    handL: cupped([0.015, 1.385 + 0.05 * kick, 0.47 - 0.03 * kick]),
  });
  const raised = (jolt: number) => fingerGun([0.09, 1.29 + jolt, 0.33], 0.7);
  // Going from a curl of 0.2 to 0.8 in the same place closes the hand on a magazine that is not
  // there.
  const atTheBelt = (curl: number) => loose([0.26, 1.02, 0.08], curl, [0.7, 0, -0.7]);
  return {
    fire: acted(ready, [
      [0.42, { ...aiming(0), footR: [0.16, -0.2, 25] }],
      ...shots([0.64, 1, 1.36], aiming),
      [1.85, {}],
      [2.4, ready],
    ]),
    reload: acted(ready, [
      [0.45, { handR: raised(0), handL: cupped([0.02, 1.2, 0.32]), head: [18, -6, 0] }],
      [0.9, { handL: atTheBelt(0.2), head: [24, 26, 0], chest: [5, 10, -3] }],
      [1.12, { handL: atTheBelt(0.8) }],
      [1.55, { handL: cupped([0, 1.11, 0.33]), head: [18, -6, 0], chest: [3, 0, 0] }],
      [1.68, { handL: cupped([-0.01, 1.24, 0.34]) }, 'impact'],
      [1.76, { handR: raised(0.03) }],
      [2.06, { handR: raised(0), handL: overTheSlide(0.39) }],
      [2.24, { handL: overTheSlide(0.26), head: [8, 0, 0] }],
      [2.9, ready],
    ]),
  };
}

/**
 * Squaring `forward` lifts the walking hand at both ends of its swing, to 0.92 from 0.885 in the
 * middle, like a pendulum. The rhythm peaks as the left foot lands, so the right hand is then in
 * front.
 */
export const UNARMED: Bearing = {
  ready: STANDING,
  rightHand: (handR) => ({ handR }),
  walk: moving(WALK, STANDING, (wave) => ({
    ...walking(wave),
    ...swinging(wave(0.03), (forward) => loose([0.28, 0.885 + 0.035 * forward ** 2, 0.05 + 0.17 * forward], 0.45)),
  })),
  run: moving(RUN, STANDING, (wave) => ({
    ...running(wave),
    ...swinging(wave(-0.08), (forward) =>
      loose([0.25 - 0.05 * forward, 1.12 + 0.09 * forward, 0.14 + 0.17 * forward], 0.95, [0.25, -0.5, -0.8]),
    ),
  })),
  ...mimed(STANDING),
};

/** Palm down, the fingers hooked. */
export const clawing = (at: Point, droop = 0.4, curl = 0.3) =>
  hand('chest', at, { towards: [0, -droop, 1], thumb: [-1, 0.25, 0], curl, index: curl / 2, elbow: [0.7, -0.7, -0.2] });

/**
 * The two sides differ on purpose of balance: one hand hangs while the other claws, and the head's
 * tilt outweighs the lean of spine and chest.
 */
const BLOATED_READY: Pose = {
  ...STANDING,
  hips: [0, 0.918, 0.01],
  spine: [-3, 0, 2],
  chest: [4, 0, 2],
  head: [0, 0, -12],
  jaw: 8,
  footL: [0.17, 0.02, 20],
  footR: [0.16, -0.04, -8],
  handL: loose([0.33, 0.89, 0.09], 0.3),
  handR: clawing([0.28, 1.14, 0.34], 0.8),
};

/**
 * An even gait has the same step on both sides, so the left one can stand for both; stance,
 * `behind` and lift carry over. The speed stays 1.35 m/s, so the quicker cycle shortens the stride
 * from 1.27 m to 1.16 m.
 */
const WADDLE = evenGait(0.86, 1.35, { ...WALK.left, out: 0.14, yaw: 16, strike: -10, push: 34 });

/** Belly first, rolling from foot to foot. */
export const BLOATED: Bearing = {
  ready: BLOATED_READY,
  // With no weapon to mind, the right hand does just what the gesture asks.
  rightHand: (handR) => ({ handR }),
  walk: moving(WADDLE, BLOATED_READY, (wave) => ({
    hips: [0.035 * wave(0.25), 0.905 - 0.016 * wave(0.03, 2), 0],
    pelvis: [0, -11 * wave(), -4 * wave(0.25)],
    spine: [-3, 4 * wave(), 2 * wave(0.35)],
    chest: [4, 2 * wave(), 3 * wave(0.35)],
    head: [3 * wave(0.15, 2), 4 * wave(), -8 + 7 * wave(0.45)],
    jaw: 10 + 7 * wave(0.15, 2),
    ...swinging(wave(0.35), (up) => clawing([0.24, 1.29 + 0.05 * up, 0.48], 0.6 + 0.3 * up)),
  })),
  run: moving(RUN, BLOATED_READY, (wave) => ({
    ...running(wave),
    spine: [-3, 9 * wave(-0.1), -2 * wave(0.15)],
    head: [-8, -8 * wave(-0.1), 10 * wave(0.3)],
    jaw: 20 + 6 * wave(0.2, 2),
    ...swinging(wave(), (up) => clawing([0.29, 1.42 + 0.15 * up, 0.41], 0.1 - 0.5 * up)),
  })),
  ...mimed(BLOATED_READY),
};
