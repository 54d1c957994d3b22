import { useCallback, useEffect, useMemo, useState } from 'react';
import { getShotOffsetMs, setShotOffsetMs } from '#/chrono/acoustic/shotOffset';
import { num } from '#/i18n/numbers';
import { type BenchTexts, firstTexts } from './bench';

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
    void getShotOffsetMs().then((ms) => setKept({ shotOffsetMs: String(ms) }));
  }, []);

  // A BB that was typed stays if the next replica names none.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another replica brings its BB, also one of the same mass
  useEffect(() => {
    if (seedMassG > 0) setTyped(({ bbMassG, ...others }) => others);
  }, [replicaId, seedMassG]);

  const onChange = useCallback((changed: Partial<BenchTexts>) => {
    setTyped((last) => ({ ...last, ...changed }));
    if (changed.shotOffsetMs !== undefined) void setShotOffsetMs(num(changed.shotOffsetMs));
  }, []);
  return { texts, onChange };
}
