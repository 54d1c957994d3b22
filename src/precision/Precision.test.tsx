/** @jest-environment jsdom */
import { useImperativeHandle } from 'react';
import { button, field, press, renderScreen, settle, shownText, type } from '#/app/testing/render';
import type { ImpactResult } from '#/chrono/vision/contract';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { log } from '#/core/diagnostics/log';
import * as logs from '#/equipment/registry/logs';
import * as repository from '#/equipment/registry/repository';
import * as store from '#/equipment/registry/store';
import { t } from '#/i18n/t';
import { camera } from '#/platform/media/camera';
import type { CameraPreviewProps } from '#/platform/media/contract';
import { Precision } from './Precision';
import * as vision from './targetVision';

const AUTO = 'DETECT (ONE PHOTO)';
const RED = 'CAPTURE + DETECT RED';
const PAIR = {
  rectOk: true,
  impacts: [
    { x: -1, y: 1 },
    { x: -1, y: 4 },
  ],
};

let photo: string | null;

function Preview({ ref }: CameraPreviewProps) {
  useImperativeHandle(ref, () => ({ takePhoto: async () => photo }));
  return null;
}

let replicaId: string;

beforeEach(async () => {
  jest.spyOn(camera, 'permission').mockResolvedValue('granted');
  camera.Preview = Preview;
  photo = 'photo';
  replicaId = (await repository.create({ setup: { bbMassG: 0.28, chronoMassG: 0.2 } })).id;
  await store.refresh();
  await store.setActive(replicaId);
  await renderScreen('Precision', Precision);
});

/** Opens the modal of that name, and presses its button of the same name. */
async function detect(name: string) {
  await press(name);
  await press(name, 1);
}

test('a session is stored and reported once, with the values that were used, however SAVE is pressed', async () => {
  jest.spyOn(HalvorexAruco, 'detectImpactsRed').mockResolvedValue(PAIR);
  const report = jest.spyOn(log, 'info');
  await type('DISTANCE', '2,5');
  await press('START');
  await detect(RED);
  await press('REGISTER');
  await type('IMPACTS', '7,6');
  await press('OK');
  expect(shownText()).toContain('IMPACTS2 / 8ON SHEET25 %GROUP SIZE3.0 cm');
  expect(shownText()).toContain('2.7 cm · high left');

  jest.spyOn(logs, 'addPrecision').mockRejectedValueOnce(new Error('disk'));
  await press('SAVE SESSION');
  expect(shownText()).not.toContain('Session saved');
  expect(shownText()).toContain(t('en', 'common.crash_title'));
  // The first OK is that of the shots' modal, which never ends fading here.
  await press('OK', 1);
  const save = button('SAVE SESSION');
  await settle(() => {
    save.click();
    save.click();
  });
  expect(shownText()).toContain('Session saved');

  const figures = {
    distanceM: 2.5,
    distanceSource: 'typed',
    bbWeightG: 0.28,
    shotsDeclared: 8,
    impactsDetected: 2,
    onSheetRate: 0.25,
    groupCm: 3,
    meanRadiusCm: 1.5,
    cepCm: 1.5,
    mpiOffsetCm: Math.hypot(1, 2.5),
    mode: 'red',
  };
  expect(await logs.listPrecision(replicaId)).toMatchObject([
    { ...figures, mpiX: -1, mpiY: 2.5, impacts: PAIR.impacts },
  ]);
  expect(report.mock.calls).toEqual([
    ['marksmanship.telemetry.session', `marks ${replicaId}`, { ...figures, hasMarcadora: true, angularMrad: 12 }],
  ]);
});

