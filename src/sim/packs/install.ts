import * as v from 'valibot';
import { apiPath, apiUrl } from '#/core/api';
import { runExclusive } from '#/core/exclusive';
import { cache, documents } from '#/platform/storage/files';
import {
  asidePath,
  installedStore,
  moveFolder,
  packPath,
  registerModels,
  unregisterModels,
  withIndex,
  writeIndex,
} from './installed';
import { type InstalledPack, manifestSchema, type PackManifest, packIdOk, TEMPORARY } from './manifest';
import { MAX_BYTES, unpack } from './unpack';

/** A manifest goes into the index, which is read and checked at every start of the app. */
const MAX_MANIFEST_BYTES = 2 * 1024 * 1024;

type Progress = (fraction: number) => void;

async function forPack<Result>(id: string, job: () => Promise<Result>): Promise<Result> {
  if (!packIdOk(id)) throw new Error(`pack ${id}: bad id`);
  return runExclusive(`pack ${id}`, job);
}

const othersThan = (id: string) => installedStore.get().filter((pack) => pack.id !== id);

/** What is left over takes room and does no other harm: the next install of the pack clears it. */
const tidy = (removal: Promise<void>) => removal.catch(() => {});

/** Whatever goes wrong, a version that was installed stays so. */
export const installPack = (id: string, onProgress?: Progress): Promise<InstalledPack> =>
  forPack(id, async () => {
    const staging = packPath(id + TEMPORARY);
    try {
      await fetchInto(staging, id, onProgress);
      const manifest = await readManifest(`${staging}/manifest.json`);
      if (!manifest) throw new Error(`pack ${id}: bad manifest`);
      await expectModels(staging, manifest);
      return await withIndex(() => switchTo(staging, id, manifest));
    } finally {
      await tidy(documents.remove(staging));
    }
  });

async function readManifest(path: string): Promise<PackManifest | null> {
  if ((await documents.size(path)) > MAX_MANIFEST_BYTES) return null;
  const manifest = v.safeParse(manifestSchema, JSON.parse(await documents.readText(path)), { abortEarly: true });
  return manifest.success ? manifest.output : null;
}

async function expectModels(folder: string, { models }: PackManifest): Promise<void> {
  for (const { glb } of models.flatMap((model) => [model, ...(model.lods ?? [])])) {
    if (!(await documents.exists(`${folder}/${glb}`))) throw new Error(`The pack lists ${glb} and lacks it`);
  }
}

async function fetchInto(folder: string, id: string, onProgress?: Progress): Promise<void> {
  const archive = `${id}.pack.zip`;
  try {
    await cache.download(apiUrl(apiPath`/packs/${id}/file`), archive, { onProgress }).catch((cause) => {
      throw new Error(`pack ${id}: download failed`, { cause });
    });
    if ((await cache.size(archive)) > MAX_BYTES) throw new Error(`pack ${id}: too large`);
    await documents.remove(folder);
    await unpack(await cache.readBytes(archive), folder);
  } finally {
    await tidy(cache.remove(archive));
  }
}

/** Writing the index is the step that counts: up to there the old version can be brought back. */
async function switchTo(staging: string, id: string, manifest: PackManifest): Promise<InstalledPack> {
  const dir = packPath(id);
  const old = installedStore.get().find((pack) => pack.id === id);
  const pack = { id, version: manifest.version, installedAt: Date.now(), dir, manifest };
  const packs = [...othersThan(id), pack];
  try {
    if (old) await moveFolder(dir, asidePath(old));
    else await documents.remove(dir);
    await moveFolder(staging, dir);
    await writeIndex(packs);
  } catch (error) {
    if (old) await tidy(moveFolder(asidePath(old), dir).then(() => registerModels(old)));
    else await tidy(documents.remove(dir));
    throw error;
  }
  if (old) await tidy(documents.remove(asidePath(old)));
  unregisterModels(id);
  await registerModels(pack);
  installedStore.set(packs);
  return pack;
}

export const uninstallPack = (id: string): Promise<void> =>
  forPack(id, () =>
    withIndex(async () => {
      // The index first: one that names a pack without its files would offer levels that can't be drawn.
      await writeIndex(othersThan(id));
      unregisterModels(id);
      installedStore.set(othersThan(id));
      await tidy(documents.remove(packPath(id)));
    }),
  );
