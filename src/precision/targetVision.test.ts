/*
 * Checks distance, calibration and failures with the calls to the vision module mocked. `seen`
 * projects the real marker layout into pixels for a chosen distance, and `show` has the detector
 * return those markers, so the functions under test have to find the distance again.
 */
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { markerLayout } from './target';
import {
  calibrateTargetFocal,
  detectImpactsAuto,
  detectImpactsRed,
  generateTargetMarkers,
  measureTargetDistanceM,
} from './targetVision';

/**
 * Divided by the photo's shorter side of 3000 pixels, this is the focal ratio of 1.2 used below.
 */
const FOCAL_PX = 3600;

/** The markers `ids` as a camera of 3000 × 4000 pixels sees them from `metres`. */
function seen(ids: number[], metres: number) {
  // At 2 m a centimetre of the sheet covers 3600 / 2 / 100 = 18 pixels.
  const pxPerCm = FOCAL_PX / metres / 100;
  return markerLayout()
    .filter(({ id }) => ids.includes(id))
    .map(({ id, cornersCm }) => ({
      id,
      corners: cornersCm.map(({ x, y }) => ({ x: 1500 + x * pxPerCm, y: 1500 - y * pxPerCm })),
    }));
}

const show = (markers: ReturnType<typeof seen>, size = { width: 3000, height: 4000 }) =>
  jest.spyOn(HalvorexAruco, 'detect').mockResolvedValue({ ...size, markers });

afterEach(() => jest.restoreAllMocks());

test('a calibration holds for any pair of markers, and with the phone turned', async () => {
  show(seen([0, 1, 2, 3], 2));
  expect(await calibrateTargetFocal('', 2)).toBeCloseTo(1.2);
  expect(await calibrateTargetFocal('', 0)).toBeNull();
  // Each digit is a marker's id. The swapped sides leave the shorter one at 3000, so the ratio
  // still holds.
  for (const ids of ['13', '01', '12', '023']) {
    show(seen([...ids].map(Number), 5), { width: 4000, height: 3000 });
    expect(await measureTargetDistanceM('', 1.2)).toBeCloseTo(5);
  }
});

test('the longest span is measured, to the later of two sightings', async () => {
  // The later sighting of marker 2 replaces the earlier one, so only the pair of 0 and 2 lies
  // wholly at 5 m; 1 and 2 would mix both distances.
  show([...seen([1, 2], 1), ...seen([0, 2], 5)]);
  expect(await measureTargetDistanceM('', 1.2)).toBeCloseTo(5);
});

test('one marker of the target gives no distance, whatever else is in the photo', async () => {
  const [first, second] = seen([0, 2], 5);
  // With its id changed to 7 the second marker belongs to no pair of the target.
  show([first, { ...second, id: 7 }]);
  expect(await measureTargetDistanceM('', 1.2)).toBeNull();
});

test('a failure of the vision is no result, and never a part of one', async () => {
  for (const call of ['detect', 'detectImpactsRed', 'detectImpactsAuto'] as const) {
    jest.spyOn(HalvorexAruco, call).mockRejectedValue(new Error('time-out'));
  }
  // The first image succeeds, so the null shows that images already made are dropped.
  jest.spyOn(HalvorexAruco, 'generate').mockResolvedValueOnce('png').mockRejectedValue(new Error('time-out'));
  const results = await Promise.all([
    measureTargetDistanceM('', 1.2),
    calibrateTargetFocal('', 2),
    detectImpactsRed(''),
    detectImpactsAuto(''),
    generateTargetMarkers(),
  ]);
  expect(results).toEqual([null, null, null, null, null]);
});
