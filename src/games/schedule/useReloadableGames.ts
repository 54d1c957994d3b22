import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { signupChanges } from '#/games/games';
import { useReloadable } from '#/ui/hooks/useReloadable';

/** `useReloadable` for games: the answer to a sign-up may come when its screen is gone, or get lost on the way. */
export function useReloadableGames<Data>(load: () => Promise<Data>, initial: Data) {
  const games = useReloadable(load, initial);
  const { reload } = games;
  useFocusEffect(useCallback(() => signupChanges.subscribe(reload), [reload]));
  return games;
}
