import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { challengeStore } from '#/sim/challenges/attemptStore';
import { usePoseStable } from '#/sim/engine/field/poseState';
import { droneLook, droneMove, walkMove, walkPitch, walkRotate } from '#/sim/engine/field/views';
import { useCal, useCalibrating } from '#/sim/engine/state';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { TargetsPanel } from './editor/TargetsPanel';
import { hud } from './hudStyle';
import { DroneAltitude } from './input/DroneAltitude';
import { FireButton } from './input/FireButton';
import { MovePad } from './input/MovePad';
import { LAYER } from './layers';
import { ApproachReadout } from './readouts/ApproachReadout';
import { CentreReticle, ShotOriginMark } from './readouts/aimMarks';
import { DroneLegend } from './readouts/DroneLegend';
import { ScopeLevel, ShotLevelReadout } from './readouts/LevelGauges';
import { MarcadoraCard } from './readouts/MarcadoraCard';
import { ShotLog } from './readouts/ShotLog';
import { WeatherChip } from './readouts/WeatherChip';
import { WindIndicator } from './readouts/WindIndicator';
import { ScopeDialHud } from './scope/ScopeDialHud';
import { ScopeView } from './scope/ScopeView';
import { ScopeZeroPicker } from './scope/ScopeZeroPicker';
import { ScopeZoom } from './scope/ScopeZoom';
import { ConfigColumn } from './settings/ConfigColumn';
import { WeaponCalibration } from './settings/WeaponCalibration';
import { usePhase } from './usePhase';

interface FirstPersonProps {
  editing: boolean;
  onCloseEditor: () => void;
  onSettings: () => void;
}

export function FirstPersonLayout({ editing, onCloseEditor, onSettings }: FirstPersonProps) {
  const { bottom } = useSafeAreaInsets();
  const { reticle, shotLevel, hideWeapon } = useCal();
  const stable = usePoseStable();
  const calibrating = useCalibrating();
  const level = challengeStore.useSelector((attempt) => attempt.level);
  const practising = usePhase() === 'idle';
  return (
    <>
      {hideWeapon && !calibrating && <ShotOriginMark />}
      {reticle && <CentreReticle />}
      {shotLevel && stable && <ShotLevelReadout />}
      {editing && practising && <TargetsPanel onClose={onCloseEditor} />}
      {shotLevel && <ApproachReadout />}
      <WindIndicator />
      <WeatherChip />
      {calibrating ? (
        <WeaponCalibration />
      ) : (
        <View style={[hud.centred, s.trigger, { bottom: bottom + 20 }]}>
          <FireButton />
        </View>
      )}
      {!practising && level && <MarcadoraCard level={level} />}
      {practising && !calibrating && <ConfigColumn onSettings={onSettings} />}
      <ShotLog editing={editing && practising} onCloseEditor={onCloseEditor} />
    </>
  );
}

export function ScopeLayout() {
  const stable = usePoseStable();
  return (
    <>
      <ScopeView />
      <WeatherChip scope />
      {stable && <ScopeLevel />}
      <ApproachReadout />
      <ScopeZeroPicker />
      <ScopeZoom atTop />
      <ScopeDialHud />
    </>
  );
}

function lookAround(x: number, y: number): void {
  walkRotate(x);
  walkPitch(y);
}

export function WalkLayout() {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  return (
    <>
      <MovePad bottom={bottom + 22} onMove={walkMove} onLook={lookAround} />
      <DroneLegend title={t(lang, 'sim.mode_walk')} />
    </>
  );
}

export function DroneLayout() {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  return (
    <>
      <DroneAltitude />
      <MovePad bottom={bottom + 22} onMove={droneMove} onLook={droneLook} />
      <View style={[hud.panel, s.hint, { bottom: bottom + 182 }]}>
        <Text style={s.hintText}>{t(lang, 'sim.drone_hint')}</Text>
      </View>
      <DroneLegend title={t(lang, 'sim.mode_drone')} />
    </>
  );
}

const s = themed(() => ({
  trigger: { zIndex: LAYER.trigger },
  // Above the sticks: a phone has no room for it between them.
  hint: {
    position: 'absolute',
    zIndex: LAYER.panels,
    alignSelf: 'center',
    maxWidth: '94%',
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderWidth: 0,
    pointerEvents: 'none',
  },
  hintText: { ...textStyle.micro, textAlign: 'center', color: tokens.color.ink },
}));
