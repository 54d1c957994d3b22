import type { Accounts } from './account/accounts';
import type { Call, Routes } from './http/app';
import { HttpError } from './http/error';
import { createLimiter } from './http/limiter';

const KEPT = 100;
/** Read from JSON, a report can take twenty times its size. The app splits a batch that is refused for it. */
const MOST_BYTES = 64 * 1024;

export interface ErrorBatch {
  /** The account's email, or the install id of a device without an account. */
  from: string;
  errors: unknown[];
}

/** Error reports of the apps; the newest batches stay in memory. */
export function openReports(accounts: Accounts, clock: () => number, log: (line: string) => void) {
  const batches: ErrorBatch[] = [];
  // Less than are kept, so that nobody alone can push out what all others sent.
  const senders = createLimiter(KEPT / 2, 15 * 60_000, clock);

  function keep(from: string, sender: string, { body: { errors }, bytes }: Call) {
    if (bytes.length > MOST_BYTES) throw new HttpError(413, 'too_large', 'That is more than one report may hold.');
    if (!Array.isArray(errors)) throw new HttpError(422, 'invalid_errors', 'The list of errors is missing.');
    senders.take(sender);
    batches.push({ from, errors });
    batches.splice(0, batches.length - KEPT);
    log(`${errors.length} error report(s) from ${from}`);
    return {};
  }

  const routes: Routes = {
    'POST /me/errors': accounts.member(({ email, id }, call) => keep(email, id, call)),
    'POST /telemetry/reports': (call) => {
      const { install_id } = call.body;
      if (typeof install_id !== 'string' || !/^[\w-]{1,64}$/.test(install_id)) {
        throw new HttpError(422, 'invalid_install_id', 'The install id is missing.');
      }
      // Anyone can make up install ids.
      return keep(install_id, call.address, call);
    },
  };
  return { batches, routes };
}
