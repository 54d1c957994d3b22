// The function of the same name in the package's main entry only throws.
import { getPermissionsAsync, requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';
import { documents } from '#/platform/storage/files';
import type { Gallery } from './contract';

const WRITE_ONLY = true;

export const gallery: Gallery = {
  async requestPermission() {
    const { granted, canAskAgain } = await getPermissionsAsync(WRITE_ONLY);
    if (granted || !canAskAgain) return granted;
    return (await requestPermissionsAsync(WRITE_ONLY)).granted;
  },
  async savePng(path) {
    await saveToLibraryAsync(await documents.url(path));
    return true;
  },
};
