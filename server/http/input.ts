/*
 * Turns fields of a JSON body into checked values, or throws an HttpError 422 whose code names the
 * field, such as invalid_email. The required text, phone and birthdate checks all build on
 * optionalText. It keeps undefined, for a field left out, apart from null, for one sent empty, so
 * a caller can tell the two cases apart.
 */
import type { JsonRecord } from './app';
import { HttpError } from './error';

const refuse = (name: string, message: string) => new HttpError(422, `invalid_${name}`, message);

export const isRecord = (value: unknown): value is JsonRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A text that must be there. */
export function requiredText(body: JsonRecord, name: string, label: string, maxLength = 120): string {
  const value = optionalText(body, name, label, maxLength);
  if (!value) throw refuse(name, `${label} is missing.`);
  return value;
}

/** The trimmed text, null when it is empty or null, undefined when the field is not there at all. */
export function optionalText(
  body: JsonRecord,
  name: string,
  label: string,
  maxLength = 120,
): string | null | undefined {
  const value = body[name];
  if (value === undefined || value === null) return value;
  if (typeof value !== 'string') throw refuse(name, `${label} must be a text.`);
  if (value.length > maxLength) throw refuse(name, `${label} must have at most ${maxLength} characters.`);
  // The length was checked before trimming, so outer spaces count toward the limit; a text of
  // nothing but spaces becomes null.
  return value.trim() || null;
}

/** Empty for what is no text, or longer than an address can be. */
export function normalEmail(value: unknown): string {
  const email = typeof value === 'string' ? value.trim().toLowerCase() : '';
  return email.length > 254 ? '' : email;
}

export function requiredEmail(body: JsonRecord): string {
  const email = normalEmail(body.email);
  // The empty result of normalEmail fails here too, so a missing email gets the same refusal as a
  // malformed one.
  if (!/^[^\s@]+@[^\s@]+\.[^\s@.]{2,}$/.test(email)) {
    throw refuse('email', 'That is not a valid email address.');
  }
  return email;
}

export const PASSWORD_MIN = 8;

export function requiredPassword(body: JsonRecord): string {
  const { password } = body;
  if (typeof password !== 'string' || password.length < PASSWORD_MIN) {
    throw refuse('password', `The password must have at least ${PASSWORD_MIN} characters.`);
  }
  if (password.length > 200) throw refuse('password', 'The password must have at most 200 characters.');
  return password;
}

export function optionalPhone(body: JsonRecord, name: string, label: string): string | null | undefined {
  const phone = optionalText(body, name, label);
  // A plus, then 6 to 15 digits that do not start with zero; null and undefined skip the check.
  if (phone && !/^\+[1-9]\d{5,14}$/.test(phone)) throw refuse(name, `${label} is not a valid phone number.`);
  return phone;
}

export function optionalBirthdate(body: JsonRecord, now: number): string | null | undefined {
  const text = optionalText(body, 'birthdate', 'The birthdate');
  if (!text) return text;
  const date = new Date(`${text}T00:00:00Z`);
  // A date that cannot be parsed has the time NaN, which fails the comparison with now, so
  // toISOString, which would throw on it, is not reached. Comparing with toISOString refuses a day
  // that the parser moved on, such as 2023-02-30 turned into 2023-03-02.
  const exists = /^\d{4}-\d{2}-\d{2}$/.test(text) && date.getTime() <= now && date.toISOString().startsWith(text);
  if (!exists) throw refuse('birthdate', 'The birthdate must be a past date, written as year-month-day.');
  return text;
}

export function optionalChoice<Choice extends string>(
  body: JsonRecord,
  name: string,
  choices: readonly Choice[],
): Choice | undefined {
  const value = body[name];
  if (value === undefined) return undefined;
  // Unlike in optionalText, null is refused here, as it is none of the choices.
  if (!choices.includes(value as Choice)) throw refuse(name, `${name} must be one of ${choices.join(', ')}.`);
  return value as Choice;
}
