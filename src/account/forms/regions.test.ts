import { countryByCode } from '#/account/countries';
import { REGIONS, regionsForCode, regionsForCountryName } from './regions';

test.each([
  [' argentina ', 24, 'Buenos Aires'],
  ['Alemania', 16, 'Baden-Württemberg'],
  ['Aruba', 1, 'Aruba'],
  ['Slovenia', 206, 'Ajdovscina'],
  ['España', 52, 'Albacete'],
  ['AR', 0, undefined],
  ['', 0, undefined],
])('%j has %d regions', (country, count, first) => {
  const regions = regionsForCountryName(country);
  expect([regions.length, regions[0]]).toEqual([count, first]);
});

test('a list belongs to who asked for it', () => {
  regionsForCode('AR').reverse();
  expect(regionsForCode('AR')[0]).toBe('Buenos Aires');
  expect(regionsForCode('ar')).toEqual([]);
});

// A picker tells its choices apart by their names.
test('every list can fill a picker', () => {
  for (const [code, names] of Object.entries(REGIONS)) {
    expect(countryByCode(code)).toBeDefined();
    expect(new Set(names.map((name) => name.trim().toLowerCase())).size).toBe(names.length);
    expect(names.filter((name) => name === '' || name !== name.trim())).toEqual([]);
  }
});
