import type { Database } from '#/platform/contracts';
import { sqlite } from '#/platform/storage/sqlite';

/** Every write to a database file goes through it, under the file's name; reads need not wait. */
export { runExclusive } from './exclusive';

let present: boolean | undefined;
const connections = new Map<string, Promise<Database>>();

export function available(): boolean {
  present ??= sqlite.isAvailable();
  return present;
}

/** A file that could not be opened stays shut until the app restarts. */
export function getDb(name: string): Promise<Database> {
  if (!available()) return Promise.reject(new Error('SQLite is unavailable'));
  let connection = connections.get(name);
  if (!connection) {
    connection = sqlite.open(name);
    connections.set(name, connection);
  }
  return connection;
}
