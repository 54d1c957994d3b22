import { conf } from '#/core/conf';
import type { ChunkListener } from '#/platform/media/contract';
import { microphone } from '#/platform/media/microphone';
import { type DemoShot, startDemoStream } from './demoStream';
import { type ImpactSearch, StreamDetector } from './detector';
import type { AcousticOnset } from './tape';

const { stream } = conf.chronograph;

export interface ChronoStreamHandle {
  /** There is no microphone, and the sound is made up. */
  isDemo: boolean;
  setImpactSearch(options: ImpactSearch | null): void;
  stop(): void;
  demoFire?(shot: DemoShot): void;
}

/** The permission has to be there already. Throws when the microphone refuses at once. */
export function startStream(
  onOnset: (onset: AcousticOnset) => void,
  onChunk?: (samples: Float32Array, startMs: number, rate: number) => void,
  onError?: (message: string) => void,
): ChronoStreamHandle {
  const rate = stream.rawRateHz;
  // A callback may stop the stream while its chunk holds more sounds.
  let stopped = false;
  const detector = new StreamDetector(rate, (onset) => stopped || onOnset(onset));
  const listen: ChunkListener = (raw, startSample) => {
    detector.push(raw, startSample);
    if (!stopped) onChunk?.(raw, (startSample / rate) * 1000, rate);
  };

  const demo = microphone.isAvailable() ? null : startDemoStream(listen);
  const close = demo?.stop ?? microphone.open(stream, listen, (message) => onError?.(message));
  return {
    isDemo: demo !== null,
    demoFire: demo?.demoFire,
    setImpactSearch: (options) => detector.setImpactSearch(options),
    stop() {
      stopped = true;
      detector.setImpactSearch(null);
      try {
        close();
      } catch {}
    },
  };
}

const SOURCE_LABELS: Record<number, string> = { 9: 'unprocessed', 6: 'voice_recognition', 1: 'mic', 5: 'camcorder' };

/** Null until the microphone is open. */
export function lastCaptureSourceLabel(): string | null {
  const id = microphone.usedSource();
  return id < 0 ? null : (SOURCE_LABELS[id] ?? `src ${id}`);
}
