/** @jest-environment jsdom */
import { button, renderScreen, shownText } from '#/app/testing/render';
import { Emergency } from './Emergency';

test.each([
  [undefined, false],
  ['Mexico', true],
  ['Lesotho', false],
])('with the country %s the universal numbers show; said to have published none: %s', async (country, said) => {
  await renderScreen('Emergency', Emergency, { user: { country } });
  expect(button('General emergency 911 — Call')).toBeDefined();
  expect(shownText().includes('No official numbers')).toBe(said);
});
