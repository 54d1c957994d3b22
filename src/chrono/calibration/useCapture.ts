import { useRef, useState } from 'react';
import type { AcousticOnset } from '#/chrono/acoustic/tape';
import { useChronoStream } from '#/chrono/acoustic/useChronoStream';
import { useStopOnLeaving } from '#/chrono/useStopOnLeaving';
import { refresh } from '#/equipment/registry/store';
import { useStable } from '#/ui/hooks/useStable';
import { useWriting } from '#/ui/hooks/useWriting';
import type { Learned, Lesson } from './lessons';

/** How far a lesson has come. */
export interface Capture {
  lesson: Lesson;
  accepted: number;
  /** Shots recognised as the replica's, while the plate is learned. */
  shots: number;
  /** No impact followed the last of them. */
  missed: boolean;
}

/** Listens until a lesson has its sounds, then stores what it learned. */
export function useCapture(replicaId: string, onSaved: () => unknown) {
  const stream = useChronoStream();
  const [capture, setCapture] = useState<Capture | null>(null);
  const [learned, setLearned] = useState<Learned | null>(null);
  const [, write] = useWriting('chrono.calibrate');
  // The rest of a chunk may hold more sounds after the last one that was needed.
  const listeningFor = useRef<Lesson | null>(null);

  const stopListening = () => {
    listeningFor.current = null;
    stream.stop();
  };

  const finish = async (lesson: Lesson) => {
    stopListening();
    await write(async () => {
      const outcome = await lesson.store(stream.micSource);
      await refresh();
      await onSaved();
      setLearned(outcome);
    });
    setCapture((shown) => (shown?.lesson === lesson ? null : shown));
  };

  const hear = useStable((lesson: Lesson, sound: AcousticOnset | null) => {
    if (listeningFor.current !== lesson) return;
    const progress = sound && lesson.feed(sound);
    setCapture(
      (last) => last && { lesson, accepted: progress?.count ?? last.accepted, shots: last.shots + 1, missed: !sound },
    );
    if (progress?.done) void finish(lesson);
  });

  const start = (lesson: Lesson) => {
    listeningFor.current = lesson;
    setLearned(null);
    setCapture({ lesson, accepted: 0, shots: 0, missed: false });
    lesson.listen(stream, (sound) => hear(lesson, sound));
    void stream.start();
  };

  const stop = () => {
    stopListening();
    setCapture(null);
  };
  useStopOnLeaving(stop, stream.running, replicaId);

  return { stream, capture, learned, start, stop };
}
