import type { ArSource } from '#/platform/ar/contract';
import { packModelClips, packModelResolve, packModelUriForDist } from '#/sim/packs/packModels';
import { registryByKey, registrySrc } from '#/sim/registry/registry';

/** What targets and props need of a model that a level names by its key. */
export interface KeyedModel {
  src: ArSource;
  scale: number;
  yaw: number;
  anchorY: number;
  markZ: number;
  idleClip?: string;
  /** A pack need not list them. */
  clips?: readonly string[];
  category?: string;
  builtIn: boolean;
}

/** A pack's model goes before the built-in one of the same key. */
export function keyedModel(key: string | undefined, dist?: number): KeyedModel | undefined {
  const packed = packModelResolve(key);
  if (packed) {
    const { scale = 1, yaw = 0, anchorY = 0, idleClip, category } = packed.entry;
    const src = { uri: dist === undefined ? packed.uri : packModelUriForDist(packed, dist) };
    const clips = packModelClips(packed);
    return { src, scale, yaw, anchorY, markZ: 0.05, idleClip, clips, category, builtIn: false };
  }
  const entry = registryByKey(key);
  const src = registrySrc(key);
  if (!entry || src === undefined) return undefined;
  const { scale, yaw, anchorY, markZ, idleClip, clips, category } = entry;
  return { src, scale, yaw, anchorY, markZ, idleClip, clips, category, builtIn: true };
}
