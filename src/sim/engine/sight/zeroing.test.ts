/** @jest-environment jsdom */
import { toDeg } from '#/core/math';
import { closeStage, isStageOpen } from '#/core/navigation/stage';
import { setZeroingIntent } from '#/core/navigation/zeroingIntent';
import * as repository from '#/equipment/registry/repository';
import { emptySightSpec } from '#/equipment/registry/sightZeros';
import { marcadoraById, refresh } from '#/equipment/registry/store';
import { applyWeatherToWind, captureRealOrientation, getWind, setWind } from '#/sim/engine/field/wind';
import * as compass from '#/sim/engine/headingCapture';
import { applyChallengeMarcadora, setSimSource } from '#/sim/engine/loadout';
import { loadWindPrefs } from '#/sim/engine/prefs';
import { openShootingSim, resetSim, setSimView } from '#/sim/engine/session';
import { shotLocalPts } from '#/sim/engine/shot/flight';
import { previewPath } from '#/sim/engine/shot/launch';
import { lastZeroProbe } from '#/sim/engine/shot/zeroProbe';
import { getActiveWeapon, getCal } from '#/sim/engine/state';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { clearTargets } from '#/sim/engine/targets/targets';
import { near } from '#/sim/engine/testing/geometry';
import { enterRange, fire, hold, settle } from '#/sim/engine/testing/range';
import { activeScopeLevels, getScoped, setScoped, setScopeZeroM } from './scope';
import { getScopeDial, stepScopeDialWindage } from './scopeDial';
import { saveActiveSightZero } from './zeroing';
import { getZeroing, stepZeroElev, zeroMiss } from './zeroingState';

/**
 * The user's own wind, which zeroing has to switch off and later give back with the same values.
 */
const BREEZE = { enabled: true, source: 'real', shotDirDeg: 0, windFromDeg: 90, speedMps: 5 } as const;
let id: string;

beforeAll(async () => {
  await refresh();
  jest.useFakeTimers();
});

beforeEach(async () => {
  // Mocks of the previous test go first, then the visit it may have left open. The replica is new
  // for each test, so no zero stored earlier can supply the starting clicks.
  jest.restoreAllMocks();
  closeStage();
  ({ id } = await repository.create({ setup: { fps: 400, hopPct: 30, bbMassG: 0.28 } }));
  // The sight sits 5 cm above the bore and has clicks of 0.1 mrad.
  await repository.setSight(id, emptySightSpec(5, 'mrad', 0.1));
  await refresh();
  setSimSource('custom');
  setWind(BREEZE);
  // The intent has to be set before the range opens, since entering takes it up.
  setZeroingIntent(id, 30);
  await enterRange();
});

test('zeroing leads to a stored zero, which the sight then loads', async () => {
  expect(targetsStore.get()).toMatchObject([{ kind: 'range', dist: 30, lateral: 0 }]);
  expect([getScoped(), getActiveWeapon(), getCal().fps, getWind().enabled]).toEqual([true, 'snipper', 400, false]);
  expect(zeroMiss(getCal()).zeroed).toBe(true);

  // With the bore raised by the ideal clicks, the BB passes at the height of the eye.
  const ideal = getZeroing().elev;
  // A click is 0.1 mrad, so the clicks times 0.0001 are radians, which become degrees for the aim.
  const shot = fire({ elev: toDeg(ideal * 0.0001) });
  expect(shot).toMatchObject({ boreElevAdd: 0, cross: 0, hit: { w: expect.closeTo(1.54, 1) } });
  // A precision of -0.5 allows half of 10 to the power 0.5, about 1.6 mrad, either way.
  expect(lastZeroProbe()?.missUpMrad).toBeCloseTo(-ideal * 0.1, -0.5);

  const before = zeroMiss(getCal());
  // Only the sign of the step counts: 5 moves the dial by one click, which at 30 m is 0.1 mrad x
  // 30 m = 0.3 cm.
  stepZeroElev(5);
  expect(zeroMiss(getCal())).toMatchObject({ zeroed: false, missElevCm: expect.closeTo(before.missElevCm + 0.3) });
  resetSim();
  expect(getScoped()).toBe(true);

  await saveActiveSightZero();
  // The extra click is kept: what is stored is the dialled value, not the computed ideal, together
  // with the shot values it was found with.
  expect(marcadoraById(id)?.sight?.zeros).toMatchObject([
    { distM: 30, elevClicks: ideal + 1, windageClicks: 0, fps: 400, hopPct: 30, bbMassG: 0.28, heightCm: 5 },
  ]);
  expect([isStageOpen(), getCal().fps, getActiveWeapon(), getWind()]).toEqual([false, 330, 'shutter_fn502', BREEZE]);

  await enterRange();
  setScoped(true);
  // This visit had no intent, and the user's own loadout gives no sight to look through until the
  // replica becomes the source.
  expect(getScoped()).toBe(false);
  setSimSource(id);
  setScoped(true);
  stepScopeDialWindage(1);
  expect([activeScopeLevels(), getScopeDial()]).toMatchObject([[2, 4], { elev: ideal + 1, fromMemory: true }]);
  // The stored clicks are the 30 m setting itself, so they add no elevation. The one click of
  // windage is 0.1 mrad, or 0.0057 degrees.
  expect(fire()).toMatchObject({ boreElevAdd: 0, boreAzAdd: 0.0057 });
  setScopeZeroM(25);
  expect(fire().boreElevAdd).not.toBe(0);
  setScopeZeroM(30);
  setSimView('walk');
  expect([getScoped(), getScopeDial().fromMemory]).toEqual([false, false]);

  setZeroingIntent(id, 30);
  await enterRange();
  // A zero stored for this distance comes before the solver's, so the visit resumes one click off
  // the ideal.
  expect(getZeroing().elev).toBe(ideal + 1);
});

