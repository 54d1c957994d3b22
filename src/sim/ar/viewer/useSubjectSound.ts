/*
 * Gives the subject a player of its own, outside the shared bus. One effect creates the player for
 * the current URL and releases it when the URL changes; the other starts it and pauses it again.
 */
import { useEffect, useState } from 'react';
import { type AudioVoice, createAudioDriver } from '#/sim/audio/driver';
import { ctrlStore, useSubject } from './state';

/** The subject's own sound, heard while its animation plays on an open stage. */
export function useSubjectSound(open: boolean): void {
  const { soundUrl, soundMode, soundStartMs } = useSubject();
  const audible = ctrlStore.useSelector((ctrl) => ctrl.playing) && open;
  const [voice, setVoice] = useState<AudioVoice | null>(null);

  useEffect(() => {
    const created = soundUrl ? createAudioDriver().create(soundUrl) : null;
    setVoice(created);
    return () => created?.release();
  }, [soundUrl]);

  useEffect(() => {
    if (!voice || !audible) return;
    voice.setLoop(soundMode === 'loop');
    // The start is kept in milliseconds, and the player seeks in seconds.
    if (soundMode === 'timed') voice.seekTo(soundStartMs / 1000);
    voice.play();
    return voice.pause;
  }, [voice, audible, soundMode, soundStartMs]);
}
