/** @jest-environment jsdom */
import { button, press, renderScreen, shownText, type } from '#/app/testing/render';
import { links } from '#/platform/sharing/links';
import { secureStorage } from '#/platform/storage/secureStorage';
import { Emergency } from './Emergency';

test.each([
  [undefined, false],
  ['Paraguay', true],
  ['Lesotho', false],
])('with the country %s the universal numbers show; said to be all there is: %s', async (country, said) => {
  await renderScreen('Emergency', Emergency, { user: { country } });
  expect(button('General emergency 911 — Call')).toBeDefined();
  expect(shownText().includes('no official numbers')).toBe(said);
});

test('abroad the numbers are those of the position, unless another country is chosen, and each dials itself', async () => {
  const fix = { code: 'GB', lat: 51.5, lon: -0.12, at: Date.now(), accuracyM: 12 };
  await secureStorage.set('halvorex.emergency.fix', JSON.stringify(fix));
  const dialled = jest.spyOn(links, 'open').mockResolvedValue();
  await renderScreen('Emergency', Emergency, { user: { country: 'Spain' } });
  expect(shownText()).toContain('LAT51.50000LONG-0.12000± 12 m');
  await press('Police 112 — Call');

  await press('🇬🇧  UNITED KINGDOMBy your location▾');
  await press('Country: 🇬🇧  United Kingdom');
  await type('Search…', 'jp');
  await press('🇯🇵  Japan');
  await press('Medical 119 — Call');
  expect(dialled.mock.calls).toEqual([['tel:112'], ['tel:119']]);
});

test('a position of 12 November is not taken for one of 11 December', async () => {
  const fix = { code: null, lat: 51.5, lon: -0.12, at: Date.parse('2026-11-12T12:00Z') };
  await secureStorage.set('halvorex.emergency.fix', JSON.stringify(fix));
  await renderScreen('Emergency', Emergency);
  expect(shownText()).toContain('Nov 12, 2026');
});
