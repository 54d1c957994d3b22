import type { AssetRef, AssetUri } from './contract';

/** The bundler gives a picture as a record with its size, and any other file as its address. */
export function addressOf(asset: AssetRef): string | null {
  if (typeof asset === 'string') return asset;
  return (typeof asset === 'object' && 'uri' in asset && asset.uri) || null;
}

export const assetUri: AssetUri = async (asset) => addressOf(asset);
