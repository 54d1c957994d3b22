import { two } from '#/i18n/dates';

function split(seconds: number) {
  const whole = Math.max(0, Math.floor(seconds));
  return { h: Math.floor(whole / 3600), m: Math.floor(whole / 60) % 60, s: whole % 60 };
}

/** "1:15", "1:02:05" */
export function fmtClock(seconds: number): string {
  const { h, m, s } = split(seconds);
  return h > 0 ? `${h}:${two(m)}:${two(s)}` : `${m}:${two(s)}`;
}

/** "45s", "2m 5s", "1h 2m" */
export function fmtMovingTime(seconds: number): string {
  const { h, m, s } = split(seconds);
  if (h > 0) return `${h}h ${m}m`;
  return m > 0 ? `${m}m ${s}s` : `${s}s`;
}

/** Local, "07:05". */
export function fmtTimeOfDay(t: number): string {
  const date = new Date(t * 1000);
  return `${two(date.getHours())}:${two(date.getMinutes())}`;
}
