/** @jest-environment jsdom */
import { renderScreen, shownText } from '#/app/testing/render';
import { api } from '#/core/api';
import { PhoneMount } from './PhoneMount';

const RIGHT = { hand: 'r', model_url: 'http://localhost/r.glb', stl_url: 'http://localhost/r.stl' };

test.each([
  [{ variants: [null, { hand: {} }, RIGHT] }, 'DOWNLOAD'],
  [{ variants: 'text' }, 'connection'],
  [null, 'connection'],
])('after the answer %j the screen says %s', async (answer, text) => {
  jest.spyOn(api, 'get').mockResolvedValue(answer);
  await renderScreen('PhoneMount', PhoneMount, { user: {} });
  expect(shownText()).toContain(text);
});
