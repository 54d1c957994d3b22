/*
 * Asks the server for its packs, keeps the entries that fit the schema, and compares them with
 * `installedStore` to tell whether an installed pack has a newer version.
 */
import * as v from 'valibot';
import { api } from '#/core/api';
import { versionGt } from '#/core/version';
import { installedStore } from './installed';

const entrySchema = v.object({
  id: v.pipe(v.string(), v.nonEmpty()),
  name: v.string(),
  version: v.string(),
  /** In bytes. */
  size: v.fallback(v.optional(v.number()), undefined),
});

export type PackCatalogEntry = v.InferOutput<typeof entrySchema>;

export async function fetchPackCatalog(): Promise<PackCatalogEntry[]> {
  const packs = (await api.get<{ packs?: unknown } | null>('/packs'))?.packs;
  // A wrong `size` doesn't cost the entry: its fallback lets the check pass, and parsing then
  // blanks the value.
  return Array.isArray(packs) ? packs.filter((pack) => v.is(entrySchema, pack)).map(v.parser(entrySchema)) : [];
}

export const hasUpdate = ({ id, version }: PackCatalogEntry): boolean =>
  installedStore.get().some((pack) => pack.id === id && versionGt(version, pack.version));
