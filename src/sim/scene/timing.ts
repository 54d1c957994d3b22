import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useStable } from '#/ui/hooks/useStable';

/** True from `ms` after it was given; `null` holds the clock. A new `ms` or `run` starts it over. */
export function useElapsed(ms: number | null, run?: unknown): boolean {
  const [ended, setEnded] = useState<{ ms: number; run: unknown } | null>(null);
  useEffect(() => {
    if (ms === null) return;
    const timer = setTimeout(() => setEnded({ ms, run }), ms);
    return () => clearTimeout(timer);
  }, [ms, run]);
  return ended !== null && ended.ms === ms && ended.run === run;
}

/** The value at mount counts as seen. */
export function useOnChange(value: unknown, onChange: () => void): void {
  const seen = useRef(value);
  const handle = useStable(onChange);
  useLayoutEffect(() => {
    if (seen.current === value) return;
    seen.current = value;
    handle();
  }, [value, handle]);
}

/**
 * How many items of a list to draw now: one more at every step, so that no single frame has to build them all.
 * An empty list or a new `key` starts from none.
 */
export function useStaggeredMount(total: number, stepMs: number, key?: string): number {
  const [mounted, setMounted] = useState({ count: 0, key });
  if (mounted.key !== key || (total === 0 && mounted.count > 0)) setMounted({ count: 0, key });

  const due = stepMs > 0 && mounted.count < total;
  useEffect(() => {
    if (!due) return;
    const timer = setTimeout(() => setMounted({ ...mounted, count: mounted.count + 1 }), stepMs);
    return () => clearTimeout(timer);
  }, [due, mounted, stepMs]);

  return stepMs > 0 ? mounted.count : total;
}
