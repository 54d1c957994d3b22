/*
 * Stores the announcements in a local SQLite file, together with read marks that the server does
 * not know. Each sync replaces the list in one transaction, updating known rows in place so that
 * their marks survive, and then trims it to a fixed number of rows. Reading turns the flat link
 * columns back into an object and derives the read flag from read_at.
 */
import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { openedOnce } from '#/notifications/mirror';
import type { ServerAnnouncement } from './newsApi';

export interface Announcement extends ServerAnnouncement {
  /** Known to this device only. */
  read_at: string | null;
  /**
   * Has no column of its own; getAll works it out from read_at.
   */
  read: boolean;
}

const FILE = 'halvorex-news.db';

const init = openedOnce(FILE, async (db) => {
  await db.exec(`PRAGMA journal_mode = WAL;
    CREATE TABLE IF NOT EXISTS announcements (
      id TEXT PRIMARY KEY, title TEXT, body TEXT, link_url TEXT, link_label TEXT, published_at TEXT, read_at TEXT);
    CREATE INDEX IF NOT EXISTS idx_news_read ON announcements (read_at);`);
  // Files of the first version lack these two; elsewhere adding them fails and changes nothing.
  for (const column of ['link_url', 'link_label']) {
    // Each column has its own statement and its own catch, so a failure on the first does not keep
    // the second from being added.
    await db.exec(`ALTER TABLE announcements ADD COLUMN ${column} TEXT`).catch(() => {});
  }
});

/** The device follows the server's list; only its own read marks stay. */
export async function replaceAll(items: readonly ServerAnnouncement[]): Promise<void> {
  const db = await init();
  await runExclusive(FILE, () =>
    db.transaction(async () => {
      // The statement leaves out read_at, so a new row starts with null and a known one keeps its
      // time.
      for (const { id, title, body, link, published_at } of items) {
        await db.run(
          `INSERT INTO announcements (id, title, body, link_url, link_label, published_at) VALUES (?, ?, ?, ?, ?, ?)
           ON CONFLICT (id) DO UPDATE SET title = excluded.title, body = excluded.body, link_url = excluded.link_url,
             link_label = excluded.link_label, published_at = excluded.published_at`,
          [id, title, body, link?.url ?? null, link?.label ?? null, published_at],
        );
      }
      // The ids travel as one JSON array, so the statement has a single parameter however long the
      // list is. An empty list becomes [] and deletes all rows.
      await db.run('DELETE FROM announcements WHERE id NOT IN (SELECT value FROM json_each(?))', [
        JSON.stringify(items.map(({ id }) => id)),
      ]);
    }),
  );
  // Dates are compared as text, and SQLite sorts null lowest, so undated rows go first. With a
  // limit of 2, an undated row goes before those of 2026-01-01 and 2026-02-01.
  await runExclusive(FILE, () =>
    db.run(
      `DELETE FROM announcements WHERE id NOT IN
         (SELECT id FROM announcements ORDER BY published_at DESC, id DESC LIMIT ?)`,
      [conf.announcements.maxRows],
    ),
  );
}

/** Newest first. */
export async function getAll(): Promise<Announcement[]> {
  const db = await init();
  const rows = await db.all<
    Omit<Announcement, 'link' | 'read'> & { link_url: string | null; link_label: string | null }
  >('SELECT * FROM announcements ORDER BY published_at DESC, id DESC');
  // A row without a url has no link, even if a label is stored.
  return rows.map(({ link_url, link_label, ...row }) => ({
    ...row,
    title: row.title ?? '',
    body: row.body ?? '',
    link: link_url ? { url: link_url, label: link_label } : null,
    read: Boolean(row.read_at),
  }));
}

/**
 * A second call keeps the first read time, and an id that is not stored changes nothing.
 */
export async function markRead(id: string): Promise<void> {
  const db = await init();
  await runExclusive(FILE, () =>
    db.run('UPDATE announcements SET read_at = COALESCE(read_at, ?) WHERE id = ?', [new Date().toISOString(), id]),
  );
}

export async function clear(): Promise<void> {
  const db = await init();
  await runExclusive(FILE, () => db.run('DELETE FROM announcements'));
}
