/*
 * Turns a game's status, amounts and times into the colour and short texts shown for them. Names
 * of days and months come from fixed tables, Spanish for "es" and English for any other language.
 * fmtFriendly builds on fmtFriendlyDate, so both agree on what is a date.
 */
import { two } from '#/i18n/dates';
import { tokens } from '#/ui/theme';

export function statusColor(status: string): string {
  const { green, amber, danger, dim } = tokens.color;
  if (status === 'published' || status === 'scheduled') return green;
  if (status === 'live' || status === 'suspended') return amber;
  return status === 'cancelled' ? danger : dim;
}

/** Whole units, grouped by dots: "US$1.500". */
export function money(amount: number, currency?: string | null): string {
  // Rounded without the sign, because Math.round takes halves upwards: -2.5 would become -2, but
  // here it becomes 3 and then "-US$3".
  const whole = Math.round(Math.abs(amount));
  // Looks at the rounded value too, so that -0.4 reads "$0" and not "-$0".
  const sign = amount < 0 && whole > 0 ? '-' : '';
  return `${sign}${currency === 'USD' ? 'US$' : '$'}${String(whole).replace(/\B(?=(\d{3})+$)/g, '.')}`;
}

/**
 * Sunday and January come first, to match the indexes of getDay and getMonth.
 */
const ENGLISH = {
  days: 'Sun Mon Tue Wed Thu Fri Sat'.split(' '),
  months: 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' '),
};
const SPANISH = {
  days: 'Dom Lun Mar Mié Jue Vie Sáb'.split(' '),
  months: 'ene feb mar abr may jun jul ago sep oct nov dic'.split(' '),
};

/** "Sat 7 Jun", or null for what is no date. */
export function fmtFriendlyDate(iso: string | null, lang: string): string | null {
  // new Date(null) would be the start of 1970, so null and an empty text are turned into an
  // invalid date first.
  const date = new Date(iso || Number.NaN);
  if (Number.isNaN(date.getTime())) return null;
  const { days, months } = lang === 'es' ? SPANISH : ENGLISH;
  return `${days[date.getDay()]} ${date.getDate()} ${months[date.getMonth()]}`;
}

/** "Sat 7 Jun · 09:05", or null for what is no date. */
export function fmtFriendly(iso: string | null, lang: string): string | null {
  const day = fmtFriendlyDate(iso, lang);
  if (!iso || !day) return null;
  const date = new Date(iso);
  return `${day} · ${two(date.getHours())}:${two(date.getMinutes())}`;
}
