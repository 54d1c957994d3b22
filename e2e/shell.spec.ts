import { appendFileSync, cpSync, rmSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { WEB_DIR } from '../scripts/buildWeb';
import { serveSite } from '../scripts/serve';
import { currentRoute, expect, openRoute, passNotices, signIn, test } from './app';

test('a new user picks a language, looks around and finds it all again after a reload', async ({ browser, stand }) => {
  const context = await browser.newContext({
    locale: 'ar-EG',
    colorScheme: 'dark',
    viewport: { width: 360, height: 780 },
  });
  const page = await context.newPage();
  await page.goto(stand.site.url);
  const languages = page.getByRole('button').filter({ hasText: '▸' });
  await expect(languages).toHaveCount(16, { timeout: 20_000 });
  await languages.filter({ hasText: 'English' }).click();
  await passNotices(page);

  for (const [tab, content] of [
    ['MAP', 'TACTICAL MAP'],
    ['INTEL', 'INTELLIGENCE'],
    ['GAMES', 'COMMAND LINK'],
    ['SETTINGS', 'About Halvorex'],
  ]) {
    await page.getByRole('tab', { name: tab }).click();
    await expect(page.getByText(content).filter({ visible: true }).first()).toBeVisible();
  }
  await page.getByRole('radio', { name: 'Light' }).click();
  await page.getByRole('button', { name: /About Halvorex/ }).click();
  await expect(page.getByText('RUNTIME')).toBeVisible();
  await page.goBack();

  await page.getByRole('tab', { name: 'BASE' }).click();
  for (const [tile, route] of [
    ['UTILITIES', 'Utilities'],
    ['MY EQUIPMENT', 'Equipment'],
    ['MARKSMANSHIP', 'Precision'],
    ['GROUP GPS', 'GroupGps'],
    ['EMERGENCY', 'Emergency'],
  ]) {
    await page.getByRole('button', { name: tile }).click();
    await expect.poll(async () => (await currentRoute(page))?.name).toBe(route);
    await page.keyboard.press('Escape');
    await expect.poll(async () => (await currentRoute(page))?.name).toBe('Base');
  }
  await page.getByRole('button', { name: 'SHOOTING SIMULATOR' }).click();
  await page.getByRole('button', { name: 'UNDERSTOOD' }).click();
  await page.keyboard.press('Escape');

  await page.reload();
  await expect(page.getByRole('tab', { name: 'BASE' })).toBeVisible({ timeout: 20_000 });
  await expect(page.getByRole('button', { name: 'Understood' })).toBeHidden();
  await expect(page.getByText('BASE', { exact: true })).toHaveCSS('color', 'rgb(31, 140, 74)');
  await context.close();
});

test('the back key asks before it closes the app', async ({ app }) => {
  await openRoute(app, 'About');
  await app.goBack();
  await expect.poll(async () => (await currentRoute(app))?.name).toBe('Base');
  await app.goBack();
  // It takes the key once it has faded in.
  await expect(app.getByRole('dialog')).toContainText('EXIT HALVOREX?');
  await app.goBack();
  await expect(app.getByText('EXIT HALVOREX?')).toBeHidden();
  await app.keyboard.press('Escape');
  await app.getByRole('button', { name: 'EXIT', exact: true }).click();
  await expect(app.getByText('Halvorex is closed.')).toBeVisible();
});

test('Escape in a text field cancels a word or leaves the field, and only then the screen', async ({ app, stand }) => {
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  await openRoute(app, 'ProfileComplete');
  const city = app.getByLabel('CITY');
  await city.fill('Kyoto');

  const keyboard = await app.context().newCDPSession(app);
  await keyboard.send('Input.imeSetComposition', { text: 'し', selectionStart: 1, selectionEnd: 1 });
  await app.keyboard.down('Escape');
  await keyboard.send('Input.imeSetComposition', { text: '', selectionStart: 0, selectionEnd: 0 });
  await app.keyboard.up('Escape');
  await expect(city).toBeFocused();
  await app.keyboard.press('Escape');
  await expect(city).not.toBeFocused();
  await expect(city).toHaveValue('Kyoto');

  await app.getByRole('button', { name: /^COUNTRY:/ }).click();
  await expect(app.getByRole('dialog')).toBeVisible();
  const search = app.getByLabel('Search…');
  await search.fill('jap');
  await app.keyboard.press('Escape');
  await expect(search).not.toBeFocused();
  await app.getByRole('radio', { name: /Japan/ }).click();
  await expect(search).toBeHidden();
  expect((await currentRoute(app))?.name).toBe('ProfileComplete');

  await app.keyboard.press('Escape');
  await expect.poll(async () => (await currentRoute(app))?.name).toBe('Base');

  // The browser's back button is no Escape.
  await openRoute(app, 'ProfileComplete');
  await city.fill('Nara');
  await app.goBack();
  await expect.poll(async () => (await currentRoute(app))?.name).toBe('Base');
});

test('on a wide window all stays in a column, where a mouse swipes like a finger and presses nothing', async ({
  browser,
  stand,
}) => {
  const context = await browser.newContext({ viewport: { width: 1280, height: 900 } });
  const page = await context.newPage();
  await page.goto(stand.site.url);
  const notice = await page.getByRole('button', { name: 'Understood' }).boundingBox({ timeout: 20_000 });
  expect(notice?.width).toBeLessThan(480);
  await passNotices(page);
  await signIn(page, stand.server.samples.player, stand.server.samples.password);

  const swipe = async (text: string, distance: number) => {
    const box = await page.getByText(text).filter({ visible: true }).first().boundingBox();
    if (!box) throw new Error(`${text} is not on the screen`);
    await page.mouse.move(box.x + 5, box.y + 5);
    await page.mouse.down();
    await page.mouse.move(box.x + 5 + distance, box.y + 5, { steps: 10 });
    await page.mouse.up();
  };
  await swipe('You are in: Ridge Line', 200);
  await expect(page.getByText('You are in: Ridge Line')).toBeHidden();
  expect((await currentRoute(page))?.name).toBe('Base');
  await swipe('MARKSMANSHIP', -100);
  await expect.poll(async () => (await currentRoute(page))?.name).toBe('Map');
  await context.close();
});

test('a start whose script breaks off is made again', async ({ page, stand }) => {
  await page.route(/\/js\/web\/index-/, (route) => route.abort(), { times: 2 });
  await page.goto(stand.site.url);
  await passNotices(page);
});

test('a script that the host adds and an ad blocker stops restarts nothing', async ({ page, stand }) => {
  await page.route(`${stand.site.url}/`, async (route) => {
    const response = await route.fetch();
    const added = '<script src="https://host.example/beacon.js" defer></script></body>';
    await route.fulfill({ response, body: (await response.text()).replace('</body>', added) });
  });
  let starts = 0;
  page.on('load', () => {
    starts += 1;
  });
  await page.goto(stand.site.url);
  await passNotices(page);
  expect(starts).toBe(1);
});

test('once loaded, the app opens without any network and says so', async ({ app, stand }) => {
  await app.evaluate(() => navigator.serviceWorker.ready);
  await stand.site.close();
  await app.context().setOffline(true);
  await expect(app.getByText('NO CONNECTION — OFFLINE')).toBeVisible();
  await app.reload();
  await expect(app.getByRole('tab', { name: 'BASE' })).toBeVisible({ timeout: 20_000 });
  await app.getByRole('button', { name: 'UTILITIES' }).click();
  await app.getByRole('button', { name: /Hop-Up Lab/ }).click();
  await expect(app.getByText('What is hop-up?')).toBeVisible();
  await app.context().setOffline(false);
  await expect(app.getByText('NO CONNECTION — OFFLINE')).toBeHidden();
});

test('a screen that fails to draw gives the crash screen and a report without secrets', async ({ app, stand }) => {
  await app.getByRole('tab', { name: 'SETTINGS' }).click();
  await app.getByRole('switch', { name: 'Send diagnostics' }).click();
  await app.evaluate(() => {
    const broken = {
      toString() {
        throw new Error('token=abc123 broke the screen');
      },
    };
    // biome-ignore lint/suspicious/noExplicitAny: the handle that only a driven browser has
    (window as any).halvorex.navigationRef.navigate('UtilityTool', { tool: broken });
  });
  await expect(app.getByText('Something went wrong')).toBeVisible();
  await expect.poll(() => JSON.stringify(stand.server.reports)).toContain('react.render');
  expect(JSON.stringify(stand.server.reports)).not.toContain('abc123');
});

test('a new version that comes in after the start takes over at the next one', async ({ page, stand }, info) => {
  const dir = info.outputPath('web');
  cpSync(WEB_DIR, dir, { recursive: true });
  const site = await serveSite(dir, 0, () => stand.server.url);
  await page.goto(site.url);
  await passNotices(page);
  await page.waitForFunction('navigator.serviceWorker.controller', null, { timeout: 60_000 });

  rmSync(`${dir}/sw.js.gz`);
  appendFileSync(
    `${dir}/sw.js`,
    `;addEventListener('install', (event) => event.waitUntil(new Promise((done) => setTimeout(done, 7000))));`,
  );
  await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()));
  await page.reload();
  await page.evaluate('globalThis.isSameRun = true');
  const isWaiting = () => page.evaluate(async () => Boolean((await navigator.serviceWorker.ready).waiting));
  await expect.poll(isWaiting, { timeout: 30_000 }).toBe(true);
  await page.waitForTimeout(2000);
  expect(await page.evaluate('globalThis.isSameRun')).toBe(true);

  let starts = 0;
  page.on('load', () => {
    starts += 1;
  });
  await page.reload();
  await expect.poll(() => starts).toBe(2);
  await expect(page.getByRole('tab', { name: 'BASE' })).toBeVisible({ timeout: 20_000 });
  expect([starts, await isWaiting()]).toEqual([2, false]);
  await site.close();
});

test('a second tab leaves the data to the first, and takes it over as it is by then', async ({
  app,
  context,
  stand,
}) => {
  const openSettings = (page: Page) => page.getByRole('tab', { name: 'SETTINGS' }).click({ timeout: 20_000 });
  const diagnostics = (page: Page) => page.getByRole('switch', { name: 'Send diagnostics' });
  const second = await context.newPage();
  await second.goto(stand.site.url);
  await expect(second.getByText(/open in another tab/)).toBeVisible();
  await openSettings(app);
  await diagnostics(app).click();

  await second.evaluate('globalThis.isOldPage = true');
  await second.getByRole('button', { name: 'Use it here' }).click();
  await openSettings(second);
  await expect(diagnostics(second)).toBeChecked();
  expect(await second.evaluate('globalThis.isOldPage')).toBeUndefined();
  await expect(app.getByText(/open in another tab/)).toBeVisible();
});
