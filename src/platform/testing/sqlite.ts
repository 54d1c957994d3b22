import initSqlJs, { type Database as SqlJs } from 'sql.js';
import type { Database, Sqlite, SqlValue } from '#/platform/storage/contract';

const engine = initSqlJs();
let files = new Map<string, SqlJs>();

function wrap(db: SqlJs): Database {
  const all = <Row>(sql: string, params: SqlValue[] = []): Row[] => {
    const statement = db.prepare(sql, params);
    const rows: Row[] = [];
    while (statement.step()) rows.push(statement.getAsObject() as Row);
    statement.free();
    return rows;
  };
  const database: Database = {
    exec: async (sql) => void db.exec(sql),
    async run(sql, params = []) {
      db.run(sql, params);
      const changes = db.getRowsModified();
      return { changes, lastInsertRowId: all<{ id: number }>('SELECT last_insert_rowid() AS id')[0].id };
    },
    all: async <Row>(sql: string, params?: SqlValue[]) => all<Row>(sql, params),
    first: async <Row>(sql: string, params?: SqlValue[]) => all<Row>(sql, params)[0] ?? null,
    async transaction(job) {
      db.exec('BEGIN IMMEDIATE');
      try {
        const result = await job();
        db.exec('COMMIT');
        return result;
      } catch (error) {
        db.exec('ROLLBACK');
        throw error;
      }
    },
  };
  return database;
}

/** Real SQLite, its files in memory: opening a name again, also from a reloaded module, finds the rows. */
export const sqlite: Sqlite & { clear(): void } = {
  isAvailable: () => true,
  async open(fileName) {
    const { Database: Engine } = await engine;
    const file = files.get(fileName) ?? new Engine();
    files.set(fileName, file);
    return wrap(file);
  },
  clear() {
    files = new Map();
  },
};
