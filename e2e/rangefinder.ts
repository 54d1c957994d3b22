import type { Page } from '@playwright/test';
import { EASY, type MarkerScene, markerPhoto } from '../scripts/samples/photos/photos';
import { calibrate, openChrono, openTab } from './chrono';

/** The marker among clutter, as a phone's camera sees it from that far. */
export const markerAt = async (distanceM: number, scene?: MarkerScene) =>
  (await markerPhoto(1, { ...EASY, distanceM, rollDeg: 6, ...scene })).jpeg;

export const withoutMarker = () => markerAt(2, { at: { x: 3, y: 3 } });

export async function openCameraCalibration(page: Page): Promise<void> {
  await openChrono(page);
  await openTab(page, 'CALIBRATE');
  await calibrate(page, 'OPTICAL RANGEFINDER');
}
