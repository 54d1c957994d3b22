import { button, openRoute } from '../app';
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
