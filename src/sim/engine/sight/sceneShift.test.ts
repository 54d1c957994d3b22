/** @jest-environment jsdom */
import { PixelRatio } from 'react-native';
import type { Vec3 } from '#/sim/engine/vectors';
import {
  getZeroSceneShift,
  invalidateZeroPrincipal,
  recalcZeroSceneShift,
  resetZeroSceneShift,
  type ShiftRequest,
} from './sceneShift';

jest.useFakeTimers();
jest.spyOn(PixelRatio, 'get').mockReturnValue(2);

/** The axis meets the screen 3 dp right of its centre and 2 above; a milliradian is 1 dp. */
const pixelsOf = ([, y, z]: Vec3) => [2 * 183, 2 * (388 + (1000 * y) / z)];

const request = (fields: Partial<ShiftRequest>): ShiftRequest => ({
  active: true,
  distM: 30,
  elevClicks: 100,
  clickRadV: 0.0001,
  scopeMag: 4,
  winW: 360,
  winH: 780,
  getCam: () => ({ pos: [0, 0, 0], fwd: [0, 0, -1], up: [0, 1, 0] }),
  canMeasure: () => true,
  project: async (point) => pixelsOf(point),
  ...fields,
});

const shift = () => Object.values(getZeroSceneShift()).map((dp) => Math.round(dp) + 0);

beforeEach(() => {
  invalidateZeroPrincipal();
  resetZeroSceneShift();
  jest.clearAllTimers();
});

test('the clicks count at once, the principal point as soon as it can be measured', async () => {
  let trusted = false;
  await recalcZeroSceneShift(
    request({ canMeasure: () => trusted, project: (point) => ({ screenPosition: pixelsOf(point) }) }),
  );
  expect(shift()).toEqual([0, -40]);
  trusted = true;
  await jest.advanceTimersByTimeAsync(120);
  expect([shift(), jest.getTimerCount()]).toEqual([[-12, -32], 0]);
});

test('a projection that fails is tried eight times more', async () => {
  const project = jest.fn().mockRejectedValue(new Error('no navigator'));
  await recalcZeroSceneShift(request({ project }));
  await jest.advanceTimersByTimeAsync(5000);
  expect(project).toHaveBeenCalledTimes(2 * 9);
});

test.each([
  [{ elevClicks: 0 }, [-12, 8]],
  [{ active: false }, [0, 0]],
])('a slow answer does not undo the newer request %j', async (newer, expected) => {
  const project = (point: Vec3) => new Promise((answer) => setTimeout(() => answer(pixelsOf(point)), 50));
  void recalcZeroSceneShift(request({ project }));
  await recalcZeroSceneShift(request(newer));
  await jest.advanceTimersByTimeAsync(1000);
  expect(shift()).toEqual(expected);
});
