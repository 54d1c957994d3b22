/** A visit to the range, from the opening of the stage to its closing. */
import { log } from '#/core/diagnostics/log';
import { isStageOpen, onStageClose, openStage, stageModeNow } from '#/core/navigation/stage';
import { batch } from '#/core/store';
import { appState } from '#/platform/system/appState';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { audio } from '#/sim/audio/bus';
import { installDebugHooks } from './debugHooks';
import { loadEnv } from './field/environment';
import { forgetCamera, restartIntake } from './field/poseIntake';
import { simTelemetryReset, simTelemetrySnapshot, simTelemetryWorthReporting } from './field/telemetry';
import { getSimView, resetDrone, resetWalk, type SimView, viewStore } from './field/views';
import { restoreUserWind } from './field/wind';
import { simGameplaySnapshot } from './gameplaySnapshot';
import { refreshSimSource, restoreUserMarcadora } from './loadout';
import { maybeShowSimNotice } from './notice';
import { referee } from './referee';
import { stopRicochet } from './shot/ricochets';
import { stopBb } from './shot/tracer';
import { invalidateZeroPrincipal, resetZeroSceneShift } from './sight/sceneShift';
import { scopeMagIndexStore, setScoped } from './sight/scope';
import { enterZeroingFromIntent } from './sight/zeroing';
import { bumpZeroTick, clearZeroingState, getZeroing } from './sight/zeroingState';
import { registerSimSounds, SOUND_GROUP } from './sounds';
import { simRestored } from './startup';
import { getActiveWeapon, simNonceStore, tooFlatStore } from './state';
import { stopMotionClock } from './targets/motionClock';
import { DEFAULT_PATTERN } from './targets/patterns';
import { applyPattern } from './targets/targets';
import { cancelTimers } from './timers';
import { ENV_ENABLED } from './tuning';
import { maybePromptCalibration } from './weapon';

let unwatchApp: Unsubscribe | null = null;

const isRangeOpen = () => isStageOpen() && stageModeNow() === 'sim';

function abortInBackground(active: boolean): void {
  if (!active && referee().isAttemptActive()) referee().abortChallenge();
}

/** Ends whatever a zeroing or a challenge imposed. */
function restoreFreePractice(): void {
  setScoped(false);
  restoreUserMarcadora();
  restoreUserWind();
  clearZeroingState();
}

export function openShootingSim(): void {
  batch(() => {
    restartIntake();
    simTelemetryReset(Date.now());
    viewStore.set('fp');
    resetWalk();
    scopeMagIndexStore.set(0);
    applyPattern(DEFAULT_PATTERN);
    referee().resetChallengeState();
    restoreFreePractice();
    refreshSimSource();
    tooFlatStore.set(false);
  });
  audio.setMode();
  audio.preload(SOUND_GROUP);
  if (ENV_ENABLED) void loadEnv();
  unwatchApp ??= appState.onChange(abortInBackground);
  if (!isRangeOpen()) openStage('sim');
  void maybeShowSimNotice();
  void simRestored.then(() => isRangeOpen() && maybePromptCalibration());
  void enterZeroingFromIntent();
}

function reportSession(): void {
  if (!simTelemetryWorthReporting()) return;
  log.info('sim.telemetry.session', 'sim session tracking health', {
    tracking: simTelemetrySnapshot(Date.now()),
    view: getSimView(),
    weapon: getActiveWeapon(),
    gameplay: simGameplaySnapshot(),
  });
}

/** Targets, marks and the shot log stay until the next opening. */
function endSession(): void {
  unwatchApp?.();
  unwatchApp = null;
  cancelTimers();
  stopBb();
  stopRicochet();
  stopMotionClock();
  resetZeroSceneShift();
  audio.dispose(SOUND_GROUP);
  referee().stopBehaviours();
  restoreFreePractice();
  reportSession();
}

/** Anchors the field anew, in a new AR scene. */
export function resetSim(): void {
  batch(() => {
    simNonceStore.set((nonce) => nonce + 1);
    forgetCamera();
    resetWalk();
    stopBb();
    stopRicochet();
    if (getZeroing().active) {
      invalidateZeroPrincipal();
      resetZeroSceneShift();
      bumpZeroTick();
    } else {
      setScoped(false);
    }
    viewStore.set('fp');
  });
}

/** An attempt is shot in the first person only. */
export function setSimView(view: SimView): void {
  if (view !== 'fp') {
    if (referee().isAttemptActive()) return;
    setScoped(false);
  }
  if (view === 'dron') resetDrone();
  if (view === 'walk') resetWalk();
  viewStore.set(view);
}

registerSimSounds();
installDebugHooks();
onStageClose((mode) => {
  if (mode === 'sim') endSession();
});
