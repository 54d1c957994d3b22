import type { Page } from '@playwright/test';
import { back, button, expect, field, openRoute, test } from './app';
import { previewRuns, showToCamera } from './camera';
import { openHistory } from './registry';
import { column, withRegistryFile } from './registryFile';
import { capture, onScreen, openTool, photoOf, printTarget, type Spot } from './shotTarget';

const AUTO = 'DETECT (ONE PHOTO)';
const RED = 'CAPTURE + DETECT RED';

/** Two of them on a ring. The first and the last lie 5 cm apart. */
const GROUP: Spot[] = [
  [-4, 1],
  [-2.5, 0],
  [-1.6, 3.1],
  [-3, 4],
  [0, 4],
];

// Each takes several photos of three megapixels.
test.slow();

const count = (page: Page) => page.getByText(/^\d+ impacts$/);
const readout = (page: Page, label: string) => page.getByText(label, { exact: true }).locator('..');

async function detect(page: Page, method: string): Promise<void> {
  await button(page, method).click();
  await capture(page, method);
  await expect(page.getByRole('dialog')).toHaveCount(0, { timeout: 20_000 });
}

/** The second press finds the target drawn. Both carry one time, so that a busy machine can't part them. */
async function doubleTap(page: Page, name: string): Promise<void> {
  await button(page, name).evaluate((element) => element.scrollIntoView());
  const box = await button(page, name).boundingBox();
  if (!box) throw new Error(`No ${name} is on show`);
  const browser = await page.context().newCDPSession(page);
  const press = { x: box.x + box.width / 2, y: box.y + box.height / 2, clickCount: 1, timestamp: Date.now() / 1000 };
  for (let tap = 0; tap < 2; tap++) {
    await browser.send('Input.dispatchMouseEvent', { ...press, button: 'left', type: 'mousePressed' });
    await browser.send('Input.dispatchMouseEvent', { ...press, button: 'left', type: 'mouseReleased' });
    await button(page, 'CLEAR').waitFor();
    await page.waitForTimeout(200);
  }
}

async function expectStored(page: Page, spots: Spot[]): Promise<void> {
  const stored = await withRegistryFile(page, (db) => column(db, 'SELECT impacts_json FROM precision_session'));
  expect(stored).toHaveLength(1);
  const impacts: { x: number; y: number }[] = JSON.parse(String(stored[0]));
  expect(impacts).toHaveLength(spots.length);
  for (const [x, y] of spots) {
    expect(Math.min(...impacts.map((impact) => Math.hypot(impact.x - x, impact.y - y)))).toBeLessThan(0.06);
  }
}

test('a shot target is photographed, corrected by hand and found in the log with its true group', async ({ app }) => {
  // Two holes are somebody else's, and two shots only dented the paper.
  const [touched, clicked, ...holes] = GROUP;
  const strays: Spot[] = [
    [6, -4.5],
    [-5.5, -5],
  ];
  await openTool(app);
  await showToCamera(app, await photoOf(await printTarget(app), { holes: [...holes, ...strays] }));
  await field(app, 'DISTANCE').fill('10');
  await button(app, 'START').click();
  await expect(button(app, 'REGISTER')).toBeDisabled();
  await detect(app, AUTO);
  await expect(count(app)).toHaveText('5 impacts');

  await app.touchscreen.tap(...(await onScreen(app, [6.3, -4.2])));
  await expect(count(app)).toHaveText('4 impacts');
  await app.touchscreen.tap(...(await onScreen(app, touched)));
  await expect(count(app)).toHaveText('5 impacts');
  // For a moment after a touch, the mouse counts as that touch's echo.
  await app.waitForTimeout(1100);
  await app.mouse.click(...(await onScreen(app, strays[1])));
  await expect(count(app)).toHaveText('4 impacts');
  await app.mouse.click(...(await onScreen(app, clicked)));
  await expect(count(app)).toHaveText('5 impacts');

  await button(app, 'REGISTER').click();
  await field(app, 'IMPACTS').fill('6');
  await button(app, 'OK').click();
  await expect(readout(app, 'GROUP SIZE')).toContainText('5.0 cm');
  await expect(readout(app, 'MPI OFFSET')).toContainText('3.3 cm · high left');
  await button(app, 'SAVE SESSION').dblclick();
  await expect(app.getByText('Session saved to the marker.')).toBeVisible();
  await button(app, 'DONE').click();

  await openHistory(app);
  await button(app, 'MARKSMANSHIP').click();
  await expect(app.getByText(/5\.0 cm\s+·\s+5\/6 impacts/)).toBeVisible();
  await expect(app.getByText('10 m · 0.25 g · 83% · MPI 3.3 cm')).toBeVisible();
  await expectStored(app, GROUP);
});

