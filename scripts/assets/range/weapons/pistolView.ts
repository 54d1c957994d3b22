/*
 * Builds the pistol of the first-person view: the fine parts, two arms in their grips, and the
 * clips for a shot and a reload. A clip is a set of tracks that run side by side, with keys given
 * as a time and the poses to be reached by then. Poses are offsets from rest in metres and
 * degrees, and the named ones below are the bases that `plus` nudges. The tracks for weapon,
 * magazine, left hand and slide meet only through their times, so a key moved in one usually has
 * to move in the others too.
 */
import type { Model } from '../kit/glb';
import { CUPPING, ON_TRIGGER } from './grips';
import { plus, slam, snap } from './motions';
import { PISTOL_MUZZLE, pistolParts } from './pistol';
import { PLACEMENTS } from './placements';
import { type Motion, type Move, STILL, viewmodel } from './viewmodel';

/**
 * 36 mm straight back. A shot gets there in 33 ms and has the slide home by 133 ms. The reload
 * takes it back at the start and holds it there until the hand comes.
 */
const SLIDE_BACK: Move = [0, 0, -0.036, 0, 0, 0];

/** The range also plays this once as the idle clip, whenever the pistol appears: so it is short and kicks little. */
// biome-ignore format: one key to a line
const SHOT: Motion = {
  seconds: 0.3,
  tracks: [
    [
      [0.067, { weapon: [0, 0.002, -0.01, -4, 0, 0] }, snap],
      [0.3, { weapon: STILL }],
    ],
    [
      [0.033, { action: SLIDE_BACK }, snap],
      [0.067, {}],
      [0.133, { action: STILL }, slam],
    ],
  ],
};

/**
 * The weapon is held around this pose while the magazine is changed, from 0.28 to 1.42 s. The jolt
 * at 0.38 s is a small sum on it: y 0.09 + 0.008 = 0.098, pitch -20 + 2 = -18, roll 20 - 5 = 15.
 */
const RAISED: Move = [0.016, 0.09, 0.01, -20, 14, 20];
/**
 * Rolls the pistol the other way, from 20 to -14 degrees, for the hand on the slide. It is pulled
 * back 8 mm with the slide and thrown forward 12 mm as the slide goes home.
 */
const RACKING: Move = [0.01, 0.035, 0.01, -10, 8, -14];
/**
 * Slides the magazine along the lean of the grip, 0.26 back for 1 down: 0.115 gives y = -0.115 and
 * z = -0.0299. The way out and the last stretch in both use it, or the magazine would cut through
 * the grip.
 */
const outOfTheGrip = (metres: number): Move => [0, -metres, -0.26 * metres, 0, 0, 0];
/**
 * Added to the centre of `CUPPING` this gives y = -0.15, just below the magazine's base, which
 * ends at -0.124.
 */
const UNDER_THE_MAGAZINE: Move = [-0.008, -0.075, -0.038, 0, 0, 0];
/**
 * Puts the middle of the hand at y = 0.025, z = 0.057, on the slide. Hand and slide then both go
 * 12 mm further back between 1.7 and 1.81 s. Change one without the other and the hand slips.
 */
const OVER_THE_SLIDE: Move = [0, 0.1, 0.062, -30, -90, 90];

// biome-ignore format: one key to a line
const RELOAD: Motion = {
  seconds: 2.6,
  tracks: [
    [
      [0.28, { weapon: RAISED }],
      [0.38, { weapon: plus(RAISED, [0, 0.008, 0, 2, 0, -5]) }, snap],
      [1, { weapon: plus(RAISED, [0, 0, 0, -3, 2, 4]) }],
      [1.35, { weapon: RAISED }],
      [1.42, { weapon: plus(RAISED, [0, 0.016, 0.003, -4, 0, 0]) }, snap],
      [1.68, { weapon: RACKING }],
      [1.81, { weapon: plus(RACKING, [0, 0, -0.008, -2, 0, 0]) }],
      [1.9, { weapon: plus(RACKING, [0, 0, 0.012, 3, 0, 0]) }, snap],
      [2.6, { weapon: STILL }],
    ],
    [
      [0.2, {}],
      [0.4, { magazine: outOfTheGrip(0.115) }, slam],
      [0.62, { magazine: [0.16, -0.5, -0.06, 30, 0, 10] }, (share) => share],
      [0.7, { magazine: [0.2, -0.42, -0.14, 10, 0, 20] }],
      [1.1, { magazine: [0.006, -0.128, -0.034, 3, 0, 5] }, snap],
      [1.2, { magazine: outOfTheGrip(0.1) }],
      [1.35, { magazine: STILL }, slam],
    ],
    [
      [0.18, { left: [0.045, -0.025, 0, 0, 0, 10], leftOpen: [0.7] }],
      [0.5, { left: [0.24, -0.4, -0.14, 0, 0, 20] }, slam],
      [0.62, {}],
      [0.7, { left: UNDER_THE_MAGAZINE, leftOpen: [-0.35], carrying: [1] }],
      [1.2, {}],
      [1.35, { left: plus(UNDER_THE_MAGAZINE, [0, -0.025, -0.006, 0, 0, 0]), leftOpen: [0.1] }],
      [1.42, { carrying: [0], leftOpen: [0.6] }],
      [1.54, { left: [0.1, 0.05, 0.04, -25, -45, 45] }],
      [1.7, { left: OVER_THE_SLIDE, leftOpen: [-0.1] }],
      [1.81, { left: plus(OVER_THE_SLIDE, [0, 0, -0.012, 0, 0, 0]) }],
      [1.98, { left: [0.09, 0.1, 0.03, -30, -60, 60], leftOpen: [0.7] }, snap],
      [2.26, { left: [0.05, -0.015, 0.015, 0, 0, 0] }],
      [2.48, { left: STILL, leftOpen: [0] }],
    ],
    [
      [0.1, { action: SLIDE_BACK }, snap],
      [1.7, {}],
      [1.81, { action: plus(SLIDE_BACK, [0, 0, -0.012, 0, 0, 0]) }],
      [1.87, { action: STILL }, slam],
    ],
  ],
};

/**
 * The slide only shifts, so the origin does as its pivot. The magazine also tumbles, so its pivot
 * lies inside it. The left arm takes the grip that the hand offsets in `RELOAD` are measured from.
 */
export function pistolView(): Model {
  const { body, slide, magazine } = pistolParts(true);
  return viewmodel({
    placement: PLACEMENTS.shutter_fn502,
    body,
    magazine: { mesh: magazine, pivot: [0, -0.06, -0.02] },
    action: { mesh: slide, pivot: [0, 0, 0] },
    muzzle: PISTOL_MUZZLE,
    hold: { depth: 0.9, bore: [-0.56, 0.1, -1], up: [0.03, 1, 0] },
    arms: [
      { side: 'left', grip: CUPPING, elbow: [0.62, -0.34, -0.3] },
      { side: 'right', grip: ON_TRIGGER, elbow: [0, -0.42, -0.68] },
    ],
    motions: { 'Armature|FN_Shot': SHOT, 'Armature|FN_ReloadFull': RELOAD },
  });
}
