import type { Page } from '@playwright/test';
import { back, button, expect, field, passNotices, test } from './app';
import { tooSmallToHit } from './hitAreas';
import { openHistory } from './registry';
import { withRegistryFile } from './registryFile';

/** Two hasty presses must not make two entries. */
const save = (page: Page) => page.getByRole('button', { name: 'SAVE', exact: true }).dblclick();

test('what is logged is still there after a restart', async ({ page: app, stand }) => {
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
  await button(app, 'DEL').first().click();
  expect(await tooSmallToHit(app, '[role=button], [role=radio]')).toEqual([]);

  // This log has no form: its sessions come from the analysis of a target.
  await withRegistryFile(app, (db) =>
    db.run(`INSERT INTO precision_session (id, marcadora_id, group_cm, bb_weight_g, impacts_detected, shots_declared)
      SELECT column1, id, column2, column3, 9, 10 FROM marcadora, (VALUES ('a', 4.2, 0.28), ('b', 7, 0.2))`),
  );
  await openHistory(app);
  for (const [log, count, entry] of [
    ['Chrono log', 2, '320 fps @ 0.25 g'],
    ['MARKSMANSHIP', 2, '★ 0.28 g'],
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

test('a log of thousands scrolls to its end, drawing only the rows near the view', async ({ app }) => {
  test.slow();
  await openHistory(app);
  // A browser may never find itself idle after a fling; this one never does.
  await app.addInitScript(() => {
    window.requestIdleCallback = () => 1;
  });
  await withRegistryFile(app, (db) =>
    db.run(`WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 2000)
      INSERT INTO chrono_session (id, marcadora_id, fps, bb_mass_g, measured_at, notes)
      SELECT 'session ' || i, id, i, 0.2, strftime('%Y-%m-%dT%H:%M:%fZ', '2026-01-01', i || ' minutes'),
        iif(i % 3, NULL, 'New spring') FROM n, marcadora`),
  );
  await openHistory(app);
  await button(app, 'Chrono log').click();
  const session = (fps: number) => app.getByText(`${fps} fps @ 0.20 g`, { exact: true });
  await expect(session(2000)).toBeInViewport();
  // The rows for the first fling are there before it begins.
  await expect(session(1950)).toBeAttached();

  await app.mouse.move(180, 500);
  await expect(async () => {
    await app.mouse.wheel(0, 5000);
    await expect(session(1)).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [0], timeout: 120_000 });
  expect(await app.getByRole('radio').count()).toBeLessThan(400);
});
