import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const ROOT = fileURLToPath(new URL('../../..', import.meta.url));
export const ASSETS = join(ROOT, 'assets');

/** Each is a folder with a `recipes.ts` and a `sheets.ts`. */
export const GROUPS = ['figures', 'weapons', 'targets', 'props', 'scenery', 'sounds'];

interface Selection<Item> {
  /** The names from the command line: of groups or of items. None means everything. */
  wanted: string[];
  load(group: string): Promise<Item[]>;
  nameOf(item: Item): string;
}

/**
 * The items that were asked for. A group that does not load matters only if something wanted may be in it, so a
 * half-edited model never stands in the way of work on another.
 */
export async function select<Item>({ wanted, load, nameOf }: Selection<Item>): Promise<Item[]> {
  const onlyGroups = wanted.length > 0 && wanted.every((name) => GROUPS.includes(name));
  const chosen: Item[] = [];
  const missing = new Set(wanted);
  const failures: unknown[] = [];
  for (const group of onlyGroups ? wanted : GROUPS) {
    try {
      for (const item of await load(group)) {
        const names = [group, nameOf(item)];
        if (!wanted.length || names.some((name) => wanted.includes(name))) chosen.push(item);
        missing.delete(nameOf(item));
      }
      missing.delete(group);
    } catch (error) {
      failures.push(error);
    }
  }
  if (missing.size || (!wanted.length && failures.length)) {
    for (const failure of failures) console.error(failure);
    console.error(missing.size ? `Not found: ${[...missing].join(', ')}` : 'A group did not load.');
    process.exitCode = 1;
  }
  return chosen;
}
