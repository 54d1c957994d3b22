import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const ROOT = fileURLToPath(new URL('../../..', import.meta.url));
export const ASSETS = join(ROOT, 'assets');

/** Each is a folder with a `recipes.ts` and a `sheets.ts`. */
const GROUPS = ['figures', 'weapons', 'targets', 'props', 'scenery', 'sounds', 'catalogue'];

interface Selection<Item> {
  /** The names from the command line: of groups or of items. None means everything. */
  wanted: string[];
  load(group: string): Promise<Item[]>;
  nameOf(item: Item): string;
}

export async function select<Item>({ wanted, load, nameOf }: Selection<Item>): Promise<Item[]> {
  const all: { item: Item; names: string[] }[] = [];
  for (const group of GROUPS) {
    for (const item of await load(group)) all.push({ item, names: [group, nameOf(item)] });
  }
  const unknown = wanted.filter((name) => !all.some(({ names }) => names.includes(name)));
  if (unknown.length) {
    console.error(`Not found: ${unknown.join(', ')}`);
    process.exit(1);
  }
  return all
    .filter(({ names }) => !wanted.length || names.some((name) => wanted.includes(name)))
    .map(({ item }) => item);
}
