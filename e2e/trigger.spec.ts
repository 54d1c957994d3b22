import { rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { findChromium } from '../scripts/chromium';
import { clangingLane, record } from '../scripts/samples/recordings/lane';
import { writeMicrophoneWav } from '../scripts/samples/recordings/microphoneWav';
import { back, button, expect, test } from './app';
import { calibrate, LANE, openChrono, openTab, sixShots, WHILE_SHOOTING, watchMicrophones } from './chrono';
import { closeRange, openRange, simState, stage } from './range';

const WAV = join(tmpdir(), `halvorex-trigger-${process.pid}.wav`);
const SHOT_SOUND_MS = 500;

test.use({
  launchOptions: {
    executablePath: findChromium(),
    args: ['--use-fake-device-for-media-stream', `--use-file-for-fake-audio-capture=${WAV}`],
  },
  permissions: ['microphone'],
  // A trace would take a picture of every frame.
  trace: 'off',
});
test.slow();
test.afterAll(() => rmSync(WAV, { force: true }));

/** Gives a way to ask how often the shot's sound was started. Its length tells it from those of the impacts. */
async function watchShotSounds(page: Page): Promise<() => Promise<number>> {
  const started = await page.evaluateHandle(() => {
    const lengthsMs: number[] = [];
    const { start } = AudioBufferSourceNode.prototype;
    AudioBufferSourceNode.prototype.start = function () {
      lengthsMs.push(Math.round(1000 * (this.buffer?.duration ?? 0)));
      start.call(this);
    };
    return lengthsMs;
  });
  return async () => (await started.jsonValue()).filter((ms) => ms === SHOT_SOUND_MS).length;
}

const shotsFired = async (page: Page) => (await simState(page)).lastShot?.n ?? 0;
const choose = (page: Page, source: string) => stage(page).getByRole('radio', { name: source }).click();

async function openTriggers(page: Page): Promise<void> {
  await stage(page).getByRole('button', { name: 'SETTINGS' }).click();
  await button(page, 'TRIGGER').filter({ hasText: 'TRIGGER' }).click();
}

test("the replica's learned shot fires and another sound does not; a key fires too, until the range closes", async ({
  app,
}) => {
  const openMicrophones = await watchMicrophones(app);
  const shotSounds = await watchShotSounds(app);
  await openChrono(app);
  await openTab(app, 'CALIBRATE');
  writeMicrophoneWav(WAV, sixShots(false, 1));
  await calibrate(app, 'MARKER SIGNATURE');
  await expect(app.getByText('Marker signature saved ✓')).toBeVisible(WHILE_SHOOTING);
  await back(app);
  await openRange(app);
  await openTriggers(app);

  // A recording is never heard faster than it plays: a shot before the clangs are over was fired by one of them.
  const clangs = record(clangingLane(), { hits: Array(4).fill(false) }).samples;
  writeMicrophoneWav(WAV, { rate: LANE.rate, samples: Float32Array.from([...clangs, ...sixShots(false, 4).samples]) });
  const chosenAt = Date.now();
  await choose(app, 'Acoustic');
  await expect.poll(() => shotsFired(app), { ...WHILE_SHOOTING, intervals: [100] }).toBeGreaterThan(0);
  expect(Date.now() - chosenAt).toBeGreaterThan((1000 * clangs.length) / LANE.rate);
  await expect(app.getByText('Listening · Mic unprocessed')).toBeVisible();
  expect([await openMicrophones(), await shotSounds()]).toEqual([1, 0]);

  await choose(app, 'Key');
  expect(await openMicrophones()).toBe(0);
  const before = await shotsFired(app);
  await app.keyboard.press('Enter');
  await expect(app.getByText('Listening · Last key 66')).toBeVisible();
  expect([await shotsFired(app), await shotSounds()]).toEqual([before + 1, 1]);

  await choose(app, 'Acoustic');
  await expect.poll(openMicrophones).toBe(1);
  await closeRange(app);
  expect(await openMicrophones()).toBe(0);
});
