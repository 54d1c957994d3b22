/** @jest-environment jsdom */
import { press, render, shownText } from '#/app/testing/render';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { gallery } from '#/platform/sharing/gallery';
import { print } from '#/platform/sharing/print';
import { documents } from '#/platform/storage/files';
import { MarkerView } from './MarkerView';
import { shareMarkerPdf } from './markerExport';

const PDF = 'PDF + SHARE';
const SAVE = 'SAVE PNG TO GALLERY';
const FAILED = 'Could not export the marker';

const open = () => render(<MarkerView visible lang="en" onClose={() => {}} />);

beforeEach(() => jest.spyOn(HalvorexAruco, 'generate').mockResolvedValue('iVBORw=='));

test.each([
  [SAVE, 'Gallery permission denied', () => jest.spyOn(gallery, 'requestPermission').mockResolvedValue(false)],
  [SAVE, FAILED, () => jest.spyOn(gallery, 'savePng').mockResolvedValue(false)],
  [SAVE, FAILED, () => jest.spyOn(documents, 'writeBytes').mockRejectedValue(new Error('disk full'))],
  [PDF, FAILED, () => jest.spyOn(print, 'a4').mockRejectedValue(new Error('no web view'))],
  [PDF, 'Generating and printing the marker needs', () => jest.spyOn(print, 'a4').mockResolvedValue(false)],
])('%s that goes wrong says "%s"', async (action, text, breakIt) => {
  breakIt();
  await open();
  await press(action);
  expect(shownText()).toContain(text);
});

test('without a picture of the marker, no empty page is printed', async () => {
  jest.spyOn(HalvorexAruco, 'generate').mockRejectedValue(new Error('timed out'));
  const printing = jest.spyOn(print, 'a4');
  await open();
  await press(PDF);
  expect(shownText()).toContain('Generating and printing the marker needs');
  expect(printing).not.toHaveBeenCalled();
});

test('the caption goes onto the page as text', async () => {
  const printing = jest.spyOn(print, 'a4').mockResolvedValue(true);
  const caption = '</p><img src="x"> &amp; l\'échelle';
  await shareMarkerPdf('iVBORw==', 150, caption, 'Marker');
  expect(new DOMParser().parseFromString(printing.mock.calls[0][0].html, 'text/html').body.textContent).toBe(caption);
});
