import { HttpError } from './error';

/** Counts attempts per key; the one above `max` within the window is refused. */
export function createLimiter(max: number, windowMs: number, clock: () => number) {
  const attempts = new Map<string, number[]>();
  return {
    take(key: string) {
      const now = clock();
      for (const [other, times] of attempts) {
        const recent = times.filter((at) => at > now - windowMs);
        if (recent.length > 0) attempts.set(other, recent);
        else attempts.delete(other);
      }
      const times = attempts.get(key) ?? [];
      const [oldest] = times;
      if (oldest !== undefined && times.length >= max) {
        const minutes = Math.ceil((oldest + windowMs - now) / 60_000);
        throw new HttpError(429, 'too_many_attempts', `Too many attempts. Try again in ${minutes} min.`);
      }
      attempts.set(key, [...times, now]);
    },
    clear: (key: string) => void attempts.delete(key),
  };
}
