/** @jest-environment jsdom */
import type { User } from '#/account/user';
import { press, renderScreen, shownText } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { MissionCard } from './MissionCard';

test('only the server can say that there is no mission', async () => {
  const user = { id: 'u1' } as User;
  const get = jest.spyOn(api, 'get').mockRejectedValue(new ApiError('err_network', 0));
  await renderScreen('About', () => <MissionCard user={user} />, { user });
  expect(shownText()).toContain('Could not load games.');
  expect(shownText()).not.toContain('No pending mission order.');
  get.mockResolvedValue({ games: [] });
  await press('Retry');
  expect(shownText()).toContain('No pending mission order.');
});