test('the preview through a sight is the flight of the shot', () => {
  const shot = fire({ elev: 1 });
  // Compared at the far end, where a small difference in launch angle has grown large.
  expect(previewPath().at(-1)).toEqual(near(shotLocalPts(shot, shot.origin).at(-1) ?? []));
});

test("a challenge's rifle is not aimed with the zero of the user's own", async () => {
  await saveActiveSightZero();
  await enterRange();
  setSimSource(id);
  // The user's zero was made for 0.28 g at 400 fps, while the challenge fires 0.4 g at 500 fps.
  // The probe must still show less than 0.5 mrad of error at 30 m.
  applyChallengeMarcadora(500, 70, 0.4, 'snipper', 30);
  setScoped(true);
  clearTargets();
  fire();
  expect(lastZeroProbe()).toMatchObject({ distM: 30, missUpMrad: expect.closeTo(0, 0) });
});

test.each([
  ['the disk is full', () => Promise.reject(new Error('full'))],
  ['the replica is gone', () => Promise.resolve(null)],
])('a zero is not lost when %s', async (_, write) => {
  // Fails only once, so that the second save reaches the real repository with the same clicks.
  jest.spyOn(repository, 'setSight').mockImplementationOnce(write);
  stepZeroElev(-1);
  const dialled = getZeroing();
  await expect(saveActiveSightZero()).rejects.toThrow();
  expect([isStageOpen(), getZeroing(), getCal().fps]).toEqual([true, dialled, 400]);
  await saveActiveSightZero();
  expect(marcadoraById(id)?.sight?.zeros).toMatchObject([{ elevClicks: dialled.elev }]);
});

test("late answers of compass and weather go to the user's wind", async () => {
  const capture = jest.spyOn(compass, 'captureHeading').mockResolvedValue({ deg: 100, r: 1, isTrue: true });
  hold({ az: 30 });
  expect(await captureRealOrientation()).toBe('ok');
  capture.mockResolvedValue({ deg: 200, r: 0.7, isTrue: true });
  expect(await captureRealOrientation()).toBe('unstable');
  applyWeatherToWind({ windFromDeg: 10, speedMps: 3 });

  // The first reading counts: a heading of 100 less the 30 by which the view is turned gives 70.
  // The 200 of the unstable reading is dropped.
  const own = { ...BREEZE, shotDirDeg: expect.closeTo(70), windFromDeg: 10, speedMps: 3 };
  expect(getWind()).toMatchObject({ enabled: false, speedMps: 0 });
  expect(await loadWindPrefs()).toEqual(own);
  closeStage();
  expect([getWind(), getZeroing().active, getScoped()]).toEqual([own, false, false]);
});

test('a visit that ends before the database has answered leaves the next one alone', async () => {
  // Not awaited, so that the stage closes during the write, whose end must not close the stage
  // that is open by then.
  const saving = saveActiveSightZero();
  closeStage();
  // The 40 m visit is closed at once too, so its late answer must not start a zeroing in the third
  // visit, which keeps its four targets.
  setZeroingIntent(id, 40);
  openShootingSim();
  closeStage();
  openShootingSim();
  await saving;
  await settle();
  expect([isStageOpen(), getZeroing().active, targetsStore.get().length]).toEqual([true, false, 4]);
});
