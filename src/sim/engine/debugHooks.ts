/** Globals for a debugging console and the browser tests. Nothing in the app calls them. */
import { isStageOpen } from '#/core/navigation/stage';
import { cameraFrameCount } from './field/poseIntake';
import { aimStore, entryPoseStore, liveCamYStore, trackingStore } from './field/poseState';
import { jitterStats } from './field/steadyWeapon';
import { getDronePose, getSimView, walkStore } from './field/views';
import { shotLogStore } from './shot/shotState';
import { lastZeroProbe } from './shot/zeroProbe';
import { shiftNotes } from './sight/sceneShift';
import {
  activeScopeLevels,
  getScoped,
  scopeMagIndexStore,
  setScopeReticleOffset,
  simScopeAvailable,
  toggleScope,
} from './sight/scope';
import { escenaStore, floorDrop, getActiveWeapon, getCal, getSimSource, simMarcadora } from './state';
import { marksStore, targetsStore } from './targets/targetState';
import { SIGHT_SCOPE_LEVELS } from './tuning';
import { WEAPONS } from './weaponProfiles';

function simState() {
  const { fps, hop, bb, zeroM, shooterMuzzleM, near, px, py, s, rx, ry } = getCal();
  return {
    view: getSimView(),
    walker: walkStore.get(),
    drone: getDronePose(),
    placement: { px, py, s, rx, ry },
    escena: escenaStore.get(),
    scoped: getScoped(),
    tracking: trackingStore.get(),
    entry: entryPoseStore.get(),
    liveCamY: liveCamYStore.get(),
    cal: { fps, hop, bb, zeroM, shooterMuzzleM, near, floorDrop: floorDrop() },
    aim: aimStore.get(),
    targets: targetsStore.get().map(({ id, kind, dist, lateral }) => ({ id, kind, dist, lateral })),
    marks: marksStore.get().length,
    weapon: getActiveWeapon(),
    lastShot: shotLogStore.get().at(0) ?? null,
  };
}

export type SimState = ReturnType<typeof simState>;

function scopeDump() {
  const replica = simMarcadora();
  return {
    source: getSimSource(),
    weapon: getActiveWeapon(),
    weaponLevels: WEAPONS[getActiveWeapon()].scope?.levels ?? null,
    replica: replica && {
      id: replica.id,
      name: replica.name,
      kind: replica.kind,
      hasSight: replica.sight !== null,
      zeros: replica.sight?.zeros.length ?? 0,
    },
    sightLevels: SIGHT_SCOPE_LEVELS,
    activeLevels: activeScopeLevels(),
    available: simScopeAvailable(),
    scoped: getScoped(),
    magIndex: scopeMagIndexStore.get(),
  };
}

const numberOr0 = (value: unknown) => (typeof value === 'number' ? value : 0);

export function installDebugHooks(): void {
  Object.assign(globalThis, {
    __simState: simState,
    __simPoseStats: jitterStats,
    __simScopeDump: scopeDump,
    __simToggleScope() {
      if (!simScopeAvailable()) return null;
      toggleScope();
      return getScoped();
    },
    __simSetScopeOffset(dx: unknown, dy: unknown) {
      const offset = { dx: numberOr0(dx), dy: numberOr0(dy) };
      setScopeReticleOffset(offset.dx, offset.dy);
      return offset;
    },
    __simCamProbe: () => ({ n: cameraFrameCount(), open: isStageOpen() }),
    __simZeroProbe: lastZeroProbe,
    __simZeroProj: () => shiftNotes,
    __simZeroProjReset() {
      shiftNotes.ring = [];
    },
  });
}
