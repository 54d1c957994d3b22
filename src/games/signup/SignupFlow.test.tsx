/** @jest-environment jsdom */
import { button, currentRoute, press, renderScreen, settle, shownText } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { navigationRef } from '#/core/navigation/routes';
import { aGame } from '#/games/testing/game';
import { SignupFlow } from './SignupFlow';

const game = aGame({ public_id: 'a/b' });

/** A server whose configuration has no waiver. */
const answerWith = (answer: object) =>
  jest.spyOn(api, 'get').mockImplementation(async (path) => (path === '/config' ? {} : answer));

test('two taps send one sign-up, and its late answer closes no other screen', async () => {
  answerWith({});
  let answer = (_verdict: object) => {};
  const post = jest.spyOn(api, 'post').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await renderScreen('SignupFlow', SignupFlow, { params: { game }, leadsTo: ['About'] });

  const confirm = button('CONFIRM SIGN-UP');
  await settle(() => [confirm.click(), confirm.click()]);
  expect(post.mock.calls).toEqual([['/games/a%2Fb/signup', { loadout: 'byop', accepted_waiver: true }]]);

  await press('BACK');
  await settle(() => navigationRef.navigate('About'));
  await settle(() => answer({ ok: true, status: 'going' }));
  expect(currentRoute()?.name).toBe('About');
});

test('a package starts with the first units to be had, and a refusal keeps the choice', async () => {
  const unit = (id: number, fields = {}) => ({ id, item_id: `u${id}`, name: `Unit ${id}`, available: 1, ...fields });
  const categories = [
    { key: 'primary', options: [unit(1, { sold_out: true }), unit(2, { item_id: null }), unit(3)] },
    { key: 'sidearm', options: [unit(4, { sold_out: true })] },
  ];
  answerWith({
    packages: [
      { id: 'a', name: 'A', price: 1500, currency: 'USD', sold_out: true },
      { id: 'b', name: 'B', price: 1500, available: 2, categories },
      { id: 'c', name: 'Without a price' },
    ],
    current: { package_id: 'a', picks: { mask: 'u9' } },
  });
  const post = jest.spyOn(api, 'post').mockResolvedValue({ ok: false, message: 'Just taken.' });
  await renderScreen('SignupFlow', SignupFlow, { params: { game, reserve: true } });
  expect(shownText()).toContain('Estimated totalUS$1.500');
  expect(shownText()).not.toContain('Without a price');

  await press('B2 available$1.500');
  await press('Unit 21');
  await press('CONFIRM & RESERVE');
  expect(post.mock.calls).toEqual([['/games/a%2Fb/reserve', { package_id: 'b', picks: { primary: 'u3' } }]]);
  expect(shownText()).toContain('Just taken.');
  expect(shownText()).toContain('Estimated total$1.500');
});

test('packages that did not come because the session had ended are there after the sign-in', async () => {
  jest.spyOn(api, 'get').mockImplementation(async () => {
    navigationRef.navigate('Auth');
    throw new Error('signed out');
  });
  await renderScreen('SignupFlow', SignupFlow, { params: { game, reserve: true }, leadsTo: ['Auth'] });
  answerWith({ packages: [{ id: 'a', name: 'Rifleman', price: 1500 }] });
  await settle(() => navigationRef.goBack());
  expect(shownText()).toContain('Rifleman');
});

test('whoever backed out of the sign-in after the session had ended is asked again, not told to try again', async () => {
  answerWith({});
  jest.spyOn(api, 'post').mockRejectedValue(new ApiError('unauthenticated', 401));
  await renderScreen('SignupFlow', SignupFlow, { params: { game }, leadsTo: ['Auth'] });
  await press('CONFIRM SIGN-UP');
  expect(currentRoute()?.name).toBe('Auth');
  expect(shownText()).not.toContain('Could not sign up');
});
