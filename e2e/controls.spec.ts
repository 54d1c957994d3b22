import type { Page } from '@playwright/test';
import { button, expect, openRoute, test } from './app';
import { tooSmallToHit } from './hitAreas';

async function openLab(page: Page): Promise<void> {
  await openRoute(page, 'UtilityTool', { tool: 'hopup' });
  await page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test('a glove hits every chip, segment, switch and "?"', async ({ app }) => {
  const small = () =>
    tooSmallToHit(app, '[role=radio], [role=switch]:not(input), [aria-label^=Help], [aria-label=BACK]');
  await openLab(app);
  await expect.poll(small).toEqual([]);
  await openRoute(app, 'UtilityTool', { tool: 'hopup-adv' });
  await expect(app.getByRole('radio', { name: 'NE' }).first()).toBeVisible();
  await expect.poll(small).toEqual([]);

  await openRoute(app, 'Settings');
  const diagnostics = app.getByRole('switch', { name: 'Send diagnostics' });
  await diagnostics.click({ trial: true });
  const box = await diagnostics.boundingBox();
  if (!box) throw new Error('The switch is not on the screen');
  await app.touchscreen.tap(box.x - 30, box.y + box.height / 2 + 21);
  await expect(diagnostics).toBeChecked();
});

test('the keyboard works a switch, the hop slider, a segment and the claim code', async ({ app }) => {
  await openLab(app);
  const derive = app.getByRole('switch', { name: 'DERIVE FPS BY BB WEIGHT' });
  await derive.focus();
  // Held until it repeats.
  for (const _ of [1, 2]) await app.keyboard.down('Space');
  await app.keyboard.up('Space');
  await expect(derive).toBeChecked();
  const slider = app.getByRole('slider', { name: 'HOP-UP' });
  const hop = async () => Number(await slider.getAttribute('aria-valuenow'));
  const before = await hop();
  await slider.press('ArrowRight');
  await expect.poll(hop).toBeGreaterThan(before);

  await openRoute(app, 'Settings');
  await app.getByRole('radio', { name: 'METRIC' }).press('ArrowRight');
  await expect(app.getByRole('radio', { name: 'IMPERIAL' })).toBeChecked();
  await expect(app.getByRole('radio', { name: 'IMPERIAL' })).toBeFocused();

  await openRoute(app, 'TransferIn');
  await app.getByLabel('CLAIM CODE').fill('NOSUCHCODE');
  const asked = app.waitForRequest(/transfers\/NOSUCHCODE/);
  await app.keyboard.press('Enter');
  await asked;
});

test('a screen that opens takes the focus, the way back returns it, and Tab meets nothing that is covered', async ({
  app,
}) => {
  await button(app, 'UTILITIES').press('Enter');
  await expect(app.getByRole('heading', { name: 'UTILITIES' })).toBeFocused();
  await app.keyboard.press('Escape');
  await expect(button(app, 'UTILITIES')).toBeFocused();

  await app.getByRole('tab', { name: 'SETTINGS' }).press('Enter');
  // Past the end of the page, and on from its beginning.
  for (const _ of [1, 2]) await app.keyboard.press('Tab');
  await app.locator(':focus').click({ trial: true, timeout: 5000 });
});

test('without a share sheet the link is copied, and the app says so', async ({ app, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await button(app, 'Share').click();
  await expect(app.getByRole('alertdialog', { name: 'COPIED TO CLIPBOARD' })).toBeVisible();
  expect(await app.evaluate(() => navigator.clipboard.readText())).toContain('https://');
});

test('the page shows the logo before its script has come, and the script comes compressed', async ({ page, stand }) => {
  await page.route('**/*.js', (route) => route.abort());
  await page.goto(stand.site.url);
  await expect(page.getByRole('img', { name: 'Halvorex' })).not.toHaveJSProperty('naturalWidth', 0);
  const script = await page.locator('script[src]').last().getAttribute('src');
  expect((await page.request.get(`${stand.site.url}${script}`)).headers()['content-encoding']).toBe('gzip');
});
