import { openDatabaseAsync } from 'expo-sqlite';
import type { Sqlite } from './contract';
import { wrapDatabase } from './expoDatabase';

// expo-sqlite keeps its databases and their journals in a pool of files that it finds in this folder, and makes only
// six when it finds none. Six databases with a journal each need twice that.
const POOL_FOLDER = 'expo-sqlite';
const POOL_SIZE = 24;

/** How the pool marks a free file: no name, no flags, and the checksum of that. Whole, as one that grows later takes 1 MB. */
function freeFileHeader(): Uint8Array<ArrayBuffer> {
  const header = new Uint8Array(4096);
  header.set(new Uint8Array(new Uint32Array([0xfecc5f80, 0xaccec037]).buffer), 516);
  return header;
}

const RELEASE_TRIES = 50;
const RELEASE_PAUSE_MS = 100;
const TOUCH_PAUSE_MS = 120_000;

/** A page that has just closed, or given way to this one, may hold the files for another moment. */
async function released(file: FileSystemFileHandle): Promise<void> {
  for (let left = RELEASE_TRIES; left > 0; left--) {
    try {
      const probe = await file.createWritable({ keepExistingData: true });
      return await probe.abort();
    } catch (error) {
      // Not held, but without the space for a copy.
      if ((error as DOMException).name === 'QuotaExceededError') return;
      await new Promise((resolve) => setTimeout(resolve, RELEASE_PAUSE_MS));
    }
  }
}

async function preparePool(): Promise<void> {
  // Else the browser may clear everything away when its disk runs short.
  void navigator.storage.persist?.().catch(() => {});
  const root = await navigator.storage.getDirectory();
  const pool = await root.getDirectoryHandle(POOL_FOLDER, { create: true });
  let count = 0;
  for await (const handle of pool.values()) {
    if (count === 0) await released(handle as FileSystemFileHandle);
    count++;
  }
  const missing = Array.from({ length: Math.max(0, POOL_SIZE - count) }, async () => {
    const file = await pool.getFileHandle(`slot-${crypto.randomUUID()}`, { create: true });
    const stream = await file.createWritable();
    await stream.write(freeFileHeader());
    await stream.close();
  });
  await Promise.all(missing);
  // A private window of Chromium's forgets every file of the page when it was asked for none for ten minutes.
  setInterval(() => root.getDirectoryHandle(POOL_FOLDER).catch(() => {}), TOUCH_PAUSE_MS);
}

/** The package keeps its worker to itself, and would wait for ever for one that fails to start. This one rejects then. */
const engineFailure = () =>
  new Promise<never>((_, reject) => {
    const { Worker } = window;
    window.Worker = class extends Worker {
      constructor(...given: ConstructorParameters<typeof Worker>) {
        super(...given);
        window.Worker = Worker;
        this.addEventListener('error', () => reject(new Error('The database engine did not start')));
      }
    };
  });

let failure: Promise<never> | undefined;

function openFile(fileName: string) {
  failure ??= engineFailure();
  return Promise.race([openDatabaseAsync(fileName), failure]);
}

// One after another: the engine starts with the first open and can't start twice.
let queue: Promise<unknown> | null = null;

export const sqlite: Sqlite = {
  isAvailable: () => Boolean(navigator.storage?.getDirectory) && typeof Worker !== 'undefined',
  open(fileName) {
    queue ??= preparePool();
    const opened = queue.then(() => openFile(fileName)).then(wrapDatabase);
    queue = opened.catch(() => {});
    return opened;
  },
};
