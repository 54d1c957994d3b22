import { useEffect, useState } from 'react';
import type { Profiles } from '#/chrono/profiles';
import { marcadoraById } from '#/equipment/registry/store';
import { useWriting } from '#/ui/hooks/useWriting';
import { saveSession } from './saveSession';
import { anchored, type ChronoRow, emptied, NO_SESSION } from './session';

export type Readings = ReturnType<typeof useReadings>;

/** A session of readings, and its way into the log. */
export function useReadings(diana: Profiles['diana']) {
  const [session, setSession] = useState(NO_SESSION);
  // Not a flag: a reading that arrives during the write is not among the saved ones.
  const [savedRows, setSavedRows] = useState<ChronoRow[] | null>(null);
  const [, write] = useWriting('chrono.save');

  const shot = marcadoraById(session.run?.marcadoraId ?? null);
  useEffect(() => {
    if (shot) setSession((last) => anchored(last, shot));
  }, [shot]);

  const save = () =>
    write(async () => {
      if (await saveSession(session, diana)) setSavedRows(session.rows);
    });
  const reset = () => setSession(emptied);

  return { session, setSession, saved: savedRows === session.rows, save, reset };
}
