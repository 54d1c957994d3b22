import { randomInt } from 'node:crypto';
import { HttpError } from '../http/error';
import { createLimiter } from '../http/limiter';

export const CODE_LENGTH = 6;
export const CODE_TTL_SECONDS = 90;
/** Once typed in, a code stands for the address while the rest of the form is filled in. */
const CONFIRMED_TTL_MS = 30 * 60_000;

// Anyone can ask for a code to somebody else's address, and guess at it. Counted by caller, that leaves the owner their
// own tries; counted in all, it stays hopeless from many places at once, as there are only a million codes.
const MOST_BY_CALLER = 5;
const MOST_IN_ALL = 10;
const WINDOW_MS = 15 * 60_000;

interface IssuedCode {
  code: string;
  expiresAt: number;
  /** Where each wrong try came from. */
  wrongFrom: string[];
}

export type CodePurpose = 'registration' | 'recovery';

/** One-time codes that prove who reads an address. Only the newest one counts. */
export function createCodes(clock: () => number) {
  const issued = new Map<string, IssuedCode>();
  const askedByCaller = createLimiter(MOST_BY_CALLER, WINDOW_MS, clock);
  const askedInAll = createLimiter(MOST_IN_ALL, WINDOW_MS, clock);
  return {
    issue(purpose: CodePurpose, email: string, caller: string): string {
      const key = `${purpose} ${email}`;
      askedByCaller.take(`${caller} ${key}`);
      askedInAll.take(key);
      issued.delete(key);
      for (const [other, { expiresAt }] of issued) {
        if (expiresAt >= clock()) break;
        issued.delete(other);
      }
      const code = String(randomInt(10 ** CODE_LENGTH)).padStart(CODE_LENGTH, '0');
      issued.set(key, { code, expiresAt: clock() + CODE_TTL_SECONDS * 1000, wrongFrom: [] });
      return code;
    },
    confirm(purpose: CodePurpose, email: string, code: unknown, caller: string): void {
      const entry = issued.get(`${purpose} ${email}`);
      if (!entry || entry.expiresAt < clock()) {
        throw new HttpError(422, 'code_expired', 'This code has expired. Ask for a new one.');
      }
      const { wrongFrom } = entry;
      if (wrongFrom.length >= MOST_IN_ALL || wrongFrom.filter((from) => from === caller).length >= MOST_BY_CALLER) {
        throw new HttpError(429, 'code_blocked', 'Too many wrong codes. Ask for a new one.');
      }
      if (code !== entry.code) {
        wrongFrom.push(caller);
        throw new HttpError(422, 'code_wrong', 'That is not the code we sent. Check it and try again.');
      }
      entry.expiresAt = Math.max(entry.expiresAt, clock() + CONFIRMED_TTL_MS);
    },
    spend: (purpose: CodePurpose, email: string) => void issued.delete(`${purpose} ${email}`),
  };
}
