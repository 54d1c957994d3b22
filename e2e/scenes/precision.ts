/*
 * Measures a shot group in two ways: by tapping the impacts on the screen, and by letting the
 * camera calibrate, measure the distance and look for holes. The camera scene feeds a computed
 * photo of the printed target to the page, so its results do not depend on a real lens.
 */
import { button, field } from '../app';
import { showToCamera } from '../camera';
import type { Scene } from '../scene';
import { capture, onScreen, openTool, photoOf, printTarget, type Spot } from '../shotTarget';

const GROUP: Spot[] = [
  [-3.6, 1],
  [-2.5, 0],
  [-1.6, 3.1],
  [-3, 4],
  [0.4, 2.2],
  [-0.7, 0.8],
];

export const scenes: Scene[] = [
  {
    name: 'Precision-taps',
    from: 'guest',
    async show(page, { picture }) {
      await openTool(page);
      await field(page, 'DISTANCE').fill('15');
      await button(page, 'START').click();
      // onScreen() turns a spot on the target into the x and y of the mouse. It is asked again
      // before each click, in case the layout has moved.
      for (const spot of GROUP) await page.mouse.click(...(await onScreen(page, spot)));
      await picture('mark');
      await button(page, 'CAPTURE + DETECT RED').click();
      await picture('permission');
      await button(page, 'Close').click();
      await button(page, 'REGISTER').click();
      // Declares one impact more than the six that were tapped.
      await field(page, 'IMPACTS').fill('7');
      await picture('shots');
      await button(page, 'OK').click();
      await picture('result');
      await button(page, 'SAVE SESSION').scrollIntoViewIfNeeded();
      await picture('unsaved');
      await button(page, 'SAVE SESSION').click();
      await button(page, 'DONE').scrollIntoViewIfNeeded();
    },
  },
  {
    name: 'Precision-camera',
    from: 'guest',
    async show(page, { picture }) {
      await openTool(page);
      await showToCamera(page, await photoOf(await printTarget(page), { distanceM: 0.5 }));
      await button(page, 'MEASURE').click();
      // Must equal the distanceM of the photo above, or the calibration would be wrong and the
      // later reading with it.
      await field(page, 'KNOWN DISTANCE').fill('0.5');
      await picture('calibrate');
      await capture(page, 'CALIBRATE');
      await page.getByText('Calibrated.').waitFor();
      await picture('calibrated');
      await capture(page, 'CAPTURE');
      await button(page, 'USE').waitFor();
      await picture('reading');
      await button(page, 'USE').click();
      await picture('measured');
      await button(page, 'START').click();
      await button(page, 'DETECT (ONE PHOTO)').click();
      await capture(page, 'DETECT (ONE PHOTO)');
      // The target in the photo is printed without holes, so finding nothing is the expected end.
      await page.getByText('No impacts found.').waitFor();
    },
  },
];
