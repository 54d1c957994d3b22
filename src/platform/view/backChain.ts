import type { Unsubscribe } from '#/platform/unsubscribe';

/** True when the press was taken. */
export type BackPressHandler = () => boolean;

export interface BackChain {
  /** A higher priority is asked first; among equals the one added last. */
  add(handler: BackPressHandler, priority?: number): Unsubscribe;
  press(): boolean;
}

// "Last registered first" alone would break when a layer that never unmounts opens a second time.
export function backChain(): BackChain {
  let entries: { handler: BackPressHandler; priority: number }[] = [];
  return {
    add(handler, priority = 0) {
      const entry = { handler, priority };
      entries = [entry, ...entries].sort((a, b) => b.priority - a.priority);
      return () => {
        entries = entries.filter((other) => other !== entry);
      };
    },
    press: () => entries.some(({ handler }) => handler()),
  };
}
