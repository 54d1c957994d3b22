import type { Page } from '@playwright/test';
import { back, button, expect, openRoute, passNotices, signIn, test } from './app';
import { logUsage } from './registry';

async function addReplica(page: Page, name: string): Promise<void> {
  await button(page, 'MY EQUIPMENT').click();
  await button(page, 'NEW MARKER').click();
  await page.getByLabel('NAME').fill(name);
  const photo = page.getByRole('group', { name: 'PHOTO' });
  const chooser = page.waitForEvent('filechooser');
  await photo.getByRole('button', { name: 'GALLERY' }).click();
  await (await chooser).setFiles('assets/brand/logo.png');
  await expect(photo.getByRole('button', { name: 'REMOVE' })).toBeVisible();
  await button(page, 'SAVE').click();
  await button(page, name).click();
}

test('a replica and its photo are still there after a reload', async ({ app }) => {
  await addReplica(app, 'M4 CQB');
  await app.reload();
  await button(app, 'MY EQUIPMENT').click();
  await button(app, 'M4 CQB').click();
  const photo = app.getByLabel('PHOTO').locator('img').last();
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
});

test('a replica goes to another player with its history, through a broken connection', async ({
  app: seller,
  browser,
  stand,
}) => {
  test.slow();
  const { player, secondPlayer, password } = stand.server.samples;
  await signIn(seller, player, password);
  await addReplica(seller, 'M4 CQB');
  await button(seller, 'HISTORY').click();
  await button(seller, 'Usage').click();
  await logUsage(seller, 'Fog Valley');
  await expect(seller.getByText('Fog Valley')).toBeVisible();
  await back(seller);
  await back(seller);
  await button(seller, 'TRANSFER / BACK UP').click();
  stand.unplug();
  await button(seller, 'GENERATE CODE').click();
  await expect(seller.getByText('Could not create the transfer.')).toBeVisible();
  stand.plugIn();
  await button(seller, 'GENERATE CODE').click();
  const code = (await button(seller, 'TAP TO COPY').innerText()).split('\n')[0];

  // Far to the west: the day of the purchase must stay the same there.
  const context = await browser.newContext({ timezoneId: 'America/Los_Angeles' });
  const buyer = await context.newPage();
  await buyer.goto(stand.site.url);
  await passNotices(buyer);
  await signIn(buyer, secondPlayer, password);
  await button(buyer, 'MY EQUIPMENT').click();
  const preview = async () => {
    await button(buyer, 'Receive a transfer').click();
    await buyer.getByLabel('CLAIM CODE').fill(` ${code.toLowerCase()} `);
    await button(buyer, 'PREVIEW').click();
    await expect(buyer.getByText('M4 CQB')).toBeVisible();
  };
  await preview();
  // The server hands the replica out, and its answer gets lost.
  await buyer.route('**/claim', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await button(buyer, 'ACCEPT & IMPORT').click();
  await expect(buyer.getByText('Could not reach the server.')).toBeVisible();
  await buyer.unroute('**/claim');
  await back(buyer);
  await preview();
  await button(buyer, 'ACCEPT & IMPORT').click();

  await expect(button(buyer, 'HISTORY')).toContainText('1 entries');
  const acquired = await buyer.getByText('Acquired').innerText();
  await button(buyer, 'HISTORY').click();
  await button(buyer, 'Usage').click();
  await expect(buyer.getByText('Fog Valley')).toBeVisible();
  await context.close();

  await back(seller);
  await expect(seller.getByText('TRANSFER PENDING')).toBeVisible();
  await expect(seller.getByText('Acquired')).toHaveText(acquired);
  await back(seller);
  await expect(button(seller, 'M4 CQB')).toContainText('TRANSFERRED');
});

test('the phone mount turns in its viewer and can be downloaded', async ({ app, stand }) => {
  await openRoute(app, 'PhoneMount');
  await expect(button(app, 'SIGN IN / CREATE ACCOUNT').last()).toBeVisible();
  stand.server.failNext({ path: '/models/phone-mount-right.glb', delayMs: 2000 });
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  const loader = app.getByRole('progressbar');
  await expect(app.locator('iframe')).toBeVisible();
  // Only the viewer's own page may say that the model is there.
  await app.evaluate(() => window.postMessage('LOAD ok', '*'));
  await app.waitForTimeout(300);
  await expect(loader).toBeVisible();
  await expect(loader).toBeHidden();

  await app.getByRole('radio', { name: 'LEFT' }).click();
  const download = app.waitForEvent('download');
  await button(app, 'DOWNLOAD STL').click();
  expect((await download).suggestedFilename()).toBe('halvorex-phone-mount-left.stl');
});
