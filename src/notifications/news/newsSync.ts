/*
 * Joins the announcements API to the place where news are kept: the SQLite table where there is
 * one, otherwise an array in memory. A sync fetches first, then replaces the list and returns it
 * as read back from the store, so a failed request leaves the old list as it was.
 */
import { available } from '#/core/db';
import { asRead } from '#/notifications/mirror';
import { getAnnouncements, type ServerAnnouncement } from './newsApi';
import type { Announcement } from './newsTable';
import * as table from './newsTable';

/** Where there is no SQLite, the news live here until the app closes. */
let memory: Announcement[] = [];

/** The fresh list with the read marks of the previous one. */
export function preserveRead(fresh: readonly ServerAnnouncement[], previous: readonly Announcement[]): Announcement[] {
  // Only items in the fresh list survive. If a was read and b was not, a fresh list of a and c
  // gives a with its old time and c as unread, and b is gone.
  const readAt = new Map(previous.map(({ id, read_at }) => [id, read_at]));
  return fresh.map((item) => {
    const read_at = readAt.get(item.id) ?? null;
    return { ...item, read_at, read: Boolean(read_at) };
  });
}

export const local = async (): Promise<Announcement[]> => (available() ? table.getAll() : memory);

export async function sync(): Promise<Announcement[]> {
  const fresh = await getAnnouncements();
  if (available()) await table.replaceAll(fresh);
  else memory = preserveRead(fresh, memory);
  return local();
}

export async function markRead(id: string): Promise<void> {
  if (available()) await table.markRead(id);
  else memory = memory.map((item) => (item.id === id ? asRead(item) : item));
}

export async function clearNews(): Promise<void> {
  memory = [];
  if (available()) await table.clear();
}
