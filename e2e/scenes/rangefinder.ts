/*
 * Takes the camera rangefinder through permission, calibration, a reading and a failed search,
 * then opens the printable marker. Computed images stand in front of the camera and are swapped
 * between captures.
 */
import { button } from '../app';
import { previewRuns, showToCamera } from '../camera';
import { closeDialog } from '../chrono';
import { markerAt, openCameraCalibration, withoutMarker } from '../rangefinder';
import type { Scene } from '../scene';
import { capture } from '../shotTarget';

export const scenes: Scene[] = [
  {
    name: 'Rangefinder',
    from: 'guest',
    async show(page, { picture }) {
      await openCameraCalibration(page);
      await button(page, 'GRANT CAMERA').waitFor();
      await picture('permission');
      // The image is put in place before access is granted, so the preview starts with the marker
      // in view.
      await showToCamera(page, await markerAt(2));
      await button(page, 'GRANT CAMERA').click();
      await previewRuns(page);
      await picture('calibrate');
      await capture(page, 'CALIBRATE');
      await page.getByText('Calibrated ✓').waitFor();
      // Calibration used the marker at 2. A different distance shows that the reading is measured
      // and not just repeated.
      await showToCamera(page, await markerAt(6));
      await capture(page, 'CAPTURE');
      await button(page, 'USE').waitFor();
      await picture('reading');
      await showToCamera(page, await withoutMarker());
      await capture(page, 'CAPTURE');
      await page.getByText('Marker not found').waitFor();
      await picture('noMarker');
      await closeDialog(page);
      await button(page, 'DOWNLOAD MARKER (PDF)').click();
      await page.getByRole('img', { name: 'RANGEFINDER MARKER' }).first().waitFor();
    },
  },
];
