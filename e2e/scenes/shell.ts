/*
 * Shows what the app asks outside its normal screens: language, safety and diagnostics at the
 * first start, the feedback survey, and the notices for leaving and for the simulator.
 */
import { conf } from '../../src/core/conf';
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
    name: 'Survey',
    from: 'firstStart',
    // Here the locale is the runner's en-GB, so the safety notice comes without a question about
    // language.
    async show(page, { picture }) {
      await button(page, 'Understood').click();
      await button(page, 'TURN ON DIAGNOSTICS').click();
      // The number of sessions comes from the app's own settings, so the scene still reaches the
      // survey if that limit changes. The reload then gives the app a new start at which to ask.
      for (let session = 0; session < conf.satisfaction.minSessions; session++) {
        await page.evaluate('halvorex.recordUsageSession()');
      }
      await page.reload();
      await button(page, 'SEND FEEDBACK').waitFor();
      await picture('blank');
      await page.getByRole('radio', { name: '2' }).click();
    },
  },
  {
    name: 'Notices',
    from: 'guest',
    async show(page, { picture }) {
      await page.keyboard.press('Escape');
      await picture('exit');
      await page.getByRole('dialog').waitFor();
      // The first Escape opened the exit dialog. This one dismisses it, or it would cover the
      // simulator button.
      await page.keyboard.press('Escape');
      await button(page, 'SHOOTING SIMULATOR').click();
      await button(page, 'UNDERSTOOD').waitFor();
    },
  },
];
