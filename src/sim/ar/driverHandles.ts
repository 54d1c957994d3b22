import { exposeToDriver } from '#/platform/system/testDriver';
import { challengeStore } from '#/sim/challenges/attemptStore';
import * as combat from '#/sim/challenges/combatStores';
import { challengePropsStore } from '#/sim/engine/field/props';
import { setDronePose, walkStore } from '#/sim/engine/field/views';
import { setWind } from '#/sim/engine/field/wind';
import { setActiveWeapon, setCal } from '#/sim/engine/loadout';
import { setSimView } from '#/sim/engine/session';
import { toggleDebugHitVol, toggleEscena } from '#/sim/engine/state';
import { ensureMotionClock } from '#/sim/engine/targets/motionClock';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { navRef } from './handles';

/** Lets a test set the field as a level would, without playing one. */
const range = {
  ...combat,
  challengeStore,
  challengePropsStore,
  targetsStore,
  walkStore,
  ensureMotionClock,
  setActiveWeapon,
  setCal,
  setDronePose,
  setSimView,
  setWind,
  toggleDebugHitVol,
  toggleEscena,
  navRef,
};

exposeToDriver({ range });
