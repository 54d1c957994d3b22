import { Directory, File, Paths } from 'expo-file-system';
import type { FileStore } from './contract';

function fileStore(root: Directory): FileStore {
  const file = (path: string) => new File(root, path);
  const fresh = (path: string) => {
    const target = file(path);
    target.parentDirectory.create({ intermediates: true, idempotent: true });
    return target;
  };
  return {
    readText: (path) => file(path).text(),
    async writeText(path, text) {
      fresh(path).write(text);
    },
    async appendText(path, text) {
      fresh(path).write(text, { append: true });
    },
    readBytes: (path) => file(path).bytes(),
    async writeBytes(path, bytes) {
      fresh(path).write(bytes);
    },
    exists: async (path) => file(path).exists,
    size: async (path) => file(path).size ?? 0,
    async list(folder) {
      const directory = new Directory(root, folder);
      return directory.exists ? directory.list().map((entry) => entry.name) : [];
    },
    move: (from, to) => file(from).move(fresh(to), { overwrite: true }),
    async remove(path) {
      const directory = new Directory(root, path);
      if (directory.exists) directory.delete();
      const target = file(path);
      if (target.exists) target.delete();
    },
    importFrom: async (uri, path) => new File(uri).copy(fresh(path), { overwrite: true }),
    async download(url, path, options) {
      // A broken download must not stand where a whole file is expected.
      const part = fresh(`${path}.part`);
      await File.downloadFileAsync(url, part, {
        headers: options?.headers,
        idempotent: true,
        onProgress: ({ bytesWritten, totalBytes }) =>
          totalBytes > 0 && options?.onProgress?.(bytesWritten / totalBytes),
      });
      await part.move(file(path), { overwrite: true });
    },
    url: async (path) => file(path).uri,
  };
}

export const documents = fileStore(Paths.document);
export const cache = fileStore(Paths.cache);
