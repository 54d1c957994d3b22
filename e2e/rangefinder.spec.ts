import type { Locator, Page } from '@playwright/test';
import { findChromium } from '../scripts/chromium';
import { button, expect, field, test } from './app';
import { previewRuns, showToCamera } from './camera';
import { calibrate, card, closeDialog, openTab } from './chrono';
import { markerAt, openCameraCalibration, withoutMarker } from './rangefinder';
import { capture } from './shotTarget';

test.use({ launchOptions: { executablePath: findChromium(), args: ['--use-fake-device-for-media-stream'] } });
test.slow();

async function expectReading(page: Page, trueM: number): Promise<number> {
  const read = async () =>
    Number.parseFloat(
      await page
        .getByRole('dialog')
        .getByText(/^\d+\.\d\d m$/)
        .innerText(),
    );
  await expect.poll(async () => Math.abs((await read()) / trueM - 1), { timeout: 30_000 }).toBeLessThan(0.015);
  return read();
}

test('calibrated at 2 m, the camera reads the true distance, however the phone is held', async ({ app }) => {
  await showToCamera(app, await withoutMarker());
  await openCameraCalibration(app);
  await capture(app, 'CALIBRATE');
  await expect(app.getByText('Marker not found')).toBeInViewport({ ratio: 1, timeout: 30_000 });

  await showToCamera(app, await markerAt(2));
  await capture(app, 'CALIBRATE');
  await expect(app.getByText('Calibrated ✓')).toBeVisible({ timeout: 30_000 });
  await closeDialog(app);
  await expect(card(app, 'OPTICAL RANGEFINDER')).toContainText(/\d{4}-\d\d-\d\d/);

  await openTab(app, 'MEASURE');
  await button(app, 'MEASURE DISTANCE WITH CAMERA').click();
  await showToCamera(app, await markerAt(6));
  await capture(app, 'CAPTURE');
  await expectReading(app, 6);
  await showToCamera(app, await markerAt(12.5, { width: 2592, height: 1944 }));
  await capture(app, 'CAPTURE');
  const metres = await expectReading(app, 12.5);

  // The reading stays, so what went wrong must not be missed.
  await showToCamera(app, await withoutMarker());
  await capture(app, 'CAPTURE');
  await expect(app.getByText('Marker not found')).toBeInViewport({ ratio: 1, timeout: 30_000 });
  await button(app, 'USE').click();
  await expect(app.getByRole('dialog')).toHaveCount(0);
  await expect(field(app, 'DISTANCE')).toHaveValue(String(metres));
});

/** Twice on one spot, whatever has come to stand there by then. */
async function doubleTap(target: Locator): Promise<void> {
  await target.click({ trial: true });
  await target.dblclick();
}

test('a double tap neither replaces nor deletes the calibration', async ({ app }) => {
  await showToCamera(app, await markerAt(2));
  await openCameraCalibration(app);
  await capture(app, 'CALIBRATE');
  await expect(app.getByText('Calibrated ✓')).toBeVisible({ timeout: 30_000 });
  await doubleTap(button(app, 're-calibrate'));
  await doubleTap(button(app, 'back to measure'));
  await button(app, 'CAPTURE').click();
  const metres = await expectReading(app, 2);
  await button(app, 'USE').click();
  await expect(field(app, 'DISTANCE')).toHaveValue(String(metres));
  await calibrate(app, 'OPTICAL RANGEFINDER');
  await button(app, 're-calibrate').click();
  await capture(app, 'CALIBRATE');
  await expect(app.getByText('Calibrated ✓')).toBeVisible({ timeout: 30_000 });
  await closeDialog(app);

  await doubleTap(button(app, 'DELETE CALIBRATION'));
  await button(app, 'CONFIRM DELETE').click();
  await expect(card(app, 'OPTICAL RANGEFINDER')).toContainText('not calibrated');
  await calibrate(app, 'OPTICAL RANGEFINDER');
  await expect(field(app, 'KNOWN DISTANCE')).toBeVisible();
  await expect(app.getByText('Calibrated ✓')).toBeHidden();
});

test('a refused camera says so; granted, it runs at its best until the modal closes', async ({ app }) => {
  const refusal = app.getByText('The rangefinder needs camera access.');
  await app.context().grantPermissions([]);
  await openCameraCalibration(app);
  await button(app, 'GRANT CAMERA').click();
  // Requests are answered in turn: when this one is refused, so is the app's.
  await expect(app.evaluate(() => navigator.mediaDevices.getUserMedia({ video: true }))).rejects.toThrow();
  await expect(refusal).toBeVisible();

  await app.context().grantPermissions(['camera']);
  await button(app, 'GRANT CAMERA').click();
  await previewRuns(app);
  await expect(refusal).toBeHidden();
  const track = await app
    .locator('video')
    .evaluateHandle((video: HTMLVideoElement) => (video.srcObject as MediaStream).getVideoTracks()[0]);
  const { used, best } = await track.evaluate((camera) => ({
    used: camera.getSettings().width,
    best: camera.getCapabilities().width?.max,
  }));
  expect(used).toBe(best);

  await closeDialog(app);
  await expect.poll(() => track.evaluate((camera) => camera.readyState)).toBe('ended');
});
