import type { InboxNotification } from '#/notifications/inbox/inboxTable';
import type { Announcement } from '#/notifications/news/newsTable';
import { tokens } from '#/ui/theme';

/** One alert card of the home screen. */
export interface Aviso {
  key: string;
  kind: 'notif' | 'news';
  notifId: number | null;
  newsId: string | null;
  tag: string;
  accent: string;
  title: string;
  body: string | null;
  at: string | null;
}

export function notifSeverityColor(severity: string | null): string {
  if (severity === 'critical') return tokens.color.danger;
  return severity === 'warning' ? tokens.color.amber : tokens.color.green;
}

/** "game_signup" gives "GAME". */
export const notifTypeTag = (type: string | null): string =>
  (type ?? '').split((type ?? '').includes('.') ? '.' : '_')[0].toUpperCase();

export const fromNotification = ({ id, type, severity, title, body, created_at }: InboxNotification): Aviso => ({
  key: `n:${id}`,
  kind: 'notif',
  notifId: id,
  newsId: null,
  tag: notifTypeTag(type),
  accent: notifSeverityColor(severity),
  title,
  body,
  at: created_at,
});

export const fromAnnouncement = ({ id, title, body, published_at }: Announcement, tag: string): Aviso => ({
  key: `a:${id}`,
  kind: 'news',
  notifId: null,
  newsId: id,
  tag,
  accent: tokens.color.amber,
  title,
  body,
  at: published_at,
});

/** Newest first; what has no time comes last. */
function sortByRecency(a: Aviso, b: Aviso): number {
  const [left, right] = [a.at ?? '', b.at ?? ''];
  return left > right ? -1 : left < right ? 1 : 0;
}

export const sortAvisos = (avisos: readonly Aviso[]): Aviso[] => [...avisos].sort(sortByRecency);
