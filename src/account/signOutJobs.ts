import { logError } from '#/core/diagnostics/log';
import type { Unsubscribe } from '#/platform/unsubscribe';

type Job = () => unknown;

const jobs = new Set<Job>();

/** Nobody waits for `job`. The token is there until its first `await`, so one that needs it later takes it at once. */
export function onSignOut(job: Job): Unsubscribe {
  jobs.add(job);
  return () => void jobs.delete(job);
}

export function runSignOutJobs(): void {
  const run = async (job: Job) => job();
  for (const job of jobs) run(job).catch((error) => logError('session.signout_job', error));
}

let lastCall = async () => {};

/**
 * `call` is the last that a session's token is needed for, when the user asks for the sign-out. Only then is the server
 * told to forget the token. If `call` fails, that is left to whoever repeats it.
 */
export function beforeLogout(call: () => Promise<void>): void {
  lastCall = call;
}

export const runLastCall = (): Promise<void> => lastCall();
