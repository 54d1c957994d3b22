/** The shot log and the magazine. */
import { createStore } from '#/core/store';
import type { ShotRecord } from '#/sim/engine/records';
import { marksStore } from '#/sim/engine/targets/targetState';

/** Newest first. */
export const shotLogStore = createStore<readonly ShotRecord[]>([]);
export const useShotLog = shotLogStore.use;

export const nextShotNumber = () => (shotLogStore.get()[0]?.n ?? 0) + 1;

/** Rounds fired from this magazine. */
export const roundStore = createStore(0);
export const useRound = roundStore.use;

export const reloadingStore = createStore(false);
export const useReloading = reloadingStore.use;

export const fireNonceStore = createStore(0);
export const useFireNonce = fireNonceStore.use;

export const reloadNonceStore = createStore(0);
export const useReloadNonce = reloadNonceStore.use;

let suppressed = false;

export const isSimShotSuppressed = () => suppressed;

/** While the real replica's shot is heard, the range plays none of its own. */
export function setSimShotSuppressed(on: boolean): void {
  suppressed = on;
}

export function resetMagazine(): void {
  roundStore.set(0);
  reloadingStore.set(false);
}

export function resetShotState(): void {
  shotLogStore.set([]);
  resetMagazine();
}

export function clearShotLog(): void {
  resetShotState();
  marksStore.set([]);
}
