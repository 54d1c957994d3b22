import type { SQLiteDatabase } from 'expo-sqlite';
import type { Database } from './contract';

export function wrapDatabase(db: SQLiteDatabase): Database {
  return {
    exec: (sql) => db.execAsync(sql),
    async run(sql, params = []) {
      const result = await db.runAsync(sql, params);
      return { changes: result.changes, lastInsertRowId: result.lastInsertRowId };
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
