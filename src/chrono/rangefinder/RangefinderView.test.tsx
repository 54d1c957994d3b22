/** @jest-environment jsdom */
import { useImperativeHandle } from 'react';
import { button, field, press, render, settle, shownText, type } from '#/app/testing/render';
import type { MarkerDetection } from '#/chrono/vision/contract';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import * as repository from '#/equipment/registry/repository';
import { camera } from '#/platform/media/camera';
import { links } from '#/platform/sharing/links';
import { RangefinderView } from './RangefinderView';
import { markerOf } from './testing/markerOf';

const RESET = 'DELETE CALIBRATION (start over)';
const takePhoto = jest.fn();
const onDistance = jest.fn();
const onClose = jest.fn();

const photoOf = (side: number): MarkerDetection => ({ width: 3000, height: 4000, markers: [markerOf(7, side)] });
const see = (side: number) => jest.spyOn(HalvorexAruco, 'detect').mockResolvedValue(photoOf(side));
const isDisabled = (name: string) => button(name).getAttribute('aria-disabled') === 'true';

async function open(stored: Parameters<typeof repository.setRangefinderCalib>[0]) {
  await repository.setRangefinderCalib(stored);
  await render(<RangefinderView visible lang="en" onDistance={onDistance} onClose={onClose} />);
}

camera.Preview = function Preview({ ref }) {
  useImperativeHandle(ref, () => ({ takePhoto }));
  return null;
};

beforeEach(() => {
  takePhoto.mockReset().mockResolvedValue('photo');
  jest.spyOn(camera, 'permission').mockResolvedValue('granted');
});

test('a calibration needs a distance, takes a comma, and leaves no reading of the one before', async () => {
  await open({ focalRatio: 1, markerMm: 150 });
  see(540);
  await press('CAPTURE');
  expect(shownText()).toContain('0.83 m');
  await press(`re-calibrate · calibrated ${new Date().toISOString().slice(0, 10)}`);

  await type('KNOWN DISTANCE', '0');
  await press('CALIBRATE');
  expect(shownText()).toContain('Enter the known distance (m).');
  expect(takePhoto).toHaveBeenCalledTimes(1);

  await type('KNOWN DISTANCE', '2,5');
  await press('CALIBRATE');
  expect(await repository.getRangefinderCalib()).toMatchObject({ focalRatio: expect.closeTo(3), markerMm: 150 });
  expect(shownText()).toContain('Calibrated ✓');
  expect(shownText()).not.toContain('0.83 m');
});

test("the marksmanship tool's calibration serves too, and the reading outlasts a failed photo", async () => {
  await open({ focalRatio: 2.4, markerMm: 24 });
  see(109.35);
  await press('CAPTURE');
  takePhoto.mockRejectedValue(new Error('camera in use'));
  await press('CAPTURE');
  expect(shownText()).toContain('Capture failed — try again.');
  await press('USE');
  expect(onDistance.mock.calls).toEqual([[9.88]]);
  expect(onClose).toHaveBeenCalled();
});

test('while a photo is read, nothing else can be done', async () => {
  await open(null);
  let answer = (_: MarkerDetection) => {};
  jest.spyOn(HalvorexAruco, 'detect').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await settle(() => [button('CALIBRATE'), button('CALIBRATE')].map((twice) => twice.click()));
  expect(takePhoto).toHaveBeenCalledTimes(1);
  expect([isDisabled('READING…'), field('KNOWN DISTANCE').readOnly]).toEqual([true, true]);
  await settle(() => answer(photoOf(540)));
  expect(isDisabled('CAPTURE')).toBe(false);
});

test('a registry that fails is never reported as done', async () => {
  await open({ focalRatio: 2.4, markerMm: 150 });
  const write = jest.spyOn(repository, 'setRangefinderCalib').mockRejectedValueOnce(new Error('disk full'));
  await press(RESET);
  expect(shownText()).not.toContain('Calibration deleted');

  await press(RESET);
  expect(shownText()).toContain('Calibration deleted');
  expect(isDisabled('back to measure')).toBe(true);

  see(540);
  write.mockRejectedValueOnce(new Error('disk full'));
  await press('CALIBRATE');
  expect(shownText()).toContain('Capture failed — try again.');
  expect(await repository.getRangefinderCalib()).toBeNull();
});

test("a camera refused for good leads to the system's settings", async () => {
  jest.spyOn(camera, 'permission').mockResolvedValue('askable');
  jest.spyOn(camera, 'requestPermission').mockResolvedValue('blocked');
  const settings = jest.spyOn(links, 'openAppSettings');
  await open(null);
  await press('GRANT CAMERA');
  expect(settings).not.toHaveBeenCalled();
  await press('GRANT CAMERA');
  expect(settings).toHaveBeenCalled();
});
