import type { Page } from '@playwright/test';
import { button, expect, test } from './app';
import { aimAt, closeRange, fire, openRange, rangeReady, simState, skipPixels, stage } from './range';
import { askToZero, ownScopedReplica, tapAll } from './rangeHud';

test.describe.configure({ timeout: 240_000 });

/** The point of the plane `distM` downrange that is drawn in the middle of the screen, by the camera that draws it. */
async function underCrosshair(page: Page, distM: number): Promise<{ x: number; y: number }> {
  const [x, y, z] = await page.evaluate<number[]>(`{
    const { camera } = halvorex.arWorld.lens;
    camera.updateMatrixWorld();
    camera.position.clone().set(0, 0, 0.5).unproject(camera).sub(camera.position).toArray();
  }`);
  return { x: (x * distM) / -z, y: (await simState(page)).cal.floorDrop + (y * distM) / -z };
}

/** Centimetres from the crosshair to the hit on a plate that stands at 20 m. */
async function missCm(page: Page, lateral: number): Promise<{ right: number; up: number }> {
  const { hit } = await fire(page);
  const aimed = await underCrosshair(page, 20);
  expect(hit?.dist).toBe(20);
  return { right: (lateral + (hit?.u ?? 0) - aimed.x) * 100, up: ((hit?.w ?? 0) - aimed.y) * 100 };
}

const offBy = (right: number, up: number) => ({ right: expect.closeTo(right, 0), up: expect.closeTo(up, 0) });

test('a zeroed sight puts the BB on the crosshair, also on a later visit and in a window of another size', async ({
  app,
}) => {
  await skipPixels(app);
  await app.reload();
  await ownScopedReplica(app);
  await openRange(app);
  await aimAt(app, 8, 5);
  await closeRange(app);

  await askToZero(app);
  await rangeReady(app);
  await expect(stage(app)).toContainText('ZEROED ✓');
  await aimAt(app, 0, -1.2);
  expect(await missCm(app, 0)).toEqual(offBy(0, 0));
  await tapAll(app, ...Array(10).fill('ELEV +'));
  expect(await missCm(app, 0)).toEqual(offBy(0, 2));

  // Letters twice as large, as a phone's settings may ask for.
  await app.addStyleTag({ content: '[data-testid=stage] [dir] { zoom: 2 }' });
  await aimAt(app, 0, 8);
  const [shot, hint] = await Promise.all(
    [/^380 fps/, /^LEVEL THE MARKER/].map((text) => stage(app).getByText(text).boundingBox()),
  );
  expect((shot?.y ?? 0) + (shot?.height ?? 0)).toBeLessThanOrEqual(hint?.y ?? 0);
  await tapAll(app, 'AUTO', 'SAVE');
  await expect(button(app, 'RE-ZERO')).toHaveCount(3);

  await app.goto(new URL(app.url()).origin);
  await openRange(app);
  await tapAll(app, /^CUSTOM/);
  await app.getByRole('radio', { name: 'Nordwind DMR' }).tap();
  await aimAt(app, -5.7, -1.2);
  await tapAll(app, 'MIRA', '× +');
  expect(await missCm(app, -2)).toEqual(offBy(0, 0));
  await app.setViewportSize({ width: 380, height: 700 });
  await app.waitForFunction('halvorex.arWorld.lens.height === 700');
  expect(await missCm(app, -2)).toEqual(offBy(0, 0));
  await tapAll(app, ...Array(10).fill('WIND +'));
  expect(await missCm(app, -2)).toEqual(offBy(2, 0));
});
