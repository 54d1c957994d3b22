/** @jest-environment jsdom */
import { button, field, press, renderScreen, settle, shownText, type } from '#/app/testing/render';
import { RAU_CATEGORIES } from '#/ballistics/rau';
import { log } from '#/core/diagnostics/log';
import { navigateTo } from '#/core/navigation/routes';
import { markSeen } from '#/core/seen';
import * as logs from '#/equipment/registry/logs';
import * as repository from '#/equipment/registry/repository';
import { activeMarcadora, refresh, setActive } from '#/equipment/registry/store';
import { microphone } from '#/platform/media/microphone';
import { secureStorage } from '#/platform/storage/secureStorage';
import { appState } from '#/platform/system/appState';
import { keepAwake } from '#/platform/system/keepAwake';
import * as regulation from '#/tools/rules/regulation';
import type { ImpactSearch } from './acoustic/detector';
import * as stream from './acoustic/stream';
import type { AcousticOnset } from './acoustic/tape';
import { ChronoTool } from './ChronoTool';

const RATE = 14_700;
const fading = Array.from({ length: 648 }, (_, i) => Math.exp(-i / 150));

function tone(hz: number, tMs = 0): AcousticOnset {
  const raw = fading.map((level, i) => level * Math.sin((2 * Math.PI * hz * i) / RATE));
  return { tMs, peak: 1, snippet: fading, raw, rawRateHz: RATE };
}

/** Stands in for microphone and detector. */
const ear = { open: 0, isDemo: false, onOnset: (_: AcousticOnset) => {}, search: null as ImpactSearch | null };

const hear = (...sounds: AcousticOnset[]) => settle(() => sounds.map(ear.onOnset));

/** A null delay is a miss. */
const shoot = (...delaysMs: (number | null)[]) =>
  settle(() => delaysMs.map((ms) => ear.search?.onImpact(tone(2200), ms === null ? null : tone(3400, ms))));

const isDisabled = (name: string, nth?: number) => button(name, nth).getAttribute('aria-disabled') === 'true';
const sessions = () => logs.listChrono(activeMarcadora()?.id ?? '');

async function calibrateShot() {
  await press('CALIBRATE');
  await press('CALIBRATE', 1);
  await hear(...Array(5).fill(tone(2200)));
}

async function calibrateBoth() {
  await calibrateShot();
  await press('CALIBRATE', 1);
  await shoot(130, 130, 130, 130, 130);
  await press('MEASURE');
}

const open = () => renderScreen('UtilityTool', ChronoTool, { params: { tool: 'chrono' }, leadsTo: ['Equipment'] });

beforeEach(async () => {
  ear.isDemo = false;
  await secureStorage.remove('halvorex.chrono.distanceM');
  jest.spyOn(log, 'info').mockImplementation(() => {});
  jest.spyOn(log, 'error').mockImplementation(() => {});
  jest.spyOn(microphone, 'requestPermission').mockResolvedValue(true);
  jest.spyOn(stream, 'startStream').mockImplementation((onOnset) => {
    Object.assign(ear, { open: ear.open + 1, onOnset });
    return {
      isDemo: ear.isDemo,
      setImpactSearch: (search) => Object.assign(ear, { search }),
      stop: () => Object.assign(ear, { open: ear.open - 1 }),
    };
  });
  await markSeen('chrono_help');
  await refresh();
  const { id } = await repository.create();
  await repository.setDianaJson('');
  await refresh();
  await setActive(id);
  await open();
});

test('the shot is learned before the plate, from five like sounds, and only then can one measure', async () => {
  expect(isDisabled('START')).toBe(true);
  await press('CALIBRATE');
  expect(isDisabled('CALIBRATE', 2)).toBe(true);

  const stored = jest.spyOn(repository, 'setAcousticJson');
  await press('CALIBRATE', 1);
  await hear(tone(2200), tone(6000), tone(2200));
  expect(shownText()).toContain('2/5');
  await hear(...Array(5).fill(tone(2200)));
  expect(stored).toHaveBeenCalledTimes(1);
  expect(shownText()).toContain('TARGET MISSING');

  await press('CALIBRATE', 1);
  await shoot(130, null);
  expect(shownText()).toMatch(/1\/5.*2MARKER1TARGETshot detected — no impact followed/);
  await shoot(130, 130, 130, 130);
  expect(shownText()).toMatch(/CALIBRATED · using.*RESONANCE: 3\.40 kHz/);
  expect(ear.open).toBe(0);

  await press('MEASURE');
  expect(isDisabled('START')).toBe(false);
  await type('DISTANCE', '4');
  expect(shownText()).toContain('Distance must be 5–20 m');
  expect(isDisabled('START')).toBe(true);
  await type('DISTANCE', '8.9');
  expect(shownText()).toContain('Measure at 10 m');
  await type('DISTANCE', '9');
  expect(shownText()).not.toContain('Measure at 10 m');
});

