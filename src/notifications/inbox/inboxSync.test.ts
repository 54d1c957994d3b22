import { api } from '#/core/api';
import { loadOlder, markRead, syncInbox, unread } from './inboxSync';

type Sent = { id: number; title: string };

/** The server's inbox, newest first. */
let inbox: Sent[];
let asked: string[];

const notifications = (newest: number, oldest: number): Sent[] =>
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

test('records of the wrong kind cost only themselves, and a server that ignores the cursor is asked once', async () => {
  const odd = { id: 152, type: 7, title: { html: 'x' }, body: [], data: 'Command', created_at: 3 };
  const page = [odd, null, { id: '153' }, ...notifications(150, 104)];
  asked = [];
  jest.mocked(api.get).mockResolvedValueOnce({ data: page, meta: { unread_count: 'many' } });
  const { items } = await syncInbox();
  expect(items[0]).toMatchObject({ id: 152, type: null, title: '', body: '', data: {}, created_at: null });
  // Two of its fifty were dropped, but the page was full.
  expect(asked).toEqual(['/notifications?after_id=152&limit=50']);

  jest.mocked(api.get).mockClear().mockResolvedValue({ data: page });
  await syncInbox();
  expect(api.get).toHaveBeenCalledTimes(1);
});
