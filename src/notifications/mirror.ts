import { getDb } from '#/core/db';
import { asText, stored } from '#/core/stored';
import type { Database } from '#/platform/storage/contract';

/** Opens and prepares a local copy of the server's list on first use. A failed try is forgotten, the next one starts over. */
export function openedOnce(file: string, prepare: (db: Database) => Promise<void>): () => Promise<Database> {
  let ready: Promise<Database> | null = null;
  return () => {
    ready ??= getDb(file)
      .then(async (db) => {
        await prepare(db);
        return db;
      })
      .catch((error) => {
        ready = null;
        throw error;
      });
    return ready;
  };
}

/** Empties a local copy that another account has left behind: its messages are no one else's business. */
export async function keepOnlyFor(userId: string | number, key: string, clear: () => Promise<void>): Promise<void> {
  const owner = stored(key, asText);
  if ((await owner.read()) === String(userId)) return;
  await clear();
  await owner.write(String(userId));
}

/** What was read before keeps its time. */
export const asRead = <Item extends { read: boolean; read_at?: string | null }>(item: Item): Item => ({
  ...item,
  read: true,
  read_at: item.read_at ?? new Date().toISOString(),
});
