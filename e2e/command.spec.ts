import type { Page } from '@playwright/test';
import { QUARRY_POSITION } from '../server/games/sampleFields';
import { LIVE_GAME_ID } from '../server/games/sampleGames';
import type { LocalServer } from '../server/server';
import { testClient } from '../server/testClient';
import { back, button, currentRoute, expect, field, openRoute, passNotices, signIn, test } from './app';

const GAME = `/games/${LIVE_GAME_ID}`;

const text = (page: Page, shown: string | RegExp) => page.getByText(shown).filter({ visible: true }).last();
const unreachable = (page: Page) => page.getByRole('alert').filter({ hasText: 'Could not reach the server' });
const bell = (page: Page) => button(page, /^NOTIFICATIONS(, \d+)?$/);
const row = (page: Page, name: RegExp) => button(page, name).last();

async function asOrganizer({ url, samples }: LocalServer) {
  const call = testClient(url);
  const login = { email: samples.organizer, password: samples.password };
  const { token } = (await call('POST', '/auth/login', { body: login })).json;
  return async (method: string, path: string, body?: object) => (await call(method, path, { token, body })).json;
}

async function restart(page: Page) {
  await page.reload();
  await expect(page.getByRole('tab', { name: 'BASE' })).toBeVisible({ timeout: 20_000 });
}

test('the organiser watches the field, warns a player and writes to him, and he finds both', async ({
  app,
  stand: { server, site },
  browser,
}) => {
  test.slow();
  const { organizer, secondPlayer, password } = server.samples;
  await signIn(app, organizer, password);
  await bell(app).click();
  await row(app, /Iron Gate is live/).click();
  await expect(text(app, '// PLAYERS ON FIELD · 12')).toBeVisible();

  const drawing = app.frameLocator('iframe:visible').locator('canvas');
  const look = () => drawing.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
  const looks = new Set<string>();
  // The first may be of an empty map.
  await expect.poll(async () => looks.add(await look()).size, { timeout: 30_000 }).toBeGreaterThan(2);

  await button(app, 'WARN ROOK').click();
  await button(app, 'OUT LYNX').click();
  await expect(text(app, '· OUT LYNX — by LANTERN')).toBeVisible();
  await expect(text(app, '· WARN ROOK — by LANTERN')).toBeVisible();

  await button(app, 'MESSAGE ROSTER').click();
  await field(app, 'TITLE').fill('Lunch is at one');
  await field(app, 'MESSAGE').fill('At the canteen.');
  await app.getByRole('radio', { name: 'Pick players' }).click();
  await app.getByRole('checkbox', { name: 'ROOK' }).click();
  await button(app, 'SEND').click();
  await expect(text(app, 'Sent to 1 players')).toBeVisible();
  await expect(text(app, '1 players · push')).toBeVisible();

  const player = await (await browser.newContext()).newPage();
  await player.goto(site.url);
  await passNotices(player);
  await signIn(player, secondPlayer, password);
  await bell(player).click();
  await row(player, /Lunch is at one/).click();
  await expect
    .poll(() => currentRoute(player))
    .toMatchObject({ name: 'GameDetail', params: { public_id: LIVE_GAME_ID } });
  await back(player);
  await row(player, /You have been warned/).click();
  await expect.poll(() => currentRoute(player)).toMatchObject({ name: 'Map' });
  await expect(bell(player)).toHaveAccessibleName('NOTIFICATIONS, 2');

  await openRoute(player, 'Command');
  await expect(text(player, 'This is for the staff of the game.')).toBeVisible();
  await expect(button(player, /WARN|MESSAGE ROSTER/)).toHaveCount(0);
  await player.context().close();
});

