import { useEffect, useRef } from 'react';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { isOnline } from '#/core/online';

const { livePollMs, livePollBackoffMaxExp, livePollBackoffMaxMs } = conf.ui;

interface Options {
  /** The log type of failures. */
  tag: string;
  /** A change of any of them starts the poll anew. */
  deps?: readonly unknown[];
}

/** Runs `task` again and again, never two at once, more slowly after each failure, and not while offline. */
export function usePoll(task: () => Promise<unknown>, enabled: boolean, { tag, deps = [] }: Options): void {
  const latest = useRef(task);
  latest.current = task;

  useEffect(() => {
    if (!enabled) return;
    let stopped = false;
    let exponent = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;

    async function tick() {
      if (!isOnline()) {
        timer = setTimeout(tick, livePollMs);
        return;
      }
      try {
        await latest.current();
        exponent = 0;
      } catch (error) {
        exponent = Math.min(exponent + 1, livePollBackoffMaxExp);
        logError(tag, error);
      }
      if (!stopped) timer = setTimeout(tick, Math.min(livePollMs * 2 ** exponent, livePollBackoffMaxMs));
    }

    void tick();
    return () => {
      stopped = true;
      clearTimeout(timer);
    };
  }, [enabled, tag, ...deps]);
}
