/** @jest-environment jsdom */
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { print } from '#/platform/sharing/print';
import { shareTargetPdf } from './targetSheet';

// Both tests replace methods of shared objects, so the originals have to be back before the next
// one.
afterEach(() => jest.restoreAllMocks());

test('the note goes onto the sheet as text', async () => {
  jest.spyOn(HalvorexAruco, 'generate').mockResolvedValue('iVBORw==');
  const printing = jest.spyOn(print, 'a4').mockResolvedValue(true);
  // Put in raw, this would end the text element and draw a circle, and its entity would read back
  // as a bare sign. It is found as the last element because the note is drawn last.
  const note = '</text><circle r="99"/> &lt; 100 %';
  expect(await shareTargetPdf(note, 'Target')).toEqual({ ok: true });
  const page = new DOMParser().parseFromString(printing.mock.calls[0][0].html, 'text/html');
  expect(page.querySelector('svg')?.lastElementChild?.textContent).toBe(note);
});

test('a sheet that lacks a marker is not printed', async () => {
  // One marker succeeds and the next fails.
  jest.spyOn(HalvorexAruco, 'generate').mockResolvedValueOnce('iVBORw==').mockRejectedValue(new Error('timed out'));
  const printing = jest.spyOn(print, 'a4');
  expect(await shareTargetPdf('', 'Target')).toEqual({ ok: false, reason: 'unavailable' });
  expect(printing).not.toHaveBeenCalled();
});
