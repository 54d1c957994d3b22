import type { Marker } from '#/chrono/vision/contract';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { detectMarker } from './markerVision';
import { distanceM, focalRatioFromCalibration, quadSidePx } from './pinhole';
import { markerOf } from './testing/markerOf';

function sightingOf(markers: Marker[], width = 3000, height = 4000) {
  jest.spyOn(HalvorexAruco, 'detect').mockResolvedValue({ width, height, markers });
  return detectMarker('photo');
}

test.each([
  ['ours before larger ones', [markerOf(2, 900), markerOf(7, 300)], 7, 0.1],
  ['the larger of two of ours', [markerOf(7, 300), markerOf(7, 600), markerOf(7, 150)], 7, 0.2],
  ['without ours, the first of the largest', [markerOf(9, 300), markerOf(2, 600), markerOf(3, 600)], 2, 0.2],
])('the marker to measure: %s', async (_, markers, id, apparentFrac) => {
  expect(await sightingOf(markers)).toEqual({ id, apparentFrac, imageWidthPx: 3000, imageHeightPx: 4000 });
});

test('a marker takes the same share of the photo when the phone is turned', async () => {
  expect((await sightingOf([markerOf(7, 540)], 4000, 3000))?.apparentFrac).toBe(0.18);
});

test('no marker, one without a size, the paper target and a failing detector are no sighting', async () => {
  expect(await sightingOf([])).toBeNull();
  expect(await sightingOf([markerOf(7, 0)])).toBeNull();
  expect(await sightingOf([0, 1, 3].map((id) => markerOf(id, 90)))).toBeNull();
  jest.spyOn(HalvorexAruco, 'detect').mockRejectedValue(new Error('undecodable'));
  expect(await detectMarker('photo')).toBeNull();
});

test('the side of a tilted marker is the mean of all four', () => {
  const corners = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 7, y: 4 },
    { x: 3, y: 4 },
  ];
  expect(quadSidePx(corners)).toBe(6);
});

test.each([
  [0, 2, 0.15],
  [0.18, -2, 0.15],
  [-0.18, 2, -0.15],
])('the pinhole model makes no figure of %d, %d and %d', (...given) => {
  expect([focalRatioFromCalibration(...given), distanceM(...given)]).toEqual([Number.NaN, Number.NaN]);
});
