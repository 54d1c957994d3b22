import { gzipSync } from 'node:zlib';
import type { Page, Route } from '@playwright/test';
import de from '../src/i18n/catalogs/de';
import { en } from '../src/i18n/catalogs/en';
import ja from '../src/i18n/catalogs/ja';
import ru from '../src/i18n/catalogs/ru';
import { EXTRA_WORDS } from '../src/i18n/extraWords';
import { TRANSLATIONS } from '../src/i18n/translations';
import { button, expect, test } from './app';
import { showIn } from './languages';

test.use({ locale: 'de-DE' });

const tab = (page: Page, name: string) => page.getByRole('tab', { name });

test('the app opens in the language of the device without a flash of English, and offline in any other', async ({
  page,
  stand,
}) => {
  test.slow();
  await page.addInitScript(`window.seen = new Set();
    new MutationObserver(() => seen.add(document.body?.innerText)).observe(document, { childList: true, subtree: true });`);
  const fetched: string[] = [];
  await page.route(/\/js\/web\/(de|ja)-/, async (route) => {
    fetched.push(route.request().url());
    // Longer than the splash, shorter than the app's patience.
    await new Promise((resume) => setTimeout(resume, 3500));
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
  for (const lang of Object.keys(TRANSLATIONS)) {
    await showIn(page, lang);
    await expect(page.locator('html')).toHaveAttribute('lang', lang);
  }

  const second = await page.context().newPage();
  await second.goto(stand.site.url);
  await expect(button(second, EXTRA_WORDS.ja.useHere)).toBeVisible();
});

test.describe('on a poor network', () => {
  test.use({ serviceWorkers: 'block' });

  test('a language that hangs lets the app open, and one that fails is told and can be tried again', async ({
    page,
    stand,
  }) => {
    const hanging: Route[] = [];
    await page.route(/\/js\/web\/de-/, (route) => void hanging.push(route), { times: 1 });
    await page.goto(stand.site.url, { waitUntil: 'commit' });
    await button(page, en.common.eye_safety_ack).waitFor({ timeout: 30_000 });
    await hanging[0].continue();
    await button(page, de.common.eye_safety_ack).click();
    await button(page, de.telemetry.later).click();

    const pickJapanese = async () => {
      await tab(page, de.tabs.settings).click();
      await button(page, /Deutsch/).click();
      await page.getByText('日本語').click();
    };
    const failToPick = async () => {
      await page.route(/\/js\/web\/ja-/, (route) => route.abort(), { times: 1 });
      await pickJapanese();
      await expect(page.getByRole('alertdialog')).toContainText(de.equipment.receive_err_network);
      await button(page, de.common.ok).click();
    };
    await failToPick();
    await page.reload();
    await expect(page.locator('html')).toHaveAttribute('lang', 'de');
    await failToPick();
    await pickJapanese();
    await expect(tab(page, ja.tabs.settings)).toBeVisible();
  });
});

test.describe('in the language with the largest catalog', () => {
  test.use({ locale: 'ru-RU', serviceWorkers: 'block' });

  test("the first load, with the database's worker, is under 600 KB of compressed scripts", async ({ page, stand }) => {
    const scripts = new Map<string, Promise<Buffer>>();
    page.on('response', (response) => {
      if (response.url().endsWith('.js')) scripts.set(response.url(), response.body());
    });
    await page.goto(stand.site.url);
    await button(page, ru.common.eye_safety_ack).click({ timeout: 30_000 });
    await button(page, ru.telemetry.later).click();
    await expect.poll(() => [...scripts.keys()].join()).toContain('/worker-');

    const bodies = await Promise.all(scripts.values());
    expect(bodies.reduce((bytes, body) => bytes + gzipSync(body).length, 0)).toBeLessThan(600_000);
  });
});
