import type { FileStore } from '#/platform/storage/contract';

function memoryStore(): FileStore & { clear(): void } {
  const files = new Map<string, Uint8Array>();
  const read = (path: string) => {
    const bytes = files.get(path);
    if (!bytes) throw new Error(`No file ${path}`);
    return bytes;
  };
  const encode = (text: string) => new TextEncoder().encode(text);
  return {
    readText: async (path) => new TextDecoder().decode(read(path)),
    writeText: async (path, text) => void files.set(path, encode(text)),
    appendText: async (path, text) =>
      void files.set(path, Uint8Array.from([...(files.get(path) ?? []), ...encode(text)])),
    readBytes: async (path) => read(path),
    writeBytes: async (path, bytes) => void files.set(path, bytes),
    exists: async (path) => files.has(path),
    size: async (path) => files.get(path)?.length ?? 0,
    async list(folder) {
      const inside = [...files.keys()].filter((path) => path.startsWith(`${folder}/`));
      return [...new Set(inside.map((path) => path.slice(folder.length + 1).split('/')[0]))];
    },
    async move(from, to) {
      files.set(to, read(from));
      files.delete(from);
    },
    async remove(path) {
      for (const name of files.keys()) if (name === path || name.startsWith(`${path}/`)) files.delete(name);
    },
    importFrom: async (uri, path) => void files.set(path, encode(uri)),
    async download(url, path) {
      const response = await fetch(url);
      if (!response.ok) throw new Error(`Download failed with status ${response.status}`);
      files.set(path, new Uint8Array(await response.arrayBuffer()));
    },
    url: async (path) => `memory:${path}`,
    clear: () => files.clear(),
  };
}

export const documents = memoryStore();
export const cache = memoryStore();
