import { useCallback, useEffect, useRef, useState } from 'react';
import { isNetworkError, refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { type Game, nextGame } from '#/games/games';
import { useStable } from '#/ui/hooks/useStable';
import { tellOfFailure } from '#/ui/hooks/useWriting';
import { type GameEvent, type GameLive, getEvents, getLive, postEvent, type Ruling } from './commandApi';
import { usePoll } from './usePoll';

const NOTHING_YET: GameLive & { events: GameEvent[] } = { zones: [], positions: [], roster: [], self: 0, events: [] };

/** Pressed again within this time, a ruling without an answer is the same one. */
const DOUBT_MS = 120_000;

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

  const refresh = useCallback(async () => {
    if (!id) return;
    try {
      const [field, { events }] = await Promise.all([getLive(id), getEvents(id)]);
      setLive({ ...field, events });
      setFailure(null);
      return events;
    } catch (error) {
      setFailure({ refusal: refusalOf(error) });
      throw error;
    }
  }, [id]);
  usePoll(refresh, id !== undefined, { tag: 'command.live', deps: [id] });

  /** The rulings whose answer did not come, with the events from before them. */
  const unanswered = useRef(new Map<string, { before: GameEvent[]; at: number }>());

  const act = useStable(async (userId: number, kind: Ruling) => {
    if (!id) return;
    const player = live.roster.find(({ user_id }) => user_id === userId);
    const ruling = `${kind} ${userId}`;
    const doubt = unanswered.current.get(ruling);
    const inDoubt = doubt !== undefined && Date.now() - doubt.at < DOUBT_MS;
    const before = inDoubt ? doubt.before : live.events;
    const isTaken = async () => {
      const events = await refresh();
      const isOurs = (event: GameEvent) => event.kind === kind && event.target === (player?.callsign ?? player?.name);
      return events?.some((event) => isOurs(event) && before.every((old) => old.id !== event.id));
    };

    try {
      // Else whoever does as the message says would rule twice.
      if (!inDoubt || !(await isTaken())) await postEvent(id, { kind, target_user_id: userId });
    } catch (error) {
      logError('command.act', error);
      const isUnanswered = isNetworkError(error);
      if (!isUnanswered || !(await isTaken().catch(() => false))) {
        if (isUnanswered) unanswered.current.set(ruling, { before, at: Date.now() });
        // The next poll may well succeed, and the organiser would believe the player told.
        return tellOfFailure();
      }
    }
    unanswered.current.delete(ruling);
    await refresh().catch((error) => logError('command.act', error));
  });

  const retry = () => (id ? refresh().catch((error) => logError('command.live', error)) : findGame());

  return { game, loading, live, failure, retry, act };
}
