import { useCallback, useMemo, useState } from 'react';
import { Text } from 'react-native';
import { conf } from '#/core/conf';
import { MarcadoraChip } from '#/equipment/MarcadoraChip';
import { parseDianaProfile, parseMarcadoraAcoustic } from '#/equipment/registry/acousticProfile';
import { getDianaJson, type Marcadora } from '#/equipment/registry/repository';
import { activeMarcadora, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { Segmented } from '#/ui/controls/choices';
import { useFirstVisit } from '#/ui/hooks/useFirstVisit';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { useToolHelp } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { CalibrateView } from './calibration/CalibrateView';
import { useOffsetForm } from './calibration/OffsetCard';
import { ChronoHelp, type GuideStep } from './guide/ChronoHelp';
import { MeasureView } from './measure/MeasureView';
import { useBench } from './measure/useBench';
import { useReadings } from './measure/useReadings';
import { knowsPlate, type Profiles } from './profiles';

export function ChronoTool() {
  const lang = useLang();
  const { loaded, available } = useEquipment();
  const replica = available ? activeMarcadora() : null;

  const [guiding, setGuiding] = useState(false);
  const [step, setStep] = useState<GuideStep>(1);
  const openGuide = useCallback(() => {
    setStep(1);
    setGuiding(true);
  }, []);
  useToolHelp(openGuide);
  useFirstVisit('chrono_help', openGuide);

  return (
    <>
      {replica && <Chronograph replica={replica} />}
      {loaded && !replica && <Text style={s.noReplica}>{t(lang, 'tools.chrono_need_marcadora')}</Text>}
      <ChronoHelp visible={guiding} step={step} setStep={setStep} onClose={() => setGuiding(false)} lang={lang} />
    </>
  );
}

const loadPlate = async () => parseDianaProfile(await getDianaJson());

const positiveOr = (value: number | undefined, fallback: number) => (value && value > 0 ? value : fallback);

function Chronograph({ replica: { id, acousticJson, setup } }: { replica: Marcadora }) {
  const lang = useLang();
  const [tab, setTab] = useState('measure');
  const { data: diana, reload } = useReloadable(loadPlate, null);
  const marcadora = useMemo(() => parseMarcadoraAcoustic(acousticJson), [acousticJson]);
  // Here rather than in a tab, so that they outlast a look at the other one.
  const bench = useBench(id, positiveOr(setup.chronoMassG, positiveOr(setup.bbMassG, 0)));
  const readings = useReadings(diana);
  const offset = useOffsetForm(id);
  return (
    <>
      <MarcadoraChip />
      <Status marcadora={marcadora} diana={diana} />
      <Segmented
        value={tab}
        onChange={setTab}
        options={[
          { value: 'measure', label: t(lang, 'tools.chrono_tab_measure') },
          { value: 'calibrate', label: t(lang, 'tools.chrono_tab_calibrate') },
        ]}
      />
      {tab === 'measure' ? (
        <MeasureView
          activeId={id}
          diameterMm={positiveOr(setup.diameterMm, conf.tools.defaults.diameterMm)}
          bench={bench}
          readings={readings}
          marcadora={marcadora}
          diana={diana}
        />
      ) : (
        <CalibrateView
          activeId={id}
          bench={bench}
          offset={offset}
          marcadora={marcadora}
          diana={diana}
          onSaved={reload}
        />
      )}
    </>
  );
}

function whatIsMissing({ marcadora, diana }: Profiles): TextKey | null {
  if (!marcadora) return 'tools.chrono_m_need_cal';
  return knowsPlate(diana) ? null : 'tools.chrono_m_need_diana';
}

function Status(profiles: Profiles) {
  const lang = useLang();
  const missing = whatIsMissing(profiles);
  const color = missing ? tokens.color.amber : tokens.color.green;
  return (
    <Text style={[s.status, { color, borderColor: color }]}>{t(lang, missing ?? 'tools.chrono_m_calibrated')}</Text>
  );
}

const s = themed(() => ({
  noReplica: { marginTop: 40, textAlign: 'center', ...textStyle.paragraph, lineHeight: 21, color: tokens.color.dim },
  status: {
    marginBottom: 16,
    paddingHorizontal: 12,
    paddingVertical: 10,
    ...textStyle.label,
    lineHeight: 16,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: tokens.radius.sm,
  },
}));
