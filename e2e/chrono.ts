import type { Page } from '@playwright/test';
import { calmLane, record } from '../scripts/samples/recordings/lane';
import { expect, openRoute } from './app';

/** Opens the chronograph for the first time, and closes the guide that greets a newcomer. */
export async function openChrono(page: Page): Promise<void> {
  await openRoute(page, 'UtilityTool', { tool: 'chrono' });
  await closeDialog(page);
}

export async function closeDialog(page: Page): Promise<void> {
  await page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

export const openTab = (page: Page, name: 'MEASURE' | 'CALIBRATE') => page.getByRole('radio', { name }).click();

export const card = (page: Page, name: string | RegExp) => page.getByRole('group', { name });

export const calibrate = (page: Page, name: string) =>
  card(page, name)
    .getByRole('button', { name: /^(RE)?CALIBRATE$/ })
    .click();

/** Not at the distance that a new bench has. */
export const LANE = calmLane({ d: 15 });

/** Five shots and one to spare, about as fast as they can be told apart. Chromium plays a file round and round. */
export const sixShots = (hit: boolean, take: number) => record(LANE, { hits: Array(6).fill(hit), take, pauseS: 1.3 });

/** Long enough for a recording to come round several times, on a busy machine. */
export const WHILE_SHOOTING = { timeout: 45_000 };

/** Gives a way to ask how many of the microphones opened from now on are still open. */
export async function watchMicrophones(page: Page): Promise<() => Promise<number>> {
  const tracks = await page.evaluateHandle(() => {
    const opened: MediaStreamTrack[] = [];
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted);
      opened.push(...stream.getAudioTracks());
      return stream;
    };
    return opened;
  });
  return () => tracks.evaluate((opened) => opened.filter(({ readyState }) => readyState === 'live').length);
}
