import { conf } from '#/core/conf';

/** Epoch seconds, both ends included. */
export interface TimeWindow {
  fromT: number;
  toT: number;
}

export const nowSec = () => Math.floor(Date.now() / 1000);

/**
 * The time under which a peer's fix is recorded: its own, unless that is no time or a whole session away from the event
 * that brought it. One such point would stretch the replay over years and make the recorder refuse all that follow.
 */
export function recordedTime(fixT: unknown, eventT: number): number {
  const usable = typeof fixT === 'number' && Math.abs(fixT - eventT) <= conf.groupTrack.sessionHours * 3600;
  return usable ? Math.floor(fixT) : eventT;
}
