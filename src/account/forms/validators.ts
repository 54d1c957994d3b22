// The smaller sets of numbering rules let through three times as many numbers with a digit missing.
import { AsYouType, type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/max';

export const isEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(text.trim());

export const formatPhoneAsYouType = (text: string, country: string): string =>
  new AsYouType(country as CountryCode).input(text);

export function isValidPhone(text: string, country: string): boolean {
  return text.trim() === '' || toE164(text, country) !== null;
}

export function toE164(text: string, country: string): string | null {
  const phone = parsePhoneNumberFromString(text.trim(), country as CountryCode);
  return phone?.isValid() ? phone.number : null;
}

/** For a number stored without an international prefix the country is empty and the text comes back as it is. */
export function nationalFromE164(stored?: string | null): { country: string; national: string } {
  const phone = stored ? parsePhoneNumberFromString(stored) : undefined;
  return phone
    ? { country: phone.country ?? '', national: phone.nationalNumber }
    : { country: '', national: stored ?? '' };
}

/** Puts the digits of any text into YYYY-MM-DD, as far as they go. */
export function maskDate(text: string): string {
  const digits = text.replace(/\D/g, '');
  return [digits.slice(0, 4), digits.slice(4, 6), digits.slice(6, 8)].filter(Boolean).join('-');
}

/** An existing day, not before `minYear` and not in the future. */
export function isValidDate(text: string, { minYear = 1900 }: { minYear?: number } = {}): boolean {
  const parts = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text.trim());
  if (!parts || Number(parts[1]) < minYear) return false;
  // JavaScript reads a day that does not exist, such as 31 April, as one of the next month.
  const date = new Date(`${parts[0]}T00:00:00Z`);
  return date.getTime() <= Date.now() && date.toISOString().startsWith(parts[0]);
}
