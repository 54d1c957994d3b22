import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { expect, test } from './app';
import { showToCamera } from './camera';
import { closeRange, openRange, shownKinds } from './range';

test.describe.configure({ timeout: 180_000 });

/** Wider than the view, which has to cut off the white at both sides. */
const ROOM = `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="480">
  <rect width="640" height="480" fill="#fff"/>
  <rect x="200" width="120" height="120" fill="#f00"/><rect x="320" width="120" height="120" fill="#00f"/>
  <rect x="200" y="120" width="240" height="360" fill="#0f0"/>
</svg>`;

const WATCH_DEVICES = `{
  const { mediaDevices } = navigator, open = mediaDevices.getUserMedia.bind(mediaDevices);
  window.tracks = [];
  mediaDevices.getUserMedia = async (wanted) => {
    const stream = await open(wanted);
    tracks.push(...stream.getTracks());
    return stream;
  };
}`;
const trackStates = (page: Page) => page.evaluate<string[]>('tracks.map((track) => track.readyState)');

/** Plays a clip of the cache to its end, and tells what its first picture showed. */
async function watchClip(path: string) {
  const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('cache');
  const video = document.createElement('video');
  video.muted = true;
  video.src = URL.createObjectURL(await (await folder.getFileHandle(path)).getFile());
  const ended = new Promise((resolve) => video.addEventListener('ended', resolve));
  const firstPicture = new Promise((resolve) => video.requestVideoFrameCallback(resolve));
  await video.play();
  await firstPicture;
  const picture = new OffscreenCanvas(36, 78).getContext('2d') as OffscreenCanvasRenderingContext2D;
  picture.drawImage(video, 0, 0, 36, 78);
  await ended;
  const colourAt = (x: number, y: number) =>
    [...picture.getImageData(x, y, 1, 1).data.slice(0, 3)]
      .map((part) => (part > 200 ? 'f' : part < 50 ? '0' : '?'))
      .join('');
  return { topLeft: colourAt(1, 2), topRight: colourAt(34, 2), middle: colourAt(2, 26), marker: colourAt(22, 66) };
}

test('the range takes the camera only without its sky, a clip shows room and scene, and closing lets go', async ({
  app,
}) => {
  await showToCamera(app, await sharp(Buffer.from(ROOM)).png().toBuffer());
  await app.evaluate(WATCH_DEVICES);
  await openRange(app);
  await expect.poll(() => shownKinds(app), { timeout: 30_000 }).toEqual(expect.arrayContaining(['sky', 'model']));
  expect(await trackStates(app)).toEqual([]);

  await app.evaluate('halvorex.range.toggleEscena()');
  await app.waitForFunction('halvorex.arWorld.scene.background && !halvorex.arWorld.stale');
  expect(await trackStates(app)).toEqual(['live']);

  await app.evaluate('halvorex.range.navRef.current.startRecording("clip", console.error)');
  const pictures = await app.evaluate<number>('halvorex.arFigures.pictures');
  await app.waitForFunction(`halvorex.arFigures.pictures > ${pictures + 5}`);
  await closeRange(app);
  expect(await trackStates(app)).toEqual(['ended']);

  const { path } = await app.evaluate<{ path: string }>('halvorex.range.navRef.current.stopRecording()');
  const { marker, ...room } = await app.evaluate(watchClip, path);
  expect(room).toEqual({ topLeft: 'f00', topRight: '00f', middle: '0f0' });
  expect(marker).not.toBe('0f0');
  await expect(app.locator('canvas')).toHaveCount(0);
});
