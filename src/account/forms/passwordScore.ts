export const MIN_ACCEPTED_SCORE = 2;

export type PasswordScore = 0 | 1 | 2 | 3 | 4;

const KINDS = [/[a-z]/, /[A-Z]/, /[0-9]/, /[^a-zA-Z0-9]/];

/** Length makes up for kinds of characters, and the other way round. */
export function passwordScore(password: string, minLen = 8): PasswordScore {
  if (password === '' || password.length < minLen) return 0;
  const kinds = KINDS.filter((kind) => kind.test(password)).length;
  const bonus = password.length >= 14 ? 2 : password.length >= 10 ? 1 : 0;
  return Math.min(4, kinds - 1 + bonus) as PasswordScore;
}

export const passwordAcceptable = (password: string, minLen = 8): boolean =>
  password.length >= minLen && passwordScore(password, minLen) >= MIN_ACCEPTED_SCORE;
