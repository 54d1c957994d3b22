import type { Page } from '@playwright/test';
import de from '../src/i18n/catalogs/de';
import ja from '../src/i18n/catalogs/ja';
import { button, expect, test } from './app';

test.use({ locale: 'de-DE' });

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

test('the app opens in the language of the device without a flash of English, and offline in any other', async ({
  page,
  stand,
}) => {
  await page.addInitScript(`window.seen = new Set();
    new MutationObserver(() => seen.add(document.body?.innerText)).observe(document, { childList: true, subtree: true });`);
  const fetched: string[] = [];
  await page.route(/\/js\/web\/(de|ja)-/, async (route) => {
    fetched.push(route.request().url());
    // Longer than the splash.
    await new Promise((resume) => setTimeout(resume, 4000));
    await route.continue();
  });
  await page.goto(stand.site.url);
  await button(page, de.common.eye_safety_ack).click({ timeout: 30_000 });
  await button(page, de.telemetry.later).click();
  await expect(page.locator('html')).toHaveAttribute('lang', 'de');
  expect(fetched).toHaveLength(1);
  expect(await page.evaluate('[...seen].join()')).not.toMatch(/SETTINGS|Understood/);

  await page.unrouteAll();
  await page.waitForFunction('navigator.serviceWorker.controller', null, { timeout: 60_000 });
  await stand.site.close();
  await page.context().setOffline(true);
  await tab(page, de.tabs.settings).click();
  await button(page, /Deutsch/).click();
  await page.getByText('日本語').click();
  await expect(tab(page, ja.tabs.settings)).toBeVisible();
  await page.reload();
  await expect(tab(page, ja.tabs.settings)).toBeVisible({ timeout: 20_000 });
  await expect(page.locator('html')).toHaveAttribute('lang', 'ja');
});
