import { prepareZXingModule, purgeZXingModule, readBarcodes } from 'zxing-wasm/reader';
import engineUrl from 'zxing-wasm/reader/zxing_reader.wasm';

/** Enough for a dense code that fills a quarter of the view. The camera's full picture would stall the page. */
const LONGEST_SIDE = 1600;

// Left alone, the decoder would fetch its engine from the internet.
const OVERRIDES = { locateFile: () => engineUrl };

const context = document.createElement('canvas').getContext('2d', { willReadFrequently: true });

/** The texts of the QR codes in the frame on show. */
export async function readQrCodes(video: HTMLVideoElement): Promise<string[]> {
  if (!context) throw new Error('No canvas to read the camera with');
  const scale = Math.min(1, LONGEST_SIDE / Math.max(video.videoWidth, video.videoHeight));
  const width = Math.round(video.videoWidth * scale);
  const height = Math.round(video.videoHeight * scale);
  Object.assign(context.canvas, { width, height });
  context.drawImage(video, 0, 0, width, height);
  try {
    prepareZXingModule({ overrides: OVERRIDES });
    const codes = await readBarcodes(context.getImageData(0, 0, width, height), { formats: ['QRCode'] });
    return codes.map(({ text }) => text);
  } catch (error) {
    // An engine that did not arrive would otherwise stay missing until the page is loaded again.
    purgeZXingModule();
    throw error;
  }
}
