/** Importing this hands the range's shots, and its comings and goings, to the challenges. */
import { installReferee } from '#/sim/engine/referee';
import { abortChallenge, resetChallengeState } from './attempt';
import { hasYetToAppear, isDeadPending, isDying } from './combatStores';
import { isAttemptActive } from './run';
import { resetChallengeField, stopBehaviours } from './setup';
import { challengeOnShot, onSolidHit, popBalloon } from './shots';

installReferee({
  isAttemptActive,
  isOutOfReach: (id) => isDying(id) || hasYetToAppear(id),
  isDeadPending,
  onSolidHit,
  popBalloon,
  challengeOnShot,
  resetChallengeField,
  resetChallengeState,
  abortChallenge,
  stopBehaviours,
});
