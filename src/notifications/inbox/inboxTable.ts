import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { openedOnce } from '#/notifications/mirror';
import type { NotifPayload } from '#/notifications/routing';

export interface ServerNotification {
  id: number;
  uuid?: string | null;
  type?: string | null;
  category?: string | null;
  severity?: string | null;
  title?: string | null;
  body?: string | null;
  data?: NotifPayload | null;
  created_at?: string | null;
  read_at?: string | null;
  seen_at?: string | null;
}

export interface InboxNotification extends Required<ServerNotification> {
  title: string;
  read: boolean;
}

const FILE = 'halvorex-notifs.db';

const open = openedOnce(FILE, (db) =>
  db.exec(`PRAGMA journal_mode = WAL;
    CREATE TABLE IF NOT EXISTS notifications (
      id INTEGER PRIMARY KEY, uuid TEXT, type TEXT, category TEXT, severity TEXT, title TEXT, body TEXT, data TEXT,
      created_at TEXT, read_at TEXT, seen_at TEXT);
    CREATE INDEX IF NOT EXISTS idx_notifs_read ON notifications (read_at);`),
);

const write = async (sql: string, params?: (string | number)[]): Promise<void> => {
  const db = await open();
  await runExclusive(FILE, () => db.run(sql, params));
};

/** A read mark of this device outlives what the server sends later. */
export async function upsert(records: readonly ServerNotification[]): Promise<void> {
  if (records.length === 0) return;
  const db = await open();
  await runExclusive(FILE, () =>
    db.transaction(async () => {
      for (const record of records) {
        await db.run(
          `INSERT INTO notifications
             (id, uuid, type, category, severity, title, body, data, created_at, read_at, seen_at)
           VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
           ON CONFLICT (id) DO UPDATE SET
             uuid = excluded.uuid, type = excluded.type, category = excluded.category, severity = excluded.severity,
             title = excluded.title, body = excluded.body, data = excluded.data, created_at = excluded.created_at,
             read_at = COALESCE(read_at, excluded.read_at), seen_at = COALESCE(seen_at, excluded.seen_at)`,
          [
            record.id,
            record.uuid ?? null,
            record.type ?? null,
            record.category ?? null,
            record.severity ?? null,
            record.title ?? '',
            record.body ?? '',
            JSON.stringify(record.data ?? {}),
            record.created_at ?? null,
            record.read_at ?? null,
            record.seen_at ?? null,
          ],
        );
      }
    }),
  );
  await write('DELETE FROM notifications WHERE id NOT IN (SELECT id FROM notifications ORDER BY id DESC LIMIT ?)', [
    conf.notifications.maxRows,
  ]);
}

function parsePayload(text: string | null): NotifPayload | null {
  if (!text) return null;
  try {
    return JSON.parse(text);
  } catch {
    return {};
  }
}

/** Newest first. */
export async function getNotifications(): Promise<InboxNotification[]> {
  const db = await open();
  const rows = await db.all<Omit<InboxNotification, 'data' | 'read'> & { data: string | null }>(
    'SELECT * FROM notifications ORDER BY id DESC',
  );
  return rows.map((row) => ({
    ...row,
    title: row.title ?? '',
    data: parsePayload(row.data),
    read: Boolean(row.read_at),
  }));
}

const number = async (expression: string): Promise<number> => {
  const db = await open();
  const row = await db.first<{ value: number | null }>(`SELECT ${expression} AS value FROM notifications`);
  return row?.value ?? 0;
};

export const maxId = () => number('MAX(id)');
export const minId = () => number('MIN(id)');
export const unreadCount = () => number('COUNT(*) - COUNT(read_at)');

const SET_READ = 'UPDATE notifications SET read_at = COALESCE(read_at, ?1), seen_at = COALESCE(seen_at, ?1)';

export const markRead = (id: number) => write(`${SET_READ} WHERE id = ?2`, [new Date().toISOString(), id]);
export const markAllRead = () => write(`${SET_READ} WHERE read_at IS NULL`, [new Date().toISOString()]);
export const clear = () => write('DELETE FROM notifications');
