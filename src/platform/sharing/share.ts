import { shareAsync } from 'expo-sharing';
import { Share as SystemShare } from 'react-native';
import { cache, documents } from '#/platform/storage/files';
import type { Share } from './contract';

export const share: Share = {
  async text(message) {
    const { action } = await SystemShare.share({ message });
    return action === SystemShare.dismissedAction ? 'dismissed' : 'shared';
  },
  async file({ path, from, name, mimeType, title = name }) {
    // The receiving app shows the name of the file that it is handed.
    const store = from === 'cache' ? cache : documents;
    const copy = `share/${name}`;
    await cache.importFrom(await store.url(path), copy);
    await shareAsync(await cache.url(copy), { mimeType, dialogTitle: title });
    return true;
  },
};
