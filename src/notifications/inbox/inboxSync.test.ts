import { ApiError, api, setAuthToken } from '#/core/api';
import { clearInbox, loadOlder, markAllRead, markRead, syncInbox } from './inboxSync';

type Sent = { id: number; title: string; read_at?: string };

/** The server's inbox, newest first. */
let inbox: Sent[];
let asked: string[];
let online = true;

const notifications = (newest: number, oldest: number): Sent[] =>
  Array.from({ length: newest - oldest + 1 }, (_, index) => ({ id: newest - index, title: `${newest - index}` }));

const unreadIds = (records: { id: number; read_at?: string | null }[]) =>
  records.filter(({ read_at }) => !read_at).map(({ id }) => id);

function reach(path: string): URL {
  asked.push(path);
  if (!online) throw new ApiError('err_network', 0);
  return new URL(path, 'http://server');
}

beforeAll(() => {
  jest.spyOn(api, 'post').mockImplementation(async (path): Promise<never> => {
    const [, , id] = reach(path).pathname.split('/');
    for (const one of inbox) if (id === 'read-all' || one.id === Number(id)) one.read_at = 'then';
    return null as never;
  });
  jest.spyOn(api, 'get').mockImplementation(async (path): Promise<never> => {
    const query = reach(path).searchParams;
    const [after, before, limit] = ['after_id', 'before_id', 'limit'].map((name) => Number(query.get(name)));
    const wanted = query.has('unread') ? inbox.filter(({ read_at }) => !read_at) : inbox;
    const matching = wanted.filter(({ id }) => id > after && (!before || id < before));
    const page = after ? matching.slice(-limit) : matching.slice(0, limit);
    const meta = { has_more_before: matching.length > limit, unread_count: unreadIds(inbox).length };
    return { data: structuredClone(page), meta } as never;
  });
});

beforeEach(async () => {
  asked = [];
  setAuthToken('token');
  await clearInbox();
});

test('the inbox starts with a window, catches up from there, and pages back', async () => {
  inbox = notifications(100, 1);
  const first = await syncInbox('ana');
  expect([first.items.length, first.items[0].id, first.unread, first.hasMoreBefore]).toEqual([30, 100, 100, true]);

  inbox = notifications(150, 1);
  const next = await syncInbox('ana');
  expect([next.items.length, next.items[0].id, next.hasMoreBefore]).toEqual([80, 150, null]);

  const older = await loadOlder('ana');
  expect([older.got, older.items.at(-1)?.id, older.hasMoreBefore]).toEqual([20, 51, true]);
  expect(asked).toEqual([
    '/notifications?limit=30',
    '/notifications?after_id=100&limit=50',
    '/notifications?after_id=150&limit=50',
    '/notifications?before_id=71&limit=20',
  ]);
});

describe('what was read without signal', () => {
  const flush = () => new Promise((resolve) => setTimeout(resolve, 20));

  async function readOffline(reader: string, read: () => Promise<void>) {
    inbox = notifications(100, 1);
    await syncInbox(reader);
    online = false;
    await read();
    await expect(syncInbox(reader)).rejects.toThrow();
    online = true;
  }

  test('reaches the server with the next sync, whose count leaves it out', async () => {
    await readOffline('ben', async () => {
      await markRead('ben', 99);
      await markRead('ben', 98);
    });
    const { items, unread } = await syncInbox('ben');
    expect([unread, unreadIds(items).length]).toEqual([98, 28]);
    await flush();
    expect(unreadIds(inbox)).toHaveLength(98);
    expect((await syncInbox('ben')).unread).toBe(98);
  });

  test.each([
    { since: 'nothing', came: [], calls: 1 },
    { since: 'two more', came: notifications(102, 101), calls: 100 },
  ])('"all" means those of then when $since came since', async ({ came, calls }) => {
    const reader = `cleo${calls}`;
    await readOffline(reader, () => markAllRead(reader));
    inbox = [...came, ...inbox];
    jest.mocked(api.post).mockClear();
    const newer = came.map(({ id }) => id);
    expect(unreadIds((await syncInbox(reader)).items)).toEqual(newer);
    await flush();
    expect(unreadIds(inbox)).toEqual(newer);
    expect(api.post).toHaveBeenCalledTimes(calls);
  });

  test('waits for its reader while someone else is signed in', async () => {
    await readOffline('dana', () => markAllRead('dana'));
    const danas = inbox;
    inbox = notifications(100, 71);
    await clearInbox();
    setAuthToken("eve's");
    await syncInbox('eve');
    await flush();
    expect(unreadIds(inbox)).toHaveLength(30);

    inbox = danas;
    await clearInbox();
    setAuthToken('token');
    // Dana taps "Mark all read" before the list has come.
    await markAllRead('dana');
    jest.mocked(api.post).mockRejectedValueOnce(new ApiError('down', 500));
    expect(unreadIds((await syncInbox('dana')).items)).toEqual([]);
    expect(unreadIds((await loadOlder('dana')).items)).toEqual([]);
    await flush();
    expect(unreadIds(inbox)).toHaveLength(100);
    await syncInbox('dana');
    await flush();
    expect(unreadIds(inbox)).toEqual([]);
  });

  test('goes to the server with the token of its reader alone', async () => {
    await readOffline('finn', () => markAllRead('finn'));
    jest.mocked(api.post).mockClear();
    const syncing = syncInbox('finn');
    setAuthToken("gia's");
    await syncing;
    await flush();
    expect(api.post).toHaveBeenCalledWith('/notifications/read-all', null, 'token');
  });
});

test('records of the wrong kind cost only themselves, and a server that ignores the cursor is asked once', async () => {
  inbox = notifications(103, 74);
  await syncInbox('ana');
  const odd = { id: 152, type: 7, title: { html: 'x' }, body: [], data: 'Command', created_at: 3 };
  const page = [odd, null, { id: '153' }, ...notifications(150, 104)];
  asked = [];
  jest.mocked(api.get).mockResolvedValueOnce({ data: page, meta: { unread_count: 'many' } });
  const { items } = await syncInbox('ana');
  expect(items[0]).toMatchObject({ id: 152, type: null, title: '', body: '', data: {}, created_at: null });
  // Two of its fifty were dropped, but the page was full.
  expect(asked).toEqual(['/notifications?after_id=152&limit=50']);

  jest.mocked(api.get).mockClear().mockResolvedValue({ data: page });
  await syncInbox('ana');
  expect(api.get).toHaveBeenCalledTimes(1);
});
