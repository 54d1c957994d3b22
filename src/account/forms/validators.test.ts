import { getCountries, getCountryCallingCode } from 'libphonenumber-js/max';
import examples from 'libphonenumber-js/mobile/examples';
import {
  formatPhoneAsYouType,
  isEmail,
  isValidDate,
  isValidPhone,
  maskDate,
  nationalFromE164,
  toE164,
} from './validators';

test.each([
  [' ana@example.org ', true],
  ['ana@mail.example.co.uk', true],
  ['an a@example.org', false],
  ['ana@b@example.org', false],
  ['ana@example', false],
  ['ana@example.o', false],
])('%j as an e-mail address: %s', (text, expected) => {
  expect(isEmail(text)).toBe(expected);
});

test.each([
  ['11 2345-6789', 'AR', '+541123456789'],
  ['612 34 56 78', 'ES', '+34612345678'],
  [' +34 612 34 56 78', 'AR', '+34612345678'],
  ['612 34 56 7', 'ES', null],
  ['999 99 99 99', 'ES', null],
  ['612 34 56 78', 'AR', null],
  ['hello', 'ES', null],
])('%j typed for %s is %s', (text, country, e164) => {
  expect([toE164(text, country), isValidPhone(text, country)]).toEqual([e164, e164 !== null]);
});

test('an empty phone text is valid and no number', () => {
  expect([isValidPhone('  ', 'AR'), toE164('  ', 'AR')]).toEqual([true, null]);
});

test('a stored number of any country survives being shown and typed again', () => {
  const broken = getCountries().filter((country) => {
    const stored = `+${getCountryCallingCode(country)}${examples[country]}`;
    const parts = nationalFromE164(stored);
    return toE164(formatPhoneAsYouType(parts.national, parts.country), parts.country) !== stored;
  });
  expect(broken).toEqual([]);
});

test('what can not be read as an international number stays as it is', () => {
  expect(nationalFromE164('11 2345 6789')).toEqual({ country: '', national: '11 2345 6789' });
  expect(nationalFromE164(null)).toEqual({ country: '', national: '' });
});

describe('dates', () => {
  beforeAll(() => jest.useFakeTimers({ now: new Date('2026-05-10T22:00:00Z') }));
  afterAll(() => jest.useRealTimers());

  test.each([
    ['2026-05-10', true],
    ['2026-05-11', false],
    ['2024-02-29', true],
    ['2025-02-29', false],
    ['2025-04-31', false],
    ['2025-13-01', false],
    ['2025-1-01', false],
    ['1899-12-31', false],
  ])('%s: %s', (text, expected) => {
    expect(isValidDate(text)).toBe(expected);
  });

  test('an earlier first year can be allowed', () => {
    expect(isValidDate('1899-12-31', { minYear: 1800 })).toBe(true);
  });
});

test.each([
  ['2020', '2020'],
  ['20201', '2020-1'],
  ['2020-', '2020'],
  ['2020/11/30', '2020-11-30'],
  ['2020113045', '2020-11-30'],
  ['abc', ''],
])('%s is masked as %s', (text, masked) => {
  expect(maskDate(text)).toBe(masked);
});
