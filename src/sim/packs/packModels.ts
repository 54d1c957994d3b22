import type { PackModelEntry } from './manifest';

export interface PackModelRef {
  entry: PackModelEntry;
  uri: string;
  /** Nearest first. */
  lodUris: readonly { from: number; uri: string }[];
}

/** By key. All packs share the keys: the one registered last holds. */
export const packModels = new Map<string, PackModelRef & { packId: string }>();

export const packModelResolve = (key?: string): PackModelRef | undefined => (key ? packModels.get(key) : undefined);

/** A pack need not list them. */
export const packModelClips = ({ entry }: PackModelRef): string[] | undefined =>
  entry.clips?.map((clip) => (typeof clip === 'string' ? clip : clip.name));

export const packModelUriForDist = ({ uri, lodUris }: PackModelRef, distM: number): string =>
  lodUris.filter(({ from }) => from <= distM).at(-1)?.uri ?? uri;
