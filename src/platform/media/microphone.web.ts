import type { Microphone } from './contract';
import { createDecimator } from './microphoneDecimator';

/** Each of these would take a shot for a disturbance and turn down the plate that follows it. */
const UNPROCESSED = { audio: { echoCancellation: false, noiseSuppression: false, autoGainControl: false } };
const UNPROCESSED_SOURCE = 9;

/** Kept as text, so that there is no file to fetch. Without input it counts on in silence: the samples are the clock. */
const WORKLET = `registerProcessor('chunks', class extends AudioWorkletProcessor {
  constructor({ processorOptions }) {
    super();
    this.block = new Float32Array(processorOptions.length);
    this.filled = 0;
  }
  process([[samples]]) {
    for (let i = 0; i < (samples?.length ?? 128); i++) {
      this.block[this.filled++] = samples ? samples[i] : 0;
      if (this.filled < this.block.length) continue;
      this.port.postMessage(this.block);
      this.filled = 0;
    }
    return true;
  }
});`;

let openStreams = 0;

function release(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

async function chunkingNode(context: AudioContext, chunkMs: number): Promise<AudioWorkletNode> {
  const url = URL.createObjectURL(new Blob([WORKLET], { type: 'text/javascript' }));
  await context.audioWorklet.addModule(url).finally(() => URL.revokeObjectURL(url));
  return new AudioWorkletNode(context, 'chunks', {
    channelCount: 1,
    channelCountMode: 'explicit',
    processorOptions: { length: Math.round((context.sampleRate * chunkMs) / 1000) },
  });
}

const isAvailable = () => typeof AudioWorkletNode !== 'undefined' && navigator.mediaDevices !== undefined;

export const microphone: Microphone = {
  isAvailable,
  usedSource: () => (openStreams > 0 ? UNPROCESSED_SOURCE : -1),

  async requestPermission() {
    if (!isAvailable()) return true;
    const known = await navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
    if (known?.state === 'granted') return true;
    try {
      release(await navigator.mediaDevices.getUserMedia(UNPROCESSED));
      return true;
    } catch (error) {
      // A missing or busy microphone is no refusal: opening it will tell.
      return ['NotFoundError', 'NotReadableError', 'AbortError'].includes((error as DOMException).name);
    }
  },

  open(format, onChunk, onError) {
    // At the device's own rate, because not every browser joins a microphone to another. Long buffers drop no samples.
    const context = new AudioContext({ latencyHint: 'playback' });
    const decimate = createDecimator(context.sampleRate, format, onChunk);
    let stream: MediaStream | undefined;
    let closed = false;
    const fail = (reason: unknown) => closed || onError(String(reason));

    async function connect(): Promise<void> {
      const node = await chunkingNode(context, format.chunkMs);
      if (closed) return;
      stream = await navigator.mediaDevices.getUserMedia(UNPROCESSED);
      if (closed) return release(stream);
      stream.getAudioTracks()[0].onended = () => fail('The microphone is gone');
      node.port.onmessage = ({ data }) => closed || decimate(data);
      // The node puts out silence; some browsers run only what leads to the speakers.
      context.createMediaStreamSource(stream).connect(node).connect(context.destination);
      await context.resume();
    }

    openStreams += 1;
    connect().catch(fail);
    return () => {
      if (closed) return;
      closed = true;
      openStreams -= 1;
      if (stream) release(stream);
      context.close().catch(() => {});
    };
  },
};
