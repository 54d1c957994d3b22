/*
 * Pins down the texts for amounts and dates, above all at rounding, signs and unusable input.
 */
import { fmtFriendly, fmtFriendlyDate, money } from './format';

test.each([
  [12_500, 'EUR', '$12.500'],
  [1_234_567.5, 'USD', 'US$1.234.568'],
  [-2.5, 'USD', '-US$3'],
  [-1500, 'USD', '-US$1.500'],
  [999, null, '$999'],
  [0, 'USD', 'US$0'],
  [-0.4, 'ARS', '$0'],
])('%d %s reads %s', (amount, currency, text) => {
  expect(money(amount, currency)).toBe(text);
});

test('dates read in Spanish or English, and what is no date reads as nothing', () => {
  // Built from local parts and not from a fixed ISO text, so 09:05 is expected rightly in
  // whichever time zone the test runs.
  const saturday = new Date(2025, 5, 7, 9, 5).toISOString();
  expect(fmtFriendly(saturday, 'es')).toBe('Sáb 7 jun · 09:05');
  expect(fmtFriendly(saturday, 'de')).toBe('Sat 7 Jun · 09:05');
  expect(fmtFriendlyDate(saturday, 'en')).toBe('Sat 7 Jun');
  expect([null, '', 'soon'].map((text) => fmtFriendly(text, 'en'))).toEqual([null, null, null]);
});
