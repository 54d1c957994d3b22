import { fmtDate, fmtDateTime } from './dates';

test.each([
  ['2024-05-01', '01/05/2024'],
  [new Date(2024, 11, 31, 0, 30).toISOString(), '31/12/2024'],
  [new Date(2024, 11, 31, 23, 30).toISOString(), '31/12/2024'],
  ['soon', '—'],
  ['', '—'],
  [null, '—'],
])('%s shows as the local day %s', (text, shown) => {
  expect(fmtDate(text)).toBe(shown);
});

test('a short date and time, or nothing', () => {
  expect(fmtDateTime('2027-03-05T14:07:00')).toBe('05/03 · 14:07');
  expect(fmtDateTime('2027-03-05T14:07:00', '')).toBe('05/03 14:07');
  expect([null, undefined, '', 'soon'].map((value) => fmtDateTime(value))).toEqual([null, null, null, null]);
});
