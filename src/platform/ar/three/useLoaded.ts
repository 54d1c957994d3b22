import { useEffect, useEffectEvent, useState } from 'react';
import type { ArSource, FileKey } from '#/platform/ar/contract';
import { keyOf } from './assets';

/** What `load` makes of `source`: null while it is under way, and when it has failed. */
export function useLoaded<Loaded>(
  load: (key: FileKey) => Promise<Loaded>,
  source: ArSource,
  onError?: (error: unknown) => void,
): Loaded | null {
  const key = keyOf(source);
  const [answer, setAnswer] = useState<{ key: FileKey; loaded: Loaded }>();
  const fail = useEffectEvent((error: unknown) => onError?.(error));
  useEffect(() => {
    let wanted = true;
    load(key).then(
      (loaded) => wanted && setAnswer({ key, loaded }),
      (error) => wanted && fail(error),
    );
    return () => {
      wanted = false;
    };
  }, [load, key]);
  return answer?.key === key ? answer.loaded : null;
}
