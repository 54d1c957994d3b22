import { createHash } from 'node:crypto';
import type { Page } from '@playwright/test';
import { testClient } from '../server/testClient';
import { expect, passNotices, signIn, test } from './app';

const button = (page: Page, name: string) => page.getByRole('button', { name });
const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const back = (page: Page) => page.getByRole('button', { name: 'BACK', exact: true }).last().click();

async function openHistory(page: Page): Promise<void> {
  await button(page, 'MY EQUIPMENT').click();
  await button(page, 'Unnamed marker').click();
  await button(page, 'HISTORY').click();
}

/** Two hasty presses must not make two entries. */
const save = (page: Page) => page.getByRole('button', { name: 'SAVE', exact: true }).dblclick();

test('what is logged is still there after a reload', async ({ page: app, stand }) => {
  // Where the player is, the next day has begun.
  await app.clock.setFixedTime('2026-07-01T22:30:00Z');
  await app.goto(stand.site.url);
  await passNotices(app);
  await openHistory(app);

  await button(app, 'Usage').click();
  await button(app, 'Log usage').click();
  await field(app, 'GAME').fill('Fog Valley');
  await field(app, 'ROUNDS (est.)').fill('30000');
  await save(app);
  await expect(app.getByText('Maintenance due — 30000 rounds since last service.')).toBeVisible();
  await back(app);

  await app.clock.setFixedTime('2026-07-01T22:40:00Z');
  await button(app, 'Maintenance & parts').click();
  await button(app, 'Log maintenance').click();
  await app.getByRole('radio', { name: 'Part swap' }).click();
  await app.getByRole('radio', { name: 'Spring' }).click();
  await field(app, 'COST').fill('12,50');
  await save(app);
  await expect(app.getByText('02/07/2026 · 12.5')).toBeVisible();
  await back(app);

  await button(app, 'BB tests').click();
  await button(app, 'Log a BB test').click();
  await field(app, 'BB MASS').fill('0,28');
  await expect(button(app, 'SAVE')).toBeDisabled();
  await field(app, 'BRAND').fill('Nordwind');
  await field(app, 'GROUPING').fill('6.4');
  await field(app, 'AT DISTANCE').fill('30');
  await app.getByRole('radio', { name: 'Best' }).click();
  await save(app);
  await expect(app.getByText('6.4 cm @ 30 m · Feeds OK · 02/07/2026')).toBeVisible();
  await back(app);

  await button(app, 'Chrono log').click();
  for (const fps of ['300', '320']) {
    await button(app, 'Log a chrono').click();
    await field(app, 'FPS').fill(fps);
    await field(app, 'BB MASS').fill('0.25');
    await save(app);
    await expect(app.getByText(`${fps} fps @ 0.25 g`)).toBeVisible();
  }
  await expect(app.getByText('335–358 fps')).toBeVisible();

  await app.reload();
  await openHistory(app);
  for (const [log, count, entry] of [
    ['Chrono log', 2, '320 fps @ 0.25 g'],
    ['MARKSMANSHIP', 0, 'No sessions yet for this marker.'],
    ['Maintenance & parts', 1, 'Part swap · Spring'],
    ['BB tests', 1, 'BEST BB'],
    ['Usage', 1, 'Fog Valley'],
  ] as const) {
    await expect(button(app, log)).toContainText(`${log}${count}`);
    await button(app, log).click();
    await expect(app.getByText(entry)).toBeVisible();
    if (log !== 'Usage') await back(app);
  }
  await expect(app.getByText('since last service')).toBeHidden();

  await button(app, 'DEL').click();
  await expect(app.getByText('Fog Valley')).toBeVisible();
  await button(app, 'DEL').click();
  await expect(app.getByText('No usage logged yet.')).toBeVisible();
});

