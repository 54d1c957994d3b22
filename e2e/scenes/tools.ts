/*
 * Visits single tools and puts each into a state that its plain route does not show, such as a
 * chosen country, a saved hop-up setting or a tilted compass. Most steps are clicks and typed
 * values; the compass instead gets its readings from simulated sensors.
 */
import { button, field, openRoute } from '../app';
import type { Scene } from '../scene';
import { feelGravity, feelNorth } from '../sensors';

export const scenes: Scene[] = [
  {
    name: 'Emergency-countries',
    from: 'guest',
    async show(page, { picture }) {
      await openRoute(page, 'Emergency');
      // The second round starts from the first country's screen, so it also shows that the choice
      // can be changed.
      for (const country of ['Lesotho', 'Guatemala']) {
        await button(page, '▾').first().click();
        await button(page, 'Country').last().click();
        await page.getByRole('dialog').getByRole('textbox').fill(country);
        await page.getByRole('dialog').getByText(country).click();
        await picture(country);
      }
      await button(page, '▾').first().click();
    },
  },
  {
    name: 'UtilityTool-signals-formation',
    from: 'guest',
    async show(page) {
      await openRoute(page, 'UtilityTool', { tool: 'signals' });
      await button(page, 'Wedge').click();
    },
  },
  {
    name: 'HopupLab',
    from: 'guest',
    async show(page, { picture }) {
      const dialog = page.getByRole('dialog');
      // Opens a dialog, takes its picture and waits until it has left the page. Without that wait
      // the next opener could still be covered, or `dialog` could match two.
      const visit = async (opener: string, step: string) => {
        await button(page, opener).click();
        await picture(step);
        await dialog.getByRole('button', { name: 'Close', exact: true }).click();
        await dialog.waitFor({ state: 'detached' });
      };
      await openRoute(page, 'UtilityTool', { tool: 'hopup' });
      await visit('NEXT', 'introduction');
      await field(page, 'BB (g)').fill('0.28');
      await button(page, 'SAVE').click();
      await picture('side');
      // The 1 counts the setting saved just above, so this visit has to follow SAVE.
      await visit('MEMORIES · 1', 'memories');
      await visit('DROP TABLE', 'table');
      await visit('Help: ENERGY', 'perception');
      await page.getByRole('radio').last().click();
      await page.mouse.wheel(0, 2000);
    },
  },
  {
    name: 'EffectiveRange-weights',
    from: 'guest',
    async show(page) {
      await openRoute(page, 'UtilityTool', { tool: 'range' });
      await button(page, 'FPS-vs-weight table').click();
    },
  },
  { name: 'PhoneMount-guest', from: 'guest', show: (page) => openRoute(page, 'PhoneMount') },
  {
    name: 'Compass',
    from: 'guest',
    async show(page, { picture }) {
      // Both sensors are set up before the compass opens, so its first reading is already the
      // simulated one. On a 16-point rose west-southwest runs from 236.25 to 258.75 degrees, so
      // 237 falls just inside.
      const turnTo = await feelNorth(page);
      const pull = await feelGravity(page);
      // West-southwest, among the longest names.
      await turnTo(237);
      await pull(0, 9.8);
      await openRoute(page, 'UtilityTool', { tool: 'compass' });
      await picture('level');
      // Nearly all of the pull moves to the other axis, so the main picture shows the phone raised
      // instead of level.
      await pull(9.8, 1);
    },
  },
];
