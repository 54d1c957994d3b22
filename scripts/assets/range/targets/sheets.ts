/*
 * Lays out pictures for judging the built targets by eye. One sheet draws the hit outlines over
 * the models, seen straight on; the other sets both targets at several distances, as a player
 * would see them. Scales and outlines come from the hit areas, so the pictures follow any change
 * there.
 */
import type { Point } from '../kit/maths';
import { orbit, type Sheet } from '../review/sheet';
import { type Item, type Overlay, PHONE, type Shot } from '../review/shot';
import {
  BALLOON,
  BALLOON_CENTRE_Y,
  BALLOON_SCALE,
  CHEST,
  HEAD,
  PLATE_FACE_Z,
  PLATE_OUTLINE,
  PLATE_SCALE,
  type Spot,
  zoneOutline,
} from './hitAreas';

const plateAt = (position: Point): Item => ({
  file: 'shooting-sim/models/range_target.glb',
  scale: PLATE_SCALE,
  position,
});

/**
 * Takes the place of the balloon's centre, not of the model's foot: a centre at 1.2 puts the model
 * at 0.36. The quarter turn brings a face round to look along Z.
 */
const balloonAt = ([x, y, z]: Point): Item => ({
  file: 'shooting-sim/models/balloon_target.glb',
  scale: BALLOON_SCALE,
  position: [x, y - BALLOON_CENTRE_Y, z],
  rotation: [0, 90, 0],
});

/**
 * Repeats the first spot at the end to close the line.
 */
const traced = (spots: Spot[], height = 0): Overlay => ({
  shape: 'line',
  points: [...spots, spots[0]].map(([across, up]) => [across, up + height, PLATE_FACE_Z]),
});

function againstOutlines(): Shot[] {
  // Without perspective, depth cannot shift the model against the line drawn over it.
  const view = { size: [440, 800], orthographic: 2, ...orbit([0, 0.98, 0], 5, 0) } as const;
  const plate = plateAt([0, 0, 0]);
  return [
    {
      ...view,
      items: [plate],
      overlays: [PLATE_OUTLINE, zoneOutline(CHEST), zoneOutline(HEAD)].map((spots) => traced(spots)),
    },
    { ...view, items: [balloonAt([0, 1.2, 0])], overlays: [traced(zoneOutline(BALLOON), 1.2)] },
    { ...view, ...orbit([0, 0.98, 0], 5, 125, 10), items: [plate] },
  ];
}

function onTheRange(): Shot[] {
  const items = [
    plateAt([-0.55, 0, -5]),
    plateAt([1.2, 0, -12]),
    plateAt([0.6, 0, -25]),
    plateAt([8, 0, -50]),
    balloonAt([0.7, 3, -6]),
    balloonAt([-1.8, 4, -14]),
    balloonAt([1, 3, -25]),
    balloonAt([4.8, 1, -25]),
  ];
  return [
    { size: PHONE, items },
    { size: PHONE, items, fov: 15, look: [0.8, 1.9, -25] },
    { size: PHONE, items, mood: 'dark' },
  ];
}

export const sheets: Sheet[] = [
  { name: 'target-outlines', columns: 3, tiles: againstOutlines },
  { name: 'target-range', columns: 3, tiles: onTheRange },
];
