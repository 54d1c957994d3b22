/** @jest-environment jsdom */
import { closeStage } from '#/core/navigation/stage';
import * as repository from '#/equipment/registry/repository';
import { refresh } from '#/equipment/registry/store';
import type { SecureStorage } from '#/platform/storage/contract';
import { appState } from '#/platform/system/appState';
import { getSimView } from './field/views';
import { applyChallengeWind, getWind } from './field/wind';
import { applyChallengeMarcadora, setActiveWeapon, setCal, setSimSource } from './loadout';
import { loadCalPrefs } from './prefs';
import { idleReferee, installReferee } from './referee';
import { openShootingSim, setSimView } from './session';
import { calibratingStore, getActiveWeapon, getCal, getSimSource } from './state';
import { muteRange } from './testing/range';
import { finishWeaponCalibration, resetWeaponCal } from './weapon';
import { loadCalibratedWeapons, loadWeaponCals } from './weaponPlacements';

const OWN = { fps: 350, hop: 20, bb: 0.23, zeroM: 25, weapon: 'shutter_fn502' };
const inForce = () => ({ ...getCal(), weapon: getActiveWeapon() });

async function choose(given: Parameters<typeof repository.create>[0]): Promise<void> {
  await refresh();
  const { id } = await repository.create(given);
  await refresh();
  setSimSource(id);
}

beforeAll(muteRange);

beforeEach(() => {
  closeStage();
  installReferee(idleReferee);
  setSimSource('custom');
  const { weapon, ...values } = OWN;
  setActiveWeapon(weapon);
  setCal(values);
  openShootingSim();
});

test.each([
  [{ setup: { fps: 450, bbMassG: 0.25 } }, { weapon: 'snipper', fps: 450, bb: 0.25, hop: 20 }],
  [{ setup: { fps: 450, bbMassG: 0.25 }, kind: 'secondary' as const }, { weapon: 'shutter_fn502' }],
  [{ setup: { hopPct: 40 } }, { weapon: 'm4', fps: 350, hop: 40 }],
  [{ setup: { chronoFps: 400, chronoMassG: 0.2 } }, { weapon: 'm4', fps: 400, bb: 0.2 }],
  [{ setup: { chronoFps: 520, chronoMassG: 0.2 } }, { weapon: 'snipper', fps: 520, bb: 0.2 }],
  // Rounded, 423 fps with 0.28 g have more energy than the limit allows.
  [{ setup: { chronoFps: 500, chronoMassG: 0.2, bbMassG: 0.28 } }, { weapon: 'm4', fps: 423, bb: 0.28 }],
  [{ setup: { chronoFps: 400, chronoMassG: 0.2, bbMassG: 0.32 } }, { fps: 316, bb: 0.32 }],
])('the replica %j is fired as %j', async (replica, expected) => {
  await choose(replica);
  expect(inForce()).toMatchObject(expected);
});

test("replicas and challenges give back what they found, and are never stored as the user's", async () => {
  applyChallengeMarcadora(280, 50, 0.2, 'snipper', 12);
  setCal({ showTraj: true });
  expect(await loadCalPrefs()).toMatchObject({ ...OWN, showTraj: true });
  openShootingSim();
  expect(inForce()).toMatchObject(OWN);

  await choose({ setup: { fps: 450, bbMassG: 0.25, hopPct: 70 } });
  await choose({});
  expect(inForce()).toMatchObject({ ...OWN, weapon: 'm4' });
  await choose({ setup: { fps: 380, bbMassG: 0.2 } });
  const ownWind = getWind();
  for (const n of [1, 2]) {
    applyChallengeMarcadora(300 + n, 50, 0.3, 'shutter_fn502');
    applyChallengeWind({ ...ownWind, enabled: true, speedMps: n });
  }
  setCal({ showTraj: false });
  closeStage();
  expect([inForce(), getWind()]).toMatchObject([{ fps: 380, bb: 0.2, weapon: 'm4' }, ownWind]);
  setSimSource('custom');
  expect([inForce(), await loadCalPrefs()]).toMatchObject([OWN, OWN]);
});

test('the next visit fires the chosen replica as it is by then, and none that is gone', async () => {
  await choose({ setup: { fps: 380, bbMassG: 0.2 } });
  const id = getSimSource();
  const visitAfter = async (change: Promise<unknown>) => {
    closeStage();
    await change;
    await refresh();
    openShootingSim();
  };
  await visitAfter(repository.setSetup(id, () => ({ fps: 450, bbMassG: 0.25, hopPct: 60 })));
  expect(inForce()).toMatchObject({ fps: 450, bb: 0.25, hop: 60, weapon: 'snipper' });
  await visitAfter(repository.setStatus(id, 'archived'));
  expect([getSimSource(), inForce()]).toMatchObject(['custom', OWN]);
});

test('each weapon keeps its own place on the screen, and asks for it once', async () => {
  finishWeaponCalibration();
  setActiveWeapon('m4');
  expect(calibratingStore.get()).toBe(true);
  setCal({ px: 0.1 });
  finishWeaponCalibration();
  setActiveWeapon('shutter_fn502');
  expect([getCal().px, calibratingStore.get()]).toEqual([-0.03, false]);
  setActiveWeapon('m4');
  expect([getCal().px, await loadWeaponCals()]).toMatchObject([0.1, { m4: { px: 0.1, ry: 180 } }]);
  resetWeaponCal();
  expect([getCal().px, await loadWeaponCals(), await loadCalibratedWeapons()]).toEqual([
    0,
    {},
    ['shutter_fn502', 'm4'],
  ]);
});

test('an attempt keeps the first person, and ends in the background', () => {
  const abortChallenge = jest.fn();
  jest.spyOn(appState, 'isActive').mockReturnValue(false);
  const leaveApp = () => document.dispatchEvent(new Event('visibilitychange'));
  installReferee({ ...idleReferee, isAttemptActive: () => true, abortChallenge });
  setSimView('walk');
  leaveApp();
  closeStage();
  leaveApp();
  expect([getSimView(), abortChallenge.mock.calls.length]).toEqual(['fp', 1]);
});

test('the first opening, which loads the engine, finds what was stored', async () => {
  const placement = { px: 1, py: 2, pz: 3, rx: 4, ry: 5, rz: 6, s: 7 };
  const kept = {
    cal: { fps: '400', hop: 35, shooterMuzzleM: 2, weapon: 'm4' },
    weaponcal: { m4: { ...placement, near: 9 }, snipper: { ...placement, px: 'left' } },
    calibrated: ['m4', 3, null],
    wind: { enabled: true, speedMps: 4 },
  };
  closeStage();
  jest.resetModules();
  const storage: SecureStorage = require('#/platform/storage/secureStorage').secureStorage;
  for (const [name, value] of Object.entries(kept)) await storage.set(`halvorex.sim.${name}`, JSON.stringify(value));

  require('./testing/range').muteRange();
  require('./session').openShootingSim();
  await require('./startup').simRestored;
  const state: typeof import('./state') = require('./state');
  expect(state.getCal()).toMatchObject({ ...placement, near: 2.6, fps: 330, hop: 35, shooterMuzzleM: 1.7 });
  expect([state.getActiveWeapon(), state.calibratingStore.get()]).toEqual(['m4', false]);
  expect(require('./field/wind').getWind()).toMatchObject(kept.wind);
  require('./loadout').setActiveWeapon('snipper');
  expect(state.getCal().px).toBe(0);
});
