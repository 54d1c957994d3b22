/*
 * Builds the first-person sniper rifle from its part meshes and a set of key poses, and hands both
 * to `viewmodel`, which samples each motion into a clip. Moves are offsets from rest. The tracks
 * of one motion share a clock but name different parts, because in `poseAt` a later track replaces
 * what an earlier one set for the same part. Shot and reload use the same bolt cycle, started at
 * 0.25 and 1.3 seconds.
 */
import type { Key } from '../kit/clip';
import type { Model } from '../kit/glb';
import { ON_HANDGUARD, ON_TRIGGER } from './grips';
import { BREATHE, plus, slam, snap } from './motions';
import { PLACEMENTS } from './placements';
import { BOLT_AXIS, SNIPER_MUZZLE, sniperParts } from './sniper';
import { type Motion, type Move, type Pose, STILL, viewmodel } from './viewmodel';

/**
 * Added to the hand and the bolt alike, so that both travel the same 85 mm back.
 */
const DRAWN: Move = [0, 0, -0.085, 0, 0, 0];
/**
 * Turns about `BOLT_AXIS`. The cycle lifts the bolt before drawing it, and has it home before
 * turning it down.
 */
const BOLT_UP: Move = [0, 0, 0, 0, 0, -60];
const ON_THE_KNOB: Move = [-0.072, 0.08, -0.03, 0, 0, -20];
/**
 * Nothing ties the right hand to the bolt: this offset is matched to `BOLT_UP` and has to change
 * with it.
 */
const KNOB_LIFTED: Move = [-0.066, 0.142, -0.03, 0, 0, -45];
/** Rolled to the left and pushed out, so that the bolt on the far side shows. */
const CYCLING: Move = [0.1, 0.05, 0.13, -5, -7, -26];

/** The right hand leaves the grip at `start`, works the bolt, and is back a second later. */
// biome-ignore format: one key to a line
const cycleBolt = (start: number): Key<Pose>[] => [
  [start, {}],
  [start + 0.1, { right: [-0.045, 0.02, -0.02, 0, 0, -5], rightOpen: [0.6] }],
  [start + 0.22, { right: ON_THE_KNOB, rightOpen: [-0.2] }],
  [start + 0.33, { right: KNOB_LIFTED, action: BOLT_UP }],
  [start + 0.48, { right: plus(KNOB_LIFTED, DRAWN), action: plus(BOLT_UP, DRAWN) }],
  [start + 0.53, {}],
  [start + 0.67, { right: KNOB_LIFTED, action: BOLT_UP }],
  [start + 0.77, { right: ON_THE_KNOB, action: STILL }],
  [start + 0.88, { right: [-0.045, 0.02, -0.02, 0, 0, -5], rightOpen: [0.6] }],
  [start + 1, { right: STILL, rightOpen: [0] }],
];

// biome-ignore format: one key to a line
const SHOT: Motion = {
  seconds: 1.4,
  tracks: [
    [
      [0.067, { weapon: [0, 0.004, -0.04, -2.5, 0, 2] }, snap],
      [0.5, { weapon: CYCLING }],
      [0.75, { weapon: plus(CYCLING, [0, 0, -0.012, -1, 0, -2]) }],
      [1, { weapon: CYCLING }],
      [1.4, { weapon: STILL }],
    ],
    cycleBolt(0.25),
  ],
};

const RAISED: Move = [0.03, 0.12, 0.17, -12, 18, 20];
/**
 * The hand arrives at 0.38, before `carrying` reaches 1 at 0.42, and lets go from 1.36, after the
 * magazine is home at 1.35. While the magazine rests, `follow` leaves the hand in place, so
 * neither switch makes it jump.
 */
const ON_THE_MAGAZINE: Move = [-0.009, -0.135, -0.192, -90, 85, 0];

// biome-ignore format: one key to a line
const RELOAD: Motion = {
  seconds: 2.6,
  tracks: [
    [
      [0.36, { weapon: RAISED }],
      [0.52, { weapon: plus(RAISED, [0, -0.01, 0, 1.5, 0, -3]) }],
      [1.35, { weapon: RAISED }],
      [1.42, { weapon: plus(RAISED, [0, 0.016, 0, -2, 0, 2]) }, snap],
      [1.65, { weapon: CYCLING }],
      [1.82, { weapon: plus(CYCLING, [0, 0, -0.012, -1, 0, -2]) }],
      [2.1, { weapon: CYCLING }],
      [2.6, { weapon: STILL }],
    ],
    [
      [0.42, {}],
      [0.55, { magazine: [0, -0.055, 0, 0, 0, 0] }],
      [0.8, { magazine: [0.24, -0.5, -0.12, 15, 0, 30] }, slam],
      [0.87, {}],
      [1.2, { magazine: [0.004, -0.058, 0.004, -5, 0, 4] }, snap],
      [1.35, { magazine: STILL }, slam],
    ],
    [
      [0.13, { left: [0.035, -0.05, -0.01, -10, 10, 10], leftOpen: [0.7] }],
      [0.28, { left: plus(ON_THE_MAGAZINE, [0.04, 0, 0.03, 20, 0, 0]) }],
      [0.38, { left: ON_THE_MAGAZINE, leftOpen: [0.35] }],
      [0.42, { carrying: [1] }],
      [1.36, {}],
      [1.4, { carrying: [0] }],
      [1.54, { left: [0.06, -0.08, -0.07, -40, 40, 0], leftOpen: [0.7] }],
      [1.7, { left: STILL, leftOpen: [0] }],
    ],
    cycleBolt(1.3),
  ],
};

/**
 * The bolt cycle lasts one second and has to end within its motion: in the reload at 2.3 of 2.6
 * seconds.
 */
export function sniperView(): Model {
  const { body, bolt, magazine } = sniperParts();
  return viewmodel({
    placement: PLACEMENTS.snipper,
    body,
    magazine: { mesh: magazine, pivot: [0, -0.05, 0.12] },
    action: { mesh: bolt, pivot: BOLT_AXIS },
    muzzle: SNIPER_MUZZLE,
    hold: { depth: 1.46, bore: [-0.175, 0.09, -1], up: [0.14, 1, 0] },
    arms: [
      { side: 'left', grip: ON_HANDGUARD, elbow: [0.46, -0.5, -0.22] },
      { side: 'right', grip: ON_TRIGGER, elbow: [-0.22, -0.42, -0.62] },
    ],
    motions: { SNIP_Idle: BREATHE, SNIP_Shot: SHOT, SNIP_Reload: RELOAD },
  });
}
