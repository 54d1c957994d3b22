import { button, openRoute, signIn } from '../app';
import { addFingerprintReader } from '../fingerprint';
import type { Scene } from '../scene';

export const scenes: Scene[] = [
  {
    name: 'ProfileComplete-countries',
    async show(page) {
      await openRoute(page, 'ProfileComplete');
      await button(page, /^COUNTRY:/).click();
    },
  },
  {
    name: 'Auth-fingerprint',
    from: 'guest',
    async show(page, { server, picture }) {
      const fingerFits = await addFingerprintReader(page);
      await signIn(page, server.samples.organizer, server.samples.password);
      await button(page, 'ENABLE FINGERPRINT').waitFor();
      await picture('offer');
      await button(page, 'ENABLE FINGERPRINT').click();
      await page.getByRole('tab', { name: 'BASE' }).waitFor();
      await picture('organizer');
      await fingerFits(false);
      await page.reload();
      await button(page, 'SIGN IN / CREATE ACCOUNT').click();
      await button(page, 'UNLOCK WITH FINGERPRINT').waitFor();
    },
  },
  {
    name: 'SignUp',
    from: 'guest',
    async show(page, { server, picture }) {
      const email = 'nadia@example.com';
      await openRoute(page, 'Auth');
      await button(page, 'Create new account').click();
      await page.getByLabel('EMAIL').fill(email);
      await page.getByRole('checkbox').click();
      await picture('terms');
      await button(page, 'CONTINUE').click();
      await page.getByLabel('VERIFICATION CODE').waitFor();
      await picture('code');
      await page.getByLabel('VERIFICATION CODE').fill(server.lastCode(email) ?? '');
      await button(page, 'VERIFY').click();
      await page.getByLabel('ALIAS').waitFor();
      await picture('details');
      await page.getByLabel(/^PASSWORD$/).fill('Quiet-Ridge-42');
      await button(page, 'CREATE ACCOUNT').scrollIntoViewIfNeeded();
    },
  },
  {
    name: 'Recovery',
    from: 'guest',
    async show(page, { server, picture }) {
      await openRoute(page, 'Auth');
      await button(page, 'Recover password').click();
      await page.getByLabel('EMAIL').fill(server.samples.player);
      await picture('email');
      await button(page, 'SEND CODE').click();
      await page.getByLabel('VERIFICATION CODE').waitFor();
      await page.getByLabel('VERIFICATION CODE').fill(server.lastCode(server.samples.player) ?? '');
      await button(page, 'VERIFY').click();
      await page.getByLabel(/^PASSWORD$/).fill('short');
    },
  },
];
