/*
 * Builds a file store over a root directory and exports two of them, one in the app's document
 * directory and one in its cache. Store paths are resolved under the root on each call, so nothing
 * is held between calls. Whatever writes goes through `fresh`, which makes the parent folders
 * first, while reads and queries leave the disk as it is.
 */
import { Directory, File, Paths } from 'expo-file-system';
import type { FileStore } from './contracts';

function fileStore(root: Directory): FileStore {
  const file = (path: string) => new File(root, path);
  const fresh = (path: string) => {
    const target = file(path);
    // `idempotent` lets this pass when the folder is already there, as it is for the second file
    // written to it.
    target.parentDirectory.create({ intermediates: true, idempotent: true });
    return target;
  };
  return {
    readText: (path) => file(path).text(),
    async writeText(path, text) {
      fresh(path).write(text);
    },
    async appendText(path, text) {
      const target = fresh(path);
      if (!target.exists) target.create();
      const handle = target.open();
      try {
        // Writing starts at the offset: with 120 bytes in the file, the new text begins at byte
        // 120 and overwrites nothing.
        handle.offset = handle.size;
        handle.writeBytes(new TextEncoder().encode(text));
      } finally {
        handle.close();
      }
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
    async move(from, to) {
      const target = fresh(to);
      if (target.exists) target.delete();
      file(from).move(target);
    },
    async remove(path) {
      // The path may name a folder or a file, and a path that names neither is no error.
      const directory = new Directory(root, path);
      if (directory.exists) directory.delete();
      const target = file(path);
      if (target.exists) target.delete();
    },
    async importFrom(uri, path) {
      const target = fresh(path);
      if (target.exists) target.delete();
      new File(uri).copy(target);
    },
    async download(url, path, options) {
      // A broken download must not stand where a whole file is expected.
      const part = fresh(`${path}.part`);
      await File.downloadFileAsync(url, part, {
        headers: options?.headers,
        idempotent: true,
        // Without a positive total there is no fraction to report; 50 of 200 bytes gives 0.25.
        onProgress: ({ bytesWritten, totalBytes }) =>
          totalBytes > 0 && options?.onProgress?.(bytesWritten / totalBytes),
      });
      const target = file(path);
      if (target.exists) target.delete();
      part.move(target);
    },
    url: async (path) => file(path).uri,
  };
}

export const documents = fileStore(Paths.document);
export const cache = fileStore(Paths.cache);
