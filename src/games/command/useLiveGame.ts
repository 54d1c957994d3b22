import { useCallback, useEffect, useState } from 'react';
import { refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { type Game, nextGame } from '#/games/games';
import { tellOfFailure } from '#/ui/hooks/useWriting';
import { type GameEvent, type GameLive, getEvents, getLive, postEvent, type Ruling } from './commandApi';
import { usePoll } from './usePoll';

const NOTHING_YET: GameLive & { events: GameEvent[] } = { zones: [], positions: [], roster: [], self: 0, events: [] };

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
    } catch (error) {
      setFailure({ refusal: refusalOf(error) });
      throw error;
    }
  }, [id]);
  usePoll(refresh, id !== undefined, { tag: 'command.live', deps: [id] });

  const act = useCallback(
    async (userId: number, kind: Ruling) => {
      if (!id) return;
      const look = () => refresh().catch((error) => logError('command.act', error));
      try {
        await postEvent(id, { kind, target_user_id: userId });
      } catch (error) {
        logError('command.act', error);
        // Perhaps only the answer was lost: then the feed has it by the time that the message is read.
        void look();
        // The next poll may well succeed, and the organiser would believe the player told.
        return tellOfFailure();
      }
      await look();
    },
    [id, refresh],
  );

  const retry = () => (id ? refresh().catch((error) => logError('command.live', error)) : findGame());

  return { game, loading, live, failure, retry, act };
}