test('a double tap on what opens the command view, or on the OK of a message, rules out nobody beneath it', async ({
  app,
  stand: { server },
}) => {
  await signIn(app, server.samples.organizer, server.samples.password);
  // A busy machine taps more slowly than a finger.
  await app.evaluate(`{
    const { setTimeout } = window;
    window.setTimeout = (job, ms, ...rest) => setTimeout(job, ms === 400 ? 3000 : ms, ...rest);
  }`);
  await openRoute(app, 'Command');
  await button(app, 'OUT GALE').click({ force: true });
  server.failNext({ path: `${GAME}/events`, method: 'POST', status: 503 });
  await button(app, 'WARN GALE').click();
  // The second tap on what opened a message doesn't answer it.
  await button(app, /^OK$/).click({ force: true });
  // Its right half lies over OUT.
  await button(app, /^OK$/).dblclick({ position: { x: 50, y: 22 } });
  await button(app, 'WARN LYNX').click();
  await expect(app.getByText('— by LANTERN')).toHaveText(['· WARN LYNX — by LANTERN']);

  // Nor does it close a second message unread.
  for (const _ of [1, 2]) server.failNext({ path: `${GAME}/events`, method: 'POST', status: 503 });
  await app.evaluate(
    `for (const name of ['GALE', 'LYNX']) document.querySelector('[aria-label="WARN ' + name + '"]').click()`,
  );
  const announced = await app.locator('[aria-modal=true] [aria-live]').elementHandle();
  await button(app, /^OK$/).dblclick();
  await app.keyboard.press('Escape');
  await expect(app.getByRole('alertdialog')).toBeVisible();
  // A screen reader hears only of what changes in a region that stays, and what lies beneath must not flash up.
  expect(await announced?.isVisible()).toBe(true);
});

test('the inbox pages back, and inbox and news are read offline after a restart', async ({ app, stand, context }) => {
  test.slow();
  const organizer = await asOrganizer(stand.server);
  for (let number = 1; number <= 45; number++) {
    await organizer('POST', `${GAME}/broadcast`, { title: `Order ${number}`, body: '…', audience: { mode: 'all' } });
  }
  await signIn(app, stand.server.samples.secondPlayer, stand.server.samples.password);
  await expect(button(app, 'NEWS, 2')).toBeVisible();
  await button(app, 'NOTIFICATIONS, 47').click();
  await row(app, /Order 44/).hover();
  await expect(async () => {
    await app.mouse.wheel(0, 2000);
    await expect(row(app, /Gate opens at 09:00/)).toBeInViewport({ timeout: 500 });
  }).toPass();
  await app.evaluate(() => navigator.serviceWorker.ready);
  stand.unplug();
  await context.setOffline(true);
  await button(app, 'Mark all read').click();
  await back(app);
  await expect(bell(app)).toHaveAccessibleName('NOTIFICATIONS');
  await organizer('POST', `${GAME}/broadcast`, { title: 'Order 46', body: '…', audience: { mode: 'all' } });

  await restart(app);
  await expect(bell(app)).toHaveAccessibleName('NOTIFICATIONS');
  await bell(app).click();
  await expect(row(app, /Order 45/)).toBeVisible();
  await expect(unreachable(app)).toBeVisible();
  await back(app);
  await button(app, /^NEWS(, \d+)?$/).click();
  await row(app, /Quarry North opens/).click();
  await expect(button(app, 'See the map ↗')).toBeVisible();
  await back(app);

  await expect(unreachable(app)).toBeVisible();
  stand.plugIn();
  await context.setOffline(false);
  await expect(unreachable(app)).toBeHidden();
  await back(app);
  await expect(button(app, 'NEWS, 1')).toBeVisible();
  await bell(app).click();
  await expect(row(app, /Order 46/)).toBeVisible();
  await back(app);
  await expect(bell(app)).toHaveAccessibleName('NOTIFICATIONS, 1');
  // This one counts by the server, which has heard of the others.
  await restart(app);
  await expect(bell(app)).toHaveAccessibleName('NOTIFICATIONS, 1');
});