test('a plate that is not heard to ring takes the place of none that was', async () => {
  const strike = (hz: number) =>
    settle(() => Array.from({ length: 5 }, () => ear.search?.onImpact(tone(2200), tone(hz, 130))));
  await calibrateShot();
  await press('CALIBRATE', 1);
  await strike(0);
  expect(shownText()).toMatch(/TARGET MISSING.*RESONANCE: no ring/);
  await press('RECALIBRATE', 1);
  await strike(3400);
  await press('RECALIBRATE', 1);
  await strike(0);
  expect(shownText()).toMatch(/CALIBRATED · using.*RESONANCE: 3\.40 kHz.*No clear ring/);
});

test('a profile that can not be stored is told, and nothing claims to listen', async () => {
  jest.spyOn(repository, 'setAcousticJson').mockRejectedValue(new Error('disk full'));
  await calibrateShot();
  expect(shownText()).toContain('Something went wrong');
  expect(shownText()).not.toMatch(/LISTENING|saved ✓/);
  expect(ear.open).toBe(0);
  await press('OK');
});

test('a double tap stores one session, and telemetry has the values that the readings were made with', async () => {
  await calibrateBoth();
  await press('ADVANCED▸');
  await type('PHONE↔MUZZLE', '2,5');
  await press('START');
  expect(field('DISTANCE').readOnly).toBe(true);
  await shoot(120, null, 400);
  await press('STOP');
  await type('DISTANCE', '15');

  const info = jest.mocked(log.info).mockClear();
  await settle(() => [button('SAVE TO MARKER').click(), button('SAVE TO MARKER').click()]);
  expect(await sessions()).toMatchObject([
    { shots: 1, fps: expect.closeTo(411, 0), source: 'acoustic', method: 'acoustic_quick', notes: null },
  ]);
  expect(isDisabled('SAVED ✓')).toBe(true);
  expect(info.mock.calls).toMatchObject([
    [
      'chrono.telemetry.session',
      `chrono ${activeMarcadora()?.id}`,
      { states: { detected: 3, failed: 2 }, settings: { distanceM: 10, phoneCm: 2.5 } },
    ],
  ]);
});

test('speeds are stored under the mass that they were solved with, and a new mass holds from the next shot on', async () => {
  jest.spyOn(regulation, 'regulationCategories').mockReturnValue(RAU_CATEGORIES);
  const powerClass = () => shownText().match(/RAU(R\d)/)?.[1];
  await calibrateBoth();
  await press('START');
  await shoot(120);
  await press('STOP');
  await type('BB (g)', '0,2');
  await press('START');
  await shoot(120);
  expect(shownText()).not.toContain('⚠');
  expect(powerClass()).toBe('R3');
  await type('BB (g)', '0,28');
  expect(powerClass()).toBe('R3');
  expect(shownText()).toContain('⚠ Unnamed marker · 0.20 g · 10 m');
  await press('SAVE TO MARKER');
  expect(await sessions()).toMatchObject([{ shots: 2, bbMassG: 0.2, fps: expect.closeTo(411, 0) }]);

  await type('BB (g)', '');
  await shoot(120);
  await press('SAVE TO MARKER');
  const heavier = (await sessions()).find(({ bbMassG }) => bbMassG === 0.28);
  expect(heavier?.shots).toBe(1);
  expect(heavier?.fps).toBeLessThan(400);
});

test('the first speed measured of a replica is the one that its tools go by, until another is starred', async () => {
  await calibrateBoth();
  await press('START');
  await shoot(120);
  await press('SAVE TO MARKER');
  expect(activeMarcadora()?.setup).toMatchObject({ chronoFps: expect.closeTo(411, 0), chronoMassG: 0.2 });
  await shoot(140, 140, 140);
  await press('SAVE TO MARKER');
  expect(activeMarcadora()?.setup.chronoFps).toBeCloseTo(411, 0);
});

