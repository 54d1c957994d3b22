import { hasSeen, markSeen } from '#/core/seen';
import { createStore } from '#/core/store';

const MARKER = 'sim-nature';
const shown = createStore(false);

export const useSimNotice = shown.use;

export const openSimNotice = () => shown.set(true);

/** Only until it has been closed once. */
export async function maybeShowSimNotice(): Promise<void> {
  if (!(await hasSeen(MARKER))) openSimNotice();
}

export function dismissSimNotice(): void {
  shown.set(false);
  void markSeen(MARKER);
}
