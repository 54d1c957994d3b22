import { useNavigation } from '@react-navigation/native';
import type { StackNavigationProp } from '@react-navigation/stack';
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { type HopupConfig, useHopupConfig } from '#/ballistics/hopupStore';
import { fmtDisp, toSI } from '#/ballistics/units';
import { conf } from '#/core/conf';
import { log } from '#/core/diagnostics/log';
import { recordUsageSession } from '#/core/diagnostics/satisfaction';
import type { StackParams } from '#/core/navigation/routes';
import { MarcadoraChip } from '#/equipment/MarcadoraChip';
import { type HopMemory, hopMemoryAt } from '#/equipment/registry/hopMemories';
import { shotOf } from '#/equipment/registry/reading';
import { marcadoraById, saveHopMemory, useEquipment } from '#/equipment/registry/store';
import { useLang, useUnits } from '#/i18n/current';
import { fmt, num } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { ChronoControls } from '#/tools/calculators/speedControls';
import { Segmented } from '#/ui/controls/choices';
import { Press } from '#/ui/controls/Press';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { useFirstVisit } from '#/ui/hooks/useFirstVisit';
import { useStable } from '#/ui/hooks/useStable';
import { useWriting } from '#/ui/hooks/useWriting';
import { IconGear, IconTable } from '#/ui/icons';
import { useToolHelp } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { IsoTrajectoryChart } from './charts/IsoTrajectoryChart';
import { TrajectoryChart } from './charts/TrajectoryChart';
import { DropTable } from './DropTable';
import { HopControl } from './HopControl';
import { HopMemories, HopMemoryBar } from './HopMemories';
import { HopupAbout } from './HopupAbout';
import { Coaching, ResultTiles } from './HopupResults';
import { buildHopUpTelemetry, hopUpWorthReporting } from './hopupTelemetry';
import { type LabInput, type LabShot, type LabSolution, solveLab } from './lab';
import { PerceptionScale } from './PerceptionScale';
import { ShotFields } from './ShotFields';

const { defaults, chartMaxM } = conf.tools;
const DEFAULT_FPS = String(defaults.fpsRef);
const DEFAULT_BB = fmt(defaults.bbMassG, 2);

/** Brings a replica's own figure, in place of the default alone or of what was typed too. */
const replacing = (standIn: string, own: string, alsoTyped: boolean) => (text: string) =>
  alsoTyped || text === standIn ? own : text;

type Panel = 'about' | 'help' | 'table' | 'memories' | 'energy';

