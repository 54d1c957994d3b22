/*
 * Keeps the server's notifications in a local SQLite file, so that the inbox can be listed and
 * marked without the network. Pages from the server come in through an upsert, are trimmed to a
 * fixed number of rows, and go out again as items whose read flag is derived from read_at. Each
 * access first awaits the opened database, and the writes then run under a lock keyed by the file
 * name, which the reads do not take. The highest and lowest stored ids serve as cursors for
 * fetching newer or older pages.
 */
import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { isRecord, parseJson } from '#/core/json';
import { openedOnce } from '#/notifications/mirror';
import type { ServerNotification } from './inboxApi';

export interface InboxNotification extends ServerNotification {
  read: boolean;
}

const FILE = 'halvorex-notifs.db';

const init = openedOnce(FILE, (db) =>
  db.exec(`PRAGMA journal_mode = WAL;
    CREATE TABLE IF NOT EXISTS notifications (
      id INTEGER PRIMARY KEY, uuid TEXT, type TEXT, category TEXT, severity TEXT, title TEXT, body TEXT, data TEXT,
      created_at TEXT, read_at TEXT, seen_at TEXT);
    CREATE INDEX IF NOT EXISTS idx_notifs_read ON notifications (read_at);`),
);

/**
 * Shares its lock key with the transaction in upsert, so that a single statement does not slip in
 * between the rows of a page.
 */
const write = async (sql: string, params?: (string | number)[]): Promise<void> => {
  const db = await init();
  await runExclusive(FILE, () => db.run(sql, params));
};

/** A read mark of this device outlives what the server sends later. */
export async function upsert(records: readonly ServerNotification[]): Promise<void> {
  if (records.length === 0) return;
  const db = await init();
  await runExclusive(FILE, () =>
    db.transaction(async () => {
      for (const record of records) {
        // In the update part a bare read_at is the stored value and excluded.read_at the incoming
        // one. A row read here at 10:00 keeps 10:00 when the server sends null, and an unread row
        // takes the server's time, so no update turns a read row back to unread.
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
            record.uuid,
            record.type,
            record.category,
            record.severity,
            record.title,
            record.body ?? '',
            JSON.stringify(record.data ?? {}),
            record.created_at,
            record.read_at,
            record.seen_at,
          ],
        );
      }
    }),
  );
  // The highest ids win whatever their age or read state: with a limit of 3 and ids 5, 7, 8 and 9,
  // row 5 goes.
  await write('DELETE FROM notifications WHERE id NOT IN (SELECT id FROM notifications ORDER BY id DESC LIMIT ?)', [
    conf.notifications.maxRows,
  ]);
}

/**
 * Missing or empty text gives null, and a payload that is no record gives {}. As upsert writes {}
 * for absent data, a null from the server comes back as {}.
 */
function parsePayload(text: string | null): ServerNotification['data'] {
  if (!text) return null;
  const payload = parseJson(text);
  return isRecord(payload) ? payload : {};
}

/** Newest first. */
export async function getNotifications(): Promise<InboxNotification[]> {
  const db = await init();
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

/**
 * MAX and MIN over an empty table yield one row holding null, which becomes 0. Callers take 0 for
 * an empty table, so real ids must be above it. The expression goes into the SQL unescaped: pass
 * fixed text only.
 */
const number = async (expression: string): Promise<number> => {
  const db = await init();
  const row = await db.first<{ value: number | null }>(`SELECT ${expression} AS value FROM notifications`);
  return row?.value ?? 0;
};

export const maxId = () => number('MAX(id)');
export const minId = () => number('MIN(id)');

/**
 * ?1 is bound once and used twice, so both columns get the same moment unless one is already set:
 * a row seen at 9:00 and read at 10:00 keeps 9:00 as seen_at.
 */
const SET_READ = 'UPDATE notifications SET read_at = COALESCE(read_at, ?1), seen_at = COALESCE(seen_at, ?1)';

export const markRead = (id: number) => write(`${SET_READ} WHERE id = ?2`, [new Date().toISOString(), id]);
export const markAllRead = () => write(`${SET_READ} WHERE read_at IS NULL`, [new Date().toISOString()]);
export const clear = () => write('DELETE FROM notifications');
