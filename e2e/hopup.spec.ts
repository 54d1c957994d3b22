import type { Page } from '@playwright/test';
import { button, expect, test } from './app';

const slider = (page: Page) => page.getByRole('slider', { name: 'HOP-UP' });

/** The number on a result tile. */
async function result(page: Page, label: string): Promise<number> {
  const tile = button(page, `Help: ${label}`).locator('..');
  return Number.parseFloat((await tile.innerText()).split('\n').at(-1) ?? '');
}

async function hop(page: Page): Promise<number> {
  return Number(await slider(page).getAttribute('aria-valuenow'));
}

async function openLab(page: Page): Promise<void> {
  await button(page, 'UTILITIES').click();
  await button(page, 'Hop-Up Lab').click();
  await expect(slider(page)).toBeVisible();
}

test('a player finds the hop for a heavier BB and gets it back after a reload', async ({ app }) => {
  await openLab(app);
  const introduction = app.getByRole('dialog', { name: 'What is hop-up?' });
  await introduction.getByRole('button', { name: 'NEXT' }).click();
  await introduction.getByRole('button', { name: 'CLOSE', exact: true }).click();
  await expect(introduction).toBeHidden();

  const light = { hop: await hop(app), range: await result(app, 'EFFECTIVE RANGE') };
  await app.getByRole('switch', { name: 'DERIVE FPS BY BB WEIGHT' }).click();
  await app.getByRole('textbox', { name: 'BB (g)' }).fill('0,28');
  await expect(app.getByRole('textbox', { name: 'FPS', exact: true })).toHaveValue('279');
  await app.getByRole('textbox', { name: 'CHRONO FPS' }).fill('350');
  await expect(app.getByRole('textbox', { name: 'FPS', exact: true })).toHaveValue('296');
  expect(await hop(app)).toBeGreaterThan(light.hop);
  expect(await result(app, 'EFFECTIVE RANGE')).toBeGreaterThan(light.range + 5);
  await expect(app.getByText('Hop dialed in')).toBeVisible();

  // It moves what is below it when the replicas have loaded.
  await expect(button(app, /^MARKER/)).toBeVisible();
  const track = await slider(app).boundingBox();
  if (!track) throw new Error('The slider is not on the screen');
  const y = track.y + track.height / 2;
  await app.mouse.move(track.x + track.width * 0.5, y);
  await app.mouse.down();
  await app.mouse.move(track.x + track.width * 0.7, y, { steps: 5 });
  await expect.poll(() => hop(app)).toBe(70);
  const riseUnderFinger = await result(app, 'MAX RISE');
  await app.mouse.move(track.x + track.width * 0.9, y, { steps: 5 });
  await app.mouse.up();
  await expect.poll(() => hop(app)).toBe(90);
  expect(await result(app, 'MAX RISE')).toBeGreaterThan(riseUnderFinger);
  await expect(app.getByText('Over-hopped')).toBeVisible();

  await button(app, 'HOP-UP −').click();
  await button(app, 'SAVE').click();
  await expect(button(app, 'UPDATE')).toBeVisible();

  await app.reload();
  await openLab(app);
  await expect(app.getByRole('textbox', { name: 'BB (g)' })).toHaveValue('0.20');
  await button(app, 'MEMORIES · 1').click();
  await button(app, /0\.28 g · 25 m/).click();
  await expect(app.getByRole('textbox', { name: 'BB (g)' })).toHaveValue('0.28');
  expect(await hop(app)).toBe(85);
  await expect(introduction).toBeHidden();
});

test('a target out of reach says what would hit it', async ({ app }) => {
  await openLab(app);
  await app.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await app.getByRole('textbox', { name: 'TARGET' }).fill('29');
  await expect(app.getByText('A 0.23 g BB would make it a real hit at 29 m')).toBeVisible();
  await button(app, 'DROP TABLE').click();
  await expect(app.getByRole('table').getByRole('row')).toHaveCount(6);
  await button(app, 'Close').click();

  await button(app, 'ADVANCED').click();
  await app.getByRole('radio', { name: 'W', exact: true }).last().click();
  await app.getByRole('textbox', { name: 'WIND SPEED' }).fill('15');
  await button(app, 'Back').last().click();
  await app.getByRole('textbox', { name: 'TARGET' }).fill('20');
  await expect(app.getByText(/Crosswind drift ~\d+ cm at the zero — aim left/)).toBeVisible();

  await app.getByRole('textbox', { name: 'FPS', exact: true }).fill('');
  await expect(app.getByText('MAX RISE')).toBeHidden();
  await expect(button(app, 'SAVE')).toBeDisabled();
});

test('a visit is reported once, with its last shot, to who shares diagnostics', async ({ app, stand }) => {
  await openLab(app);
  await app.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await app.getByRole('textbox', { name: 'TARGET' }).fill('35');
  await button(app, 'HOP-UP +').click();
  await button(app, 'Back').last().click();
  await expect(slider(app)).toBeHidden();

  await button(app, 'Back').last().click();
  await app.getByRole('tab', { name: 'SETTINGS' }).click();
  await app.getByRole('switch', { name: 'Send diagnostics' }).click();
  const visits = () =>
    stand.server.reports
      .flatMap(({ errors }) => errors as { tag: string; context: object }[])
      .filter(({ tag }) => tag === 'hopup.telemetry.solve');
  await expect.poll(visits).toHaveLength(1);
  expect(visits()[0].context).toMatchObject({ targetM: 35, hopMode: 'manual', reachesTarget: false, hasWind: false });
});

test.describe('before the replicas are there', () => {
  // It would bring the database's engine past the route below.
  test.use({ serviceWorkers: 'block' });
  let open = () => {};
  test.beforeEach(async ({ page }) => {
    const opened = new Promise<void>((resolve) => {
      open = resolve;
    });
    await page.route(/\.wasm$/, async (route) => {
      await opened;
      await route.continue();
    });
  });

  test('a BB and a reading that are typed stay', async ({ app }) => {
    await openLab(app);
    await button(app, 'NEXT').click();
    await app.getByRole('button', { name: 'CLOSE', exact: true }).click();
    await app.getByRole('switch', { name: 'DERIVE FPS BY BB WEIGHT' }).click();
    const mass = app.getByRole('textbox', { name: 'BB (g)' });
    const reading = app.getByRole('textbox', { name: 'CHRONO FPS' });
    await mass.fill('0,28');
    await reading.fill('350');
    // Only what is stored can reach the first replica.
    await app.reload();
    await openLab(app);
    await expect(reading).toHaveValue('350');
    await mass.fill('0,28');
    open();
    await expect(button(app, /MARKER Unnamed marker/)).toBeVisible();
    await expect(mass).toHaveValue('0,28');
    await expect(reading).toHaveValue('350');
  });
});
