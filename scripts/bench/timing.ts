/** Hermes' clock counts whole milliseconds, so a short job is repeated until this long has passed. */
const STRETCH_MS = 20;

/** Milliseconds for one call: the best of some rounds, because whatever else the machine does only adds time. */
export function timeOf(job: () => unknown, rounds = 3): number {
  let best = Number.POSITIVE_INFINITY;
  for (let round = 0; round < rounds; round++) {
    const start = performance.now();
    let calls = 0;
    let elapsed: number;
    do {
      job();
      calls += 1;
      elapsed = performance.now() - start;
    } while (elapsed < STRETCH_MS);
    best = Math.min(best, elapsed / calls);
  }
  return best;
}

/** The value that this share of the values doesn't exceed. */
export const percentile = (values: readonly number[], share: number) =>
  [...values].sort((a, b) => a - b)[Math.floor(share * (values.length - 1))];

export const report = (name: string, figure: string) => console.log(`  ${name.padEnd(36)} ${figure}`);

export function reportTimes(name: string, times: readonly number[]): void {
  const at = (share: number) => `${percentile(times, share).toFixed(2)} ms`;
  report(name, times.length === 1 ? at(0) : `median ${at(0.5)}   95th percentile ${at(0.95)}   slowest ${at(1)}`);
}
