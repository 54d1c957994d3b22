import { useCallback, useEffect, useRef, useState } from 'react';
import { isNetworkError, refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { type Game, nextGame } from '#/games/games';
import { useStable } from '#/ui/hooks/useStable';
import { tellOfFailure } from '#/ui/hooks/useWriting';
import { type GameEvent, type GameLive, getEvents, getLive, postEvent, type Ruling } from './commandApi';
import { usePoll } from './usePoll';

const NOTHING_YET: GameLive & { events: GameEvent[] } = { zones: [], positions: [], roster: [], self: 0, events: [] };

/** Pressed again this soon after the server is back, a ruling without an answer is the same one; later, it is the next. */
const DOUBT_MS = 30_000;

/** The organiser has waited for the ruling's own answer already. */
const LOOK_MS = 3000;

interface Failure {
  refusal: string | null;
}

/** Follows the caller's next game. What was last known of it stays through every failure. */
export function useLiveGame() {
  const [game, setGame] = useState<Game | null>(null);
  const [loading, setLoading] = useState(true);
  const [live, setLive] = useState(NOTHING_YET);
  const [failure, setFailure] = useState<Failure | null>(null);
  const id = game?.public_id;

  const findGame = useCallback(async () => {
    try {
      setGame((await nextGame()).game);
      setFailure(null);
    } catch (error) {
      logError('command.next_game', error);
      setFailure({ refusal: refusalOf(error) });
    }
    setLoading(false);
  }, []);
  useEffect(() => void findGame(), [findGame]);

  /** The rulings whose failure the organiser has read but whose answer did not come, with the events from before them. */
  const unanswered = useRef(new Map<string, { before: GameEvent[]; until: number }>());

  const refresh = useCallback(async () => {
    if (!id) return;
    try {
      const [field, { events }] = await Promise.all([getLive(id), getEvents(id)]);
      setLive({ ...field, events });
      setFailure(null);
      for (const doubt of unanswered.current.values()) doubt.until = Math.min(doubt.until, Date.now() + DOUBT_MS);
      return events;
    } catch (error) {
      setFailure({ refusal: refusalOf(error) });
      throw error;
    }
  }, [id]);
  usePoll(refresh, id !== undefined, { tag: 'command.live', deps: [id] });

  const act = useStable(async (userId: number, kind: Ruling) => {
    if (!id) return;
    const player = live.roster.find(({ user_id }) => user_id === userId);
    const ruling = `${kind} ${userId}`;
    const doubt = unanswered.current.get(ruling);
    unanswered.current.delete(ruling);
    const isRepeated = doubt !== undefined && Date.now() < doubt.until;
    const before = isRepeated ? doubt.before : live.events;
    const isTaken = async () => {
      const events = await refresh();
      const isOurs = (event: GameEvent) => event.kind === kind && event.target === (player?.callsign ?? player?.name);
      return events?.some((event) => isOurs(event) && before.every((old) => old.id !== event.id));
    };

    try {
      // Else whoever does as the message says would rule twice.
      if (!isRepeated || !(await isTaken())) await postEvent(id, { kind, target_user_id: userId });
    } catch (error) {
      logError('command.act', error);
      const isUnanswered = isNetworkError(error);
      const timeUp = new Promise<false>((resolve) => setTimeout(resolve, LOOK_MS, false));
      if (!isUnanswered || !(await Promise.race([isTaken().catch(() => false), timeUp]))) {
        // The next poll may well succeed, and the organiser would believe the player told.
        return tellOfFailure(undefined, () => {
          if (isUnanswered) unanswered.current.set(ruling, { before, until: Number.POSITIVE_INFINITY });
        });
      }
    }
    await refresh().catch((error) => logError('command.act', error));
  });

  const retry = () => (id ? refresh().catch((error) => logError('command.live', error)) : findGame());

  return { game, loading, live, failure, retry, act };
}
