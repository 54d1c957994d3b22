import type { Photo, Plane } from './pixels/picture';

/** A photo's brightness, as the file holds it. */
export interface Scan {
  grey: Plane;
  /** How far clockwise it is to be turned, in degrees. */
  rotation: number;
}

/** TypeScript's types don't know yet that a frame says how it is to be turned. */
type Frame = VideoFrame & { rotation: number; flip: boolean };

/** A whole plane of brightness comes first in these. */
const GREY_FIRST = ['I420', 'I422', 'I444', 'NV12'];

function bytesOf(base64: string): Uint8Array<ArrayBuffer> {
  const text = atob(base64);
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < bytes.length; i++) bytes[i] = text.charCodeAt(i);
  return bytes;
}

async function greyOf(frame: Frame): Promise<Scan | null> {
  const { format, visibleRect, rotation, flip } = frame;
  if (!format || !GREY_FIRST.includes(format) || !visibleRect || flip) return null;
  const { width, height } = visibleRect;
  const bytes = new Uint8Array(frame.allocationSize());
  await frame.copyTo(bytes);
  return { grey: { width, height, values: bytes.subarray(0, width * height) }, rotation };
}

/**
 * A JPEG keeps brightness apart from colour, and to take only that is much less work than `decode`. Null where it can't
 * be had: not every browser has this decoder, and none lets the worker of a sandboxed page use it.
 */
export async function scan(base64: string): Promise<Scan | null> {
  try {
    // Web views before 138 don't say how a frame is to be turned, so to decode one would be in vain.
    if (!('rotation' in VideoFrame.prototype)) return null;
    const decoder = new ImageDecoder({ data: bytesOf(base64), type: 'image/jpeg' });
    const { image } = await decoder.decode().finally(() => decoder.close());
    return await greyOf(image as Frame).finally(() => image.close());
  } catch {
    return null;
  }
}

/** In colour, and turned as its EXIF data says. */
export async function decode(base64: string): Promise<Photo> {
  const bitmap = await createImageBitmap(new Blob([bytesOf(base64)]));
  const { width, height } = bitmap;
  const canvas = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
  if (!canvas) throw new Error('No canvas');
  canvas.drawImage(bitmap, 0, 0);
  bitmap.close();
  return canvas.getImageData(0, 0, width, height);
}
