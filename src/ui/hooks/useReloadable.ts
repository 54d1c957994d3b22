import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';

/**
 * Loads on every return to the screen; data that can't be loaded again stay as they were. Pass the same `load` as long
 * as its inputs are the same (`useCallback`).
 */
export function useReloadable<Data>(load: () => Promise<Data>, initial: Data) {
  const [data, setData] = useState(initial);
  const [loading, setLoading] = useState(true);
  const [failed, setFailed] = useState(false);
  const asked = useRef(0);
  const shown = useRef(0);

  const reload = useCallback(async () => {
    asked.current += 1;
    const turn = asked.current;
    setLoading(true);
    let error = false;
    try {
      const loaded = await load();
      // Of two loads the one asked for later knows more, whichever ends first.
      if (turn > shown.current) setData(loaded);
      shown.current = Math.max(turn, shown.current);
    } catch {
      error = true;
    }
    if (turn !== asked.current) return;
    setFailed(error);
    setLoading(false);
  }, [load]);

  useFocusEffect(
    useCallback(() => {
      void reload();
    }, [reload]),
  );
  return { data, setData, loading, failed, reload };
}
