/** @jest-environment jsdom */
import { useSession } from '#/account/session';
import type { User } from '#/account/user';
import { press, renderScreen, settle, shownText } from '#/app/testing/render';
import { ApiError, api, setAuthToken } from '#/core/api';
import { clearInbox, localInbox } from './inboxSync';
import { Notifications } from './Notifications';
import { type InboxContext, NotificationsProvider, useNotifications } from './NotificationsProvider';

const noServer = new ApiError('err_network', 0);

let inbox: InboxContext;
let session: ReturnType<typeof useSession>;

function Probe() {
  inbox = useNotifications();
  return null;
}

function Screen() {
  session = useSession();
  return (
    <NotificationsProvider enabled={Boolean(session.user)}>
      <Probe />
      <Notifications />
    </NotificationsProvider>
  );
}

const page = (ids: number[], unread_count: number) => ({
  data: ids.map((id) => ({ id, title: `Order ${id}` })),
  meta: { unread_count, has_more_before: true },
});

const serverAnswers = (answer: unknown) => jest.spyOn(api, 'get').mockResolvedValue(answer);

/** Starts `job`, whose request stays open until the function that comes back answers it. */
async function holdBack(job: () => unknown) {
  let answer = (_: unknown) => {};
  jest.spyOn(api, 'get').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await settle(() => void job());
  return (late: unknown) => settle(() => answer(late));
}

const stored = async () => (await localInbox()).map(({ id, read }) => [id, read]);

beforeEach(async () => {
  await clearInbox();
  jest.spyOn(api, 'post').mockResolvedValue(null);
  serverAnswers(page([12, 11], 5));
  await renderScreen('Notifications', Screen, { user: { id: 'dana' } });
  serverAnswers(page([], 5));
});

test('the badge counts older ones too, but none that was read here', async () => {
  expect(inbox.unread).toBe(5);
  const answer = await holdBack(inbox.refresh);
  await press('Order 12');
  expect(inbox.unread).toBe(4);
  serverAnswers(page([], 4));
  await answer(page([], 5));
  expect(inbox.unread).toBe(4);

  jest.mocked(api.post).mockRejectedValue(noServer);
  await press('Mark all read');
  serverAnswers(page([13], 5));
  await settle(inbox.refresh);
  expect(inbox.unread).toBe(1);
});

test('without signal the bell counts down, and after a restart what the phone has', async () => {
  jest.mocked(api.get).mockRejectedValue(noServer);
  jest.mocked(api.post).mockRejectedValue(noServer);
  await press('Order 12');
  await settle(inbox.refresh);
  expect(inbox.unread).toBe(4);
  await renderScreen('Notifications', Screen, { user: { id: 'dana' } });
  expect(inbox.unread).toBe(1);
});

test('the inbox catches up when the connection comes back', async () => {
  const online = jest.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await settle(() => dispatchEvent(new Event('offline')));
  serverAnswers(page([13], 6));
  online.mockReturnValue(true);
  await settle(() => dispatchEvent(new Event('online')));
  expect([inbox.items[0].id, inbox.unread]).toEqual([13, 6]);
});

test('what arrives while the inbox is being fetched is fetched after it', async () => {
  const answer = await holdBack(inbox.refresh);
  await settle(inbox.refresh);
  serverAnswers(page([13], 6));
  await answer(page([], 5));
  expect([inbox.items[0].id, inbox.unread]).toEqual([13, 6]);
});

test('after a restart the kept inbox still leads to older pages, until the server has no more', async () => {
  await renderScreen('Notifications', Screen, { user: { id: 'dana' } });
  expect([inbox.items.length, inbox.hasMoreBefore]).toEqual([2, true]);
  serverAnswers({ data: [], meta: { unread_count: 5, has_more_before: false } });
  await settle(inbox.loadOlder);
  expect(inbox.hasMoreBefore).toBe(false);
});

test('Retry fetches the older page that did not come', async () => {
  jest.mocked(api.get).mockRejectedValueOnce(noServer);
  await settle(inbox.loadOlder);
  jest.mocked(api.get).mockImplementation(async (path) => page(path.includes('before_id=11') ? [10] : [], 5));
  await press('Retry');
  expect(shownText()).toContain('Order 10');
  expect(shownText()).not.toContain('Retry');
});

test('a guest leaves the stored inbox alone, and the next account gets nothing of it, however late it comes', async () => {
  const answerOlder = await holdBack(inbox.loadOlder);
  const answerNewer = await holdBack(inbox.refresh);
  await settle(session.signOut);
  await answerNewer(page([], 5));
  await press('Mark all read');
  expect(shownText()).not.toContain('Order');
  expect(await stored()).toEqual([
    [12, false],
    [11, false],
  ]);

  serverAnswers(page([20], 1));
  setAuthToken('token');
  await settle(() => session.enter({ id: 'sam', email: 'sam@halvorex.app', name: 'Sam' } as User));
  await settle();
  await answerOlder(page([10], 5));
  expect(await stored()).toEqual([[20, false]]);
  expect(inbox.items.map(({ id }) => id)).toEqual([20]);
});
