import type { SQLiteDatabase } from 'expo-sqlite';
import initSqlJs, { type Database as SqlJs } from 'sql.js';
import type { Sqlite, SqlValue } from '#/platform/storage/contract';
import { wrapDatabase } from '#/platform/storage/expoDatabase';

const engine = initSqlJs();
let files = new Map<string, SqlJs>();

/** What the app uses of expo-sqlite's database. */
function asExpo(db: SqlJs): SQLiteDatabase {
  const all = (sql: string, params: SqlValue[]) => {
    const statement = db.prepare(sql, params);
    const rows: unknown[] = [];
    while (statement.step()) rows.push(statement.getAsObject());
    statement.free();
    return rows;
  };
  const methods = {
    execAsync: async (sql: string) => void db.exec(sql),
    prepareAsync: async (sql: string) => ({
      async executeAsync(params: SqlValue[]) {
        db.run(sql, params);
        const changes = db.getRowsModified();
        return { changes, lastInsertRowId: db.exec('SELECT last_insert_rowid()')[0].values[0][0] };
      },
      async finalizeAsync() {},
    }),
    getAllAsync: async (sql: string, params: SqlValue[]) => all(sql, params),
    getFirstAsync: async (sql: string, params: SqlValue[]) => all(sql, params)[0] ?? null,
  };
  return methods as unknown as SQLiteDatabase;
}

/** Real SQLite, its files in memory: opening a name again, also from a reloaded module, finds the rows. */
export const sqlite: Sqlite & { clear(): void } = {
  isAvailable: () => true,
  async open(fileName) {
    const { Database: Engine } = await engine;
    const file = files.get(fileName) ?? new Engine();
    files.set(fileName, file);
    return wrapDatabase(asExpo(file));
  },
  clear() {
    files = new Map();
  },
};
