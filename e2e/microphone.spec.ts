import { expect, type Page, test } from '@playwright/test';
import { buildSync } from 'esbuild';
import type { createLiveStream } from '#/chrono/acoustic/liveStream';
import { calmLane, type Recording, record } from '../scripts/samples/recordings/lane';
import { writeMicrophoneWav } from '../scripts/samples/recordings/microphoneWav';
import { calibrate } from '../scripts/samples/recordings/session';

// The browser's microphone and the detector on a bare page, with a recording for sound.

declare const sound: { createLiveStream: typeof createLiveStream };
declare const live: ReturnType<typeof createLiveStream>;
declare const delays: number[];

const [{ text: script }] = buildSync({
  entryPoints: ['src/chrono/acoustic/liveStream.ts'],
  bundle: true,
  write: false,
  globalName: 'sound',
  tsconfig: 'tsconfig.node.json',
}).outputFiles;

const hearing = test.extend<{ listenTo(recording: Omit<Recording, 'shots'>, allowed?: boolean): Promise<Page> }>({
  listenTo: async ({ playwright, launchOptions }, use, testInfo) => {
    const pages: Page[] = [];
    await use(async (recording, allowed = true) => {
      const args = [
        ...writeMicrophoneWav(testInfo.outputPath('microphone.wav'), recording),
        '--deny-permission-prompts',
      ];
      const browser = await playwright.chromium.launch({ ...launchOptions, args });
      const page = await browser.newPage({ permissions: allowed ? ['microphone'] : [] });
      pages.push(page);
      await page.route('**/*', (route) => route.fulfill({ contentType: 'text/html', body: '<button>Go</button>' }));
      await page.goto('http://localhost/');
      await page.context().setOffline(true);
      await page.addScriptTag({ content: script });
      await page.getByRole('button').click();
      await page.evaluate(() => Object.assign(globalThis, { live: sound.createLiveStream(), delays: [] }));
      await page.evaluate(() => live.controls.start());
      return page;
    });
    for (const page of pages) await page.context().browser()?.close();
  },
});

for (const rate of [44100, 48000]) {
  hearing(`a recording at ${rate} Hz gives its true delay`, async ({ listenTo }) => {
    const lane = calmLane({ rate });
    const resonanceHz = calibrate(lane).diana.impact.resonanceHz;
    const recording = record(lane, { hits: Array(5).fill(true), scatterFps: 0 });
    const page = await listenTo(recording);
    await page.evaluate((hz) => {
      live.controls.setImpactSearch({
        blankMs: 30,
        minWinMs: 80,
        maxWinMs: 1000,
        resonanceHz: hz,
        onImpact: (shot, impact) => impact && delays.push(impact.tMs - shot.tMs),
      });
    }, resonanceHz);

    await page.waitForFunction(() => delays.length >= 5);
    const heard = await page.evaluate(() => delays.slice(0, 5));
    // A busy machine can make the fake microphone skip.
    const right = heard.filter((ms) => Math.abs(ms - (recording.shots[0].delayMs ?? 0)) < 1);
    expect(right.length).toBeGreaterThanOrEqual(4);
    expect(await page.evaluate(() => live.state.get())).toMatchObject({ micSource: 'unprocessed', micError: null });
  });
}

for (const [name, allowed, micError] of [
  ['a silent microphone', true, 'init'],
  ['a refused permission', false, 'perm'],
] as const) {
  hearing(`${name} is told`, async ({ listenTo }) => {
    const page = await listenTo({ rate: 48000, samples: new Float32Array(48000) }, allowed);
    await expect.poll(() => page.evaluate(() => live.state.get())).toMatchObject({ micError, running: allowed });
  });
}
