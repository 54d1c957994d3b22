import { logError } from '#/core/diagnostics/log';
import type { Unsubscribe } from '#/platform/unsubscribe';

/** The user asked for it, or the server refused the token and will take no further call with it. */
export type SignOutCause = 'asked' | 'refused';

type Job = (cause: SignOutCause) => unknown;

const jobs = new Set<Job>();

/** Nobody waits for `job`. The token is there until its first `await`, so one that needs it later takes it at once. */
export function onSignOut(job: Job): Unsubscribe {
  jobs.add(job);
  return () => void jobs.delete(job);
}

export function runSignOutJobs(cause: SignOutCause): void {
  const run = async (job: Job) => job(cause);
  for (const job of jobs) run(job).catch((error) => logError('session.signout_job', error));
}
