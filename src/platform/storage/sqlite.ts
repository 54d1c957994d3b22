import { openDatabaseAsync } from 'expo-sqlite';
import type { Sqlite } from './contract';
import { wrapDatabase } from './expoDatabase';

export const sqlite: Sqlite = {
  isAvailable: () => true,
  open: async (fileName) => wrapDatabase(await openDatabaseAsync(fileName)),
};
