import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useStageOpen } from '#/core/navigation/stage';
import { onBackPress } from '#/platform/view/backHandler';
import { abortChallenge } from '#/sim/challenges/attempt';
import { closeChallengeLauncher, useChallengeLauncher } from '#/sim/challenges/launcherStore';
import { useSimView } from '#/sim/engine/field/views';
import { useScoped } from '#/sim/engine/sight/scope';
import { useZeroing } from '#/sim/engine/sight/zeroingState';
import { useCalibrating } from '#/sim/engine/state';
import { useStable } from '#/ui/hooks/useStable';
import { covered } from '#/ui/page/covered';
import { HUD_BACK_PRIORITY, stepBack } from './backRule';
import { ChallengeHud } from './challenges/ChallengeHud';
import { ChallengeLauncher } from './challenges/ChallengeLauncher';
import { ChallengeResult } from './challenges/ChallengeResult';
import { AttackFlash, HeadshotFlash } from './challenges/flashes';
import { hud } from './hudStyle';
import { DroneLayout, FirstPersonLayout, ScopeLayout, WalkLayout } from './layouts';
import { QuitDialog } from './QuitDialog';
import { SightZeroHud } from './scope/SightZeroHud';
import { CalibrationDrawer } from './settings/CalibrationDrawer';
import { TopButtons } from './TopButtons';
import { usePhase } from './usePhase';

/** Chooses the layout. Only its three flags outlast a closed stage: sticks, microphone and keys go with their layout. */
export function SimSurface() {
  const open = useStageOpen();
  const view = useSimView();
  const scoped = useScoped();
  const zeroing = useZeroing().active;
  const launcherOpen = useChallengeLauncher();
  const [editing, setEditing] = useState(false);
  const [drawerOpen, setDrawerOpen] = useState(false);
  const [askingToQuit, setAskingToQuit] = useState(false);

  const phase = usePhase();
  // An attempt may end by itself, by its clock or in the background, while the question stands.
  if (askingToQuit && phase !== 'active') setAskingToQuit(false);

  const calibrating = useCalibrating();
  const firstPerson = view === 'fp';
  const practising = firstPerson && !scoped && phase === 'idle';
  // A marker that was just chosen in the drawer may first have to be placed on the screen.
  if (drawerOpen && (calibrating || !practising)) setDrawerOpen(false);

  const closeEditor = useStable(() => setEditing(false));
  const back = useStable(() => stepBack(askingToQuit, setAskingToQuit));
  useEffect(() => {
    if (!open) return;
    return onBackPress(() => {
      back();
      return true;
    }, HUD_BACK_PRIORITY);
  }, [open, back]);

  if (!open) return null;
  if (zeroing) return <SightZeroHud />;

  const resultShown = firstPerson && phase === 'result';
  return (
    <>
      <View style={hud.layer} {...covered(drawerOpen || resultShown || launcherOpen || askingToQuit)}>
        {scoped ? (
          <ScopeLayout />
        ) : (
          <>
            <TopButtons editing={editing} onToggleEditor={() => setEditing(!editing)} onExit={back} />
            {firstPerson && (
              <FirstPersonLayout editing={editing} onCloseEditor={closeEditor} onSettings={() => setDrawerOpen(true)} />
            )}
            {view === 'walk' && <WalkLayout />}
            {view === 'dron' && <DroneLayout />}
          </>
        )}
        <ChallengeHud />
      </View>
      {practising && <CalibrationDrawer open={drawerOpen} onClose={() => setDrawerOpen(false)} />}
      <ChallengeResult view={view} />
      {!scoped && (
        <>
          <HeadshotFlash />
          {launcherOpen && <ChallengeLauncher onClose={closeChallengeLauncher} />}
          {askingToQuit && <QuitDialog onStay={() => setAskingToQuit(false)} onQuit={() => abortChallenge()} />}
          <AttackFlash />
        </>
      )}
    </>
  );
}
