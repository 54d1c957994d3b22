import type { Accounts } from './account/accounts';
import type { JsonRecord, Routes } from './http/app';
import { HttpError } from './http/error';

const KEPT = 200;

export interface ErrorBatch {
  /** The account's email, or the install id of a device without an account. */
  from: string;
  errors: unknown[];
}

/** Error reports of the apps; the newest batches stay in memory. */
export function openReports(accounts: Accounts, log: (line: string) => void) {
  const batches: ErrorBatch[] = [];

  function keep(from: string, { errors }: JsonRecord) {
    if (!Array.isArray(errors)) throw new HttpError(422, 'invalid_errors', 'The list of errors is missing.');
    batches.push({ from, errors });
    batches.splice(0, batches.length - KEPT);
    log(`${errors.length} error report(s) from ${from}`);
    return {};
  }

  const routes: Routes = {
    'POST /me/errors': accounts.member(({ email }, { body }) => keep(email, body)),
    'POST /telemetry/reports': ({ body }) => {
      if (typeof body.install_id !== 'string' || !/^[\w-]{1,64}$/.test(body.install_id)) {
        throw new HttpError(422, 'invalid_install_id', 'The install id is missing.');
      }
      return keep(body.install_id, body);
    },
  };
  return { batches, routes };
}
