import type { IncomingMessage } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';
import { HttpError } from './error';

/** What happens to the next request to `path` (below the API's base path). A delay alone lets it through afterwards. */
export interface Fault {
  path: string;
  method?: string;
  delayMs?: number;
  /** Answer with this error status. */
  status?: number;
  /** Cut the connection without an answer. */
  drop?: boolean;
}

export function createFaults() {
  const waiting: Fault[] = [];
  return {
    add: (fault: Fault) => void waiting.push(fault),
    /** True when the connection was cut. */
    async strike(request: IncomingMessage, path: string): Promise<boolean> {
      const index = waiting.findIndex(
        (fault) => fault.path === path && (fault.method ?? request.method) === request.method,
      );
      const [fault] = index < 0 ? [] : waiting.splice(index, 1);
      if (!fault) return false;
      if (fault.delayMs) await sleep(fault.delayMs, undefined, { ref: false });
      if (fault.drop) request.socket.destroy();
      else if (fault.status)
        throw new HttpError(fault.status, 'injected_fault', 'This failure was asked for by a test.');
      return fault.drop ?? false;
    },
  };
}

export type Faults = ReturnType<typeof createFaults>;
