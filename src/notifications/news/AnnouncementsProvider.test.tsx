/** @jest-environment jsdom */
import { render, settle } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { AnnouncementsProvider, type NewsContext, useAnnouncements } from './AnnouncementsProvider';

/**
 * Holds the context from Probe's latest render, so the test can call its functions from outside
 * React.
 */
let news: NewsContext;

function Probe() {
  news = useAnnouncements();
  return null;
}

const startAs = (id: string) =>
  render(
    <AnnouncementsProvider>
      <Probe />
    </AnnouncementsProvider>,
    { user: { id } },
  );

test('fresh news are asked for only by force, and stored ones show offline to their reader alone', async () => {
  const get = jest.spyOn(api, 'get').mockResolvedValue({ announcements: [{ id: 'a' }, { id: 'b' }] });
  await startAs('dana');
  await settle(() => news.markRead('a'));
  // Forgets the calls made on mounting but keeps the mocked answer, so the next count starts at
  // zero.
  get.mockClear();
  await settle(() => news.refresh());
  expect(get).not.toHaveBeenCalled();
  await settle(() => news.refresh(true));
  expect([get.mock.calls.length, news.unread]).toEqual([1, 1]);

  get.mockRejectedValue(new ApiError('err_network', 0));
  await startAs('dana');
  // Neither item has a date, so the descending id decides and b precedes a.
  expect(news).toMatchObject({ items: [{ read: false }, { id: 'a', read: true }], unread: 1, failed: true });
  // The store is emptied for a new reader before the request fails, so nothing of dana's is left
  // to show.
  await startAs('sam');
  expect(news.items).toEqual([]);
});
