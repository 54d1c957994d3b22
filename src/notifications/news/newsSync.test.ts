import { api } from '#/core/api';
import { markRead, sync } from './newsSync';

const item = (id: string, published_at: string | null, title = id) => ({ id, title, published_at });

test('the news follow the server, newest first, and keep what was read here', async () => {
  const get = jest.spyOn(api, 'get');
  get.mockResolvedValueOnce({
    announcements: [item('old', '2026-01-01'), item('undated', null), item('new', '2026-02-01')],
  });
  expect((await sync()).map(({ id }) => id)).toEqual(['new', 'old', 'undated']);

  await markRead('old');
  get.mockResolvedValueOnce({ announcements: [item('old', '2026-01-01', 'Changed')] });
  expect(await sync()).toMatchObject([{ id: 'old', title: 'Changed', read: true }]);

  get.mockResolvedValueOnce({});
  expect(await sync()).toEqual([]);
});
