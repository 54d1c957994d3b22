/*
 * Words for the live session: the notification, a group's name, the time left, the age of a
 * position and a distance. They are pure functions of their arguments, so a caller passes in the
 * language and the current time.
 */
import { fmtClock } from '#/grouptrack/replay/timeTexts';
import type { NotificationTexts } from '#/grouptrack/session/manager';
import type { Lang } from '#/i18n/languages';
import { t } from '#/i18n/t';

export const notificationTexts = (lang: Lang): NotificationTexts => ({
  title: t(lang, 'grouptrack.bg_notif_title'),
  body: t(lang, 'grouptrack.bg_notif_body'),
});

/**
 * An empty name falls back to the unnamed text too, which `??` would not do.
 */
export const groupName = (lang: Lang, name?: string | null): string => name || t(lang, 'grouptrack.unnamed');

export const countdownText = (expiresAt: number, now: number): string => fmtClock(expiresAt - now);

/**
 * Units are rounded down, so 3599 s is still 59 min. Every language but Spanish gets English.
 */
export function ageText(ageSec: number, lang: Lang): string {
  const spanish = lang === 'es';
  const minutes = Math.floor(ageSec / 60);
  const hours = Math.floor(ageSec / 3600);
  if (ageSec < 10) return spanish ? 'justo ahora' : 'just now';
  if (minutes === 0) return spanish ? `hace ${ageSec}s` : `${ageSec}s ago`;
  if (hours === 0) return spanish ? `hace ${minutes} min` : `${minutes} min ago`;
  return spanish ? `hace ${hours} h` : `${hours}h ago`;
}

/** Coarser than a recorded distance: it is read at a glance. */
export const rangeText = (metres: number): string =>
  metres < 1000 ? `${Math.round(metres)} m` : `${(metres / 1000).toFixed(1)} km`;