test('a BB that was typed for the next shots outlasts the save of the ones before', async () => {
  const { id } = await repository.create({ setup: { bbMassG: 0.28 } });
  await repository.setAcousticJson(id, '');
  await settle(() => refresh().then(() => setActive(id)));
  await calibrateBoth();
  await type('BB (g)', '0.2');
  await press('START');
  await shoot(120);
  await type('BB (g)', '0.25');
  await press('SAVE TO MARKER');
  expect(field('BB (g)').value).toBe('0.25');
});

test("another replica's shots are not averaged with the rows on show", async () => {
  await calibrateBoth();
  await press('START');
  await shoot(120, 120);
  const { id } = await repository.create();
  await repository.setAcousticJson(id, activeMarcadora()?.acousticJson ?? '');
  await settle(() => refresh().then(() => setActive(id)));
  await press('START');
  await shoot(140);
  await press('SAVE TO MARKER');
  expect(await sessions()).toMatchObject([{ shots: 1 }]);
});

test('each replica brings its BB, and a session goes to the one that was shot', async () => {
  await calibrateBoth();
  await press('START');
  await shoot(120, 120);
  const shot = activeMarcadora()?.id ?? '';
  const { id } = await repository.create({ setup: { bbMassG: 0.32 } });
  const blank = await repository.create();
  await settle(() => refresh().then(() => setActive(id)));
  expect(field('BB (g)').value).toBe('0.32');
  await settle(() => setActive(shot));
  expect(field('BB (g)').value).toBe('0.20');
  await type('BB (g)', '0.28');
  await settle(() => setActive(blank.id));
  expect(field('BB (g)').value).toBe('0.28');
  await press('SAVE TO MARKER');
  expect([await logs.listChrono(id), await logs.listChrono(shot)]).toMatchObject([[], [{ bbMassG: 0.2 }]]);
  expect(jest.mocked(log.info).mock.lastCall).toMatchObject([
    'chrono.telemetry.session',
    `chrono ${shot}`,
    { sound: { marcadora: { shots: 5 } } },
  ]);
});

test('both tabs show one bench, and its readings outlast a look at the calibration', async () => {
  await calibrateShot();
  await type('DISTANCE', '15');
  await type('TEMP', '5');
  await press('CALIBRATE', 1);
  const { minWinMs } = ear.search ?? {};
  await shoot(190, 190, 190, 190, 190);

  await press('MEASURE');
  expect(field('DISTANCE').value).toBe('15');
  await press('START');
  expect(ear.search?.minWinMs).toBe(minWinMs);
  await type('BB (g)', '0.25');
  await shoot(190);
  await press('CALIBRATE');
  await press('MEASURE');
  expect(field('BB (g)').value).toBe('0.25');
  expect(shownText()).not.toContain('⚠');
  await press('SAVE TO MARKER');
  await press('CALIBRATE');
  await press('MEASURE');
  expect(isDisabled('SAVED ✓')).toBe(true);
  expect(await sessions()).toMatchObject([{ shots: 1, bbMassG: 0.25, notes: null }]);
});

test('the plate hangs where it did when the tool is opened again', async () => {
  await press('CALIBRATE');
  await type('DISTANCE', '15');
  await type('DISTANCE', '1');
  await open();
  expect(field('DISTANCE').value).toBe('15');
});

test('an offset of the shot that was cleared does not come back', async () => {
  await press('ADVANCED▸');
  await type('T0 OFFSET', '-4');
  await type('T0 OFFSET', '');
  await open();
  await press('ADVANCED▸');
  expect(field('T0 OFFSET').value).toBe('0');
});

test('simulated shots say so in the log and count for nothing, also after a look at the calibration', async () => {
  ear.isDemo = true;
  await calibrateBoth();
  await press('START');
  await shoot(120);
  await press('CALIBRATE');
  await press('MEASURE');
  await press('SAVE TO MARKER');
  expect(await sessions()).toMatchObject([{ notes: 'DEMO: simulate shot', isBaseline: false }]);
});

test('SAVE is offered again after a failure and for a shot that came during the write', async () => {
  await calibrateBoth();
  await press('START');
  await shoot(120);

  const addChrono = jest.spyOn(logs, 'addChrono').mockRejectedValueOnce(new Error('disk full'));
  await press('SAVE TO MARKER');
  await press('OK');

  let written = () => {};
  addChrono.mockReturnValueOnce(new Promise((resolve) => (written = () => resolve({} as never))));
  await press('SAVE TO MARKER');
  await shoot(121);
  await settle(written);
  await press('SAVE TO MARKER');
  expect(await sessions()).toMatchObject([{ shots: 2 }]);
});

