import { useEffect } from 'react';
import { hasSeen, markSeen } from '#/core/seen';

/** Calls `show` once for each installation. Pass the same function on every render. */
export function useFirstVisit(id: string, show: () => void) {
  useEffect(() => {
    let closed = false;
    void hasSeen(id).then((seen) => {
      if (seen || closed) return;
      show();
      void markSeen(id);
    });
    return () => {
      closed = true;
    };
  }, [id, show]);
}
