import { Asset } from 'expo-asset';
import type { AssetUri } from './contract';

export const assetUri: AssetUri = async (asset) => {
  if (typeof asset === 'string') return asset;
  if (typeof asset !== 'number') return ('uri' in asset && asset.uri) || null;
  // What is packed into the app has no path until it has been copied into the cache.
  const { localUri, uri } = await Asset.fromModule(asset).downloadAsync();
  return localUri || uri || null;
};
