/** @jest-environment jsdom */
import { button, currentRoute, press, renderScreen, settle, shownText } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { navigationRef } from '#/core/navigation/routes';
import { withdrawGame } from '#/games/signup/requests';
import { aGame } from '#/games/testing/game';
import { GameDetail } from './GameDetail';
import { Games } from './Games';

const games = (signed: boolean) => ({ games: [aGame({ signed, signed_status: signed ? 'going' : null })] });

test('a withdrawal whose answer got lost shows all the same', async () => {
  const get = jest.spyOn(api, 'get').mockResolvedValue(games(true));
  await renderScreen('GameDetail', GameDetail, { params: { publicId: 'g1' }, user: {} });
  jest.spyOn(api, 'del').mockImplementation(async () => {
    get.mockResolvedValue(games(false));
    throw new ApiError('err_network', 0);
  });
  await press('WITHDRAW');
  await press('WITHDRAW', 1);
  expect(shownText()).toContain('Something went wrong');
  expect(button('SIGN UP')).toBeDefined();
});

test('whoever went back to the list before the server had answered sees the withdrawal there', async () => {
  const get = jest.spyOn(api, 'get').mockResolvedValue(games(true));
  await renderScreen('GameDetail', Games, { user: {} });
  expect(shownText()).toContain('SIGNED UP');
  get.mockResolvedValue(games(false));
  jest.spyOn(api, 'del').mockResolvedValue(null);
  await settle(() => withdrawGame('g1'));
  expect(shownText()).not.toContain('SIGNED UP');
});

test('whoever backed out of the sign-in after the session had ended is asked again for their gear and to withdraw', async () => {
  const rental = { allowed: true, count: 1, capacity: 2 };
  const game = aGame({ signed: true, signed_status: 'going', signed_loadout: 'rental', rental });
  jest.spyOn(api, 'get').mockResolvedValue({ games: [game] });
  await renderScreen('GameDetail', GameDetail, { params: { publicId: 'g1' }, leadsTo: ['Auth', 'SignupFlow'] });
  for (const name of ['RESERVE GEAR', 'WITHDRAW']) {
    await press(name);
    expect(currentRoute()?.name).toBe('Auth');
    await settle(() => navigationRef.goBack());
  }
});