test.each([
  { when: 'before', shown: '1.0' },
  { when: 'after', shown: '3.0' },
])('a detection that ends $when the save leaves the same group on screen and in the log', async ({ when, shown }) => {
  let finish: (result: ImpactResult) => void;
  jest.spyOn(HalvorexAruco, 'detectImpactsRed').mockResolvedValue(PAIR);
  jest.spyOn(HalvorexAruco, 'detectImpactsAuto').mockReturnValue(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  const arrive = () => settle(() => finish({ rectOk: true, impacts: [PAIR.impacts[0], { x: 0, y: 1 }] }));
  await press('START');
  await detect(AUTO);
  await press('Close');
  await detect(RED);
  await press('REGISTER');
  await press('SKIP');

  if (when === 'before') await arrive();
  await press('SAVE SESSION');
  if (when === 'after') await arrive();
  expect(shownText()).toContain(`ON SHEET—GROUP SIZE${shown} cm`);
  expect(await logs.listPrecision(replicaId)).toMatchObject([{ groupCm: Number(shown), distanceM: null }]);
});

test('replicas that load late are offered with their BB, and none is said to be missing meanwhile', async () => {
  const { useEquipment } = store;
  const loading = jest
    .spyOn(store, 'useEquipment')
    .mockImplementation(() => ({ ...useEquipment(), loaded: false, activeId: null, list: [] }));
  await renderScreen('Precision', Precision);
  expect(shownText()).not.toContain('Add a marker');

  loading.mockRestore();
  await settle(store.refresh);
  expect(field('BB MASS').value).toBe('0.28');
  await press('START');
  expect(shownText()).toContain('MARK IMPACTS');
});

test('a replica that leaves is replaced during the setup, but keeps the group that was begun with it', async () => {
  jest.spyOn(HalvorexAruco, 'detectImpactsRed').mockResolvedValue(PAIR);
  const archive = (id: string) => settle(() => repository.setStatus(id, 'archived').then(store.refresh));
  const spare = await repository.create({ name: 'Spare', setup: { chronoMassG: 0.4 } });
  await archive(replicaId);
  expect(shownText()).toContain('Spare');
  await press('START');
  await archive(spare.id);
  await detect(RED);
  await press('REGISTER');
  await press('SKIP');
  await press('SAVE SESSION');
  expect(await logs.listPrecision(spare.id)).toMatchObject([{ bbWeightG: 0.4 }]);
});

test('the group goes to the replica that was picked, which leaves the active one and the BB as they are', async () => {
  jest.spyOn(HalvorexAruco, 'detectImpactsRed').mockResolvedValue(PAIR);
  const picked = await repository.create({ name: 'Sidearm', setup: { chronoMassG: 0.2 } });
  await settle(store.refresh);
  await press('MARKER: Unnamed marker');
  await press('Sidearm');
  await press('START');
  await detect(RED);
  await press('REGISTER');
  await press('SKIP');
  await press('SAVE SESSION');
  expect(await logs.listPrecision(picked.id)).toMatchObject([{ bbWeightG: 0.28 }]);
  expect(store.activeMarcadora()?.id).toBe(replicaId);
});

test('without a replica there is only the target to print', async () => {
  for (const { id } of await repository.list()) await repository.setStatus(id, 'archived');
  await settle(store.refresh);
  expect(shownText()).toMatch(/SHARE TARGETAdd a marker in Equipment first — sessions hang off it.$/);
});

test('a press before the preview runs does not blame the target, an empty photo is a failure', async () => {
  photo = null;
  await press('START');
  await detect(RED);
  expect(shownText()).not.toContain('Could not read');
  photo = '';
  await press(RED, 1);
  expect(shownText()).toContain('Could not read');
});

test('a known distance of 0 is marked, and no photo is taken for it', async () => {
  const read = jest.spyOn(HalvorexAruco, 'detect');
  await press('MEASURE');
  await type('KNOWN DISTANCE', '0');
  await press('CALIBRATE');
  expect(field('KNOWN DISTANCE').getAttribute('aria-invalid')).toBe('true');
  expect(read).not.toHaveBeenCalled();
});

test('a calibration counts only once it is stored, and takes away the reading of the one before', async () => {
  await repository.setRangefinderCalib({ focalRatio: 2, markerMm: 150 });
  jest.spyOn(vision, 'calibrateTargetFocal').mockResolvedValue(3);
  jest.spyOn(vision, 'measureTargetDistanceM').mockImplementation(async (_, focalRatio) => focalRatio * 3.333);
  await press('MEASURE');
  await press('CAPTURE');
  expect(shownText()).toContain('6.67 m');

  await press('Re-calibrate');
  jest.spyOn(repository, 'setRangefinderCalib').mockRejectedValueOnce(new Error('disk'));
  await press('CALIBRATE');
  expect(shownText()).not.toContain('Calibrated.');
  await press('CALIBRATE');
  expect(shownText()).toContain('Calibrated.');
  expect(shownText()).not.toContain('6.67 m');
  expect(await repository.getRangefinderCalib()).toMatchObject({ focalRatio: 3, markerMm: 24 });

  await press('CAPTURE');
  await press('USE');
  expect(field('DISTANCE').value).toBe('10');
  expect(shownText()).toContain('◎');
  await type('DISTANCE', '11');
  expect(shownText()).not.toContain('◎');
});
