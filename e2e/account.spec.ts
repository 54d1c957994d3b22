import type { Page } from '@playwright/test';
import { expect, openRoute, passNotices, signIn, test } from './app';
import { addFingerprintReader } from './fingerprint';
import { tooSmallToHit } from './hitAreas';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const password = (page: Page) => page.getByLabel('PASSWORD', { exact: true });

async function openSettings(page: Page) {
  await page.getByRole('tab', { name: 'SETTINGS' }).click();
}

/** Everything that a look into the browser's storage shows, sealed or not, as text. */
const readStorage = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    const done = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const asText = (_key: string, value: unknown) => {
      const bytes = value instanceof ArrayBuffer ? new Uint8Array(value) : value;
      return bytes instanceof Uint8Array ? new TextDecoder('latin1').decode(bytes) : value;
    };
    const found: unknown[] = [{ ...localStorage }, { ...sessionStorage }];
    for (const { name } of await indexedDB.databases()) {
      const db = await done(indexedDB.open(name ?? ''));
      for (const store of db.objectStoreNames) {
        const entries = db.transaction(store).objectStore(store);
        found.push(await Promise.all([done(entries.getAllKeys()), done(entries.getAll())]));
      }
      db.close();
    }
    return JSON.stringify(found, asText);
  });

test('registers with a code, signs out and in again, and leaves no secret lying about', async ({ app, stand }) => {
  const email = 'nadia@halvorex.app';
  const secret = 'Quiet-Ridge-42';
  const logged: string[] = [];
  const tokens: string[] = [];
  app.on('console', (line) => logged.push(line.text()));
  app.on('response', async (response) => {
    if (/register-complete|login/.test(response.url())) tokens.push((await response.json()).token);
  });

  await openSettings(app);
  await app.getByRole('switch', { name: 'Send diagnostics' }).click();
  await button(app, 'SIGN IN / CREATE ACCOUNT').click();
  await button(app, 'Create new account').click();
  await app.getByLabel('EMAIL').fill(` ${email} `);
  await button(app, 'CONTINUE').click();
  await expect(app.getByText('You must accept the terms to continue.')).toBeVisible();
  await app.getByRole('checkbox').click();
  await button(app, 'CONTINUE').click();

  const code = app.getByLabel('VERIFICATION CODE');
  await code.fill('12 34');
  await expect(button(app, 'VERIFY')).toBeDisabled();
  const sent = stand.server.lastCode(email) ?? '';
  await code.fill(sent === '000000' ? '111111' : '000000');
  await button(app, 'VERIFY').click();
  await expect(app.getByText('That is not the code we sent. Check it and try again.')).toBeVisible();
  await code.fill(` ${sent.slice(0, 3)} ${sent.slice(3)}`);
  await button(app, 'VERIFY').click();

  await app.getByLabel('ALIAS').fill('KITE');
  await app.getByLabel('FIRST NAME').fill('Nadia');
  await app.getByLabel('LAST NAME').fill('Ruiz');
  await password(app).fill(secret);
  await app.getByLabel('REPEAT PASSWORD').fill(secret);
  await button(app, 'CREATE ACCOUNT').click();
  await expect(app.getByText('Complete all fields to continue.')).toBeVisible();
  await app.getByRole('button', { name: /^COUNTRY OF ORIGIN/ }).click();
  await app.getByLabel('Search…').fill('spain');
  await app.getByRole('radio', { name: /Spain/ }).click();
  await button(app, 'CREATE ACCOUNT').click();

  await expect(app.getByText('SESSION ACTIVE')).toBeVisible();
  await expect(app.getByText('Nadia Ruiz').last()).toBeVisible();
  await button(app, 'SIGN OUT').click();
  await expect(app.getByText('NO ACCOUNT')).toBeVisible();

  await signIn(app, email, secret);
  // A report takes along the trail of what the user did before, which goes nowhere by itself.
  await app.evaluate(() => reportError(new Error('after the sign-in')));
  await expect.poll(() => JSON.stringify(stand.server.reports)).toContain('after the sign-in');
  await app.reload();
  await openSettings(app);
  await expect(app.getByText('SESSION ACTIVE')).toBeVisible();

  expect(tokens).toHaveLength(2);
  const storage = await readStorage(app);
  for (const key of ['halvorex.token', 'halvorex.user', 'halvorex.localcred']) expect(storage).toContain(key);
  const reported = stand.server.reports.map(({ errors }) => errors);
  for (const text of [secret, ...tokens, email]) {
    expect(storage).not.toContain(text);
    expect(JSON.stringify([logged, reported])).not.toContain(text);
  }
});

