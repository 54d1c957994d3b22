/*
 * Builds the first-person rifle from its fine parts, the charging handle, two arms and three
 * clips: idle, shot and reload. The reload's tracks for weapon, magazine, left hand and bolt are
 * tied together only by their times. Unlike the pistol's, this hand takes hold of the magazine
 * before it leaves the well and brings it back in one journey.
 */
import type { Model } from '../kit/glb';
import { ON_HANDGUARD, ON_TRIGGER } from './grips';
import { BREATHE, plus, slam, snap } from './motions';
import { PLACEMENTS } from './placements';
import { chargingHandle, MUZZLE, rifleParts } from './rifle';
import { type Motion, type Move, STILL, viewmodel } from './viewmodel';

/**
 * 62 mm straight back. A shot returns it within 133 ms, while the reload leaves it back until the
 * hand strikes at about 1.87 s.
 */
const BOLT_BACK: Move = [0, 0, -0.062, 0, 0, 0];

// biome-ignore format: one key to a line
const SHOT: Motion = {
  seconds: 0.267,
  tracks: [
    [
      [0.067, { weapon: [0, 0.002, -0.022, -1.2, 0, 1.5] }, snap],
      [0.267, { weapon: STILL }],
    ],
    [
      [0.033, { action: BOLT_BACK }, snap],
      [0.067, {}],
      [0.133, { action: STILL }, slam],
    ],
  ],
};

/**
 * Base pose for the change of magazine, from 0.38 to 1.44 s. The jolt at the end adds 18 mm of
 * height as the magazine has just gone home at 1.35 s.
 */
const RAISED: Move = [0.035, 0.13, 0.2, -15, 16, 18];
/**
 * Held from 1.87 to 2.2 s. The blow between them pushes the rifle 14 mm to the right, away from
 * the hand: x 0.05 - 0.014 = 0.036.
 */
const CHAMBERING: Move = [0.05, 0.08, 0.22, -9, 14, 12];
/**
 * Rolls from 12 to -48 degrees. It is reached at 2.75 s, after the left hand is back on the
 * handguard at 2.42 s.
 */
const CHECKING: Move = [0.1, 0.05, 0.12, -10, -16, -48];
/**
 * An offset from `ON_HANDGUARD`, whose centre is at y = 0.05, z = 0.313. The sum, -0.125 and
 * 0.125, lies inside the lower magazine. Moving that grip moves this hold. No key shifts the hand
 * from 0.42 to 1.42 s, while `carrying` is at 1 and the magazine travels.
 */
const ON_THE_MAGAZINE: Move = [-0.012, -0.175, -0.188, -90, 85, 0];
/**
 * The hand comes in from 75 mm to the left and lands at 1.87 s. The bolt starts at 1.86 s, so the
 * two times must be changed together.
 */
const ON_THE_CATCH: Move = [0.002, -0.045, -0.235, -90, 85, 0];

/** The sound, shared with the sniper rifle, is over in two seconds; the rest of the time is a look at the chamber. */
// biome-ignore format: one key to a line
const RELOAD: Motion = {
  seconds: 3.7,
  tracks: [
    [
      [0.38, { weapon: RAISED }],
      [0.54, { weapon: plus(RAISED, [0, -0.012, 0, 2, 0, -3]) }],
      [1, { weapon: plus(RAISED, [0, 0.004, 0, -2, 1, 4]) }],
      [1.35, { weapon: RAISED }],
      [1.44, { weapon: plus(RAISED, [0, 0.018, 0, -2.5, 0, 2]) }, snap],
      [1.87, { weapon: CHAMBERING }],
      [1.97, { weapon: plus(CHAMBERING, [-0.014, 0, 0.008, 1, 0, 5]) }, snap],
      [2.2, { weapon: CHAMBERING }],
      [2.75, { weapon: CHECKING }],
      [3.05, { weapon: plus(CHECKING, [0, 0.006, 0, -1, 0, -4]) }],
      [3.52, { weapon: [0, -0.004, -0.014, 0.4, 0, 2] }],
      [3.7, { weapon: STILL }],
    ],
    [
      [0.42, {}],
      [0.55, { magazine: [0, -0.06, 0.004, 0, 0, 0] }],
      [0.8, { magazine: [0.24, -0.54, -0.12, 15, 0, 30] }, slam],
      [0.87, {}],
      [1.2, { magazine: [0.004, -0.055, 0.006, -6, 0, 4] }, snap],
      [1.35, { magazine: STILL }, slam],
    ],
    [
      [0.13, { left: [0.035, -0.05, -0.01, -10, 10, 10], leftOpen: [0.7] }],
      [0.28, { left: plus(ON_THE_MAGAZINE, [0.04, 0.01, 0.03, 20, 0, 0]) }],
      [0.38, { left: ON_THE_MAGAZINE, leftOpen: [0.15] }],
      [0.42, { carrying: [1] }],
      [1.42, {}],
      [1.48, { carrying: [0] }],
      [1.6, { left: plus(ON_THE_MAGAZINE, [0.06, 0.02, 0, 10, 0, 0]), leftOpen: [1] }],
      [1.77, { left: plus(ON_THE_CATCH, [0.075, 0, -0.01, 0, 0, 0]), leftOpen: [1.3] }],
      [1.87, { left: ON_THE_CATCH }, slam],
      [1.97, {}],
      [2.22, { left: [0.05, -0.055, -0.04, -20, 20, 10], leftOpen: [0.7] }],
      [2.42, { left: STILL, leftOpen: [0] }],
    ],
    [
      [0.1, { action: BOLT_BACK }, snap],
      [1.86, {}],
      [1.92, { action: STILL }, slam],
    ],
  ],
};

/**
 * The trigger hand is the one the pistol uses, which works because both weapons have their origin
 * above the grip. A change to `ON_TRIGGER` has to fit both.
 */
export function rifleView(): Model {
  const { body, magazine } = rifleParts(true);
  return viewmodel({
    placement: PLACEMENTS.m4,
    body,
    magazine: { mesh: magazine, pivot: [0, -0.06, 0.11] },
    action: { mesh: chargingHandle(), pivot: [0, 0, 0] },
    muzzle: MUZZLE,
    hold: { depth: 1.16, bore: [-0.25, 0.12, -1], up: [0.1, 1, 0] },
    arms: [
      { side: 'left', grip: ON_HANDGUARD, elbow: [0.46, -0.5, -0.22] },
      { side: 'right', grip: ON_TRIGGER, elbow: [-0.22, -0.42, -0.62] },
    ],
    motions: { M4_Idle: BREATHE, M4_Shot: SHOT, M4_Reload: RELOAD },
  });
}
