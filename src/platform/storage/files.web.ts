import type { FileStore } from './contract';
import { download } from './download.web';

// The private file system of the page's origin: real files that survive a reload and that no other site can read.

function fileStore(rootName: string): FileStore {
  const shown = new Map<string, string>();

  async function folderOf(path: string, create: boolean): Promise<[FileSystemDirectoryHandle, string]> {
    const segments = path.split('/').filter(Boolean);
    const name = segments.pop();
    if (!name) throw new Error('A file needs a name');
    let folder = await navigator.storage.getDirectory();
    for (const segment of [rootName, ...segments]) folder = await folder.getDirectoryHandle(segment, { create });
    return [folder, name];
  }

  async function read(path: string): Promise<File> {
    const [folder, name] = await folderOf(path, false);
    return (await folder.getFileHandle(name)).getFile();
  }

  function forgetUrl(path: string): void {
    const url = shown.get(path);
    if (url) URL.revokeObjectURL(url);
    shown.delete(path);
  }

  async function write(path: string, data: FileSystemWriteChunkType, at?: number): Promise<void> {
    const [folder, name] = await folderOf(path, true);
    const file = await folder.getFileHandle(name, { create: true });
    // The new content replaces the old one only when the stream closes: a broken write leaves the old file whole.
    const stream = await file.createWritable({ keepExistingData: at !== undefined });
    try {
      if (at !== undefined) await stream.seek(at);
      await stream.write(data);
      await stream.close();
    } catch (error) {
      await stream.abort().catch(() => {});
      throw error;
    }
    forgetUrl(path);
  }

  const store: FileStore = {
    readText: async (path) => (await read(path)).text(),
    writeText: (path, text) => write(path, text),
    appendText: async (path, text) => write(path, text, await store.size(path)),
    readBytes: async (path) => new Uint8Array(await (await read(path)).arrayBuffer()),
    writeBytes: (path, bytes) => write(path, new Uint8Array(bytes)),
    exists: (path) =>
      read(path).then(
        () => true,
        () => false,
      ),
    size: (path) =>
      read(path).then(
        (file) => file.size,
        () => 0,
      ),
    async list(path) {
      try {
        const [parent, name] = await folderOf(path, false);
        const names: string[] = [];
        for await (const entry of (await parent.getDirectoryHandle(name)).keys()) names.push(entry);
        return names;
      } catch {
        return [];
      }
    },
    async move(from, to) {
      await write(to, await read(from));
      await store.remove(from);
    },
    async remove(path) {
      forgetUrl(path);
      try {
        const [folder, name] = await folderOf(path, false);
        await folder.removeEntry(name, { recursive: true });
      } catch (error) {
        if ((error as DOMException).name !== 'NotFoundError') throw error;
      }
    },
    async importFrom(uri, path) {
      await write(path, await (await fetch(uri)).blob());
    },
    download: async (url, path, options) => write(path, await download(url, options)),
    async url(path) {
      const known = shown.get(path);
      if (known) return known;
      const url = URL.createObjectURL(await read(path));
      shown.set(path, url);
      return url;
    },
  };
  return store;
}

export const documents = fileStore('documents');
export const cache = fileStore('cache');
