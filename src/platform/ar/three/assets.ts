/*
 * Loads models and textures and keeps their promises in maps shared by the whole module. Whoever
 * asks for a file that is loading or loaded gets the same promise, until a failure or forget
 * removes it.
 */
import { type AnimationClip, type Object3D, SRGBColorSpace, Texture } from 'three';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { arFiles } from '#/platform/ar/arFiles';
import type { ArSource, FileKey } from '#/platform/ar/contract';

export interface Model {
  scene: Object3D;
  animations: AnimationClip[];
}

export interface Assets {
  model(source: FileKey): Promise<Model>;
  texture(source: FileKey): Promise<Texture>;
}

/**
 * A list stands for its first entry, so it must not be empty; what is no object is its own key.
 */
export function keyOf(source: ArSource): FileKey {
  return typeof source === 'object' ? ([source].flat()[0].uri ?? '') : source;
}

const models = new Map<FileKey, Promise<Model>>();
const textures = new Map<FileKey, Promise<Texture>>();

export function forget(source: ArSource): void {
  for (const known of [models, textures]) known.delete(keyOf(source));
}

type Load<Loaded> = (source: FileKey) => Promise<Loaded>;

/** Loads each file once in a run. What failed is tried again by the next who asks. */
function once<Loaded>(known: Map<FileKey, Promise<Loaded>>, load: Load<Loaded>): Load<Loaded> {
  return (source) => {
    const loading = known.get(source) ?? load(source);
    known.set(source, loading);
    // This catch only clears the entry. The caller holds the original promise and still sees the
    // rejection.
    loading.catch(() => known.delete(source));
    return loading;
  };
}

export const fileAssets: Assets = {
  model: once(models, async (source) => new GLTFLoader().parseAsync(await arFiles.bytes(source), '')),
  texture: once(textures, async (source) => {
    const texture = new Texture(await arFiles.picture(source));
    texture.colorSpace = SRGBColorSpace;
    // three.js uploads a texture only after its version has risen, which this does.
    texture.needsUpdate = true;
    return texture;
  }),
};
