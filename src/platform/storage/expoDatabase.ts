import type { SQLiteDatabase } from 'expo-sqlite';
import type { Database } from './contract';

export function wrapDatabase(db: SQLiteDatabase): Database {
  return {
    exec: (sql) => db.execAsync(sql),
    async run(sql, params = []) {
      const statement = await db.prepareAsync(sql);
      try {
        const { changes, lastInsertRowId } = await statement.executeAsync(params);
        return { changes, lastInsertRowId };
      } finally {
        // After a failed run this fails too. `db.runAsync` would tell only of that, not of a full disk.
        await statement.finalizeAsync().catch(() => {});
      }
    },
    all: (sql, params = []) => db.getAllAsync(sql, params),
    first: (sql, params = []) => db.getFirstAsync(sql, params),
    async transaction(job) {
      await db.execAsync('BEGIN IMMEDIATE');
      try {
        const result = await job();
        await db.execAsync('COMMIT');
        return result;
      } catch (error) {
        await db.execAsync('ROLLBACK').catch(() => {});
        throw error;
      }
    },
  };
}
