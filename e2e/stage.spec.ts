import type { Page } from '@playwright/test';
import { button, expect, passNotices, test } from './app';
import { countLeftovers, leftovers } from './leftovers';
import {
  aimAt,
  closeRange,
  enterStage,
  figures,
  fire,
  holdPhone,
  openRange,
  shownKinds,
  simState,
  skipPixels,
  stage,
} from './range';

test.describe.configure({ timeout: 180_000 });

const count = async (page: Page, kind: string) => (await shownKinds(page)).filter((shown) => shown === kind).length;

/** The sky, every target and the marker. */
async function allIsShown(page: Page): Promise<void> {
  const { targets } = await simState(page);
  await expect.poll(() => count(page, 'model'), { timeout: 30_000 }).toBe(targets.length + 1);
  await expect.poll(() => count(page, 'sky'), { timeout: 30_000 }).toBe(1);
}

test('the mouse and a finger aim, until the phone has a sensor that does', async ({ app }) => {
  await openRange(app);
  await aimAt(app, 12, 3);
  expect(await fire(app)).toMatchObject({ az: expect.closeTo(12, 1), elev: expect.closeTo(3, 1) });

  const browser = await app.context().newCDPSession(app);
  for (const [type, x] of [
    ['touchStart', 150],
    ['touchMove', 200],
    ['touchMove', 302],
    ['touchEnd', 302],
  ] as const) {
    await browser.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: 330 }] });
  }
  await expect.poll(async () => (await simState(app)).aim.fwd[0]).toBeCloseTo(0, 2);

  await closeRange(app);
  const phone = await holdPhone(app);
  await openRange(app);
  await phone.aimAt(-20, 5, 10);
  const { az, elev, cant } = await fire(app);
  expect([az, elev, Math.abs(cant)].map(Math.round)).toEqual([-20, 5, 10]);
});

test('after one visit the range opens without a network', async ({ app }) => {
  await app.waitForFunction('navigator.serviceWorker.controller', null, { timeout: 60_000 });
  await openRange(app);
  const missing = `Promise.all([fetch('/large-assets.json').then((list) => list.json()), caches.open('large-assets').then((cache) => cache.keys())])
    .then(([wanted, kept]) => wanted.length - kept.length)`;
  await expect.poll(() => app.evaluate(missing), { timeout: 60_000 }).toBe(0);

  await app.context().setOffline(true);
  await app.reload();
  await openRange(app);
  await allIsShown(app);
  await fire(app);
});

test.describe('with no service worker to step in', () => {
  test.use({ serviceWorkers: 'block' });

  test('a range that does not load can be left, and one whose model fails can be shot on', async ({ app }) => {
    await app.route('**/Stage-*.js', (route) => route.abort());
    await button(app, 'SHOOTING SIMULATOR').click();
    await expect(stage(app).getByRole('alert')).toHaveText('Something went wrong');
    // What the stage covers is out of reach for the Tab key and for screen readers.
    await expect(app.getByRole('tab', { name: 'BASE' })).toHaveCount(0);
    await stage(app).getByRole('button', { name: 'BACK' }).click();
    await expect(stage(app)).toBeHidden();
    await expect(app.getByRole('tab', { name: 'BASE' })).toBeVisible();

    await app.unrouteAll();
    await app.route('**/range_target.*', (route) => route.fulfill({ body: 'not a model' }));
    await openRange(app);
    const { targets } = await simState(app);
    await expect.poll(() => count(app, 'text')).toBe(targets.length);
    await expect.poll(() => count(app, 'model')).toBe(targets.filter(({ kind }) => kind !== 'range').length + 1);
    await fire(app);
  });
});

test('without WebGL the stage says so and can be left', async ({ app }) => {
  await app.evaluate('HTMLCanvasElement.prototype.getContext = () => null');
  for (const leave of [
    () => stage(app).getByRole('button', { name: 'BACK' }).click(),
    () => app.keyboard.press('Escape'),
  ]) {
    await enterStage(app);
    await expect(stage(app).getByRole('alert')).toHaveText('3D view: Not available');
    await leave();
    await expect(stage(app)).toBeHidden();
  }
});

test('a closed range runs nothing, and ten visits leave no more behind than one', async ({ page, stand }) => {
  await countLeftovers(page);
  await skipPixels(page);
  await page.goto(stand.site.url);
  await passNotices(page);
  const before = await leftovers(page);
  for (let visit = 0; visit < 10; visit++) {
    const { pictures } = visit > 0 ? await figures(page) : { pictures: 0 };
    await openRange(page);
    await fire(page);
    await expect.poll(async () => (await figures(page)).pictures).toBeGreaterThan(pictures);
    await closeRange(page);
  }
  await expect
    .poll(() => leftovers(page), { timeout: 20_000 })
    .toMatchObject({ frameRequests: 0, sensorListeners: 0, glContexts: 0 });
  // One timer puts the sound to sleep after two minutes of silence.
  await expect
    .poll(async () => (await leftovers(page)).timers, { timeout: 20_000 })
    .toBeLessThanOrEqual(before.timers + 1);
  expect((await leftovers(page)).heldContexts).toBeLessThanOrEqual(1);
});
