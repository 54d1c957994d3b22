const tails = new Map<string, Promise<unknown>>();

/** Starts `job` when every job given earlier under the same name has settled, whether or not those succeeded. */
export function runExclusive<Result>(name: string, job: () => Promise<Result>): Promise<Result> {
  const result = (tails.get(name) ?? Promise.resolve()).then(job);
  tails.set(
    name,
    result.catch(() => undefined),
  );
  return result;
}