test('a token that is refused with the photo of a registration is replaced', async ({ app, stand }) => {
  const email = 'nadia@halvorex.app';
  await openRoute(app, 'Auth');
  await button(app, 'Create new account').click();
  await app.getByLabel('EMAIL').fill(email);
  await app.getByRole('checkbox').click();
  await button(app, 'CONTINUE').click();
  await expect(app.getByLabel('VERIFICATION CODE')).toBeVisible();
  await app.getByLabel('VERIFICATION CODE').fill(stand.server.lastCode(email) ?? '');
  await button(app, 'VERIFY').click();

  await button(app, 'ADD PHOTO').click();
  const chooser = app.waitForEvent('filechooser');
  await button(app, 'Choose from library').click();
  await (await chooser).setFiles('assets/brand/logo.png');
  await expect(button(app, 'CHANGE PHOTO')).toBeVisible();
  for (const label of ['ALIAS', 'FIRST NAME', 'LAST NAME']) await app.getByLabel(label).fill('Nadia');
  for (const field of await app.getByLabel(/^(REPEAT )?PASSWORD$/).all()) await field.fill('Quiet-Ridge-42');
  await app.getByRole('button', { name: /^COUNTRY OF ORIGIN/ }).click();
  await app.getByRole('radio', { name: /Albania/ }).click();
  stand.server.failNext({ path: '/me/avatar', status: 401 });
  await button(app, 'CREATE ACCOUNT').click();

  await openSettings(app);
  await expect(app.getByText('SESSION ACTIVE')).toBeVisible();
  await app.reload();
  await openSettings(app);
  await expect(app.getByText('SESSION ACTIVE')).toBeVisible();
});

test('a silent network holds up neither the start nor the sign-out', async ({ app, stand }) => {
  const offline = app.getByText('OFFLINE MODE — SERVER UNREACHABLE');
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  let silent = true;
  await app.context().route('**/v1/**', async (route) => silent || route.continue());
  await app.reload();
  await expect(offline).toBeVisible({ timeout: 12_000 });
  await expect(app.getByText('NO LINK')).toBeVisible();

  silent = false;
  await openSettings(app);
  await app.getByRole('radio', { name: 'Imperial' }).click();
  await expect(offline).toBeHidden();

  silent = true;
  await button(app, 'SIGN OUT').click();
  await expect(app.getByText('NO ACCOUNT')).toBeVisible();
  await app.reload();
  await openSettings(app);
  await expect(app.getByText('NO ACCOUNT')).toBeVisible();
});

test('units chosen without a signal outlast the next starts, and the server hears of them', async ({ app, stand }) => {
  const imperial = app.getByRole('radio', { name: 'Imperial' });
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  stand.unplug();
  await openSettings(app);
  await imperial.click();
  await app.reload();
  await openSettings(app);
  await expect(app.getByText('OFFLINE MODE — SERVER UNREACHABLE')).toBeVisible();
  await expect(imperial).toBeChecked();

  stand.plugIn();
  const heard = app.waitForResponse((answer) => answer.request().method() === 'PATCH' && answer.ok());
  await app.reload();
  expect(await (await heard).json()).toMatchObject({ units: 'imperial' });
  await openSettings(app);
  await expect(imperial).toBeChecked();
});

