import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Lists of plain records, kept in memory and, given a folder, in one JSON file there. */
export interface Store {
  list<Row>(name: string): Row[];
  save(): void;
}

export function openStore(folder?: string): Store {
  const file = folder && join(folder, 'server.json');
  const lists = new Map<string, unknown[]>(file ? readLists(file) : []);
  return {
    list<Row>(name: string) {
      const rows = lists.get(name) ?? [];
      lists.set(name, rows);
      return rows as Row[];
    },
    save() {
      if (!file) return;
      mkdirSync(folder, { recursive: true });
      writeFileSync(`${file}.new`, JSON.stringify([...lists]), { mode: 0o600 });
      renameSync(`${file}.new`, file);
    },
  };
}

function readLists(file: string): [string, unknown[]][] {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return [];
    throw new Error(`${file} cannot be read. Remove it to start with fresh sample data.`, { cause: error });
  }
}

export function removeWhere<Row>(rows: Row[], matches: (row: Row) => boolean): void {
  for (let index = rows.length - 1; index >= 0; index--) {
    if (matches(rows[index] as Row)) rows.splice(index, 1);
  }
}
