import { getDb } from '#/core/db';
import type { Database } from '#/platform/storage/contract';
import { secureStorage } from '#/platform/storage/secureStorage';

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
  const owner = String(userId);
  const previous = await secureStorage.get(key).catch(() => null);
  if (previous === owner) return;
  await clear();
  await secureStorage.set(key, owner).catch(() => {});
}
