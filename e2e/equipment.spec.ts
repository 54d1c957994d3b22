import type { Browser, Page } from '@playwright/test';
import { currentRoute, expect, openRoute, passNotices, signIn, test } from './app';

const PICTURE = 'assets/brand/logo.png';

async function addReplica(page: Page, name: string): Promise<void> {
  await openRoute(page, 'Equipment');
  await page.getByRole('button', { name: 'NEW MARKER' }).click();
  await page.getByLabel('NAME').fill(name);
  const photo = page.getByRole('group', { name: 'PHOTO' });
  const chooser = page.waitForEvent('filechooser');
  await photo.getByRole('button', { name: 'GALLERY' }).click();
  await (await chooser).setFiles(PICTURE);
  await expect(photo.getByRole('button', { name: 'REMOVE' })).toBeVisible();
  await page.getByRole('button', { name: 'SAVE' }).click();
  await page.getByRole('button', { name }).click();
}

/** The widths of the photos on the screen: 0 for one that did not load. */
const photoWidths = (page: Page) =>
  page
    .getByLabel('PHOTO')
    .locator('img')
    .evaluateAll((images) => images.map((image) => (image as HTMLImageElement).naturalWidth));

test('a replica and its photo are still there after a reload', async ({ app }) => {
  await addReplica(app, 'M4 CQB');
  await app.reload();
  await openRoute(app, 'Equipment');
  await app.getByRole('button', { name: 'M4 CQB' }).click();
  await expect(app.getByRole('header', { name: 'MARKER' })).toBeVisible();
  await expect.poll(() => photoWidths(app)).toEqual([expect.any(Number)]);
});
