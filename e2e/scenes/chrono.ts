import type { Page } from '@playwright/test';
import { button, expect, field, openRoute } from '../app';
import { calibrate, closeDialog, openChrono, openTab, WHILE_SHOOTING } from '../chrono';
import type { Scene } from '../scene';

/** Fires the demonstration's shot until `done` shows. */
async function simulateUntil(page: Page, done: string | RegExp): Promise<void> {
  await expect(async () => {
    await button(page, 'DEMO')
      .click({ timeout: 500 })
      .catch(() => {});
    await expect(page.getByText(done)).toBeVisible({ timeout: 1200 });
  }).toPass({ ...WHILE_SHOOTING, intervals: [0] });
}

export const scenes: Scene[] = [
  {
    name: 'Chrono-guide',
    from: 'guest',
    async show(page, { picture }) {
      await openRoute(page, 'UtilityTool', { tool: 'chrono' });
      for (let step = 1; step < 5; step++) {
        await button(page, 'NEXT').waitFor();
        await picture(`step${step}`);
        await button(page, 'NEXT').click();
      }
      await button(page, 'PRINT / EXPORT MARKER').scrollIntoViewIfNeeded();
    },
  },
  {
    name: 'Chrono-uncalibrated',
    from: 'guest',
    async show(page, { picture }) {
      await openChrono(page);
      await field(page, 'DISTANCE').fill('4');
      await button(page, 'MEASURE DISTANCE WITH CAMERA').click();
      await button(page, 'ADVANCED').click();
      await picture('advanced');
      await openTab(page, 'CALIBRATE');
      await picture('cards');
      await button(page, 'Help: TARGET SIGNATURE').click();
      await picture('help');
      await closeDialog(page);
      await field(page, 'OPTICAL').fill('300');
      await field(page, 'ACOUSTIC').fill('290');
      await button(page, 'SAVE OFFSET').click();
      await button(page, 'clear offset').waitFor();
      await page.getByText('Always use the SAME').scrollIntoViewIfNeeded();
    },
  },
  {
    name: 'Chrono-session',
    async show(page, { picture }) {
      // Without this there is no way to a microphone, and the demonstration takes its place.
      await page.evaluate(() => Reflect.deleteProperty(window, 'AudioWorkletNode'));
      // The list of tools fetches the rules that name the power category.
      await openRoute(page, 'Utilities');
      await openChrono(page);
      await openTab(page, 'CALIBRATE');
      await calibrate(page, 'MARKER SIGNATURE');
      await simulateUntil(page, 'Marker signature saved');
      await calibrate(page, 'TARGET SIGNATURE');
      await simulateUntil(page, /^[2-4]\/5$/);
      await picture('plate');
      await simulateUntil(page, 'RESONANCE');
      await picture('calibrated');
      await openTab(page, 'MEASURE');
      await button(page, 'START').click();
      await simulateUntil(page, /— [2-4]\/5$/);
      await picture('listening');
      await simulateUntil(page, /^9$/);
      await button(page, 'STOP').click();
      await button(page, 'SAVE TO MARKER').scrollIntoViewIfNeeded();
    },
  },
];
