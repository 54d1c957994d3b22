import { Asset } from 'expo-asset';
import { File } from 'expo-file-system';
import { Image } from 'react-native';
import type { ArFiles, FileKey } from './contract';

/** By content. A second copy would empty the file while the first one's caller reads it. */
const underWay = new Map<string, Promise<Asset>>();

async function localFile(source: FileKey): Promise<Asset & { localUri: string }> {
  const { name, type, hash, uri, width, height } = Asset.fromModule(source);
  const key = hash ?? uri;
  // A packed picture calls itself downloaded and gives a resource's name, which GL can't open. A fresh record copies it.
  const copying =
    underWay.get(key) ??
    new Asset({ name, type, hash, uri, width, height }).downloadAsync().finally(() => underWay.delete(key));
  underWay.set(key, copying);
  const copy = await copying;
  return Object.assign(copy, { localUri: copy.localUri ?? uri });
}

export const arFiles: ArFiles = {
  async bytes(source) {
    // A downloaded file is read where it lies: a copy would outlive the next download.
    const localUri = String(source).startsWith('file:') ? String(source) : (await localFile(source)).localUri;
    return new File(localUri).arrayBuffer();
  },
  async picture(source) {
    const { localUri, width, height } = await localFile(source);
    return { localUri, ...(width && height ? { width, height } : await Image.getSize(localUri)) };
  },
  makeLocal: localFile,
};
