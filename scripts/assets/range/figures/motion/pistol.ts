import { type Point, vec } from '../../kit/maths';
import { gripping, type Pose, placed, STANDING } from './pose';
import { cycle, type Motion } from './timeline';

/** Where the app starts the figure's shots: 0.08 m to its right, 1.47 m up and 0.52 m ahead of its feet. */
export const SHOT_ORIGIN: Point = [-0.08, 1.47, 0.52];

const AIMING: Pose = {
  ...STANDING,
  footL: [0.16, 0, 4],
  footR: [0.18, -0.33, 30],
  handR: gripping('weapon', [0, -0.048, -0.022], {
    towards: [-0.2, 0.1, 1],
    thumb: [0, 1, 0.2],
    index: 0.15,
    elbow: [0.8, -0.7, 0],
  }),
  handL: gripping('weapon', [0.012, -0.068, -0.004], {
    towards: [-0.35, 0, 1],
    thumb: [0, 1, 0.3],
    curl: 0.68,
    elbow: [0.5, -0.9, 0],
  }),
};

/** The body breathes and sways behind a muzzle that stays on the spot. `muzzle` is on the pistol's own axes. */
export function holdingAim(muzzle: Point): Motion {
  const grip = vec(...SHOT_ORIGIN).sub(vec(...muzzle));
  return cycle(4, (phase) => {
    const sway = Math.sin(phase * 2 * Math.PI);
    const breath = Math.sin(phase * 4 * Math.PI);
    return {
      ...AIMING,
      hips: [-0.01 + 0.022 * sway, 0.905 + 0.006 * breath, -0.19],
      pelvis: [4, -20 + 3 * sway, 2 * sway],
      spine: [2, 4, -sway],
      chest: [1 - 1.8 * breath, 4 - 2 * sway, 1],
      head: [3 + 1.5 * breath, 10, 8],
      weapon: placed('ground', grip.toArray(), [0.5 * breath, 0.5 * sway, 0]),
    };
  });
}
