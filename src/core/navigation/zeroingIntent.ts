import { createStore } from '#/core/store';

/** Asks the range to open for zeroing a replica's sight at a distance. */
export interface ZeroingIntent {
  marcadoraId: string;
  distM: number;
}

const intent = createStore<ZeroingIntent | null>(null);

export const setZeroingIntent = (marcadoraId: string, distM: number) => intent.set({ marcadoraId, distM });

/** Gives it once: the next visit to the range is an ordinary one. */
export function takeZeroingIntent(): ZeroingIntent | null {
  const queued = intent.get();
  intent.set(null);
  return queued;
}
