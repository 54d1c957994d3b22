import { saveToLibraryAsync } from 'expo-media-library/legacy';
import { cache } from '#/platform/storage/files';
import type { KeepClip } from './contract';
import { gallery } from './gallery';
import { share } from './share';

export const keepClip: KeepClip = async ({ path, mimeType }) => {
  if (await gallery.requestPermission()) {
    await saveToLibraryAsync(await cache.url(path));
    return 'gallery';
  }
  return (await share.file({ path, from: 'cache', name: path, mimeType })) ? 'shared' : 'local';
};
