import { useNavigation } from '@react-navigation/native';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { marcadoraById, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { tellOfFailure } from '#/ui/hooks/useWriting';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { AutoModal, CaptureModal } from './DetectModals';
import { computeMetrics, onSheetRate } from './groupMetrics';
import { MarkView } from './MarkView';
import { MeasureModal } from './MeasureModal';
import { PrintTarget } from './PrintTarget';
import { amountOf, type DistanceSource, distanceText, type MarkMode, type Practice, savePractice } from './practice';
import { ResultView } from './ResultView';
import { SetupView } from './SetupView';
import { ShotsModal } from './ShotsModal';
import type { TargetImpact } from './target';
import { useSecondTap } from './useSecondTap';

const USUAL_BB_MASS_G = 0.25;

/** One visit measures one group: set up, mark the impacts, read the result and save it. */
export function Precision() {
  const lang = useLang();
  const navigation = useNavigation();
  const { loaded, activeId, list } = useEquipment();
  const [phase, setPhase] = useState<'setup' | 'mark' | 'result'>('setup');
  const [modal, setModal] = useState<'measure' | 'red' | 'auto' | 'shots' | null>(null);
  const [marcadoraId, setMarcadoraId] = useState('');
  const [distance, setDistance] = useState<{ text: string; source: DistanceSource }>({ text: '', source: 'typed' });
  const [bb, setBb] = useState('');
  const [impacts, setImpacts] = useState<TargetImpact[]>([]);
  const [mode, setMode] = useState<MarkMode>('tap');
  const [shotsText, setShotsText] = useState('');
  const [shotsDeclared, setShotsDeclared] = useState<number | null>(null);

  // The replicas may load, or the chosen one may go, while the screen is open. A group that is begun keeps its replica.
  const chosen = marcadoraById(marcadoraId);
  const offered = marcadoraById(activeId);
  if (phase === 'setup' && !chosen && offered) {
    setMarcadoraId(offered.id);
    setBb(String(offered.setup.bbMassG || offered.setup.chronoMassG || USUAL_BB_MASS_G));
  }

  const metrics = useMemo(() => computeMetrics(impacts), [impacts]);
  const distanceM = amountOf(distance.text);
  const bbWeightG = amountOf(bb);
  const practice = { distanceM, distanceSource: distance.source, bbWeightG, shotsDeclared, mode, impacts };
  const { saving, saved, save, isTaken } = useSaving(marcadoraId, practice);
  const { watch, isSecondTap } = useSecondTap(phase);
  const close = () => setModal(null);

  // A modal would stay on top of a screen that opens over this one, with its camera running.
  useEffect(() => navigation.addListener('blur', () => setModal(null)), [navigation]);

  // The target appears under START, and on a short screen CLEAR under DISCARD.
  function changeByHand(change: (impacts: TargetImpact[]) => TargetImpact[]) {
    if (!isSecondTap()) setImpacts(change);
  }

  function takeDistance(metres: number) {
    setDistance({ text: distanceText(metres), source: 'measured' });
    close();
  }

  // A detection may end long after its modal was closed. It must not change a result that is stored.
  const takeImpacts = (foundBy: 'red' | 'auto') => (found: TargetImpact[]) => {
    if (isTaken()) return;
    setImpacts(found);
    setMode(foundBy);
    setModal((open) => (open === foundBy ? null : open));
  };

  function openRegister() {
    setShotsText('');
    setModal('shots');
  }

  function declare(shots: number | null) {
    setShotsDeclared(shots);
    setPhase('result');
    close();
  }

  return (
    <View style={s.screen} {...watch}>
      <ToolScaffold title={t(lang, 'precision.title')}>
        {phase === 'setup' && <PrintTarget lang={lang} />}
        {phase === 'setup' && loaded && (
          <SetupView
            lang={lang}
            markers={list}
            marcadoraId={marcadoraId}
            onMarcadora={setMarcadoraId}
            distance={distance.text}
            onDistance={(text) => setDistance({ text, source: 'typed' })}
            measured={distance.source === 'measured'}
            onMeasure={() => setModal('measure')}
            bb={bb}
            onBb={setBb}
            onStart={() => setPhase('mark')}
          />
        )}
        {phase === 'mark' && (
          <MarkView
            lang={lang}
            impacts={impacts}
            onChange={changeByHand}
            onDetect={setModal}
            onRegister={openRegister}
          />
        )}
        {phase === 'result' && (
          <ResultView
            lang={lang}
            impacts={impacts}
            metrics={metrics}
            onSheet={onSheetRate(impacts.length, shotsDeclared ?? 0)}
            shotsDeclared={shotsDeclared}
            distance={distanceM}
            bb={bbWeightG}
            saving={saving}
            saved={saved}
            onSave={save}
            onBack={() => setPhase('mark')}
            onDone={() => navigation.goBack()}
          />
        )}
        <MeasureModal visible={modal === 'measure'} lang={lang} onClose={close} onDistance={takeDistance} />
        <CaptureModal visible={modal === 'red'} lang={lang} onClose={close} onImpacts={takeImpacts('red')} />
        <AutoModal visible={modal === 'auto'} lang={lang} onClose={close} onImpacts={takeImpacts('auto')} />
        <ShotsModal
          visible={modal === 'shots'}
          lang={lang}
          text={shotsText}
          onText={setShotsText}
          onClose={close}
          onDeclare={declare}
        />
      </ToolScaffold>
    </View>
  );
}

/** Stores the practice once, however often and fast `save` is called. After a failure it may be called again. */
function useSaving(marcadoraId: string, practice: Practice) {
  const taken = useRef(false);
  const [state, setState] = useState<'unsaved' | 'saving' | 'saved'>('unsaved');

  async function save() {
    if (taken.current) return;
    taken.current = true;
    setState('saving');
    try {
      await savePractice(marcadoraId, practice);
      setState('saved');
    } catch (error) {
      logError('precision.save', error);
      tellOfFailure(error);
      taken.current = false;
      setState('unsaved');
    }
  }

  return { saving: state === 'saving', saved: state === 'saved', save, isTaken: () => taken.current };
}

const s = StyleSheet.create({ screen: { flex: 1 } });