/** Finds the hop that carries a BB flat to the target, and shows what arrives there. */
export function HopUpTool() {
  const lang = useLang();
  const units = useUnits();
  const config = useHopupConfig();
  const { activeId, list } = useEquipment();
  const replica = list.find(({ id }) => id === activeId);

  const [fpsText, setFpsText] = useState(DEFAULT_FPS);
  const [bbText, setBbText] = useState(DEFAULT_BB);
  /** A text as it was typed, or the metres of a memory, which the field shows in whole units. */
  const [distance, setDistance] = useState<string | number>(fmtDisp('dist', defaults.targetDistM, units));
  const [manualHop, setManualHop] = useState<number | null>(null);
  const [panel, setPanel] = useState<Panel | null>(null);
  const [aboutPage, setAboutPage] = useState<1 | 2>(1);
  const [view, setView] = useState('2d');
  const [explanation, setExplanation] = useState<{ title: string; text: string } | null>(null);
  const closePanel = () => setPanel(null);

  const [solve] = useState(solver);
  const massG = num(bbText);
  const lab = solve({
    fps: num(fpsText),
    massG,
    targetM: typeof distance === 'number' ? distance : toSI.dist(num(distance), units),
    hop: manualHop,
    config,
  });
  const { shot } = lab;

  const showAbout = useCallback(() => {
    setAboutPage(1);
    setPanel('about');
  }, []);
  useToolHelp(showAbout);
  useFirstVisit('hopup_intro', showAbout);
  useVisitReport(lab, manualHop, config);

  // What was typed may stay, but one replica's figures must not stand under the name of the next. The first one to come is
  // no next: the registry has only just opened.
  const shownId = useRef<string | null>(null);
  const { fps: setupFps = 0 } = shotOf(replica?.setup ?? {});
  useEffect(() => {
    if (!activeId || !(setupFps > 0)) return;
    setFpsText(replacing(DEFAULT_FPS, fmt(setupFps, 0), shownId.current !== null));
    return () => setFpsText((text) => (text === fmt(setupFps, 0) ? DEFAULT_FPS : text));
  }, [activeId, setupFps]);
  const ownMassG = replica?.setup.bbMassG;
  useEffect(() => {
    // Read here, as a reading that is typed in the lab must leave the BB alone.
    const massG = ownMassG ?? marcadoraById(activeId)?.setup.chronoMassG ?? 0;
    if (!(massG > 0)) return;
    setBbText(replacing(DEFAULT_BB, fmt(massG, 2), shownId.current !== null));
    return () => setBbText((text) => (text === fmt(massG, 2) ? DEFAULT_BB : text));
  }, [activeId, ownMassG]);
  useEffect(() => {
    shownId.current = activeId;
  }, [activeId]);

  const load = (memory: HopMemory) => {
    setBbText(fmt(memory.bbMassG, 2));
    setDistance(memory.distM);
    setManualHop(memory.hopPct / 100);
    closePanel();
  };

  const [, write] = useWriting('hopup.memory');
  const save = useStable(() => {
    const memory = {
      bbMassG: massG,
      distM: lab.targetM,
      hopPct: Math.round(lab.hop * 100),
      fps: Math.round(lab.fps),
      savedAt: new Date().toISOString(),
    };
    void write(() => saveHopMemory(memory));
  });
  const showDistanceHelp = useStable(() => setPanel('help'));
  const showMemories = useStable(() => setPanel('memories'));
  const showTable = useStable(() => setPanel('table'));
  const explain = useStable((title: string, text?: string) => {
    if (text) setExplanation({ title, text });
    else setPanel('energy');
  });
  const memories = replica?.hopMemories ?? [];

  return (
    <>
      <ReplicaAndSpeed />
      <ShotFields
        fps={config.chronoLock ? fmt(lab.fps, 0) : fpsText}
        derived={config.chronoLock}
        source={!config.chronoLock && setupFps > 0 && num(fpsText) === setupFps ? replica?.setup.fpsFrom : undefined}
        mass={bbText}
        distance={typeof distance === 'number' ? fmtDisp('dist', distance, units) : distance}
        onFps={setFpsText}
        onMass={setBbText}
        onDistance={setDistance}
        onDistanceHelp={showDistanceHelp}
      />
      <HopControl hop={lab.hop} flatHop={lab.flatHop} auto={manualHop === null} onChange={setManualHop} />
      {replica && (
        <HopMemoryBar
          count={memories.length}
          known={shot !== null && hopMemoryAt(memories, massG, lab.targetM) !== null}
          canSave={shot !== null}
          onOpen={showMemories}
          onSave={save}
        />
      )}
      <Toolbar view={view} onView={setView} onTable={showTable} />

      {shot ? (
        <>
          <Chart lab={lab} shot={shot} iso={view === 'iso'} />
          <Coaching lab={lab} />
          <ResultTiles lab={lab} shot={shot} onHelp={explain} />
        </>
      ) : (
        <View style={s.noShot}>
          <Text style={s.dash}>—</Text>
        </View>
      )}

      <ToolModal visible={panel === 'about'} title={t(lang, 'tools.hop_about_title')} onClose={closePanel}>
        <HopupAbout page={aboutPage} onNext={() => setAboutPage(2)} onClose={closePanel} />
      </ToolModal>
      <ToolModal visible={panel === 'help'} title={t(lang, 'tools.hop_zero')} onClose={closePanel}>
        <Text style={s.explanation}>{t(lang, 'tools.hop_zero_help')}</Text>
      </ToolModal>
      <ToolModal visible={panel === 'memories'} title={t(lang, 'tools.hop_mem_title')} onClose={closePanel}>
        <HopMemories memories={memories} fps={lab.fps} onLoad={load} />
      </ToolModal>
      <ToolModal visible={panel === 'table'} title={t(lang, 'tools.hop_table_title')} onClose={closePanel}>
        <DropTable shot={shot} />
      </ToolModal>
      <ToolModal visible={panel === 'energy'} title={t(lang, 'tools.hop_perc_title')} onClose={closePanel}>
        <PerceptionScale />
      </ToolModal>
      {explanation && (
        <ToolModal visible title={explanation.title} onClose={() => setExplanation(null)}>
          <Text style={s.explanation}>{explanation.text}</Text>
        </ToolModal>
      )}
    </>
  );
}

const VIEWS = [
  { value: '2d', label: '2D' },
  { value: 'iso', label: '3D' },
];

interface ToolbarProps {
  view: string;
  onView: (view: string) => void;
  onTable: () => void;
}

