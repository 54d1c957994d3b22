import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer';

/** Resolves once the open modal's preview shows what the camera sees now. A photo taken earlier would be none. */
export async function previewRuns(page: Page): Promise<void> {
  await page.locator('video').evaluate(async (video: HTMLVideoElement) => {
    // One frame may have been on its way already.
    for (let frame = 0; frame < 2; frame++) await new Promise((resolve) => video.requestVideoFrameCallback(resolve));
  });
}

/**
 * Grants the camera and points it at a JPEG or PNG, until the next call or a reload. Chromium's own fake camera reads
 * one file for as long as the browser runs, so this one is a canvas. The microphone is left alone.
 */
export async function showToCamera(page: Page, picture: Buffer): Promise<void> {
  await page.context().grantPermissions(['camera']);
  await page.evaluate(async (base64) => {
    const stage = window as unknown as { cameraScene?: ImageBitmap };
    const first = !stage.cameraScene;
    stage.cameraScene = await createImageBitmap(new Blob([Uint8Array.from(atob(base64), (c) => c.charCodeAt(0))]));
    if (!first) return;
    const { mediaDevices } = navigator;
    const real = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wanted) => {
      if (!wanted?.video) return real(wanted);
      const canvas = document.createElement('canvas');
      const stream = canvas.captureStream();
      const filming = setInterval(() => {
        if (!stream.active) return clearInterval(filming);
        const scene = stage.cameraScene as ImageBitmap;
        Object.assign(canvas, { width: scene.width, height: scene.height });
        canvas.getContext('2d')?.drawImage(scene, 0, 0);
      }, 150);
      return stream;
    };
  }, picture.toString('base64'));
  if (await page.locator('video').isVisible()) await previewRuns(page);
}

/** Holds a QR code with this text before the camera. */
export async function showQrToCamera(page: Page, text: string): Promise<void> {
  // Left alone, the encoder would fetch its engine from the internet.
  const wasmBinary = new Uint8Array(readFileSync(require.resolve('zxing-wasm/writer/zxing_writer.wasm'))).buffer;
  prepareZXingModule({ overrides: { wasmBinary } });
  const { image, error } = await writeBarcode(text, { format: 'QRCode', scale: 6 });
  if (!image) throw new Error(error);
  await showToCamera(page, Buffer.from(await image.arrayBuffer()));
}
