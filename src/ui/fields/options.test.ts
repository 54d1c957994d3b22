import { searchOptions } from './options';

const countries = [
  { value: 'FR', label: 'France', hint: '+33' },
  { value: 'ES', label: 'Spain', hint: '+34', abbreviations: ['ES', 'AN'] },
  { value: 'AQ', label: 'Antarctica' },
];

test.each([
  ['   ', ['FR', 'ES', 'AQ']],
  [' SPA ', ['ES']],
  ['+3', ['FR', 'ES']],
  [' es ', ['ES']],
  ['an', ['ES', 'FR', 'AQ']],
  ['a', ['FR', 'ES', 'AQ']],
  ['xyz', []],
])('searching for %j finds %j', (text, found) => {
  expect(searchOptions(countries, text).map((option) => option.value)).toEqual(found);
});
