import { fmtFriendlyDate, money } from '#/games/format';
import type { Game } from '#/games/games';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { tokens } from '#/ui/theme';

/** Between the facts of one line. */
export const DOT = '  ·  ';

/** Stands in for a missing logo. */
export const initials = ({ field, title }: Game) => [...(field ?? title).trim()].slice(0, 2).join('').toUpperCase();

export const capacityText = ({ capacity }: Game, lang: string) => capacity ?? t(lang, 'games.unlimited');

export function entryPrice({ pricing: { entry_fee, currency } }: Game, lang: string): string | null {
  if (entry_fee === null) return null;
  return entry_fee > 0 ? money(entry_fee, currency) : t(lang, 'games.free');
}

export const rentalPrice = ({ rental, pricing: { rental_fee, currency } }: Game): string | null =>
  rental.allowed && rental_fee !== null ? money(rental_fee, currency) : null;

/** The user's place in a game, or null without one. */
export function standing({ signed_status }: Game, lang: string) {
  if (signed_status === 'going') return { label: t(lang, 'games.signed'), color: tokens.color.green };
  if (signed_status === 'waitlist') return { label: t(lang, 'games.waitlisted'), color: tokens.color.amber };
  return null;
}

export function signupWindow({ signup_open, signups_open_at, signups_close_at }: Game, lang: string): string {
  if (!signup_open) return t(lang, 'games.window_closed');
  const day = (iso: string) => ({ d: fmtFriendlyDate(iso, lang) ?? '' });
  if (signups_close_at) return fill(t(lang, 'games.window_open_until'), day(signups_close_at));
  if (signups_open_at && Date.parse(signups_open_at) > Date.now()) {
    return fill(t(lang, 'games.window_opens'), day(signups_open_at));
  }
  return t(lang, 'games.window_open');
}
