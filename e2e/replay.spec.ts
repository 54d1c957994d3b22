import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { METRES_PER_DEGREE } from '#/core/geo';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { back, button, expect, test } from './app';
import { addRecording, mapOf } from './recording';

const START = Math.floor(Date.now() / 1000) - 3600;
const HOSTILE = '<img src=x>&\u0008';

/** On the equator: a point every 20 s, at the metres east and north that `where` gives for its second. */
function track(alias: string, fromSec: number, toSec: number, where: (sec: number) => [number, number]): TrackPoint[] {
  return Array.from({ length: (toSec - fromSec) / 20 + 1 }, (_, step) => {
    const sec = fromSec + 20 * step;
    const [lon, lat] = where(sec).map((metres) => metres / METRES_PER_DEGREE);
    return { pubkey: `key-${alias}`, alias, isSelf: alias === 'Dana', lat, lon, spd: 1, t: START + sec };
  });
}

/** Dana walks 200 m east, holds for five minutes and walks on north. Wolf comes by meanwhile; the third is long gone. */
const RECORDING = [
  ...track('Dana', 0, 1200, (sec) => [Math.min(sec, 200), Math.max(0, sec - 500)]),
  ...track('Wolf', 200, 600, (sec) => [20 + sec / 2, -6]),
  ...track(HOSTILE, 0, 100, (sec) => [-200, sec]),
];

/** How many pixels of the map's canvas have the colour of the heat. */
const heatPixels = (page: Page) =>
  mapOf(page)
    .locator('canvas')
    .evaluate((canvas: HTMLCanvasElement) => {
      const data = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height).data ?? [];
      let count = 0;
      for (let at = 0; at < data.length; at += 4) {
        if (data[at] > 245 && Math.abs(data[at + 1] - 122) < 10 && data[at + 2] < 40) count++;
      }
      return count;
    });

test('a recording shows its figures, replays with stops, encounters and heat, leaves as GPX and is deleted', async ({
  app,
}) => {
  const map = mapOf(app);
  const flip = (name: string) => app.getByRole('switch', { name }).click();
  const scrubber = app.getByRole('slider');
  await addRecording(app, 'Night & Fog', RECORDING);
  await button(app, /Night & Fog.*3 operators · 88 pts/).click();
  await expect(app.getByText('Dana · you').locator('../..')).toHaveText(/900 m.*15m 0s.*3\.6 km\/h.*61/);
  await app.getByRole('radio', { name: '15m' }).click();
  await expect(app.getByText('POINTS', { exact: true })).toHaveCount(2);

  await test.step('the file holds the whole recording, whatever the range', async () => {
    const [download] = await Promise.all([app.waitForEvent('download'), button(app, 'EXPORT GPX').click()]);
    expect(download.suggestedFilename()).toMatch(/^halvorex-track-Night-Fog-[\d_-]{19}\.gpx$/);
    const parsed = await app.evaluate(
      (text) => {
        const gpx = new DOMParser().parseFromString(text, 'application/xml');
        const all = (tag: string) => [...gpx.getElementsByTagNameNS('http://www.topografix.com/GPX/1/1', tag)];
        return {
          error: gpx.querySelector('parsererror')?.textContent,
          names: all('name').map((name) => name.textContent),
          points: all('trkseg').map((segment) => segment.children.length),
        };
      },
      readFileSync(await download.path(), 'utf8'),
    );
    expect(parsed).toEqual({ names: ['Night & Fog', 'Dana (me)', '<img src=x>&', 'Wolf'], points: [3, 2, 2] });
  });

  await test.step('the overview', async () => {
    await button(app, 'VIEW PATH').click();
    await expect(scrubber).toHaveAccessibleName('0:00 / 20:00');
    await expect(map.locator('.stop-label')).toHaveText(['5:00']);
    expect(await heatPixels(app)).toBe(0);
    await flip('HEAT');
    await expect.poll(() => heatPixels(app)).toBeGreaterThan(100);
    await flip('CROSS');
    await map.locator('.encounter').tap({ force: true });
    await expect(map.locator('.tip')).toHaveText(/^Dana ✕ Wolf · 0:40 · 6 m · \d\d:\d\d$/);
    await expect(map.locator('.chevron').first()).toBeAttached();
    await flip('SPEED');
    await expect(map.locator('.chevron')).toHaveCount(0);
  });

  await test.step('the playback', async () => {
    const heads = map.locator('.head-alias:visible');
    await scrubber.click({ position: { x: 1, y: 20 } });
    await expect(heads).toHaveText(['Dana', HOSTILE]);
    await expect(map.locator('.stop-label')).toHaveCount(0);
    await app.getByRole('radio', { name: '300×' }).click();
    await button(app, /^Play$/).click();
    await expect(scrubber).toHaveAccessibleName('20:00 / 20:00', { timeout: 20_000 });
    await expect(button(app, /^Play$/)).toBeVisible();
    await expect(heads).toHaveText(['Dana']);

    // Only the map's own frame may move the clock.
    await app.evaluate(async () => {
      postMessage(JSON.stringify({ type: 'pb', t: 1, from: 0, to: 2, playing: false, ended: false }), '*');
      await new Promise((resolve) => addEventListener('message', resolve, { once: true }));
      await new Promise(requestAnimationFrame);
    });
    await expect(scrubber).toHaveAccessibleName('20:00 / 20:00');

    await button(app, 'Back to the start').click();
    await expect(heads).toHaveCount(0);
    await expect(map.locator('.stop-label')).toHaveCount(1);
  });

  await test.step('a page that starts over while it plays offers to play again', async () => {
    await app.getByRole('radio', { name: '10×' }).click();
    await button(app, /^Play$/).click();
    await expect(scrubber).not.toHaveAccessibleName('0:00 / 20:00');
    await map.locator('body').evaluate(() => void setTimeout(() => location.reload()));
    await expect(button(app, /^Play$/)).toBeVisible();
    await expect(scrubber).toHaveAccessibleName('0:00 / 20:00');
  });

  await test.step('one operator alone', async () => {
    await button(app, 'OPERATORS 3').click();
    await button(app, /Wolf.*200 m · 21 pts/).click();
    await expect(scrubber).toHaveAccessibleName('0:00 / 6:40');
    await expect(map.locator('.cap')).toHaveText(['START', 'END']);
    await expect(map.locator('.encounter')).toHaveCount(1);
    await expect(map.locator('.stop-label')).toHaveCount(0);
    await expect(app.locator('[aria-modal=true]')).toHaveCount(0);
    await app.getByRole('button', { name: 'ALL', exact: true }).click();
    await expect(scrubber).toHaveAccessibleName('0:00 / 20:00');
  });

  await back(app);
  await button(app, 'DELETE').click();
  await app.locator('[aria-modal=true]').getByRole('button', { name: 'DELETE' }).click();
  await expect(app.getByText('No recorded tracks yet.')).toBeVisible();
});
