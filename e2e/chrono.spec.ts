import { rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { findChromium } from '../scripts/chromium';
import type { Recording } from '../scripts/samples/recordings/lane';
import { writeMicrophoneWav } from '../scripts/samples/recordings/microphoneWav';
import { median } from '../src/core/math';
import { back, button, expect, field, openRoute, test } from './app';
import {
  calibrate,
  card,
  closeDialog,
  LANE,
  openChrono,
  openTab,
  sixShots,
  WHILE_SHOOTING,
  watchMicrophones,
} from './chrono';

/** Chromium reads the file anew whenever the microphone is opened. A worker runs one test at a time. */
const WAV = join(tmpdir(), `halvorex-microphone-${process.pid}.wav`);
const playToMicrophone = (recording: Pick<Recording, 'samples' | 'rate'>) => writeMicrophoneWav(WAV, recording);
const SILENCE = { rate: 48_000, samples: new Float32Array(48_000) };

test.use({
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-audio-capture=${WAV}`,
      '--deny-permission-prompts',
    ],
  },
  // A trace would take a picture of every frame of the live chart.
  trace: 'off',
});
test.slow();
test.afterAll(() => rmSync(WAV, { force: true }));

/** Gives a way to ask how many holds keep the screen awake. A browser without a screen grants none of its own. */
async function watchWakeLocks(page: Page): Promise<() => Promise<number>> {
  const locks = await page.evaluateHandle(() => {
    const held = new Set<WakeLockSentinel>();
    navigator.wakeLock.request = async () => {
      const lock = { release: async () => void held.delete(lock) } as WakeLockSentinel;
      held.add(lock);
      return lock;
    };
    return held;
  });
  return () => locks.evaluate(({ size }) => size);
}

/** Gives a way to ask how long each sound was that has since been played to its end. */
async function watchSpeaker(page: Page): Promise<() => Promise<number[]>> {
  const seconds = await page.evaluateHandle(() => {
    const ended: number[] = [];
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      this.addEventListener('ended', () => ended.push(this.duration), { once: true });
      return play.call(this);
    };
    return ended;
  });
  return () => seconds.jsonValue();
}

/** The speeds in the table that are not struck out. */
const countedReadings = (page: Page): Promise<number[]> =>
  page
    .locator('[role=cell]:nth-child(2)')
    .evaluateAll((cells) =>
      cells
        .filter((cell) => getComputedStyle(cell).textDecorationLine !== 'line-through')
        .map((cell) => Number(cell.textContent)),
    );

test('shot and plate are learned at 15 m, and the speed measured there stands in the log of the replica', async ({
  app,
}) => {
  await app.context().grantPermissions(['microphone']);
  const openMicrophones = await watchMicrophones(app);
  await openChrono(app);

  await openTab(app, 'CALIBRATE');
  await field(app, 'DISTANCE').fill(String(LANE.d));
  playToMicrophone(sixShots(false, 1));
  await calibrate(app, 'MARKER SIGNATURE');
  await expect(app.getByText('Marker signature saved ✓')).toBeVisible(WHILE_SHOOTING);
  playToMicrophone(sixShots(true, 2));
  await calibrate(app, 'TARGET SIGNATURE');
  await expect(card(app, 'TARGET SIGNATURE')).toContainText(/✓ \d\.\d\d kHz/, WHILE_SHOOTING);
  expect(await openMicrophones()).toBe(0);

  await openTab(app, 'MEASURE');
  playToMicrophone(sixShots(true, 3));
  await button(app, 'START').click();
  await expect(card(app, /^SHOTS: ([5-9]|\d\d)$/)).toBeVisible(WHILE_SHOOTING);
  expect(await openMicrophones()).toBe(1);
  await openTab(app, 'CALIBRATE');
  expect(await openMicrophones()).toBe(0);
  await openTab(app, 'MEASURE');
  const mean = Number((await card(app, /^MEAN/).getAttribute('aria-label'))?.replace(/\D/g, ''));
  // A stutter of the machine adds 10 ms to a flight: too little to strike the reading out, enough to move the mean.
  const readings = await countedReadings(app);
  expect(Math.abs(median(readings) / LANE.fps - 1)).toBeLessThan(0.02);
  expect(Math.abs(mean - readings.reduce((sum, fps) => sum + fps) / readings.length)).toBeLessThanOrEqual(1);
  await button(app, 'SAVE TO MARKER').dblclick();
  await expect(button(app, 'SAVED ✓')).toBeDisabled();

  await back(app);
  await button(app, 'MY EQUIPMENT').click();
  await button(app, 'Unnamed marker').click();
  await button(app, 'HISTORY').click();
  await button(app, 'Chrono log').click();
  await expect(app.getByText(`${mean} fps @ 0.20 g`)).toHaveCount(1);
  await back(app);
  await back(app);
  const played = await watchSpeaker(app);
  await button(app, /^ACOUSTIC/).click();
  await button(app, '▶').click();
  await expect.poll(played).toEqual([expect.closeTo(0.044, 2)]);
});

test('a refused microphone and a silent one each say so, and leaving closes it', async ({ app }) => {
  const openMicrophones = await watchMicrophones(app);
  const wakeLocks = await watchWakeLocks(app);
  playToMicrophone(SILENCE);
  await openChrono(app);
  await openTab(app, 'CALIBRATE');
  await calibrate(app, 'MARKER SIGNATURE');
  await expect(app.getByText('Microphone permission denied')).toBeVisible();
  await button(app, 'STOP').click();

  await app.context().grantPermissions(['microphone']);
  await calibrate(app, 'MARKER SIGNATURE');
  await expect(app.getByText('Mic unavailable')).toBeVisible();
  await expect(app.getByText('LISTENING')).toBeHidden();
  await expect.poll(openMicrophones).toBe(1);
  expect(await wakeLocks()).toBe(1);
  await back(app);
  await expect.poll(openMicrophones).toBe(0);
  await expect.poll(wakeLocks).toBe(0);
});

test('the guide opens by itself once, and from its first step when asked', async ({ app }) => {
  const guide = app.getByRole('dialog');
  await openRoute(app, 'UtilityTool', { tool: 'chrono' });
  await expect(guide).toContainText('STEP 1');
  await expect(guide).not.toContainText('**');
  for (let step = 2; step <= 5; step++) {
    await button(app, 'NEXT').click();
    await expect(guide.getByText(`STEP ${step}`)).toBeInViewport();
  }
  await expect(guide).toContainText('d = 10 m');
  await button(app, 'PRINT / EXPORT MARKER').click();
  const sheet = app.getByRole('dialog', { name: 'RANGEFINDER MARKER' });
  await sheet.getByRole('button', { name: 'Close', exact: true }).click();
  await button(app, 'GOT IT').click();
  await expect(guide).toHaveCount(0);
  await app.getByRole('button', { name: 'Help', exact: true }).click();
  await expect(guide).toContainText('STEP 1');
  await closeDialog(app);

  await back(app);
  await openRoute(app, 'UtilityTool', { tool: 'chrono' });
  await openTab(app, 'CALIBRATE');
  await expect(guide).toHaveCount(0);
});
