import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import sharp from 'sharp';
import type { Aruco } from '#/chrono/vision/contract';
import { button, expect, test } from './app';
import { openChrono, openTab } from './chrono';
import { type Box, PX_PER_MM, printout } from './pdf';
import { openTool } from './shotTarget';

test.slow();

const A4 = [210, 297];
/** Two of the pixels that a printout is measured in. */
const TOLERANCE_MM = 0.2;

function expectBox(found: Box, wanted: Box): void {
  const error = Math.max(...found.map((edge, side) => Math.abs(edge - wanted[side])));
  expect(error, `${found} for ${wanted}`).toBeLessThan(TOLERANCE_MM + 1e-6);
}

/** In the order of their ids. */
async function markersOn(page: Page, jpeg: Buffer) {
  const { markers } = await page.evaluate((photo) => {
    const { halvorex } = window as unknown as { halvorex: { HalvorexAruco: Aruco } };
    return halvorex.HalvorexAruco.detect(photo, 'DICT_4X4_50');
  }, jpeg.toString('base64'));
  return markers.sort((a, b) => a.id - b.id);
}

test('the rangefinder marker prints 150 mm wide on one A4 page, and is saved as a picture', async ({ app }) => {
  await openChrono(app);
  await openTab(app, 'CALIBRATE');
  await button(app, 'DOWNLOAD MARKER (PDF)').click();
  // Printing pauses the page, and a dialog that is still fading in would never learn that it has opened.
  await app.getByRole('dialog').getByRole('button', { name: 'PDF + SHARE' }).click();
  await expect(app.getByText('PDF ready')).toBeVisible();

  const sheet = await printout(app, 'RANGEFINDER MARKER');
  expect([sheet.pageCount, sheet.paperMm]).toEqual([1, A4]);
  expectBox(sheet.inkIn([0, 0, 210, 170]), [30, 16, 180, 166]);
  expect(sheet.text).toContain('Side = 150 mm');
  expect(await markersOn(app, sheet.jpeg)).toMatchObject([{ id: 7 }]);

  const [download] = await Promise.all([app.waitForEvent('download'), button(app, 'SAVE PNG TO GALLERY').click()]);
  expect(download.suggestedFilename()).toBe('halvorex-chrono-aruco-7.png');
  const picture = await sharp(readFileSync(await download.path())).metadata();
  expect(picture).toMatchObject({ format: 'png', width: 700, height: 700 });
  await expect(app.getByText('Saved to the gallery')).toBeVisible();

  await app.keyboard.press('Escape');
  await expect(app.getByRole('dialog')).toHaveCount(0);
  await button(app, 'DOWNLOAD MARKER (PDF)').click();
  await expect(button(app, 'PDF + SHARE')).toBeEnabled();
  await expect(app.getByText('Saved to the gallery')).toBeHidden();
});

test('the target prints on one A4 page with everything where the detector looks for it', async ({ app }) => {
  await openTool(app);
  await button(app, 'DOWNLOAD / SHARE TARGET').click();
  const sheet = await printout(app, 'Halvorex — Precision Target');
  expect([sheet.pageCount, sheet.paperMm]).toEqual([1, A4]);
  expect(sheet.text).toMatch(/PRECISION TARGET\s+50 mm\s+Print at 100%/);

  // Half of a line's width lies outside its figure: the outer circle, the thick ring, the scale bar.
  expectBox(sheet.inkIn([0, 40, 210, 255]), [14.85, 58.35, 195.15, 238.65]);
  expectBox(sheet.inkIn([127, 148, 133, 149]), [129.05, 148, 130.95, 149]);
  expectBox(sheet.inkIn([70, 273.5, 140, 280]), [79.8, 274, 130.2, 276.7]);

  const markers = await markersOn(app, sheet.jpeg);
  expect(markers.map(({ id }) => id)).toEqual([0, 1, 2, 3]);
  const topLefts = [
    [8, 11.5],
    [178, 11.5],
    [178, 261.5],
    [8, 261.5],
  ];
  for (const [id, [x, y]] of topLefts.entries()) {
    const square: Box = [x, y, x + 24, y + 24];
    expectBox(sheet.inkIn([x - 5, y - 5, x + 29, y + 29]), square);
    const [first, , third] = markers[id].corners;
    expectBox([first.x, first.y, third.x, third.y].map((px) => px / PX_PER_MM) as Box, square);
  }
});
