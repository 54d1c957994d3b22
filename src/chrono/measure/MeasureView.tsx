import { useEffect } from 'react';
import { View } from 'react-native';
import type { ChronoStream } from '#/chrono/acoustic/useChronoStream';
import { Counters, MicFault, MicLine } from '#/chrono/Listening';
import { Note } from '#/chrono/Note';
import type { Profiles } from '#/chrono/profiles';
import { marcadoraById, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { WaveformChart } from '#/ui/charts/WaveformChart';
import { Button } from '#/ui/controls/Button';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { useStable } from '#/ui/hooks/useStable';
import { themed } from '#/ui/theme';
import { BenchFields } from './BenchFields';
import { canMeasure, isSameRun, type Run, readBench } from './bench';
import { Results } from './Results';
import type { Session } from './session';
import type { BenchForm } from './useBench';
import { useMeasuring } from './useMeasuring';
import type { Readings } from './useReadings';

interface Props extends Profiles {
  activeId: string;
  diameterMm: number;
  bench: BenchForm;
  readings: Readings;
}

export function MeasureView({ activeId, diameterMm, bench: { texts, onChange }, readings, ...profiles }: Props) {
  const lang = useLang();
  useEquipment();
  const opticalOffsetFps = marcadoraById(activeId)?.opticalOffsetFps ?? null;

  const bench = readBench(texts);
  const run: Run = { marcadoraId: activeId, bench, diameterMm, opticalOffsetFps };
  const { session, saved, save, reset } = readings;
  const { stream, start, measureWith, stop } = useMeasuring(activeId, profiles, readings);

  // The mass can be changed between two shots.
  const followBench = useStable(() => {
    if (canMeasure(bench, profiles)) measureWith(run);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs with every edit
  useEffect(followBench, [followBench, texts]);

  // The live chart draws this view twelve times a second; the results stay out of that.
  const onReset = useStable(reset);
  const onSave = useStable(save);

  const outdated = session.run !== null && !isSameRun(session.run, run);
  return (
    <>
      <BenchFields texts={texts} locked={stream.running} onChange={onChange} />
      {opticalOffsetFps !== null && (
        <Note tone="green" text={fill(t(lang, 'tools.chrono_m_optical'), { fps: Math.round(opticalOffsetFps) })} />
      )}
      <View style={s.run}>
        {stream.running ? (
          <Live stream={stream} session={session} onStop={stop} />
        ) : (
          <>
            <MicFault error={stream.micError} />
            <Button
              label={t(lang, 'tools.chrono_m_open')}
              disabled={!canMeasure(bench, profiles)}
              onPress={() => start(run)}
            />
          </>
        )}
      </View>
      <DoubleTapGuard layout={stream.running}>
        {(stream.running || session.rows.length > 0) && (
          <Results
            rows={session.rows}
            run={session.run}
            outdated={outdated}
            saved={saved}
            onReset={onReset}
            onSave={onSave}
          />
        )}
      </DoubleTapGuard>
    </>
  );
}

function Live({ stream, session, onStop }: { stream: ChronoStream; session: Session; onStop: () => void }) {
  const lang = useLang();
  return (
    <>
      <View style={s.chart}>
        <WaveformChart envelope={stream.liveEnv} totalMs={stream.spanMs} height={110} />
      </View>
      <Counters
        counters={[
          { label: t(lang, 'tools.chrono_m_detected'), count: session.detected, tone: 'green' },
          { label: t(lang, 'tools.chrono_m_failed'), count: session.failed, tone: 'amber' },
        ]}
      />
      <MicLine stream={stream} listening="tools.chrono_m_listening" atPlate />
      <Button variant="danger" label={t(lang, 'tools.chrono_m_stop')} onPress={onStop} />
    </>
  );
}

const s = themed(() => ({ run: { marginBottom: 16 }, chart: { marginTop: -12, marginBottom: 10 } }));