test('an optical offset corrects speeds and energies, and marks the session', async () => {
  const cells = () => [...document.querySelectorAll('[role=cell]')].map((cell) => cell.textContent);
  await calibrateBoth();
  await press('START');
  await shoot(120);
  await press('CALIBRATE');
  await type('OPTICAL', '300');
  await press('SAVE OFFSET');
  expect(shownText()).toContain('Enter both');
  await press('MEASURE');
  await press('CALIBRATE');
  await type('ACOUSTIC', '312,4');
  await press('SAVE OFFSET');
  expect(shownText()).toContain('offset -12 fps · vs optical 300 fps');
  // Checked against speeds that are corrected already, it would come out as 0.
  expect(shownText()).not.toContain('SAVE OFFSET');

  await press('MEASURE');
  await press('START');
  await shoot(120);
  expect(cells()).toEqual(['2', '399', '1.48', '120.0', '1', '399', '1.48', '120.0']);
  await press('SAVE TO MARKER');
  expect(await sessions()).toMatchObject([{ shots: 2, fps: expect.closeTo(398.6, 0), method: 'acoustic_calibrated' }]);

  await press('CALIBRATE');
  await press('clear offset');
  expect(activeMarcadora()?.opticalOffsetFps).toBeNull();
  await press('MEASURE');
  expect(cells().slice(1, 3)).toEqual(['411', '1.57']);
  await press('RESET');
  expect(shownText()).not.toContain('MEAN');
});

test("the camera's calibration is deleted only when that is confirmed, and its button then says what it lacks", async () => {
  await repository.setRangefinderCalib({ focalRatio: 2.4, markerMm: 150 });
  await press('CALIBRATE');
  await press('DELETE CALIBRATION (start over)');
  await press('CANCEL');
  await press('DELETE CALIBRATION (start over)');
  expect(await repository.getRangefinderCalib()).not.toBeNull();
  await press('CONFIRM DELETE');
  await press('MEASURE');
  await press('MEASURE DISTANCE WITH CAMERA');
  expect(shownText()).toContain('Calibrate the rangefinder first');
});

test('STOP while the permission is asked for opens no microphone', async () => {
  let grant = () => {};
  jest.spyOn(microphone, 'requestPermission').mockReturnValue(new Promise((resolve) => (grant = () => resolve(true))));
  await press('CALIBRATE');
  await press('CALIBRATE', 1);
  await press('STOP');
  await settle(grant);
  expect(ear.open).toBe(0);
});

const WAYS_OUT: Record<string, () => Promise<unknown>> = {
  STOP: () => press('STOP'),
  'the other tab': () => press(shownText().includes('FIRE 5') ? 'MEASURE' : 'CALIBRATE'),
  'a screen on top': () => settle(() => navigateTo('Equipment')),
  'another replica': async () => {
    const { id } = await repository.create();
    await settle(() => refresh().then(() => setActive(id)));
  },
  'retiring every replica': async () => {
    for (const { id } of await repository.list()) await repository.setStatus(id, 'archived');
    await settle(refresh);
    expect(shownText()).toContain('Add a marker first');
  },
  'the background': () => settle(() => jest.mocked(appState.onChange).mock.lastCall?.[0](false)),
};

describe.each(['measuring', 'calibrating'])('while %s', (doing) => {
  test.each(Object.keys(WAYS_OUT))('%s closes the microphone and lets the screen sleep', async (way) => {
    const letSleep = jest.fn();
    const hold = jest.spyOn(keepAwake, 'hold').mockReturnValue(letSleep);
    const holds = () => hold.mock.calls.length - letSleep.mock.calls.length;
    jest.spyOn(appState, 'onChange');
    if (doing === 'measuring') await calibrateBoth().then(() => press('START'));
    else await press('CALIBRATE').then(() => press('CALIBRATE', 1));
    expect([ear.open, holds()]).toEqual([1, 1]);
    await WAYS_OUT[way]();
    expect([ear.open, holds()]).toEqual([0, 0]);
    expect(shownText()).not.toContain('LISTENING');
  });
});
