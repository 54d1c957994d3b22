/** What the weapons' clips have in common. Every clip begins and ends at rest: the range cuts between them. */
import type { Easing } from '../kit/clip';
import { type Motion, type Move, STILL } from './viewmodel';

/** Starts at full speed, like a kick or a part let go by its spring. */
export const snap: Easing = (share) => 1 - (1 - share) ** 3;

/** Ends at full speed, like a fall or a magazine driven home. */
export const slam: Easing = (share) => share * share;

export function plus(from: Move, [x, y, z, pitch, yaw, roll]: Move): Move {
  return [from[0] + x, from[1] + y, from[2] + z, from[3] + pitch, from[4] + yaw, from[5] + roll];
}

/** One breath, and the support hand settles its grip. */
// biome-ignore format: one key to a line
export const BREATHE: Motion = {
  seconds: 2.4,
  tracks: [
    [
      [0.9, { weapon: [0.001, 0.004, -0.002, -0.15, 0, 0.8] }],
      [1.7, { weapon: [-0.001, -0.002, 0.001, 0.1, 0, -0.4] }],
      [2.4, { weapon: STILL }],
    ],
    [
      [0.5, {}],
      [0.85, { leftOpen: [0.4] }],
      [1.2, { leftOpen: [0] }],
    ],
  ],
};
