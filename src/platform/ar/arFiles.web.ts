/*
 * Gives the browser's AR code its files, as bytes or as a decoded picture.
 */
import type { ArFiles, FileKey } from './contract';

async function download(source: FileKey): Promise<Response> {
  const response = await fetch(String(source));
  // fetch also resolves on a 404.
  if (!response.ok) throw new Error(`Download failed with status ${response.status}`);
  return response;
}

export const arFiles: ArFiles = {
  bytes: async (source) => (await download(source)).arrayBuffer(),
  async picture(source) {
    const image = new Image();
    // Set before src, or the request would start without it.
    image.crossOrigin = 'anonymous';
    image.src = String(source);
    await image.decode();
    return image;
  },
  makeLocal: (source) => arFiles.bytes(source),
};