const Toolbar = memo(function Toolbar({ view, onView, onTable }: ToolbarProps) {
  useThemeVersion();
  const lang = useLang();
  const navigation = useNavigation<StackNavigationProp<StackParams>>();
  return (
    <View style={s.toolbar}>
      <View style={s.views}>
        <Segmented options={VIEWS} value={view} onChange={onView} />
      </View>
      <ToolButton
        Icon={IconGear}
        label={t(lang, 'tools.hop_advanced')}
        onPress={() => navigation.push('UtilityTool', { tool: 'hopup-adv' })}
      />
      <ToolButton Icon={IconTable} label={t(lang, 'tools.hop_table_title')} onPress={onTable} />
    </View>
  );
});

interface ToolButtonProps {
  Icon: typeof IconGear;
  label: string;
  onPress: () => void;
}

const ToolButton = ({ Icon, label, onPress }: ToolButtonProps) => (
  <Press accessibilityRole="button" style={s.tool} onPress={onPress}>
    <Icon size={14} color={tokens.color.green} />
    <FitText style={s.toolLabel}>{label}</FitText>
  </Press>
);

/** Apart from the rest, so that a finger on the slider does not draw it again. */
const ReplicaAndSpeed = memo(function ReplicaAndSpeed() {
  useThemeVersion();
  return (
    <>
      <MarcadoraChip />
      <ChronoControls />
    </>
  );
});

function Chart({ lab, shot, iso }: { lab: LabSolution; shot: LabShot; iso: boolean }) {
  const lang = useLang();
  const units = useUnits();
  const shared = {
    tr: shot.trajectory,
    maxRangeM: chartMaxM,
    launchHeightM: shot.params.launchHeightM,
    units,
    targetM: lab.targetM,
    reached: shot.reachesTarget,
    effectiveRangeM: lab.effectiveRangeM,
    fallLabel: t(lang, 'tools.hop_fall'),
    legendTraj: t(lang, 'tools.hop_lbl_traj'),
  };
  if (iso)
    return (
      <IsoTrajectoryChart
        {...shared}
        crosswindMps={shot.params.wind.crosswind}
        legendDrift={t(lang, 'tools.hop_lbl_drift_g')}
        capUp={t(lang, 'tools.hop_lbl_up')}
        capDrift={t(lang, 'tools.hop_lbl_drift')}
        windLabel={t(lang, 'tools.hop_lbl_wind')}
      />
    );
  return <TrajectoryChart {...shared} metrics={shot.metrics} targetZ={0} legendLos={t(lang, 'tools.hop_lbl_los')} />;
}

/** Solves a lab, each time building on the answer before. */
function solver() {
  let last: LabSolution | undefined;
  return (input: LabInput) => {
    last = solveLab(input, last);
    return last;
  };
}

/** A visit that ends with a shot on the screen counts as use of the app. */
function useVisitReport({ shot, ...lab }: LabSolution, manualHop: number | null, config: HopupConfig) {
  const report = useRef(() => {});
  useEffect(() => {
    report.current = () => {
      if (!shot || !hopUpWorthReporting(1)) return;
      const snapshot = {
        fps: lab.fps,
        massG: shot.params.massG,
        targetM: lab.targetM,
        hopFraction: lab.hop,
        hopMode: manualHop === null ? 'auto' : 'manual',
        effRangeM: lab.effectiveRangeM,
        reachesTarget: shot.reachesTarget,
        windMps: config.windMps,
        tempC: config.tempC,
        altitudeM: config.altitudeM,
        chronoLock: config.chronoLock,
      } as const;
      log.info('hopup.telemetry.solve', 'hop-up lab', buildHopUpTelemetry(snapshot));
      void recordUsageSession();
    };
  });
  useEffect(() => () => report.current(), []);
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    toolbar: { flexDirection: 'row', gap: 8, marginBottom: 12 },
    // The control comes with a margin of its own.
    views: { width: 90, marginBottom: -16 },
    tool: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      // A long label goes under its icon.
      flexWrap: 'wrap',
      alignContent: 'center',
      columnGap: 6,
      paddingHorizontal: 4,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    toolLabel: { maxWidth: '100%', textAlign: 'center', ...textStyle.caption, letterSpacing: 0.5, color: color.fg },
    noShot: {
      height: 210,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    dash: { fontFamily: font.mono, fontSize: 20, color: color.dim },
    explanation: { ...textStyle.paragraph, lineHeight: 21, color: color.fg },
  };
});
