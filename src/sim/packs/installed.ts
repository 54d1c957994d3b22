import { logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { parseJson } from '#/core/json';
import { createStore } from '#/core/store';
import { documents } from '#/platform/storage/files';
import { INDEX_FILE, type InstalledPack, sanitizeInstalled, TEMPORARY } from './manifest';
import { packModels } from './packModels';

export const packPath = (name: string) => `packs/${name}`;

/** Where a pack's files wait while an update takes their place. Each installed version has a name of its own. */
export const asidePath = ({ id, installedAt }: InstalledPack) => packPath(`${id}.${installedAt}${TEMPORARY}`);

/** In the order of their installation. The challenge catalogue takes its pack levels from here. */
export const installedStore = createStore<readonly InstalledPack[]>([]);

export const installedPacks = (): InstalledPack[] => [...installedStore.get()];

/** Whatever reads or changes the index, or the folder of an installed pack, takes its turn. */
export const withIndex = <Result>(job: () => Promise<Result>) => runExclusive('packs', job);

/** File by file, as a browser can't rename a folder. What `to` holds besides stays. */
export async function moveFolder(from: string, to: string): Promise<void> {
  for (const name of await documents.list(from)) {
    if (await documents.exists(`${from}/${name}`)) await documents.move(`${from}/${name}`, `${to}/${name}`);
    else await moveFolder(`${from}/${name}`, `${to}/${name}`);
  }
  await documents.remove(from);
}

export async function writeIndex(packs: readonly InstalledPack[]): Promise<void> {
  const draft = packPath(INDEX_FILE + TEMPORARY);
  await documents.writeText(draft, JSON.stringify(packs));
  await documents.move(draft, packPath(INDEX_FILE));
}

export async function registerModels({ id, installedAt, manifest }: InstalledPack): Promise<void> {
  async function uriOf(glb: string): Promise<string> {
    // A file that the pack lacks fails when the scene loads it, like any broken model.
    const uri = await documents.url(packPath(`${id}/${glb}`)).catch(() => `missing:${id}/${glb}`);
    // The scene keeps a model by its address, which on a phone outlasts an update. What reads the file ignores a fragment.
    return `${uri}#${installedAt}`;
  }
  for (const entry of manifest.models) {
    const lods = await Promise.all((entry.lods ?? []).map(async ({ from, glb }) => ({ from, uri: await uriOf(glb) })));
    const lodUris = lods.sort((a, b) => a.from - b.from);
    packModels.set(entry.key, { packId: id, entry, uri: await uriOf(entry.glb), lodUris });
  }
}

export function unregisterModels(id: string): void {
  for (const [key, { packId }] of packModels) if (packId === id) packModels.delete(key);
}

/** Never fails: an index that can't be used reads as no packs. */
export const bootLoadPacks = (): Promise<InstalledPack[]> =>
  withIndex(async () => {
    const packs = sanitizeInstalled(parseJson(await documents.readText(packPath(INDEX_FILE)).catch(() => null)));
    for (const pack of packs) {
      // The app may have died in the middle of an update. The index still names the old version, so its files return.
      await moveFolder(asidePath(pack), packPath(pack.id)).catch((error) => logError('sim.packs.restore', error));
      await registerModels(pack);
    }
    installedStore.set(packs);
    return installedPacks();
  });
