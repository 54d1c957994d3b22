import { cache } from '#/platform/storage/files';
import type { Film } from './contract';

const FRAMES_PER_SECOND = 30;
const BITS_PER_SECOND = 5_000_000;
/** Stopped any sooner, the encoder may not have put out a single picture. */
const SHORTEST_MS = 700;

/** MP4 where it holds what every gallery plays. */
const format = () =>
  MediaRecorder.isTypeSupported('video/mp4;codecs=avc1') || !MediaRecorder.isTypeSupported('video/webm')
    ? 'mp4'
    : 'webm';

/** None without the user's leave: a clip is never held up by a question. */
async function soundTracks(): Promise<MediaStreamTrack[]> {
  try {
    const { state } = await navigator.permissions.query({ name: 'microphone' });
    return state === 'granted' ? (await navigator.mediaDevices.getUserMedia({ audio: true })).getTracks() : [];
  } catch {
    return [];
  }
}

function release(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

function recorderOn(stream: MediaStream, mimeType: string): MediaRecorder {
  try {
    const recorder = new MediaRecorder(stream, { mimeType, videoBitsPerSecond: BITS_PER_SECOND });
    recorder.start();
    return recorder;
  } catch (error) {
    release(stream);
    throw error;
  }
}

export const film: Film = async ({ element }, name, onError) => {
  const clip = { path: `${name}.${format()}`, mimeType: `video/${format()}` };
  const pictures = element.captureStream(FRAMES_PER_SECOND).getTracks();
  const stream = new MediaStream([...pictures, ...(await soundTracks())]);
  const recorder = recorderOn(stream, clip.mimeType);
  const longEnough = new Promise((resolve) => setTimeout(resolve, SHORTEST_MS));
  const parts: Blob[] = [];
  recorder.ondataavailable = ({ data }) => parts.push(data);
  recorder.onerror = (event) => onError(event.error);
  const stopped = new Promise((resolve) => recorder.addEventListener('stop', resolve)).then(() => release(stream));

  return {
    async stop() {
      await longEnough;
      recorder.stop();
      await stopped;
      const bytes = new Uint8Array(await new Blob(parts).arrayBuffer());
      if (bytes.length === 0) throw new Error('Nothing was filmed');
      await cache.writeBytes(clip.path, bytes);
      return clip;
    },
  };
};
