import type { Page } from '@playwright/test';
import { back, button, currentRoute, expect, openRoute, passNotices, signIn, test } from './app';
import { acceptWaiver, gamesTab, openGame, radio, shown, signUpToRent } from './games';

async function withdraw(page: Page): Promise<void> {
  await button(page, 'WITHDRAW').click();
  await expect(shown(page, 'Withdraw from this game?')).toBeVisible();
  await page.locator('[aria-modal=true]').getByRole('button', { name: 'WITHDRAW' }).click();
}

/** Collects what 3D pages say: from outside, a failure looks like a model that is black. */
async function modelAnswers(page: Page): Promise<string[]> {
  const answers: string[] = [];
  await page.exposeFunction('heard', (text: string) => answers.push(text));
  await page.addInitScript("addEventListener('message', ({ data }) => typeof data === 'string' && heard(data))");
  return answers;
}

test('a guest signs in, signs up with waiver and rental, waits for a slot and withdraws', async ({
  page: app,
  stand,
}) => {
  test.slow();
  const answers = await modelAnswers(app);
  await app.goto(stand.site.url);
  await passNotices(app);
  const calls: string[] = [];
  app.on('request', (request) => request.url().includes('/v1/games') && calls.push(request.url()));
  await gamesTab(app);
  await button(app, 'SIGN IN / CREATE ACCOUNT').last().click();
  await app.getByLabel('EMAIL').fill(stand.server.samples.player);
  await app.getByLabel('PASSWORD', { exact: true }).fill(stand.server.samples.password);
  expect(calls).toEqual([]);
  await app.getByRole('button', { name: 'SIGN IN', exact: true }).click();
  await expect(shown(app, 'UPCOMING · 6')).toBeVisible();
  await expect(app.getByText('Opening Day')).toHaveCount(0);

  await openGame(app, 'Dust Devil');
  await button(app, 'SIGN UP').click();
  await expect(shown(app, 'SAMPLE WAIVER')).toBeVisible();
  await expect(button(app, 'CONTINUE')).toBeDisabled();
  await acceptWaiver(app);
  await radio(app, 'Rental').click();
  await expect(shown(app, '9 rental slots left')).toBeVisible();
  await button(app, 'CONTINUE').click();
  await expect(button(app, 'CONFIRM & RESERVE')).toBeDisabled();
  await radio(app, /Rifleman/).click();
  await radio(app, /M4 short/).click();

  await button(app, 'Details: M4 carbine').click();
  await button(app, '3D view').click();
  await expect.poll(() => answers, { timeout: 30_000 }).toEqual(['LOAD ok', 'LOAD ok']);
  await app.keyboard.press('Escape');
  await expect(app.getByText('Drag to rotate')).toHaveCount(0);
  await expect(shown(app, 'Green seal · Assault')).toBeVisible();
  await button(app, 'Close').click();
  await button(app, 'CONFIRM & RESERVE').click();
  await expect(shown(app, 'M4 short · Goggles')).toBeVisible();

  await button(app, 'MODIFY BOOKING').click();
  await expect(radio(app, /M4 short/)).toBeChecked();
  await radio(app, /Marksman/).click();
  await button(app, 'CONFIRM & RESERVE').click();
  await expect(shown(app, 'Marksman · US$55')).toBeVisible();
  await back(app);
  await expect(button(app, /^Dust Devil /)).toContainText(/SLOTS 18 \/ 60.*YOUR GEAR: Marksman.*SIGNED UP/);

  await openGame(app, 'Close Quarters');
  await signUpToRent(app);
  await expect(shown(app, 'WAITLISTED · Rental')).toBeVisible();
  await expect(button(app, 'RESERVE GEAR')).toHaveCount(0);
  await withdraw(app);
  await expect(button(app, 'SIGN UP')).toBeVisible();
});

test('the mission card follows a withdrawal and a sign-up, and a game that is gone says so', async ({ app, stand }) => {
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  const card = button(app, /MISSION ORDER/);
  await expect(card).toContainText('RIDGE LINE');
  await card.click();
  await withdraw(app);
  await expect(button(app, 'SIGN UP')).toBeVisible();
  await back(app);
  await expect(card).toContainText('No pending mission order.');

  await openRoute(app, 'GameDetail', { public_id: 'gone', game: { title: 'Not a game' } });
  await expect(shown(app, 'Could not load games.')).toBeVisible();
  await openRoute(app, 'GameDetail', { public_id: 'sample-close-quarters' });
  await signUpToRent(app);
  await expect(shown(app, 'WAITLISTED · Rental')).toBeVisible();
  await back(app);
  await expect(card).toContainText('CLOSE QUARTERS');
});

