import type { Page } from '@playwright/test';
import initSqlJs, { type Database, type SqlValue } from 'sql.js';
import { expect } from './app';

// The replicas' database as it lies in the browser: one file of expo-sqlite's pool, whose header begins with its name.
const POOL = { folder: 'expo-sqlite', name: '/halvorex-equipment.db\0', headerBytes: 4096 };

/** Gives the database as base64, after replacing it with `next`, if any. Runs in the page. */
async function exchange({ folder, name, headerBytes, next }: typeof POOL & { next?: string }): Promise<string> {
  const pool = await (await navigator.storage.getDirectory()).getDirectoryHandle(folder);
  for await (const handle of pool.values() as AsyncIterable<FileSystemFileHandle>) {
    const file = await handle.getFile();
    const header = await file.slice(0, headerBytes).arrayBuffer();
    if (!new TextDecoder().decode(header).startsWith(name)) continue;
    const bytes = next
      ? Uint8Array.from(atob(next), (byte) => byte.charCodeAt(0))
      : new Uint8Array(await file.slice(headerBytes).arrayBuffer());
    // Also for a mere look: it fails as long as the app holds the file.
    const stream = await handle.createWritable();
    await stream.write(new Blob([header, bytes]));
    await stream.close();
    return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
  }
  throw new Error('The app has made no database yet');
}

/** Closes the app, hands its database to `job`, and starts the app again with what that made of it. */
export async function withRegistryFile<Result>(page: Page, job: (db: Database) => Result): Promise<Result> {
  const app = page.url();
  await page.goto(new URL('/icon-192.png', app).href);
  let stored = '';
  await expect(async () => {
    stored = await page.evaluate(exchange, POOL);
  }).toPass({ timeout: 10_000 });
  const db = new (await initSqlJs()).Database(Buffer.from(stored, 'base64'));
  const result = job(db);
  await page.evaluate(exchange, { ...POOL, next: Buffer.from(db.export()).toString('base64') });
  db.close();
  await page.goto(app);
  return result;
}

/** The first column of what `sql` selects. */
export const column = (db: Database, sql: string): SqlValue[] => db.exec(sql)[0]?.values.map(([value]) => value) ?? [];

interface FileAccess {
  read(bytes: Uint8Array, options: { at: number }): number;
  write(bytes: Uint8Array, options: { at: number }): number;
}

/**
 * Runs `action` and kills the page at the worst moment: `text` has just reached the database file, and the rest of its
 * write has not. The app then starts again.
 */
export async function killWhileWriting(page: Page, text: string, action: () => Promise<void>): Promise<void> {
  const [engine] = page.workers();
  await engine.evaluate(
    ({ name, text }) => {
      const access: FileAccess = Reflect.get(self, 'FileSystemSyncAccessHandle').prototype;
      const { write } = access;
      const decoder = new TextDecoder();
      access.write = function (bytes, options) {
        const written = write.call(this, bytes, options);
        const header = new Uint8Array(name.length);
        this.read(header, { at: 0 });
        if (decoder.decode(header) !== name || !decoder.decode(bytes).includes(text)) return written;
        console.log('stopped');
        for (;;);
      };
    },
    { name: POOL.name, text },
  );
  const stopped = page.waitForEvent('console', (message) => message.text() === 'stopped');
  await action();
  await stopped;
  await page.reload();
}

/** From now on the browser finds no space for `text` in a database. */
export async function refuseSpaceFor(page: Page, text: string): Promise<void> {
  await page.workers()[0].evaluate((text) => {
    const access: FileAccess = Reflect.get(self, 'FileSystemSyncAccessHandle').prototype;
    const { write } = access;
    access.write = function (bytes, options) {
      if (new TextDecoder().decode(bytes).includes(text)) throw new DOMException('No space', 'QuotaExceededError');
      return write.call(this, bytes, options);
    };
  }, text);
}
