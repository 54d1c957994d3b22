import { useCallback, useLayoutEffect, useRef } from 'react';

/** A handler that stays the same function, so that what gets it need not render again, and does what the last render says. */
export function useStable<Args extends unknown[]>(handler: (...args: Args) => void): (...args: Args) => void {
  const latest = useRef(handler);
  useLayoutEffect(() => {
    latest.current = handler;
  });
  return useCallback((...args: Args) => latest.current(...args), []);
}
