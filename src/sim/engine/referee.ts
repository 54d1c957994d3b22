import type { HitResult, ShotRecord, SimTarget } from './records';
import { burstBalloon, hideBalloonAWhile } from './targets/balloons';
import type { Vec3 } from './vectors';

/** All that the engine knows of challenges. */
export interface Referee {
  isAttemptActive(): boolean;
  /** The target plays its death, or has yet to appear. */
  isOutOfReach(id: number): boolean;
  /** The target has lost its last hit point, but has not fallen yet. */
  isDeadPending(id: number): boolean;
  /** A hit on anything but a balloon, told as the shot is fired; the BB arrives after `delayMs`. */
  onSolidHit(hit: HitResult, delayMs: number): void;
  /** Told when the BB arrives. */
  popBalloon(target: SimTarget, pos: Vec3): void;
  /** Every shot, once it is logged. */
  challengeOnShot(shot: ShotRecord): void;
  /** The field is being cleared. Its props, their sounds and the bursts are the engine's to remove. */
  resetChallengeField(): void;
  /** The range opens. */
  resetChallengeState(): void;
  /** The app went to the background during an attempt. */
  abortChallenge(): void;
  /** The range closes: zombies, soldiers and choreographies stop. */
  stopBehaviours(): void;
}

const never = () => false;
const nothing = () => {};

/** Free practice. */
export const idleReferee: Referee = {
  isAttemptActive: never,
  isOutOfReach: never,
  isDeadPending: never,
  onSolidHit: nothing,
  popBalloon(target, pos) {
    burstBalloon(pos);
    hideBalloonAWhile(target);
  },
  challengeOnShot: nothing,
  resetChallengeField: nothing,
  resetChallengeState: nothing,
  abortChallenge: nothing,
  stopBehaviours: nothing,
};

let current = idleReferee;

export const referee = () => current;

export function installReferee(next: Referee): void {
  current = next;
}
