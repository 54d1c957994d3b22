import { HttpError } from './error';

/** Counts attempts per key; the one above `max` within the window is refused. */
export function createLimiter(max: number, windowMs: number, clock: () => number) {
  /** Whoever tried last stands last. */
  const attempts = new Map<string, number[]>();
  return {
    take(key: string) {
      const now = clock();
      const isRecent = (at = 0) => at > now - windowMs;
      // Anyone can make up keys. Were each looked at every time, one caller could bring the server to a standstill.
      for (const [other, times] of attempts) {
        if (isRecent(times.at(-1))) break;
        attempts.delete(other);
      }
      const times = (attempts.get(key) ?? []).filter(isRecent);
      const [oldest] = times;
      if (oldest !== undefined && times.length >= max) {
        const minutes = Math.ceil((oldest + windowMs - now) / 60_000);
        const wait = minutes > 120 ? `${Math.ceil(minutes / 60)} h` : `${minutes} min`;
        throw new HttpError(429, 'too_many_attempts', `Too many attempts. Try again in ${wait}.`);
      }
      attempts.delete(key);
      attempts.set(key, [...times, now]);
    },
    clear: (key: string) => void attempts.delete(key),
  };
}
