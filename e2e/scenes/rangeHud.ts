/*
 * Operates the controls that lie over the shooting range: the drawer, the wind and target editors,
 * the scope and the zeroing. One scene fires from a plain marker, one owns a scoped replica, and
 * one tilts the phone. Order matters, since controls are found by name and many exist only while
 * their panel is open.
 */
import type { Page } from '@playwright/test';
import { aimAt, enterStage, fire, openRange, rangeReady } from '../range';
import { askToZero, closeDrawer, control, ownScopedReplica, toggle } from '../rangeHud';
import type { Scene } from '../scene';
import { feelGravity } from '../sensors';

/**
 * Clicks one after the other, because a later name may appear only through the click before it.
 */
async function click(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await control(page, name).click();
}

export const scenes: Scene[] = [
  {
    name: 'RangeHud-practice',
    context: { permissions: ['geolocation'], geolocation: { latitude: 40.4, longitude: -3.7 } },
    async show(page, { picture }) {
      await enterStage(page);
      await rangeReady(page);
      await picture('calibration');
      await click(page, /ADVANCED/);
      await picture('advanced');
      await click(page, 'DONE', 'SETTINGS');
      await picture('drawer');
      await click(page, 'MARKER · BALLISTICS', /^WIND/, 'DISPLAY');
      // The weather needs a place, which the scene's context grants and fixes. The wait for °C
      // makes sure that an answer has arrived before the picture.
      await toggle(page, 'Live weather').click();
      await page.getByText('°C').waitFor();
      await picture('wind');
      await closeDrawer(page);
      // Three aims at different heights, so that the shots and their log differ.
      for (const elevation of [0, -2, 3]) {
        await aimAt(page, 0, elevation);
        await fire(page);
      }
      await picture('shots');
      await click(page, 'Shots');
      await picture('log');
      // The second click on Shots closes the log again, before the target editor opens.
      await click(page, 'Shots', 'TARGETS', /^RANGE/);
      await picture('editor');
      await page.getByRole('tab', { name: 'PATTERN' }).click();
      await picture('patterns');
      await click(page, 'WALK');
      await picture('walk');
      await click(page, 'DRONE');
    },
  },
  {
    name: 'RangeHud-sight',
    from: 'guest',
    async show(page, { picture }) {
      // The replica must be stored before the range opens, so that it is among the sources to
      // choose from.
      await ownScopedReplica(page);
      await openRange(page);
      await click(page, /^CUSTOM/);
      await picture('sources');
      await page.getByRole('radio', { name: 'Nordwind DMR' }).click();
      await click(page, 'MIRA');
      await fire(page);
      await picture('scope');
      await click(page, 'EXIT SCOPE', 'SETTINGS');
      await picture('locked');
      await click(page, 'MARKER · BALLISTICS');
      // Without `exact`, getByText also matches longer texts that contain the word, in any case.
      await page.getByText('TRIGGER', { exact: true }).click();
      await page.getByText('Key', { exact: true }).click();
      await picture('trigger');
      // Goes back to Touch, so that the Key setting does not carry over into the zeroing.
      await page.getByText('Touch', { exact: true }).click();
      await closeDrawer(page);
      await click(page, 'EXIT');
      await askToZero(page);
      await rangeReady(page);
      await click(page, 'ELEV +', 'ELEV +');
    },
  },
  {
    name: 'RangeHud-flat',
    from: 'guest',
    async show(page) {
      const pull = await feelGravity(page);
      await pull(9.8, 0);
      await openRange(page);
      // Moves the pull from the first axis to the second, as for a phone laid flat, which brings
      // up the request to hold it upright.
      await pull(1, 9.8);
      await page.getByText('HOLD THE PHONE UPRIGHT').waitFor();
    },
  },
];
