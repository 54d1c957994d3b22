/*
 * Picks a picture from the camera or the library and saves an edited copy, or makes a smaller WebP
 * of a given one. `pick` asks for the permission of its source first, then hands the picture to
 * `prepare`, which collects crop and scaling in one context and renders them together.
 */
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';
import type { ImagePick, Images, PickedImage } from './contract';

async function prepare(picked: PickedImage, options: ImagePick): Promise<PickedImage> {
  const context = ImageManipulator.manipulate(picked.uri);
  let { width, height } = picked;
  if (options.square) {
    // Scaling a photo to a square without cropping it first would squash the face on it.
    const side = Math.min(width, height);
    // A photo of 4000 by 3000 gives a side of 3000 and starts at x 500, y 0.
    context.crop({ originX: (width - side) / 2, originY: (height - side) / 2, width: side, height: side });
    // The check below needs the cropped width: with a `maxWidth` of 3500, the old 4000 would scale
    // the 3000 square up.
    width = side;
    height = side;
  }
  if (options.maxWidth && width > options.maxWidth) context.resize({ width: options.maxWidth });
  const image = await context.renderAsync();
  return image.saveAsync({
    format: options.format === 'webp' ? SaveFormat.WEBP : SaveFormat.JPEG,
    compress: options.quality,
  });
}

export const images: Images = {
  async pick(options) {
    const camera = options.source === 'camera';
    const permission = camera
      ? await ImagePicker.requestCameraPermissionsAsync()
      : await ImagePicker.requestMediaLibraryPermissionsAsync();
    if (!permission.granted) return 'denied';
    const picker = camera ? ImagePicker.launchCameraAsync : ImagePicker.launchImageLibraryAsync;
    const result = await picker({ mediaTypes: ['images'], quality: 1, allowsEditing: options.square, aspect: [1, 1] });
    const picked = result.assets?.[0];
    return picked ? prepare(picked, options) : null;
  },
  async resize(uri, { width, quality }) {
    const image = await ImageManipulator.manipulate(uri).resize({ width }).renderAsync();
    return (await image.saveAsync({ format: SaveFormat.WEBP, compress: quality })).uri;
  },
};