test("a field's page shows its place, rules and contacts", async ({ app, stand, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  await openGame(app, 'Ridge Line');
  const tile = app.waitForRequest(/World_Imagery\/MapServer\/tile\/15\/12425\/16013$/);
  await button(app, 'View field').click();
  await tile;
  await expect(app.frameLocator('iframe').locator('.pin')).toBeVisible();
  await expect(shown(app, 'Assault: 350 · Support: 400 · DMR: 450 · Sniper: 550')).toBeVisible();
  await expect(shown(app, /^20 m$/)).toBeVisible();
  await expect(app.getByText('NIGHT GAMES')).toHaveCount(0);

  await button(app, 'COPY').click();
  await button(app, /^OK$/).click();
  expect(await app.evaluate(() => navigator.clipboard.readText())).toBe(
    'Camino de la Cantera 4, Toledo, Castilla-La Mancha, Spain',
  );
  await context.route('https://quarry.example.org/', (route) => route.fulfill({ body: 'Welcome' }));
  const opened = context.waitForEvent('page');
  await app.getByRole('link', { name: 'quarry.example.org' }).click();
  await expect(await opened).toHaveURL('https://quarry.example.org/');
});

test('with the server down or slow each screen says so, and recovers', async ({ page, stand }) => {
  test.slow();
  const { server } = stand;
  const retry = () => button(page, 'Retry').last().click();
  const dismiss = async (text: string) => {
    await expect(shown(page, text)).toBeVisible();
    await button(page, /^OK$/).click();
    await expect(page.locator('[aria-modal=true]')).toHaveCount(0);
  };
  // The app starts without its configuration, and so without the waiver.
  server.failNext({ path: '/config', status: 503 });
  await page.goto(stand.site.url);
  await passNotices(page);
  await signIn(page, server.samples.player, server.samples.password);

  stand.unplug();
  await gamesTab(page);
  await expect(shown(page, 'Could not load games.')).toBeVisible();
  stand.plugIn();
  server.failNext({ path: '/games', delayMs: 1500 });
  await retry();
  await expect(page.getByRole('progressbar')).toBeVisible();
  await expect(shown(page, 'UPCOMING · 6')).toBeVisible();

  stand.unplug();
  await openGame(page, 'Dust Devil');
  await expect(shown(page, 'Could not load games.')).toBeVisible();
  stand.plugIn();
  await retry();
  await expect(button(page, 'SIGN UP')).toBeVisible();

  stand.unplug();
  await button(page, 'SIGN UP').click();
  await expect(shown(page, 'Could not sign up. Try again.')).toBeVisible();
  stand.plugIn();
  await retry();
  await acceptWaiver(page);
  await radio(page, 'Rental').click();
  stand.unplug();
  await button(page, 'CONTINUE').click();
  await dismiss('Could not sign up. Try again.');
  stand.plugIn();
  await button(page, 'CONTINUE').click();
  await radio(page, /Rifleman/).click();
  await page.route('**/3d-viewer?*', (route) => route.abort());
  await button(page, 'Details: M4 carbine').click();
  await expect(button(page, '3D view')).toBeVisible();
  await expect(page.locator('[aria-modal=true] iframe')).toHaveCount(0);
  await button(page, 'Close').click();
  stand.unplug();
  await button(page, 'CONFIRM & RESERVE').click();
  await dismiss('Could not reserve gear.');
  stand.plugIn();
  await button(page, 'DONE').click();
  await expect(button(page, 'RESERVE GEAR')).toBeVisible();

  stand.unplug();
  await button(page, 'RESERVE GEAR').click();
  await dismiss('Something went wrong');
  expect((await currentRoute(page))?.name).toBe('GameDetail');
  await withdraw(page);
  await dismiss('Something went wrong');
  await expect(shown(page, 'SIGNED UP · Rental')).toBeVisible();
  await openRoute(page, 'FieldDetail', { publicId: 'sample-quarry-north' });
  await expect(shown(page, 'Could not load the field.')).toBeVisible();

  stand.plugIn();
  await back(page);
  await withdraw(page);
  await expect(button(page, 'SIGN UP')).toBeVisible();
  await expect(shown(page, 'Could not load games.')).toHaveCount(0);
  await button(page, 'View field').click();
  await expect(shown(page, 'NEAREST HOSPITAL')).toBeVisible();
});

test("the server's 3D page turns a model under the finger, and loads none from elsewhere", async ({ page, stand }) => {
  const { origin } = new URL(stand.server.url);
  const answers = await modelAnswers(page);
  await page.goto(`${origin}/3d-viewer?m=${origin}/models/phone-mount-left.stl&i=1`);
  await expect.poll(() => answers).toEqual(['LOAD ok']);
  const before = await page.screenshot();
  await page.locator('canvas').dragTo(page.locator('canvas'), { targetPosition: { x: 300, y: 300 } });
  expect((await page.screenshot()).equals(before)).toBe(false);

  await page.goto(`${origin}/3d-viewer?m=${stand.site.url}/samples/carbine.glb`);
  await expect.poll(() => answers[1]).toMatch(/^ERR /);
});
