import { type AnimationClip, type Object3D, SRGBColorSpace, Texture } from 'three';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { arFiles } from '#/platform/ar/arFiles';
import type { ArSource } from '#/platform/ar/contract';

export interface Model {
  scene: Object3D;
  animations: AnimationClip[];
}

export interface Assets {
  model(source: ArSource): Promise<Model>;
  texture(source: ArSource): Promise<Texture>;
}

export const keyOf = (source: ArSource) => (typeof source === 'object' ? source.uri : source);

/** Loads each file once in a run. What failed is tried again by the next who asks. */
function once<Loaded>(load: (source: ArSource) => Promise<Loaded>): (source: ArSource) => Promise<Loaded> {
  const known = new Map<string | number, Promise<Loaded>>();
  return (source) => {
    const key = keyOf(source);
    const loading = known.get(key) ?? load(source);
    known.set(key, loading);
    loading.catch(() => known.delete(key));
    return loading;
  };
}

export const fileAssets: Assets = {
  model: once(async (source) => new GLTFLoader().parseAsync(await arFiles.bytes(source), '')),
  texture: once(async (source) => {
    const texture = new Texture(await arFiles.picture(source));
    texture.colorSpace = SRGBColorSpace;
    texture.needsUpdate = true;
    return texture;
  }),
};
