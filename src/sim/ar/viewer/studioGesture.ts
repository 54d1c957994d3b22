import { normDeg } from '#/ballistics/angles';
import { roundTo } from '#/core/math';
import { SCALE_MIN } from './constants';
import { type Finger, touchDist } from './measures';
import { nudge } from './placement';
import { getCtrl } from './state';

const CLAIM_DP = 4;
const DEGREES_PER_DP = 0.5;

export const claimsTouch = (fingers: number, dx: number, dy: number) =>
  fingers >= 2 || (Math.abs(dx) > CLAIM_DP && Math.abs(dx) > Math.abs(dy));

/** One finger turns the model and two scale it. Gives what to call at each move, with the travel since the claim. */
export function beginStudioGesture(first: readonly Finger[]): (fingers: readonly Finger[], dx: number) => void {
  const rot0 = getCtrl().rotY;
  let scale0 = getCtrl().scale;
  let dist0 = first.length >= 2 ? touchDist(first) : 0;

  return (fingers, dx) => {
    if (fingers.length < 2) {
      dist0 = 0;
      nudge({ rotY: normDeg(rot0 + DEGREES_PER_DP * dx) });
      return;
    }
    const dist = touchDist(fingers);
    if (dist0 === 0) {
      dist0 = dist;
      scale0 = getCtrl().scale;
    }
    if (dist0 > 0) nudge({ scale: Math.max(SCALE_MIN, roundTo((scale0 * dist) / dist0, 4)) });
  };
}
