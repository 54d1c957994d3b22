import { createHash } from 'node:crypto';
import type { Page } from '@playwright/test';
import type { Database } from 'sql.js';
import { testClient } from '../server/testClient';
import { button, expect, field, passNotices, signIn, test } from './app';
import { logUsage, openHistory } from './registry';
import { column, killWhileWriting, refuseSpaceFor, withRegistryFile } from './registryFile';

/** Gives a way to set how many bytes the app may store; without a number, as many as usual. */
async function limitSpace(page: Page, origin: string): Promise<(quotaSize?: number) => Promise<unknown>> {
  const browser = await page.context().newCDPSession(page);
  return (quotaSize) => browser.send('Storage.overrideQuotaForOrigin', { origin, quotaSize });
}

const integrity = (db: Database) => column(db, 'PRAGMA integrity_check');

test('a page killed in the middle of a write loses that entry and nothing else', async ({ app }) => {
  await openHistory(app);
  await button(app, 'Usage').click();
  await logUsage(app, 'Fog Valley');
  await expect(app.getByText('Fog Valley')).toBeVisible();
  await killWhileWriting(app, 'Lost Ridge', () => logUsage(app, 'Lost Ridge'));

  await openHistory(app);
  await button(app, 'Usage').click();
  await logUsage(app, 'Old Quarry');
  await expect(app.getByText(/Fog Valley|Lost Ridge|Old Quarry/)).toHaveText(['Old Quarry', 'Fog Valley']);
  expect(await withRegistryFile(app, integrity)).toEqual(['ok']);
});

test('an entry that finds no space is refused, and the next one lasts', async ({ app, stand }) => {
  await openHistory(app);
  await button(app, 'Usage').click();
  await refuseSpaceFor(app, 'Lost Ridge');
  await logUsage(app, 'Lost Ridge');
  await expect(app.getByText('Storage is full')).toBeVisible();
  await button(app, 'OK').click();
  const allow = await limitSpace(app, stand.site.url);
  await allow(1);
  await field(app, 'GAME').fill('Lost Quarry');
  await button(app, 'SAVE').click();
  await expect(app.getByText('Storage is full')).toBeVisible();
  await button(app, 'OK').click();
  await allow();
  await field(app, 'GAME').fill('Old Quarry');
  await button(app, 'SAVE').click();
  await expect(app.getByText('Old Quarry')).toBeVisible();

  await app.reload();
  await openHistory(app);
  await button(app, 'Usage').click();
  await expect(app.getByText(/Lost|Old Quarry/)).toHaveText(['Old Quarry']);
});

test('a start whose database engine does not load says so, in place of loading for ever', async ({ page, stand }) => {
  await page.route(/\/worker-/, (route) => route.abort());
  await page.goto(stand.site.url);
  await passNotices(page);
  await button(page, 'MY EQUIPMENT').click();
  await expect(page.getByText('Something went wrong')).toBeVisible();
});

test('a browser that blocks storage opens the tools, and speaks of no other tab', async ({ page, stand }) => {
  await page.addInitScript(() => {
    navigator.locks.request = async () => Promise.reject(new DOMException('Blocked', 'SecurityError'));
  });
  await page.goto(stand.site.url);
  await passNotices(page);
  await expect(button(page, 'UTILITIES')).toBeVisible();
});

test('who signs in after a first start without space is still signed in after a reload', async ({ page, stand }) => {
  const { site, server } = stand;
  const allow = await limitSpace(page, site.url);
  await allow(1);
  await page.goto(site.url);
  await passNotices(page);
  await allow();
  await signIn(page, server.samples.player, server.samples.password);
  await page.reload();
  await expect(page.getByText('VESPER')).toBeVisible({ timeout: 20_000 });
});

test('a received replica is whole after a page killed while taking it in', async ({ app, stand }) => {
  test.slow();
  const { player, secondPlayer, password } = stand.server.samples;
  const chrono = Array.from({ length: 2000 }, (_, i) => ({
    fps: 330,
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
  // Only the replica's own row names the former owner in this way; the claimed answer, kept before it, doesn't.
  await killWhileWriting(app, '"from":"ROOK"', () => button(app, 'ACCEPT & IMPORT').click());

  await openHistory(app, 'OLD HAND');
  await expect(button(app, 'Chrono log')).toContainText('Chrono log2000');
  expect(await withRegistryFile(app, integrity)).toEqual(['ok']);
});

/** The tables and columns that each version of the database brought. */
const ADDED: Record<number, string[]> = {
  2: ['chrono_session', 'maintenance_event', 'bb_test', 'usage_log'],
  3: ['marcadora.invoice_uri', 'marcadora.invoice_kind'],
  4: ['marcadora.acoustic_json', 'chrono_session.method'],
  5: ['diana_profile'],
  6: [
    'marcadora.optical_offset_fps',
    'marcadora.optical_ref_fps',
    'marcadora.optical_calibrated_at',
    'rangefinder_calib',
  ],
  7: ['precision_session'],
  8: ['marcadora.sight_json'],
  9: ['marcadora.hop_json'],
};
const LATEST = Math.max(...Object.keys(ADDED).map(Number));

function takeBack(db: Database, version: number): void {
  for (let undone = LATEST; undone > version; undone--) {
    for (const [table, name] of ADDED[undone].map((added) => added.split('.'))) {
      db.run(name ? `ALTER TABLE ${table} DROP COLUMN ${name}` : `DROP TABLE ${table}`);
    }
  }
  db.run(`PRAGMA user_version = ${version}`);
}

const schema = (db: Database) => [
  ...column(db, 'PRAGMA user_version'),
  ...column(
    db,
    `SELECT concat_ws(' ', m.name, c.cid, c.name, c.type)
      FROM sqlite_master m LEFT JOIN pragma_table_info(m.name) c ORDER BY 1`,
  ),
];

const LOGS = [
  { log: 'Chrono log', table: 'chrono_session', since: 2 },
  { log: 'MARKSMANSHIP', table: 'precision_session', since: 7 },
  { log: 'Maintenance & parts', table: 'maintenance_event', since: 2 },
  { log: 'BB tests', table: 'bb_test', since: 2 },
  { log: 'Usage', table: 'usage_log', since: 2 },
];

for (let version = 1; version < LATEST; version++) {
  test(`a database of version ${version} opens with its rows`, async ({ app }) => {
    await openHistory(app);
    const current = await withRegistryFile(app, (db) => {
      const before = schema(db);
      db.run(`UPDATE marcadora SET name = 'OLD HAND'`);
      for (const { table } of LOGS) db.run(`INSERT INTO ${table} (id, marcadora_id) SELECT 'old', id FROM marcadora`);
      takeBack(db, version);
      return before;
    });

    await openHistory(app, 'OLD HAND');
    for (const { log, since } of LOGS) {
      await expect(button(app, log)).toContainText(`${log}${version < since ? 0 : 1}`);
    }
    expect(await withRegistryFile(app, schema)).toEqual(current);
  });
}
