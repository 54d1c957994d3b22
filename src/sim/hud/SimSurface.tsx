import { useEffect, useState } from 'react';
import { useStageOpen } from '#/core/navigation/stage';
import { onBackPress } from '#/platform/view/backHandler';
import { abortChallenge } from '#/sim/challenges/attempt';
import { closeChallengeLauncher, useChallengeLauncher } from '#/sim/challenges/launcherStore';
import { useSimView } from '#/sim/engine/field/views';
import { useScoped } from '#/sim/engine/sight/scope';
import { useZeroing } from '#/sim/engine/sight/zeroingState';
import { useStable } from '#/ui/hooks/useStable';
import { HUD_BACK_PRIORITY, stepBack } from './backRule';
import { ChallengeHud } from './challenges/ChallengeHud';
import { ChallengeLauncher } from './challenges/ChallengeLauncher';
import { ChallengeResult } from './challenges/ChallengeResult';
import { AttackFlash, HeadshotFlash } from './challenges/flashes';
import { DroneLayout, FirstPersonLayout, ScopeLayout, WalkLayout } from './layouts';
import { QuitDialog } from './QuitDialog';
import { SightZeroHud } from './scope/SightZeroHud';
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

  // An attempt may end by itself, by its clock or in the background, while the question stands.
  const attempting = usePhase() === 'active';
  if (askingToQuit && !attempting) setAskingToQuit(false);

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
  if (scoped) return <ScopeLayout />;

  return (
    <>
      <TopButtons editing={editing} onToggleEditor={() => setEditing(!editing)} onExit={back} />
      {view === 'fp' && (
        <FirstPersonLayout
          editing={editing}
          onCloseEditor={closeEditor}
          drawerOpen={drawerOpen}
          setDrawerOpen={setDrawerOpen}
        />
      )}
      {view === 'walk' && <WalkLayout />}
      {view === 'dron' && <DroneLayout />}
      <ChallengeHud />
      <HeadshotFlash />
      <ChallengeResult view={view} />
      {launcherOpen && <ChallengeLauncher onClose={closeChallengeLauncher} />}
      {askingToQuit && <QuitDialog onStay={() => setAskingToQuit(false)} onQuit={() => abortChallenge()} />}
      <AttackFlash />
    </>
  );
}
