import type { ArFiles, ArSource } from './contract';

const addressOf = (source: ArSource) => (typeof source === 'object' ? source.uri : String(source));

async function download(source: ArSource): Promise<Response> {
  const response = await fetch(addressOf(source));
  if (!response.ok) throw new Error(`Download failed with status ${response.status}`);
  return response;
}

export const arFiles: ArFiles = {
  bytes: async (source) => (await download(source)).arrayBuffer(),
  async picture(source) {
    const image = new Image();
    image.crossOrigin = 'anonymous';
    image.src = addressOf(source);
    await image.decode();
    return image;
  },
  makeLocal: (source) => arFiles.bytes(source),
};
