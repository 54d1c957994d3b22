import { useCallback, useEffect, useState } from 'react';
import { refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { type Game, nextGame } from '#/games/games';
import { getEvents, getLive } from './commandApi';
import { usePoll } from './usePoll';
import { type Field, useRulings } from './useRulings';

const NOTHING_YET: Field = { zones: [], positions: [], roster: [], self: 0, events: [] };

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

  const act = useRulings(id, live, refresh);
  const retry = () => (id ? refresh().catch((error) => logError('command.live', error)) : findGame());

  return { game, loading, live, failure, retry, act };
}
