import { type CountryCode, getCountryCallingCode, isSupportedCountry } from 'libphonenumber-js/max';
import {
  COUNTRIES,
  countryByCode,
  countryByName,
  countryLabel,
  dialForCode,
  flagAndLabel,
  isCountryCode,
} from './countries';

test.each([
  ['  argentina ', 'AR'],
  ['ESPAÑA', 'ES'],
  ['spain', 'ES'],
  ['Türkiye', 'TR'],
  ['\u00a0Turquía\n', 'TR'],
  ['Espana', undefined],
  ['Turkey', undefined],
  ['AR', undefined],
  ['   ', undefined],
  [null, undefined],
])('the name %j is that of %s', (name, code) => {
  expect(countryByName(name)?.code).toBe(code);
});

test.each([
  ['XK', 'Kosovo'],
  ['xk', undefined],
  [' AR', undefined],
  ['AQ', undefined],
  ['', undefined],
])('the code %j is that of %s', (code, name) => {
  expect(countryByCode(code)?.name).toBe(name);
});

test('only two capital letters make a country code', () => {
  expect(['AR', 'XK', 'ar', 'ARG', 'AR\n', '../AR', '', null, ['AR']].filter(isCountryCode)).toEqual(['AR', 'XK']);
});

test('each country is found by all its names and shown in the language of the user', () => {
  expect(COUNTRIES).toHaveLength(248);
  for (const country of COUNTRIES) {
    expect([countryByCode(country.code), countryByName(country.name), countryByName(country.es)]).toEqual(
      Array(3).fill(country),
    );
  }
  const [spain, bonaire] = [countryByCode('ES'), countryByCode('BQ')];
  if (!spain || !bonaire) throw new Error('missing');
  expect([countryLabel(spain, 'es'), countryLabel(spain, 'pt')]).toEqual(['España', 'Spain']);
  expect([flagAndLabel(spain, 'en'), flagAndLabel(bonaire, 'en')]).toEqual(['🇪🇸  Spain', 'Caribbean Netherlands']);
});

test('dialling prefixes agree with the numbering plans', () => {
  const wrong = COUNTRIES.filter(
    ({ code, dial }) =>
      !/^\+\d{1,5}$/.test(dial) ||
      (isSupportedCountry(code) && !dial.startsWith(`+${getCountryCallingCode(code as CountryCode)}`)),
  );
  expect(wrong).toEqual([]);
  expect(['US', 'JM', 'SJ', 'xx', ''].map(dialForCode)).toEqual(['+1', '+1876', '+4779', '', '']);
});
