import { api } from '#/core/api';
import { loadOlder, markRead, syncInbox, unread } from './inboxSync';
import type { ServerNotification } from './inboxTable';

/** The server's inbox, newest first. */
let inbox: ServerNotification[];
let asked: string[];

const notifications = (newest: number, oldest: number): ServerNotification[] =>
  Array.from({ length: newest - oldest + 1 }, (_, index) => ({ id: newest - index, title: `${newest - index}` }));

beforeAll(() => {
  jest.spyOn(api, 'post').mockRejectedValue(new Error('no server'));
  jest.spyOn(api, 'get').mockImplementation(async (path): Promise<never> => {
    asked.push(path);
    const query = new URL(path, 'http://server').searchParams;
    const [after, before, limit] = ['after_id', 'before_id', 'limit'].map((name) => Number(query.get(name)));
    const matching = inbox.filter(({ id }) => id > after && (!before || id < before));
    const page = after ? matching.slice(-limit) : matching.slice(0, limit);
    const meta = { has_more_before: matching.length > limit, unread_count: inbox.length };
    return { data: page, meta } as never;
  });
});

test('the inbox starts with a window, catches up from there, and pages back', async () => {
  asked = [];
  inbox = notifications(100, 1);
  const first = await syncInbox();
  expect([first.items.length, first.items[0].id, first.unread, first.hasMoreBefore]).toEqual([30, 100, 100, true]);

  inbox = notifications(150, 1);
  const next = await syncInbox();
  expect([next.items.length, next.items[0].id, next.hasMoreBefore]).toEqual([80, 150, null]);

  const older = await loadOlder();
  expect([older.got, older.items.at(-1)?.id, older.hasMoreBefore]).toEqual([20, 51, true]);
  expect(asked).toEqual([
    '/notifications?limit=30',
    '/notifications?after_id=100&limit=50',
    '/notifications?after_id=150&limit=50',
    '/notifications?before_id=71&limit=20',
  ]);
});

test('a read mark of this device outlives the server that never heard of it', async () => {
  await markRead(60);
  const left = await unread();
  inbox = [{ id: 151, title: 'new' }, ...notifications(60, 60)];
  jest.mocked(api.get).mockResolvedValueOnce({ data: inbox });
  const { items } = await syncInbox();
  expect(items.filter(({ read }) => read).map(({ id }) => id)).toEqual([60]);
  expect(await unread()).toBe(left + 1);
});
