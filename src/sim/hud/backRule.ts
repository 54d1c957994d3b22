import { useEffect } from 'react';
import { closeStage } from '#/core/navigation/stage';
import { backChain } from '#/platform/view/backChain';
import { abortChallenge } from '#/sim/challenges/attempt';
import { challengeStore } from '#/sim/challenges/attemptStore';
import { getSimView } from '#/sim/engine/field/views';
import { setSimView } from '#/sim/engine/session';
import { getScoped, setScoped } from '#/sim/engine/sight/scope';
import { exitZeroing } from '#/sim/engine/sight/zeroing';
import { getZeroing } from '#/sim/engine/sight/zeroingState';
import { useStable } from '#/ui/hooks/useStable';

/** Ahead of the stage's own rule, whichever of the two began to listen first. */
export const HUD_BACK_PRIORITY = 110;

const openPanels = backChain();

/** While it is open, back closes this panel before it leaves anything: the highest layer first, then the newest. */
export function useClosedByBack(open: boolean, layer: number, onClose: () => void): void {
  const close = useStable(onClose);
  useEffect(() => {
    if (!open) return;
    return openPanels.add(() => {
      close();
      return true;
    }, layer);
  }, [open, layer, close]);
}

/** Undoes one thing: the topmost. With nothing left it leaves the range. */
export function stepBack(askingToQuit: boolean, setAskingToQuit: (asking: boolean) => void): void {
  const { phase } = challengeStore.get();
  if (getZeroing().active) exitZeroing();
  else if (getScoped()) setScoped(false);
  else if (askingToQuit) setAskingToQuit(false);
  else if (openPanels.press()) return;
  else if (getSimView() !== 'fp') setSimView('fp');
  else if (phase === 'active') setAskingToQuit(true);
  else if (phase === 'result') abortChallenge();
  else closeStage();
}
