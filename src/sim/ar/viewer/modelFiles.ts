import { runExclusive } from '#/core/exclusive';
import { createStore } from '#/core/store';
import { forget } from '#/platform/ar/sceneKit';
import { cache } from '#/platform/storage/files';

type LocalModel = { uri: string };

let downloads = 0;
/** By the file's name. A browser gives a file that is downloaded again a new address, and the old one ends. */
const localModels = createStore<ReadonlyMap<string, LocalModel>>(new Map());

const cacheName = (url: string) => `ar-${url.replace(/[^A-Za-z0-9]/g, '_').slice(-72)}.glb`;

/** The latest download of a model. */
export const useLocalModel = (url: string | null) =>
  localModels.useSelector((known) => (url === null ? undefined : known.get(cacheName(url))));

/** A query may hold the signature that opens the file, so what gets logged has none. */
function withoutQuery(error: unknown, url: string): Error {
  const text = error instanceof Error ? error.message : String(error);
  const status = /status:? (\d{3})/.exec(text)?.[1];
  return new Error((status ? `HTTP ${status} for ${url}` : text).replace(/\?\S+/g, ''));
}

/** Gives the local file, or null if it was no longer wanted on arrival. Each download has a file to itself until it is whole. */
export async function downloadModel(url: string, stillWanted = () => true): Promise<LocalModel | null> {
  downloads += 1;
  const arriving = `ar-arriving-${downloads}.tmp`;
  const name = cacheName(url);
  try {
    await cache.download(url, arriving);
    return await runExclusive(name, async () => {
      if (!stillWanted()) return null;
      if (await cache.exists(name)) forget(await cache.url(name));
      await cache.move(arriving, name);
      const local = { uri: await cache.url(name) };
      localModels.set((known) => new Map(known).set(name, local));
      return local;
    });
  } catch (error) {
    throw withoutQuery(error, url);
  } finally {
    await cache.remove(arriving).catch(() => {});
  }
}
