import { onAppMessage, sendToApp, sharesAppThread } from '#/platform/view/pageSide';
import { detectImpactsAuto, detectImpactsRed } from './impacts/detectImpacts';
import { detect } from './markers/detect';
import type { Photo } from './pixels/picture';
import { type Answer, type Job, READY } from './protocol';

/** Turned as its EXIF data says. */
async function decode(base64: string): Promise<Photo> {
  const text = atob(base64);
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < bytes.length; i++) bytes[i] = text.charCodeAt(i);
  const bitmap = await createImageBitmap(new Blob([bytes]));
  const { width, height } = bitmap;
  const canvas = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
  if (!canvas) throw new Error('No canvas');
  canvas.drawImage(bitmap, 0, 0);
  bitmap.close();
  return canvas.getImageData(0, 0, width, height);
}

async function work(job: Job): Promise<unknown> {
  const photo = await decode(job.photo);
  if (job.kind === 'markers') return detect(photo);
  return job.kind === 'red' ? detectImpactsRed(photo, job.search, job.hsv) : detectImpactsAuto(photo, job.search);
}

async function answer(job: string): Promise<string> {
  const outcome: Answer = await work(JSON.parse(job)).then(
    (result) => ({ result }),
    (error) => ({ error: String(error) }),
  );
  return JSON.stringify(outcome);
}

/** The worker runs this same script, so there is nothing to fetch. */
function relayToWorker(): void {
  const script = new Blob([document.currentScript?.textContent ?? ''], { type: 'text/javascript' });
  const worker = new Worker(URL.createObjectURL(script));
  worker.onmessage = ({ data }) => sendToApp(data);
  onAppMessage((job) => worker.postMessage(job));
}

const isWorker = typeof document === 'undefined';
if (isWorker) {
  addEventListener('message', async ({ data }) => postMessage(await answer(data)));
  postMessage(READY);
} else if (sharesAppThread) {
  relayToWorker();
} else {
  onAppMessage(async (job) => sendToApp(await answer(job)));
  sendToApp(READY);
}
