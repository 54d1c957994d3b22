import { api, apiPath } from '#/core/api';
import { conf } from '#/core/conf';
import { available } from '#/core/db';
import type { InboxNotification, ServerNotification } from './inboxTable';
import * as table from './inboxTable';

const { inbox_window, forward_limit, page_size } = conf.notifications;

interface Cursor {
  after_id?: number;
  before_id?: number;
  limit: number;
}

async function fetchPage({ after_id, before_id, limit }: Cursor) {
  const query = new URLSearchParams();
  if (after_id) query.set('after_id', String(after_id));
  if (before_id) query.set('before_id', String(before_id));
  query.set('limit', String(limit));
  const answer = await api.get<{
    data?: ServerNotification[];
    meta?: { has_more_before?: boolean; unread_count?: number };
  } | null>(`/notifications?${query}`);
  return {
    records: answer?.data ?? [],
    hasMoreBefore: answer?.meta?.has_more_before ?? false,
    unread: answer?.meta?.unread_count ?? 0,
  };
}

/** Where there is no SQLite, the inbox lives here until the app closes. */
let memory: InboxNotification[] = [];

const fromServer = (record: ServerNotification): InboxNotification => ({
  uuid: null,
  type: null,
  category: null,
  severity: null,
  body: null,
  data: null,
  created_at: null,
  read_at: null,
  seen_at: null,
  ...record,
  title: record.title ?? '',
  read: Boolean(record.read_at),
});

function mergeIntoMemory(records: readonly ServerNotification[]): void {
  const byId = new Map(memory.map((item) => [item.id, item]));
  for (const record of records) {
    const known = byId.get(record.id);
    const fresh = fromServer(record);
    const read_at = known?.read_at ?? fresh.read_at;
    byId.set(record.id, { ...fresh, read_at, read: Boolean(read_at) });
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
  let cursor = available() ? await table.maxId() : 0;
  if (cursor === 0) {
    const { records, unread, hasMoreBefore } = await fetchPage({ limit: inbox_window });
    if (available()) await table.upsert(records);
    else {
      const kept = new Set(records.map(({ id }) => id));
      memory = memory.filter(({ id }) => kept.has(id));
      mergeIntoMemory(records);
    }
    return { items: await localInbox(), unread, hasMoreBefore };
  }
  for (;;) {
    const { records, unread } = await fetchPage({ after_id: cursor, limit: forward_limit });
    await table.upsert(records);
    cursor = Math.max(cursor, ...records.map(({ id }) => id));
    if (records.length < forward_limit) return { items: await localInbox(), unread, hasMoreBefore: null };
  }
}

export async function loadOlder(): Promise<{ items: InboxNotification[]; got: number; hasMoreBefore: boolean }> {
  const cursor = available() ? await table.minId() : (memory.at(-1)?.id ?? 0);
  if (cursor === 0) return { items: await localInbox(), got: 0, hasMoreBefore: false };
  const { records, hasMoreBefore } = await fetchPage({ before_id: cursor, limit: page_size });
  if (available()) await table.upsert(records);
  else mergeIntoMemory(records);
  return { items: await localInbox(), got: records.length, hasMoreBefore };
}

export const unread = async (): Promise<number> =>
  available() ? table.unreadCount() : memory.filter((item) => !item.read).length;

export const asRead = (item: InboxNotification): InboxNotification => ({
  ...item,
  read: true,
  read_at: item.read_at ?? new Date().toISOString(),
});

// The device's own marks count at once; the server hears of them when it can.
export async function markRead(id: number): Promise<void> {
  if (available()) await table.markRead(id);
  else memory = memory.map((item) => (item.id === id ? asRead(item) : item));
  void api.post(apiPath`/notifications/${id}/read`).catch(() => {});
}

export async function markAllRead(): Promise<void> {
  if (available()) await table.markAllRead();
  else memory = memory.map(asRead);
  void api.post('/notifications/read-all').catch(() => {});
}

export async function clearInbox(): Promise<void> {
  memory = [];
  if (available()) await table.clear();
}
