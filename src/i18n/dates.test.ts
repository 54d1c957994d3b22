import { fmtDate } from './dates';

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
