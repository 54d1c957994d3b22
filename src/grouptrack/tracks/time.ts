import { conf } from '#/core/conf';

/** Epoch seconds, both ends included. */
export interface TimeWindow {
  fromT: number;
  toT: number;
}

export const nowSec = () => Math.floor(Date.now() / 1000);

/** How far two honest clocks may differ. */
const CLOCK_SLACK_SEC = 300;

/**
 * The time under which a peer's fix is recorded: its own, unless that is no time, later than the event that brought it,
 * or a whole session earlier. One such point would stretch the replay, and one from the future would also leave
 * everyone else out of the recording's last minutes and make the recorder refuse all that follow.
 */
export function recordedTime(fixT: unknown, eventT: number): number {
  const earliestT = eventT - conf.groupTrack.sessionHours * 3600;
  const usable = typeof fixT === 'number' && fixT >= earliestT && fixT <= eventT + CLOCK_SLACK_SEC;
  return usable ? Math.floor(fixT) : eventT;
}
