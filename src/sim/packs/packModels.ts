/** A model as a pack's manifest describes it. */
export interface PackModelEntry {
  key: string;
  /** Relative to the pack's folder. */
  glb: string;
  sha1: string;
  /** Coarser files, each used from its distance in metres on. */
  lods?: readonly { from: number; glb: string }[];
  scale?: number;
  yaw?: number;
  anchorY?: number;
  idleClip?: string;
  clips?: readonly (string | { name: string })[];
  category?: string;
}

export interface PackModelRef {
  entry: PackModelEntry;
  uri: string;
  /** Nearest first. */
  lodUris: readonly { from: number; uri: string }[];
}

/** By key. All packs share the keys: the one registered last holds. */
export const packModels = new Map<string, PackModelRef & { packId: string }>();

export const packModelResolve = (key?: string): PackModelRef | undefined => (key ? packModels.get(key) : undefined);

export const packModelUriForDist = ({ uri, lodUris }: PackModelRef, distM: number): string =>
  lodUris.filter(({ from }) => from <= distM).at(-1)?.uri ?? uri;