test('red marks replace what was tapped, and a drag across the target marks nothing', async ({ app }) => {
  await openTool(app);
  await showToCamera(app, await photoOf(await printTarget(app), { holes: [...GROUP, [5, -5]], ringed: GROUP }));
  await button(app, 'START').click();
  await app.mouse.move(...(await onScreen(app, [0, -6])));
  await app.mouse.down();
  await app.mouse.move(...(await onScreen(app, [0, 6])), { steps: 4 });
  await app.mouse.up();
  await app.mouse.click(...(await onScreen(app, [7, 7])));
  await expect(count(app)).toHaveText('1 impacts');

  await detect(app, RED);
  await button(app, 'REGISTER').click();
  await button(app, 'SKIP').click();
  await button(app, 'SAVE SESSION').click();
  await button(app, 'DONE').click();
  await expectStored(app, GROUP);
});

test('a double tap on START marks nothing, and one on DISCARD clears nothing', async ({ app }) => {
  // So short that CLEAR comes to lie where DISCARD was.
  await app.setViewportSize({ width: 360, height: 640 });
  await openTool(app);
  await doubleTap(app, 'START');
  await expect(count(app)).toHaveText('0 impacts');
  await app.mouse.click(...(await onScreen(app, [2, 3])));
  await expect(count(app)).toHaveText('1 impacts');

  await button(app, 'REGISTER').click();
  await button(app, 'SKIP').click();
  await expect(app.locator('[aria-modal=true]')).toHaveCount(0);
  await doubleTap(app, 'DISCARD');
  await expect(count(app)).toHaveText('1 impacts');
  await button(app, 'CLEAR').click();
  await expect(count(app)).toHaveText('0 impacts');
});

test('a screen that opens over the tool takes the camera away', async ({ app }) => {
  await openTool(app);
  await showToCamera(app, await photoOf(''));
  await button(app, 'MEASURE').click();
  await previewRuns(app);
  const stream = await app.locator('video').evaluateHandle((video: HTMLVideoElement) => video.srcObject as MediaStream);
  await openRoute(app, 'Equipment');
  await expect.poll(() => stream.evaluate(({ active }) => active)).toBe(false);
});

test('calibrated once, the camera reads the true distance, also with the phone turned', async ({ app }) => {
  await openTool(app);
  const sheet = await printTarget(app);
  await showToCamera(app, await photoOf(sheet, { distanceM: 0.8 }));
  await button(app, 'MEASURE').click();
  await field(app, 'KNOWN DISTANCE').fill('0,8');
  await capture(app, 'CALIBRATE');
  await expect(app.getByText('Calibrated.')).toBeVisible();
  await app.keyboard.press('Escape');
  await expect(app.getByRole('dialog')).toHaveCount(0);
  await back(app);

  await openTool(app);
  await showToCamera(app, await photoOf(sheet, { distanceM: 2, turned: true }));
  await button(app, 'MEASURE').click();
  await capture(app, 'CAPTURE');
  await expect(app.getByText('2.00 m')).toBeVisible();
  await button(app, 'USE').click();
  await expect(field(app, 'DISTANCE')).toHaveValue('2');
  await expect(app.getByText('m ◎')).toBeVisible();
});

test('a refused camera, a photo without markers and an unshot sheet each say what is wrong', async ({ app }) => {
  const close = async () => {
    await button(app, 'Close').click();
    await expect(app.getByRole('dialog')).toHaveCount(0);
  };
  await openTool(app);
  const sheet = await printTarget(app);
  await app.context().grantPermissions([]);
  await button(app, 'MEASURE').click();
  await button(app, 'GRANT CAMERA').click();
  await expect(app.getByText('Camera permission is needed')).toBeVisible();

  await showToCamera(app, await photoOf(sheet.replace(/<image.*/g, ''), { holes: GROUP }));
  await button(app, 'GRANT CAMERA').click();
  await capture(app, 'CALIBRATE');
  await expect(app.getByText('Target not found.')).toBeVisible();
  await close();
  await button(app, 'START').click();
  await button(app, AUTO).click();
  await capture(app, AUTO);
  await expect(app.getByText('Could not read the target.')).toBeVisible();

  await showToCamera(app, await photoOf(sheet));
  await capture(app, AUTO);
  await expect(app.getByText('No impacts found.')).toBeVisible();
  await close();
  await expect(count(app)).toHaveText('0 impacts');
});
