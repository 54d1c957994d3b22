import { Unzip, UnzipInflate, unzipSync } from 'fflate';
import { documents } from '#/platform/storage/files';
import { pathInside } from './manifest';

/** Far above any pack of levels and models, and far below what fills a phone. */
export const MAX_BYTES = 128 * 1024 * 1024;
const MAX_FILES = 2000;
const SLICE_BYTES = 32 * 1024;
/** The screen gets its turn after this long. */
const BUSY_MS = 12;

interface Entry {
  path: string;
  chunks: Uint8Array[];
}

/** The list is the archive's end. Without it, files may be missing that nothing else tells of. */
function countListed(archive: Uint8Array): number {
  let listed = 0;
  unzipSync(archive, {
    filter() {
      listed += 1;
      return false;
    },
  });
  return listed;
}

/** Writes the archive's files into `folder` of the documents, but for those whose path would lead out of it. */
export async function unpack(archive: Uint8Array, folder: string): Promise<void> {
  const listed = countListed(archive);
  const whole: Entry[] = [];
  let files = 0;
  let finished = 0;
  let bytes = 0;
  let failure: Error | null = null;

  const reader = new Unzip((file) => {
    const path = file.name.endsWith('/') ? null : pathInside(file.name);
    const chunks: Uint8Array[] = [];
    files += 1;
    file.ondata = (error, chunk, isLast) => {
      failure ??= error;
      if (failure) return;
      bytes += chunk.length;
      chunks.push(chunk);
      if (!isLast) return;
      finished += 1;
      if (path) whole.push({ path, chunks });
    };
    file.start();
  });
  reader.register(UnzipInflate);

  let restedAt = Date.now();
  for (let at = 0; at < archive.length; at += SLICE_BYTES) {
    reader.push(archive.subarray(at, at + SLICE_BYTES), at + SLICE_BYTES >= archive.length);
    if (failure) throw failure;
    if (bytes > MAX_BYTES || files > MAX_FILES) throw new Error('The archive unpacks to too much');
    for (const { path, chunks } of whole.splice(0)) await documents.writeBytes(`${folder}/${path}`, joined(chunks));
    if (Date.now() - restedAt < BUSY_MS) continue;
    await new Promise<void>((resume) => setTimeout(resume, 0));
    restedAt = Date.now();
  }
  if (finished !== listed) throw new Error('The archive lacks files that it lists');
}

function joined(chunks: Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(chunks.reduce((sum, chunk) => sum + chunk.length, 0));
  let at = 0;
  for (const chunk of chunks) {
    bytes.set(chunk, at);
    at += chunk.length;
  }
  return bytes;
}