test('a fingerprint signs in, and with the server down the right password too', async ({ page, stand }) => {
  // Each of its five starts shows the splash for three seconds.
  test.slow();
  const fingerFits = await addFingerprintReader(page);
  await page.goto(stand.site.url);
  await passNotices(page);
  const { player, password: secret } = stand.server.samples;
  const signedIn = page.getByText('SESSION ACTIVE');
  const offline = page.getByText('OFFLINE MODE — SERVER UNREACHABLE');
  const unlock = button(page, 'UNLOCK WITH FINGERPRINT');
  await signIn(page, player, secret);
  await button(page, 'ENABLE FINGERPRINT').click();
  await openSettings(page);
  await expect(page.getByRole('switch', { name: 'Fingerprint login' })).toBeChecked();

  stand.unplug();
  await page.reload();
  await openSettings(page);
  await expect(signedIn).toBeVisible();
  await expect(offline).toBeVisible();

  await fingerFits(false);
  await page.reload();
  await openSettings(page);
  await button(page, 'SIGN IN / CREATE ACCOUNT').click();
  await expect(unlock).toBeEnabled();
  expect(await tooSmallToHit(page, '[role=button]')).toEqual([]);
  await button(page, 'Use password').click();
  await page.getByLabel('EMAIL').fill(player.toUpperCase());
  await password(page).fill(`${secret}x`);
  await button(page, 'SIGN IN').click();
  await expect(page.getByText('Could not reach command. Check the link.')).toBeVisible();
  await password(page).fill(secret);
  await button(page, 'SIGN IN').click();
  await expect(signedIn).toBeVisible();
  await expect(offline).toBeVisible();

  stand.plugIn();
  await page.context().setOffline(true);
  await page.context().setOffline(false);
  await expect(offline).toBeHidden();
  await expect(signedIn).toBeVisible();

  await page.reload();
  await openSettings(page);
  await button(page, 'SIGN IN / CREATE ACCOUNT').click();
  await expect(unlock).toBeEnabled();
  await fingerFits(true);
  await unlock.click();
  await expect(signedIn).toBeVisible();
});

test('sets a new password with a code', async ({ app, stand }) => {
  const { player, password: old } = stand.server.samples;
  await openRoute(app, 'Auth');
  await button(app, 'Recover password').click();
  await app.getByLabel('EMAIL').fill(player);
  await app.getByLabel('EMAIL').press('Enter');
  await expect(app.getByLabel('VERIFICATION CODE')).toBeVisible();
  await app.getByLabel('VERIFICATION CODE').fill(stand.server.lastCode(player) ?? '');
  await button(app, 'VERIFY').click();
  await password(app).fill('abcdefgh');
  await button(app, 'RESET PASSWORD').click();
  await expect(app.getByText('Choose a stronger password.')).toBeVisible();
  await password(app).fill('Other-Ridge-7');
  await app.getByLabel('REPEAT PASSWORD').fill('Other-Ridge-7');
  await app.getByLabel('REPEAT PASSWORD').press('Enter');
  await openSettings(app);
  await button(app, 'SIGN OUT').click();

  await button(app, 'SIGN IN / CREATE ACCOUNT').click();
  await app.getByLabel('EMAIL').fill(player);
  await app.getByLabel('EMAIL').press('Enter');
  await expect(password(app)).toBeFocused();
  await password(app).fill(old);
  await button(app, 'SIGN IN').click();
  await expect(app.getByText('Invalid credentials')).toBeVisible();
  await password(app).fill('Other-Ridge-7');
  await button(app, 'SIGN IN').click();
  await expect(app.getByText('SESSION ACTIVE')).toBeVisible();
});

test('the profile keeps what was entered, and sends only what was edited', async ({ app, stand }) => {
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  await openRoute(app, 'ProfileComplete');
  const phone = app.getByLabel('PHONE', { exact: true });
  await phone.fill('11 2345');
  await app.getByLabel('CITY').fill('Salta');
  await app.getByLabel('MEDICAL NOTES').fill('Penicillin');
  await app.getByLabel('EMERGENCY CONTACT').fill('Ana');
  await app.getByLabel('EMERGENCY CONTACT').fill('');
  const save = async () => {
    const request = app.waitForRequest((made) => made.method() === 'PATCH');
    await button(app, 'SAVE').click();
    return (await request).postDataJSON();
  };
  expect(await save()).toEqual({
    city: 'Salta',
    medical_notes: 'Penicillin',
    emergency_contact_name: null,
  });
  await expect(app.getByText('Invalid phone number')).toHaveCount(2);

  await phone.fill('11 2345 6789');
  expect(await save()).toEqual({ phone: '+541123456789' });
  await expect(button(app, 'SAVE')).toBeHidden();
  await app.reload();
  await expect(app.getByRole('tab', { name: 'BASE' })).toBeVisible();
  await openRoute(app, 'ProfileComplete');
  await expect(app.getByLabel('CITY')).toHaveValue('Salta');
  await expect(phone).toHaveValue('11 2345-6789');
});

test('a session that the server has ended is over here too', async ({ app, stand }) => {
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  await openSettings(app);
  await openRoute(app, 'ProfileComplete');
  stand.server.failNext({ path: '/me/profile', status: 401 });
  await button(app, 'SAVE').click();
  await expect(app.getByText('NO ACCOUNT')).toBeVisible();
  await app.reload();
  await openSettings(app);
  await expect(app.getByText('NO ACCOUNT')).toBeVisible();
});
