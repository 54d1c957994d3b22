import { useEffect, useRef } from 'react';
import { logError } from '#/core/diagnostics/log';
import { useStable } from '#/ui/hooks/useStable';
import { tellOfFailure } from '#/ui/hooks/useWriting';
import { type GameEvent, type GameLive, postEvent, type Ruling } from './commandApi';

/** Pressed again this soon after the server is back, a ruling that failed is the same one; later, it is the next. */
const DOUBT_MS = 30_000;

/** The organiser has waited for the ruling's own answer already. */
const LOOK_MS = 3000;

export type Field = GameLive & { events: GameEvent[] };

/** Warns players and rules them out. The server may have taken a ruling that seems to have failed: the events tell. */
export function useRulings(game: string | undefined, live: Field, refresh: () => Promise<GameEvent[] | undefined>) {
  /** The rulings whose failure the organiser has read, with the events from before them. */
  const failed = useRef(new Map<string, { before: GameEvent[]; until: number }>());

  // biome-ignore lint/correctness/useExhaustiveDependencies: another one tells that the server is in reach
  useEffect(() => {
    for (const doubt of failed.current.values()) doubt.until = Math.min(doubt.until, Date.now() + DOUBT_MS);
  }, [live]);

  return useStable(async (userId: number, kind: Ruling) => {
    if (!game) return;
    const player = live.roster.find(({ user_id }) => user_id === userId);
    const ruling = `${kind} ${userId}`;
    const doubt = failed.current.get(ruling);
    failed.current.delete(ruling);
    const isRepeated = doubt !== undefined && Date.now() < doubt.until;
    const before = isRepeated ? doubt.before : live.events;
    const isTaken = async () => {
      const events = await refresh();
      const isOurs = (event: GameEvent) => event.kind === kind && event.target === (player?.callsign ?? player?.name);
      return events?.some((event) => isOurs(event) && before.every((old) => old.id !== event.id));
    };

    try {
      // Else whoever does as the message says would rule twice.
      if (isRepeated && (await isTaken())) return;
      await postEvent(game, { kind, target_user_id: userId });
    } catch (error) {
      logError('command.act', error);
      const timeUp = new Promise<false>((resolve) => setTimeout(resolve, LOOK_MS, false));
      if (await Promise.race([isTaken().catch(() => false), timeUp])) return;
      // The next poll may well succeed, and the organiser would believe the player told.
      return tellOfFailure(undefined, () => failed.current.set(ruling, { before, until: Number.POSITIVE_INFINITY }));
    }
    await refresh().catch((error) => logError('command.act', error));
  });
}
