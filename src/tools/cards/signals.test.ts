import { loadCatalog } from '#/i18n/t';
import { findSignals } from './signals';

const found = (query: string, category = 'all', lang = 'en') =>
  findSignals(query, category, lang).map(({ cat, signals }) => `${cat}: ${signals.map(({ id }) => id).join(' ')}`);

test.each([
  ['door', 'all', ['people: breacher', 'places: door', 'commands: enter']],
  ['go', 'all', ['places: around', 'commands: enter go']],
  ['  DOG ', 'all', ['people: dog']],
  ['', 'weapons', ['weapons: automatic pistol rifle shotgun']],
  ['door', 'commands', ['commands: enter']],
  ['door', 'movement', []],
  // Neither a category's label nor a formation's text is searched.
  ['markers', 'all', []],
  ['diamond', 'all', []],
])('"%s" in %s', (query, category, expected) => {
  expect(found(query, category)).toEqual(expected);
});

test('accents may be left out', async () => {
  await loadCatalog('es');
  expect(found('vehiculo', 'all', 'es')).toEqual(['places: vehicle']);
});

test('without a query every signal is there, by category', () => {
  expect(findSignals(' ', 'all', 'en').map(({ cat, signals }) => [cat, signals.length])).toEqual([
    ['people', 12],
    ['weapons', 4],
    ['places', 4],
    ['commands', 15],
    ['movement', 5],
  ]);
});