test('with the server slow or down every screen says so, and recovers', async ({ app, stand }) => {
  test.slow();
  const { server } = stand;
  await signIn(app, server.samples.organizer, server.samples.password);
  await expect(button(app, 'NOTIFICATIONS, 3')).toBeVisible();
  const recover = async () => {
    await expect(unreachable(app)).toBeVisible({ timeout: 25_000 });
    stand.plugIn();
    await button(app, 'Retry').click();
    await expect(unreachable(app)).toBeHidden();
  };

  // All three wait at once, until the app gives up on them.
  for (const path of ['/notifications', '/me/notification-preferences', '/games/next']) {
    server.failNext({ path, delayMs: 60_000 });
  }
  await bell(app).click();
  await expect(row(app, /Iron Gate is live/)).toBeVisible();
  for (const route of ['Command', 'NotificationPrefs']) {
    await openRoute(app, route);
    await expect(app.getByRole('progressbar')).toBeVisible();
  }
  await recover();
  await expect(text(app, 'A browser gets no push notifications')).toBeVisible();

  stand.unplug();
  await app.getByRole('switch', { name: 'Recruiting' }).click();
  await recover();
  await expect(app.getByRole('switch', { name: 'Recruiting' })).not.toBeChecked();
  const { preferences } = await (await asOrganizer(server))('GET', '/me/notification-preferences');
  expect(preferences.topics).toMatchObject({ recruiting: false, mission: true });

  await back(app);
  await recover();
  await expect(button(app, 'WARN ROOK')).toBeVisible();
  stand.unplug();
  await button(app, 'WARN ROOK').click();
  await expect(text(app, 'Something went wrong')).toBeVisible();
  await button(app, /^OK$/).click();
  await expect(unreachable(app)).toBeVisible();
  await expect(text(app, '// PLAYERS ON FIELD · 12')).toBeVisible();

  await button(app, 'MESSAGE ROSTER').click();
  await field(app, 'TITLE').fill('Lunch');
  await field(app, 'MESSAGE').fill('At one.');
  await button(app, 'SEND').click();
  await recover();
  await button(app, 'SEND').click();
  await expect(text(app, 'Sent to 12 players')).toBeVisible();

  await back(app);
  // The poll finds the server again by itself.
  await expect(unreachable(app)).toBeHidden({ timeout: 40_000 });
  await back(app);
  await recover();
  await expect(row(app, /Lunch/)).toBeVisible();
});

interface Outbox {
  halvorex: { enqueueFix(game: string, fix: object): Promise<void>; pendingCount(): Promise<number> };
}

test('fixes taken offline arrive once and in order after a restart', async ({ app, stand, context }) => {
  const { server } = stand;
  await signIn(app, server.samples.secondPlayer, server.samples.password);
  const fixes = [1, 2, 3, 4, 5].map((step) => ({
    lat: QUARRY_POSITION.lat + step / 10_000,
    lng: QUARRY_POSITION.lng,
    captured_at: `2026-06-06T10:00:0${step}.000Z`,
  }));
  const sent: unknown[] = [];
  app.on('request', (request) => request.url().endsWith('/track') && sent.push(request.postDataJSON()));
  const pending = () => app.evaluate(() => (window as unknown as Outbox).halvorex.pendingCount());

  await context.setOffline(true);
  await expect(text(app, 'NO CONNECTION')).toBeVisible();
  for (const fix of fixes) {
    await app.evaluate(([game, one]) => (window as unknown as Outbox).halvorex.enqueueFix(game, one), [
      LIVE_GAME_ID,
      fix,
    ] as const);
  }
  expect(await pending()).toBe(5);
  // The app is closed before the connection comes back.
  await app.goto('about:blank');
  await context.setOffline(false);
  await app.goto(stand.site.url);
  await expect.poll(() => sent, { timeout: 20_000 }).toEqual(fixes);
  await expect.poll(pending).toBe(0);

  await restart(app);
  expect(await pending()).toBe(0);
  expect(sent).toEqual(fixes);
  const { positions } = await (await asOrganizer(server))('GET', `${GAME}/live`);
  expect(positions).toContainEqual(expect.objectContaining({ callsign: 'ROOK', lat: fixes[4].lat }));
});
