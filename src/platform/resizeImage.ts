import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

/** Makes a WebP copy of that width in pixels, the height in proportion, and gives its `uri`. */
export async function resizeImage(uri: string, { width, quality }: { width: number; quality: number }) {
  const image = await ImageManipulator.manipulate(uri).resize({ width }).renderAsync();
  return (await image.saveAsync({ format: SaveFormat.WEBP, compress: quality })).uri;
}