test('the baseline session is the reference of the setup, which gives the speed of the BB shot', async ({ app }) => {
  await openHistory(app);
  await button(app, 'Chrono log').click();
  await button(app, 'Log a chrono').click();
  await field(app, 'FPS').fill('330');
  await save(app);
  const star = app.getByRole('radio', { name: '330 fps @ 0.20 g' });
  await star.click();
  await expect(star).toBeChecked();
  await back(app);
  await back(app);

  await button(app, 'SHOT SETUP').click();
  await expect(app.getByRole('textbox', { name: 'CHRONO', exact: true })).toHaveValue('330');
  await field(app, 'BB MASS').fill('0,25');
  await field(app, 'FPS').fill('400');
  await expect(app.getByText('Replaces the velocity you entered (400 fps).')).toBeVisible();
  await button(app, 'DERIVE VELOCITY FROM CHRONO').click();
  await expect(field(app, 'FPS')).toHaveValue('295');
  await button(app, 'SAVE SETUP').click();
  await expect(button(app, 'SHOT SETUP')).toContainText('295 fps · 0.25 g');
});

test('a scope is declared and removed', async ({ app }) => {
  await button(app, 'MY EQUIPMENT').click();
  await button(app, 'Unnamed marker').click();
  await button(app, 'SIGHT').click();
  await button(app, 'DECLARE A SCOPE').click();
  await field(app, 'HEIGHT OVER BORE').fill('4,5');
  await button(app, 'SAVE SCOPE').click();
  await expect(app.getByText('4.5 cm · 0.1 MRAD')).toBeVisible();
  await expect(app.getByText('empty')).toHaveCount(7);
  await button(app, 'REMOVE SCOPE').click();
  await expect(app.getByText('Remove the scope and all its zero memories?')).toBeVisible();
  await button(app, 'REMOVE SCOPE').last().click();
  await expect(app.getByText('No scope declared.').last()).toBeVisible();
});

test('thousands of sessions scroll, of which only those near the view are drawn', async ({ app, stand }) => {
  test.slow();
  const { player, secondPlayer, password } = stand.server.samples;
  const chrono = Array.from({ length: 2000 }, (_, i) => ({
    fps: 2000 - i,
    bbMassG: 0.2,
    measuredAt: new Date(Date.UTC(2026, 0, 1) - i * 60_000).toISOString(),
  }));
  const marcadora = { id: '6f1c8a52-3f5e-4c0b-9a51-0d7f6f2b9a11', name: 'OLD HAND' };
  const payload = { version: 1, from_callsign: 'ROOK', marcadora, histories: { chrono } };
  const fingerprint = createHash('sha256').update(JSON.stringify(payload)).digest('hex');
  const call = testClient(stand.server.url);
  const { token } = (await call('POST', '/auth/login', { body: { email: secondPlayer, password } })).json;
  const { code } = (await call('POST', '/me/equipment/transfers', { token, body: { payload, fingerprint } })).json;

  await signIn(app, player, password);
  await button(app, 'MY EQUIPMENT').click();
  await button(app, 'Receive a transfer').click();
  await field(app, 'CLAIM CODE').fill(code);
  await button(app, 'PREVIEW').click();
  await button(app, 'ACCEPT & IMPORT').click();
  await button(app, 'HISTORY').click({ timeout: 30_000 });
  await expect(button(app, 'Chrono log')).toContainText('2000');
  await button(app, 'Chrono log').click();
  await expect(app.getByText('2000 fps @ 0.20 g')).toBeInViewport();

  const lowest = app.getByText(/^\d+ fps @/).last();
  await app.mouse.move(180, 500);
  await expect(async () => {
    // Flung to the end of its first rows before they are measured, the list waits for the next movement to go on.
    await app.mouse.wheel(0, -200);
    await app.mouse.wheel(0, 5000);
    expect(Number.parseInt(await lowest.innerText(), 10)).toBeLessThan(1500);
  }).toPass({ intervals: [50], timeout: 60_000 });
  expect(await app.getByRole('radio').count()).toBeLessThan(400);
});
