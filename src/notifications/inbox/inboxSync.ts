import { getAuthToken } from '#/core/api';
import { conf } from '#/core/conf';
import { available } from '#/core/db';
import { asRead } from '#/notifications/mirror';
import type { ServerNotification } from './inboxApi';
import * as server from './inboxApi';
import type { InboxNotification } from './inboxTable';
import * as table from './inboxTable';
import { addMark, addMarkOnAll, type Reader, readHere, repeatMarks } from './readMarks';

const { inbox_window, forward_limit, page_size } = conf.notifications;

/** Where there is no SQLite, the inbox lives here until the app closes. */
let memory: InboxNotification[] = [];

/** How many read marks were made in this run. */
let marksMade = 0;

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

export const unreadOf = (items: readonly InboxNotification[]): number => items.filter(({ read }) => !read).length;

export interface Synced {
  items: InboxNotification[];
  /** Those that only the server has are among them. */
  unread: number;
  /** Null when the answer says nothing about older notifications. */
  hasMoreBefore: boolean | null;
}

export async function syncInbox(reader: Reader): Promise<Synced> {
  const token = getAuthToken();
  const before = marksMade;
  const synced = await fetchNewer(reader);
  // The server may have counted what was read meanwhile, or not: it is asked again.
  if (marksMade > before) return { ...(await syncInbox(reader)), hasMoreBefore: synced.hasMoreBefore };
  // It is told only now, so that its count surely holds what it had not heard of.
  const untold = await repeatMarks(reader, token);
  return untold === 0 ? synced : { ...synced, unread: Math.max(unreadOf(synced.items), synced.unread - untold) };
}

async function getPage(reader: Reader, query: Parameters<typeof server.getNotifications>[0]) {
  const isRead = await readHere(reader);
  const page = await server.getNotifications(query);
  const now = new Date().toISOString();
  const asLeft = (record: ServerNotification) =>
    isRead(record.id) ? { ...record, read_at: record.read_at ?? now } : record;
  return { ...page, records: page.records.map(asLeft) };
}

async function fetchNewer(reader: Reader): Promise<Synced> {
  let cursor = available() ? await table.maxId() : 0;
  if (cursor === 0) {
    const { records, unread, hasMoreBefore } = await getPage(reader, { limit: inbox_window });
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
    const { records, sent, unread } = await getPage(reader, { afterId, limit: forward_limit });
    await table.upsert(records);
    cursor = Math.max(cursor, ...records.map(({ id }) => id));
    // A full page that brings nothing newer would be asked for without end.
    if (sent < forward_limit || cursor === afterId) return { items: await localInbox(), unread, hasMoreBefore: null };
  }
}

export async function loadOlder(
  reader: Reader,
): Promise<{ items: InboxNotification[]; got: number; hasMoreBefore: boolean }> {
  const askedIn = generation;
  const cursor = available() ? await table.minId() : (memory.at(-1)?.id ?? 0);
  if (cursor === 0) return { items: await localInbox(), got: 0, hasMoreBefore: false };
  const { records, hasMoreBefore } = await getPage(reader, { beforeId: cursor, limit: page_size });
  if (askedIn !== generation) return { items: await localInbox(), got: 0, hasMoreBefore: false };
  if (available()) await table.upsert(records);
  else mergeIntoMemory(records);
  return { items: await localInbox(), got: records.length, hasMoreBefore };
}

export async function markRead(reader: Reader, id: number): Promise<void> {
  marksMade++;
  if (available()) await table.markRead(id);
  else memory = memory.map((item) => (item.id === id ? asRead(item) : item));
  await addMark(reader, id);
}

export async function markAllRead(reader: Reader): Promise<void> {
  marksMade++;
  const newest = available() ? await table.maxId() : (memory[0]?.id ?? 0);
  if (available()) await table.markAllRead();
  else memory = memory.map(asRead);
  if (newest > 0) await addMarkOnAll(reader, newest);
}

export async function clearInbox(): Promise<void> {
  generation++;
  memory = [];
  if (available()) await table.clear();
}
