/*
 * Steps an effect's reveal through its phases: `startFxReveal` enters `model`, then timers lead on
 * to `closing` and `done`. Choosing or clearing an effect returns to `idle` and rearms the
 * placement.
 */
import { batch } from '#/core/store';
import { PORTAL_CLOSE_MS, PORTAL_HOLD_MS } from './constants';
import { rearm } from './placement';
import { type EffectId, type FxReveal, fxRevealStore, fxStore } from './state';

export const AR_EFFECTS: readonly { id: EffectId; label: string }[] = [{ id: 'portal', label: 'PORTAL' }];

let timer: ReturnType<typeof setTimeout> | undefined;

/**
 * All phases share one timer. Clearing it first keeps a reset from being overtaken by a close
 * still pending.
 */
function enter(phase: FxReveal): void {
  clearTimeout(timer);
  if (phase === 'model') timer = setTimeout(() => enter('closing'), PORTAL_HOLD_MS);
  if (phase === 'closing') timer = setTimeout(fxRevealClosed, PORTAL_CLOSE_MS);
  fxRevealStore.set(phase);
}

export const resetFxReveal = () => enter('idle');

export function startFxReveal(): void {
  if (fxRevealStore.get() === 'idle') enter('model');
}

function fxRevealClosed(): void {
  if (fxRevealStore.get() === 'closing') enter('done');
}

export function setFx(id: EffectId | null): void {
  batch(() => {
    fxStore.set(id);
    resetFxReveal();
    rearm({ revealed: true });
  });
}
