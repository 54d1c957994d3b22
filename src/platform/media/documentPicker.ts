/*
 * Opens the system's document picker and gives the first file, copied to the cache, or null when
 * none was picked.
 */
import { getDocumentAsync } from 'expo-document-picker';
import type { Documents } from './contract';

export const documentPicker: Documents = {
  async pick(mimeTypes) {
    const result = await getDocumentAsync({ type: mimeTypes, copyToCacheDirectory: true });
    const picked = result.assets?.[0];
    return picked ? { uri: picked.uri, name: picked.name, mimeType: picked.mimeType ?? null } : null;
  },
};
