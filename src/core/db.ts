import type { Database } from '#/platform/storage/contract';
import { sqlite } from '#/platform/storage/sqlite';

let present: boolean | undefined;
const connections = new Map<string, Promise<Database>>();

export function available(): boolean {
  present ??= sqlite.isAvailable();
  return present;
}

/**
 * Every write to the file goes through `runExclusive`, under the file's name; reads need not wait.
 * A file that could not be opened stays shut until the app restarts.
 */
export function getDb(name: string): Promise<Database> {
  if (!available()) return Promise.reject(new Error('SQLite is unavailable'));
  let connection = connections.get(name);
  if (!connection) {
    connection = sqlite.open(name);
    connections.set(name, connection);
  }
  return connection;
}

export async function addColumn(db: Database, table: string, column: string, type: string): Promise<void> {
  const columns = await db.all<{ name: string }>(`PRAGMA table_info(${table})`);
  if (!columns.some(({ name }) => name === column)) await db.exec(`ALTER TABLE ${table} ADD COLUMN ${column} ${type}`);
}

/** Step n brings a file of version n - 1 to version n. A step cut short runs again, so each must bear that. */
export type Migration = (db: Database) => Promise<void>;

/** A file of a later version of the app is used as it is. */
export async function runMigrations(db: Database, steps: readonly Migration[]): Promise<void> {
  const row = await db.first<{ user_version: number }>('PRAGMA user_version');
  for (let version = (row?.user_version ?? 0) + 1; version <= steps.length; version++) {
    await steps[version - 1](db);
    await db.exec(`PRAGMA user_version = ${version}`);
  }
}
