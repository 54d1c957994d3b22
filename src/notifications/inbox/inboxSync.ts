import { conf } from '#/core/conf';
import { available } from '#/core/db';
import { asRead } from '#/notifications/mirror';
import type { ServerNotification } from './inboxApi';
import * as server from './inboxApi';
import type { InboxNotification } from './inboxTable';
import * as table from './inboxTable';

const { inbox_window, forward_limit, page_size } = conf.notifications;

/** Where there is no SQLite, the inbox lives here until the app closes. */
let memory: InboxNotification[] = [];

/** The read marks made in this run, and how many of them the server has confirmed. */
let marks = { made: 0, confirmed: 0 };

/** Goes up when the inbox is emptied for another account. */
let generation = 0;

function mergeIntoMemory(records: readonly ServerNotification[]): void {
  const byId = new Map(memory.map((item) => [item.id, item]));
  for (const record of records) {
    const read_at = byId.get(record.id)?.read_at ?? record.read_at;
    byId.set(record.id, { ...record, read_at, read: Boolean(read_at) });
  }
  memory = [...byId.values()].sort((a, b) => b.id - a.id);
}

export const localInbox = async (): Promise<InboxNotification[]> => (available() ? table.getNotifications() : memory);

export interface Synced {
  items: InboxNotification[];
  unread: number;
  /** Null when the answer says nothing about older notifications. */
  hasMoreBefore: boolean | null;
}

export async function syncInbox(): Promise<Synced> {
  const { confirmed } = marks;
  const synced = await fetchNewer();
  // The server's count would bring the badge back for what it had not yet heard to be read.
  return marks.made > confirmed ? { ...synced, unread: await unread() } : synced;
}

async function fetchNewer(): Promise<Synced> {
  let cursor = available() ? await table.maxId() : 0;
  if (cursor === 0) {
    const { records, unread, hasMoreBefore } = await server.getNotifications({ limit: inbox_window });
    if (available()) await table.upsert(records);
    else {
      const kept = new Set(records.map(({ id }) => id));
      memory = memory.filter(({ id }) => kept.has(id));
      mergeIntoMemory(records);
    }
    return { items: await localInbox(), unread, hasMoreBefore };
  }
  for (;;) {
    const afterId = cursor;
    const { records, sent, unread } = await server.getNotifications({ afterId, limit: forward_limit });
    await table.upsert(records);
    cursor = Math.max(cursor, ...records.map(({ id }) => id));
    // A full page that brings nothing newer would be asked for without end.
    if (sent < forward_limit || cursor === afterId) return { items: await localInbox(), unread, hasMoreBefore: null };
  }
}

export async function loadOlder(): Promise<{ items: InboxNotification[]; got: number; hasMoreBefore: boolean }> {
  const askedIn = generation;
  const cursor = available() ? await table.minId() : (memory.at(-1)?.id ?? 0);
  if (cursor === 0) return { items: await localInbox(), got: 0, hasMoreBefore: false };
  const { records, hasMoreBefore } = await server.getNotifications({ beforeId: cursor, limit: page_size });
  if (askedIn !== generation) return { items: await localInbox(), got: 0, hasMoreBefore: false };
  if (available()) await table.upsert(records);
  else mergeIntoMemory(records);
  return { items: await localInbox(), got: records.length, hasMoreBefore };
}

export const unread = async (): Promise<number> =>
  available() ? table.unreadCount() : memory.filter((item) => !item.read).length;

/** The device's own marks count at once; the server is told once, and nobody waits for it. */
function tellServer(call: Promise<unknown>): void {
  const tally = marks;
  tally.made++;
  call.then(() => tally.confirmed++).catch(() => {});
}

export async function markRead(id: number): Promise<void> {
  if (available()) await table.markRead(id);
  else memory = memory.map((item) => (item.id === id ? asRead(item) : item));
  tellServer(server.markRead(id));
}

export async function markAllRead(): Promise<void> {
  if (available()) await table.markAllRead();
  else memory = memory.map(asRead);
  tellServer(server.markAllRead());
}

export async function clearInbox(): Promise<void> {
  generation++;
  marks = { made: 0, confirmed: 0 };
  memory = [];
  if (available()) await table.clear();
}
