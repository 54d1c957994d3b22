import { closeStage } from '#/core/navigation/stage';
import { abortChallenge } from '#/sim/challenges/attempt';
import { challengeStore } from '#/sim/challenges/attemptStore';
import { getSimView } from '#/sim/engine/field/views';
import { setSimView } from '#/sim/engine/session';
import { getScoped, setScoped } from '#/sim/engine/sight/scope';
import { exitZeroing } from '#/sim/engine/sight/zeroing';
import { getZeroing } from '#/sim/engine/sight/zeroingState';

/** Ahead of the stage's own rule, whichever of the two began to listen first. */
export const HUD_BACK_PRIORITY = 110;

/** Undoes one thing: the topmost. With nothing left it leaves the range. */
export function stepBack(askingToQuit: boolean, setAskingToQuit: (asking: boolean) => void): void {
  const { phase } = challengeStore.get();
  if (getZeroing().active) exitZeroing();
  else if (getScoped()) setScoped(false);
  else if (askingToQuit) setAskingToQuit(false);
  else if (getSimView() !== 'fp') setSimView('fp');
  else if (phase === 'active') setAskingToQuit(true);
  else if (phase === 'result') abortChallenge();
  else closeStage();
}
