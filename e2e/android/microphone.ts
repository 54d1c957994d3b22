import { calmLane, type Recording, record } from '../../scripts/samples/recordings/lane';
import { asking } from './deviceEvents';

const UNPROCESSED = 9;

/** Stands in for `modules/audio-capture`. It hears someone shoot at a plate 10 m away, at 330 fps, again and again. */
export function audioCapture() {
  const listeners = new Set<(event: object) => void>();
  let recording: Recording | undefined;
  let running: { stream: number; timer: ReturnType<typeof setInterval> } | undefined;

  function emit(event: object): void {
    for (const listener of listeners) listener(event);
  }

  function stopStream(stream: number): void {
    if (running?.stream !== stream) return;
    clearInterval(running.timer);
    running = undefined;
  }

  function startStream(stream: number, rate: number, chunkMs: number): void {
    if (running) {
      emit({ stream: running.stream, error: 'Another part of the app took the microphone' });
      stopStream(running.stream);
    }
    recording ??= record(calmLane({ rate }), { hits: Array(5).fill(true) });
    const { samples } = recording;
    const count = (rate * chunkMs) / 1000;
    let startSample = 0;
    const timer = setInterval(() => {
      const pcm = Int16Array.from({ length: count }, (_, n) => 0x8000 * samples[(startSample + n) % samples.length]);
      emit({ stream, pcm: pcm.buffer, count, startSample, rate });
      startSample += count;
    }, chunkMs);
    running = { stream, timer };
  }

  return {
    requestPermissionAsync: asking(async () => ({ granted: true })),
    startStream,
    stopStream,
    usedSource: () => (running ? UNPROCESSED : -1),
    addListener(_event: string, listener: (event: object) => void) {
      listeners.add(listener);
      return { remove: () => listeners.delete(listener) };
    },
  };
}
