import { useState } from 'react';
import { measureSearch, type Reading } from '#/chrono/acoustic/measuring';
import { chronoMark, chronoReset } from '#/chrono/acoustic/trace';
import { useChronoStream } from '#/chrono/acoustic/useChronoStream';
import type { Profiles } from '#/chrono/profiles';
import { useStopOnLeaving } from '#/chrono/useStopOnLeaving';
import { useWriting } from '#/ui/hooks/useWriting';
import { type Run, setupOf } from './bench';
import { saveSession } from './saveSession';
import { type ChronoRow, emptied, NO_SESSION, started, withShot } from './session';

/** A session of readings, and the microphone that feeds it. */
export function useMeasuring(marcadoraId: string, profiles: Profiles) {
  const stream = useChronoStream();
  const [session, setSession] = useState(NO_SESSION);
  // Not a flag: a reading that arrives during the write is not among the saved ones.
  const [savedRows, setSavedRows] = useState<ChronoRow[] | null>(null);
  const [, write] = useWriting('chrono.save');

  /** Holds for the shots to come. */
  const measureWith = (run: Run) => {
    const onShot = (reading: Reading | null) => setSession((last) => withShot(last, run, reading));
    stream.setImpactSearch(measureSearch(profiles.marcadora, profiles.diana, setupOf(run), onShot));
  };

  const start = (run: Run) => {
    const { d, offsetXm, tempC, massG } = setupOf(run);
    chronoReset('measure');
    chronoMark({ flow: 'measure', d, offsetXm, tempC, massG });
    setSession(started);
    measureWith(run);
    void stream.start();
  };

  const stop = () => {
    if (stream.running) chronoMark({ flow: 'measure', done: true, rows: session.rows.length });
    stream.stop();
  };
  useStopOnLeaving(stop, stream.running, marcadoraId);

  const save = () =>
    write(async () => {
      const { micSource, isDemo } = stream;
      const stored = await saveSession(session, { diana: profiles.diana, micSource, isDemo });
      if (stored) setSavedRows(session.rows);
    });

  const reset = () => setSession(emptied);

  return { stream, session, saved: savedRows === session.rows, start, measureWith, stop, save, reset };
}
