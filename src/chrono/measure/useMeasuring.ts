import { measureSearch, type Reading } from '#/chrono/acoustic/measuring';
import { chronoMark, chronoReset } from '#/chrono/acoustic/trace';
import { useChronoStream } from '#/chrono/acoustic/useChronoStream';
import type { Profiles } from '#/chrono/profiles';
import { useStopOnLeaving } from '#/chrono/useStopOnLeaving';
import { useStable } from '#/ui/hooks/useStable';
import { type Run, setupOf } from './bench';
import { started, withShot } from './session';
import type { Readings } from './useReadings';

/** The microphone that feeds a session. */
export function useMeasuring(marcadoraId: string, profiles: Profiles, { session, setSession }: Readings) {
  const stream = useChronoStream();

  const take = useStable((run: Run, reading: Reading | null) => {
    const { micSource, isDemo } = stream;
    setSession((last) => ({ ...withShot(last, run, reading), micSource, isDemo }));
  });

  /** Holds for the shots to come. */
  const measureWith = (run: Run) => {
    const onShot = (reading: Reading | null) => take(run, reading);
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

  return { stream, start, measureWith, stop };
}
