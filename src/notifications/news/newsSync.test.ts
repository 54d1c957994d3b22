/*
 * Runs the news sync against a mocked API and checks what ends up stored: the order, the read
 * marks, the filtering of links and the handling of bad answers.
 */
import { api } from '#/core/api';
import { local, markRead, sync } from './newsSync';

const item = (id: string, published_at: string | null, title = id) => ({ id, title, published_at });

test('the news follow the server, newest first, and keep what was read here', async () => {
  const get = jest.spyOn(api, 'get');
  // Sent out of order on purpose; the item without a date has to end up last.
  get.mockResolvedValueOnce({
    announcements: [item('old', '2026-01-01'), item('undated', null), item('new', '2026-02-01')],
  });
  expect((await sync()).map(({ id }) => id)).toEqual(['new', 'old', 'undated']);

  await markRead('old');
  get.mockResolvedValueOnce({ announcements: [item('old', '2026-01-01', 'Changed')] });
  expect(await sync()).toMatchObject([{ id: 'old', title: 'Changed', read: true }]);

  // An answer without the list counts as an empty list, so the stored news go.
  get.mockResolvedValueOnce({});
  expect(await sync()).toEqual([]);
});

test('only web links come through, and an answer that cannot be read keeps the stored news', async () => {
  const urls = [' HTTPS://example.com/A', 'javascript:alert(1)', 'intent://x#https://', 'file:///etc', 7];
  // Without dates the descending id decides, so ids 9 down to 5 keep the rows in the order of the
  // urls. The numeric title falls back to empty text instead of costing the item.
  const announcements = urls.map((url, index) => ({ id: `${9 - index}`, title: 4, link: { url } }));
  const get = jest.spyOn(api, 'get').mockResolvedValueOnce({ announcements: [...announcements, { title: 'no id' }] });
  const stored = await sync();
  expect(stored.map(({ link }) => link?.url ?? null)).toEqual(['https://example.com/A', null, null, null, null]);

  // Both answers fail the parse, which happens before anything stored is replaced.
  for (const answer of [null, { announcements: 'none' }]) {
    get.mockResolvedValueOnce(answer);
    await expect(sync()).rejects.toThrow();
  }
  expect(await local()).toEqual(stored);
});
