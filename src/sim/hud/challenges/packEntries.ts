/*
 * Merges the installed packs with the server's catalog into one list by id, and words the detail
 * line of each entry.
 */
import { t } from '#/i18n/t';
import type { PackCatalogEntry } from '#/sim/packs/catalog';
import type { InstalledPack } from '#/sim/packs/manifest';
import { fileSizeText } from './texts';

export interface PackEntry {
  id: string;
  name: string;
  installed?: InstalledPack;
  offered?: PackCatalogEntry;
}

/** The installed packs, then what else the server offers. */
export function packEntries(installed: readonly InstalledPack[], catalog: readonly PackCatalogEntry[]): PackEntry[] {
  const entries = new Map<string, PackEntry>();
  for (const pack of installed) entries.set(pack.id, { id: pack.id, name: pack.manifest.name, installed: pack });
  for (const offered of catalog) {
    const { id, name } = offered;
    // The spread comes after id and name, so an installed pack keeps its own. A Map keeps the
    // place of a key that is set again: with a installed and b, a offered, the result is a, b.
    entries.set(id, { id, name, ...entries.get(id), offered });
  }
  return [...entries.values()];
}

export function packDetail(lang: string, { installed, offered }: PackEntry): string {
  if (installed) return `${installed.manifest.levels.length} ${t(lang, 'sim.scen_count')} · v${installed.version}`;
  const available = t(lang, 'sim.scen_available');
  // A missing size counts as 0, and the text then leaves the size out.
  const bytes = offered?.size ?? 0;
  return bytes > 0 ? `${available} · ${fileSizeText(bytes)}` : available;
}
