import { useCallback, useEffect, useMemo, useState } from 'react';
import { getShotOffsetMs, setShotOffsetMs } from '#/chrono/acoustic/shotOffset';
import { isDistanceAllowed } from '#/chrono/acoustic/solver';
import { conf } from '#/core/conf';
import { stored } from '#/core/stored';
import { num } from '#/i18n/numbers';
import { type BenchTexts, firstTexts } from './bench';

/** The plate that was calibrated hangs there the next time, too. */
const storedDistance = stored<number>('halvorex.chrono.distanceM', {
  parse: (text) => (isDistanceAllowed(Number(text)) ? Number(text) : conf.chronograph.defaultDistanceM),
  format: String,
});

export interface BenchForm {
  texts: BenchTexts;
  onChange: (changed: Partial<BenchTexts>) => void;
}

/** The one bench that the tool calibrates and measures on. `seedMassG` is 0 where the replica's setup names no BB. */
export function useBench(replicaId: string, seedMassG: number): BenchForm {
  const [kept, setKept] = useState<Partial<BenchTexts>>({});
  const [typed, setTyped] = useState<Partial<BenchTexts>>({});
  const texts = useMemo(() => ({ ...firstTexts(seedMassG), ...kept, ...typed }), [seedMassG, kept, typed]);

  useEffect(() => {
    void Promise.all([storedDistance.read(), getShotOffsetMs()]).then(([distanceM, shotOffsetMs]) =>
      setKept({ distanceM: String(distanceM), shotOffsetMs: String(shotOffsetMs) }),
    );
  }, []);

  // A BB that was typed stays if the next replica names none, and if this one's setup changes: the first session to be
  // saved brings its BB there, and by then another may be loaded.
  // biome-ignore lint/correctness/useExhaustiveDependencies: for another replica alone
  useEffect(() => {
    if (seedMassG > 0) setTyped(({ bbMassG, ...others }) => others);
  }, [replicaId]);

  const onChange = useCallback((changed: Partial<BenchTexts>) => {
    setTyped((last) => ({ ...last, ...changed }));
    const { distanceM = '', shotOffsetMs } = changed;
    // On the way from 15 to 12 m the field says 1.
    if (isDistanceAllowed(num(distanceM))) void storedDistance.write(num(distanceM));
    // An empty field measures with 0, and the next time, too.
    if (shotOffsetMs !== undefined) void setShotOffsetMs(num(shotOffsetMs) || 0);
  }, []);
  return { texts, onChange };
}
