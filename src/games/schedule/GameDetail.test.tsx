/** @jest-environment jsdom */
import { button, press, renderScreen, shownText } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { aGame } from '#/games/testing/game';
import { GameDetail } from './GameDetail';

test('a withdrawal whose answer got lost shows all the same', async () => {
  const games = (signed: boolean) => ({ games: [aGame({ signed, signed_status: signed ? 'going' : null })] });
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
