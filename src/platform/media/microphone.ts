import { requireOptionalNativeModule } from 'expo';
import type { Microphone } from './contract';
import { createDecimator } from './microphoneDecimator';

/** `pcm` begins with `count` samples of 16 bits. `startSample` counts at `rate`, the device's. */
interface Chunk {
  pcm: ArrayBuffer;
  count: number;
  startSample: number;
  rate: number;
}

type CaptureEvent = { stream: number } & (Chunk | { error: string });

/** See `modules/audio-capture`. It records one stream at a time: a new one ends the one before with an error. */
interface AudioCapture {
  requestPermissionAsync(): Promise<{ granted: boolean }>;
  startStream(stream: number, sampleRate: number, chunkMs: number): void;
  stopStream(stream: number): void;
  usedSource(): number;
  addListener(event: 'onAudioChunk', listener: (event: CaptureEvent) => void): { remove(): void };
}

const PCM_FULL_SCALE = 0x8000;

const capture = requireOptionalNativeModule<AudioCapture>('HalvorexAudioCapture');
let streams = 0;

export const microphone: Microphone = {
  isAvailable: () => capture !== null,
  requestPermission: async () => !capture || (await capture.requestPermissionAsync()).granted,
  usedSource: () => capture?.usedSource() ?? -1,

  open(format, onChunk, onError) {
    if (!capture) throw new Error('The app was built without its microphone module');
    // The last chunks of a stream can arrive when the next one has begun.
    const stream = ++streams;
    let decimate: ReturnType<typeof createDecimator> | undefined;
    let received = 0;

    const subscription = capture.addListener('onAudioChunk', (event) => {
      if (event.stream !== stream) return;
      if ('error' in event) return onError(event.error);
      const { pcm, count, startSample, rate } = event;
      decimate ??= createDecimator(rate, format, onChunk, PCM_FULL_SCALE);
      // Silence in the place of a lost chunk keeps the time between two sounds true.
      if (startSample > received) decimate(new Int16Array(startSample - received));
      received = startSample + count;
      decimate(new Int16Array(pcm, 0, count));
    });

    try {
      capture.startStream(stream, format.sampleRate, format.chunkMs);
    } catch (error) {
      subscription.remove();
      throw error;
    }
    return () => {
      subscription.remove();
      capture.stopStream(stream);
    };
  },
};
