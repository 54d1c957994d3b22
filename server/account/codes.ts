import { randomInt } from 'node:crypto';
import { HttpError } from '../http/error';
import { createLimiter } from '../http/limiter';

export const CODE_LENGTH = 6;
export const CODE_TTL_SECONDS = 90;
/** Once typed in, a code stands for the address while the rest of the form is filled in. */
const CONFIRMED_TTL_MS = 30 * 60_000;
const MAX_WRONG = 5;

interface IssuedCode {
  code: string;
  expiresAt: number;
  wrong: number;
}

export type CodePurpose = 'registration' | 'recovery';

/** One-time codes that prove who reads an address. Only the newest one counts. */
export function createCodes(clock: () => number) {
  const issued = new Map<string, IssuedCode>();
  const limiter = createLimiter(5, 15 * 60_000, clock);
  return {
    issue(purpose: CodePurpose, email: string): string {
      const key = `${purpose} ${email}`;
      limiter.take(key);
      for (const [other, { expiresAt }] of issued) if (expiresAt < clock() - CONFIRMED_TTL_MS) issued.delete(other);
      const code = String(randomInt(10 ** CODE_LENGTH)).padStart(CODE_LENGTH, '0');
      issued.set(key, { code, expiresAt: clock() + CODE_TTL_SECONDS * 1000, wrong: 0 });
      return code;
    },
    confirm(purpose: CodePurpose, email: string, code: unknown): void {
      const entry = issued.get(`${purpose} ${email}`);
      if (!entry || entry.expiresAt < clock()) {
        throw new HttpError(422, 'code_expired', 'This code has expired. Ask for a new one.');
      }
      if (entry.wrong >= MAX_WRONG) {
        throw new HttpError(429, 'code_blocked', 'Too many wrong codes. Ask for a new one.');
      }
      if (code !== entry.code) {
        entry.wrong++;
        throw new HttpError(422, 'code_wrong', 'That is not the code we sent. Check it and try again.');
      }
      entry.expiresAt = Math.max(entry.expiresAt, clock() + CONFIRMED_TTL_MS);
    },
    spend: (purpose: CodePurpose, email: string) => void issued.delete(`${purpose} ${email}`),
  };
}
