/*
 * Films the AR view through the engine, hands on the finished clip and reports the outcome in a
 * message that clears itself. The recorder store is both what the interface can show and the lock:
 * busy is set before the first await, so a second start or stop turns back. A stage that closes
 * during a start can't stop it at once, so it leaves a flag that the start checks at its end.
 */
import { logError } from '#/core/diagnostics/log';
import { onStageClose } from '#/core/navigation/stage';
import { createStore } from '#/core/store';
import { microphone } from '#/platform/media/microphone';
import type { VideoClip } from '#/platform/sharing/contract';
import { keepClip } from '#/platform/sharing/keepClip';
import { navRef } from '#/sim/ar/handles';

const MESSAGE_MS = 4000;
const KEPT = { gallery: 'GUARDADO EN GALERÍA', shared: 'COMPARTIDO', local: 'CLIP GUARDADO (LOCAL)' };

interface Recorder {
  recording: boolean;
  /** A start or a stop is under way. */
  busy: boolean;
  message: string | null;
}

export const recorder = createStore<Recorder>({ recording: false, busy: false, message: null });

let messageTimer: ReturnType<typeof setTimeout> | undefined;
let closedSinceStart = false;

function tell(message: string): void {
  // Without this, the timer of an earlier message would clear the new one too soon.
  clearTimeout(messageTimer);
  messageTimer = setTimeout(() => recorder.patch({ message: null }), MESSAGE_MS);
  recorder.patch({ message });
}

function fail(error: unknown): void {
  logError('artest.record', error);
  recorder.patch({ recording: false });
  tell('ERROR AL GRABAR');
}

async function saveClip(clip: VideoClip): Promise<string> {
  try {
    return KEPT[await keepClip(clip)];
  } catch (error) {
    logError('artest.record.save', error);
    return KEPT.local;
  }
}

export async function startRec(): Promise<void> {
  const { recording, busy } = recorder.get();
  if (!navRef.current || recording || busy) return;
  recorder.patch({ busy: true });
  closedSinceStart = false;
  let broken = false;
  const onError = (error: unknown) => {
    // The engine may report an error and still let the start resolve, and this keeps such a start
    // from being marked as recording.
    broken = true;
    fail(error);
  };
  try {
    await microphone.requestPermission().catch(() => false);
    // If the stage was closed over the question, there is nothing to film.
    if (!closedSinceStart) {
      await navRef.current.startRecording(`ar-${Date.now()}`, onError);
      if (!broken) recorder.patch({ recording: true, message: null });
    }
  } catch (error) {
    fail(error);
  }
  // Busy has to be cleared before stopRec is called, or it would turn back and leave the engine
  // filming.
  recorder.patch({ busy: false });
  if (closedSinceStart) await stopRec();
}

export async function stopRec(): Promise<void> {
  const { recording, busy } = recorder.get();
  if (!navRef.current || !recording || busy) return;
  recorder.patch({ busy: true });
  try {
    const clip = await navRef.current.stopRecording();
    recorder.patch({ recording: false });
    tell(await saveClip(clip));
  } catch (error) {
    fail(error);
  }
  recorder.patch({ busy: false });
}

onStageClose(() => {
  closedSinceStart = true;
  void stopRec();
});
