import { button } from '../app';
import type { Scene } from '../scene';

export const scenes: Scene[] = [
  {
    name: 'FirstStart',
    from: 'firstStart',
    // A language that the app lacks, so that it asks.
    context: { locale: 'ar-EG' },
    async show(page, { picture }) {
      await button(page, 'English').waitFor();
      await picture('language');
      await button(page, 'English').click();
      await button(page, 'Understood').waitFor();
      await picture('safety');
      await button(page, 'Understood').click();
      await picture('diagnostics');
      await button(page, 'Not now').click();
    },
  },
  {
    name: 'Notices',
    from: 'guest',
    async show(page, { picture }) {
      await page.keyboard.press('Escape');
      await picture('exit');
      await page.getByRole('dialog').waitFor();
      await page.keyboard.press('Escape');
      await button(page, 'SHOOTING SIMULATOR').click();
      await button(page, 'UNDERSTOOD').waitFor();
    },
  },
];
