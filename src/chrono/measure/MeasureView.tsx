import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { getShotOffsetMs } from '#/chrono/acoustic/shotOffset';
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
import { useTexts } from '#/ui/fields/form';
import { useStable } from '#/ui/hooks/useStable';
import { themed } from '#/ui/theme';
import { BenchFields } from './BenchFields';
import { type Bench, type BenchTexts, canMeasure, firstTexts, isSameRun, readBench } from './bench';
import { Results } from './Results';
import type { Session } from './session';
import { useMeasuring } from './useMeasuring';

interface Props extends Profiles {
  activeId: string;
  diameterMm: number;
  /** 0 where the replica's setup names no BB. */
  seedMassG: number;
}

export function MeasureView({ activeId, diameterMm, seedMassG, ...profiles }: Props) {
  const lang = useLang();
  useEquipment();
  const opticalOffsetFps = marcadoraById(activeId)?.opticalOffsetFps ?? null;

  const { texts, setTexts } = useTexts(() => firstTexts(seedMassG));
  const bench = readBench(texts);
  const { stream, session, saved, start, measureWith, stop, save, reset } = useMeasuring(activeId, profiles);
  const runOn = (set: Bench) => ({ marcadoraId: activeId, bench: set, diameterMm, opticalOffsetFps });

  function edit(changed: Partial<BenchTexts>): void {
    setTexts(changed);
    // The mass can be changed between two shots.
    const edited = readBench({ ...texts, ...changed });
    if (canMeasure(edited, profiles)) measureWith(runOn(edited));
  }

  // The live chart draws this view twelve times a second; fields and results stay out of that.
  const onChange = useStable(edit);
  const onReset = useStable(reset);
  const onSave = useStable(save);

  // Another replica, chosen above, brings its own BB. One that was typed stays if the replica names none.
  const seeded = useRef({ activeId, bbMassG: texts.bbMassG });
  useEffect(() => {
    const last = seeded.current;
    if (last.activeId === activeId) return;
    last.activeId = activeId;
    if (!(seedMassG > 0) && texts.bbMassG !== last.bbMassG) return;
    last.bbMassG = firstTexts(seedMassG).bbMassG;
    onChange({ bbMassG: last.bbMassG });
  }, [activeId, seedMassG, texts.bbMassG, onChange]);

  useEffect(() => {
    void getShotOffsetMs().then((ms) => onChange({ shotOffsetMs: String(ms) }));
  }, [onChange]);

  const outdated = session.run !== null && !isSameRun(session.run, runOn(bench));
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
              onPress={() => start(runOn(bench))}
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
