/*
 * Checks the push module against a fake device, server and navigation: registering, withdrawing
 * the token at sign-out, repeating what the server missed, and following a tap. The api spies
 * record what the server would hear. The session's token names its user, so a call shows on whose
 * behalf it went out.
 */
import { ApiError, api, setAuthToken } from '#/core/api';
import { log } from '#/core/diagnostics/log';
import { navigationRef } from '#/core/navigation/routes';
import { secureStorage } from '#/platform/storage/secureStorage';
import type { PushPayload } from '#/platform/system/contract';
import { push } from '#/platform/system/push';
import {
  addNotificationListeners,
  consumeInitialNotification,
  deregisterPush,
  registerForPush,
  repeatDeregistrations,
  setForegroundHandler,
} from './push';

const mockNavigateTo = jest.fn();
jest.mock('#/core/navigation/routes', () => ({
  navigationRef: { isReady: () => true },
  // The wrapper reads mockNavigateTo at the call, because the factory can run before that constant
  // has its value.
  navigateTo: (...route: unknown[]) => mockNavigateTo(...route),
}));

let mockUser: string | null;
jest.mock('#/account/session', () => ({ getUser: () => mockUser && { id: mockUser } }));

let post: jest.SpyInstance;
let del: jest.SpyInstance;
let logged: jest.SpyInstance;

function signIn(user: string): void {
  mockUser = user;
  setAuthToken(`session of ${user}`);
}

/** As the account does it: the token goes at once, and the user when the device has forgotten both. */
async function signOut(): Promise<boolean> {
  // deregisterPush reads the user and the token before its first await, so it still sees the token
  // that is cleared right after this call. Both outcomes become a boolean at once, so no rejection
  // is left unhandled.
  const told = deregisterPush().then(
    () => true,
    () => false,
  );
  setAuthToken(null);
  const isTold = await told;
  mockUser = null;
  return isTold;
}

/**
 * The third argument is the ended session's token, because the current one is already gone by
 * then.
 */
const deregistration = (user: string) => ['/me/devices', { token: 'device' }, `session of ${user}`];

beforeEach(() => {
  jest.restoreAllMocks();
  mockNavigateTo.mockClear();
  signIn('ana');
  jest.spyOn(push, 'isAvailable').mockReturnValue(true);
  jest.spyOn(push, 'requestPermission').mockResolvedValue(true);
  jest.spyOn(push, 'token').mockResolvedValue('device');
  post = jest.spyOn(api, 'post').mockResolvedValue({});
  del = jest.spyOn(api, 'del').mockResolvedValue({});
  logged = jest.spyOn(log, 'error').mockImplementation(() => {});
});

// In the last case the permission is given, but registerForPush finds no auth token in its turn,
// and deregisterPush returns for want of a session.
test.each<[string, () => unknown]>([
  ['without push', () => jest.spyOn(push, 'isAvailable').mockReturnValue(false)],
  ['without the permission', () => jest.spyOn(push, 'requestPermission').mockResolvedValue(false)],
  ['after a sign-out during the prompt', () => setAuthToken(null)],
])('%s the server hears nothing', async (_, arrange) => {
  arrange();
  await registerForPush();
  await deregisterPush();
  expect([post, del, logged].flatMap((spy) => spy.mock.calls)).toEqual([]);
});

test('a token is withdrawn once, even if its registration failed', async () => {
  // The token is stored before the server is called, so the sign-out still finds it after this
  // failure. The second sign-out has no user left and ends without a call.
  post.mockRejectedValue(new ApiError('down', 500));
  await registerForPush();
  expect(post).toHaveBeenCalledWith('/me/devices', { token: 'device', platform: 'android', provider: push.provider });
  expect(logged.mock.calls.map(([type]) => type)).toEqual(['push.register']);
  expect([await signOut(), await signOut()]).toEqual([true, true]);
  await repeatDeregistrations();
  expect(del.mock.calls).toEqual([deregistration('ana')]);
});

describe('after a sign-out that the server did not hear of', () => {
  const kept = async () => JSON.stringify(await secureStorage.get('halvorex.push.untold'));

  beforeEach(async () => {
    await registerForPush();
    // Status 0 is no refusal, unlike 401 and 404, so the entry must survive both the sign-out and
    // the repeat.
    del.mockRejectedValue(new ApiError('err_network', 0));
    expect(await signOut()).toBe(false);
    await repeatDeregistrations();
    expect(await kept()).toContain('session of ana');
    del.mockClear();
  });

  test.each([
    ['takes it', () => del.mockResolvedValue(null)],
    ['refuses the token', () => del.mockRejectedValue(new ApiError('expired', 401))],
  ])('it is repeated until the server %s', async (_, arrange) => {
    arrange();
    post.mockClear();
    await repeatDeregistrations();
    // The first call empties the list, so this one finds nothing to send.
    await repeatDeregistrations();
    expect(del.mock.calls).toEqual([deregistration('ana')]);
    expect(post.mock.calls).toEqual([['/auth/logout', null, 'session of ana']]);
    expect(await kept()).not.toContain('session of');
  });

  // When ana is back, withdrawing the device would end the push she wants. For ben it must go. Her
  // old entry is dropped in both cases.
  test.each([
    ['ana', []],
    ['ben', [deregistration('ana')]],
  ])('%s, who signs in next, keeps the push', async (user, calls) => {
    del.mockResolvedValue(null);
    signIn(user);
    await Promise.all([registerForPush(), repeatDeregistrations()]);
    expect(del.mock.calls).toEqual(calls);
    expect(await kept()).not.toContain('session of');
  });
});

test('the server hears of a sign-in and the sign-out before it in their order', async () => {
  await registerForPush();
  const heard: string[] = [];
  let answer = () => {};
  del.mockImplementation(() => new Promise<void>((resolve) => (answer = resolve)).then(() => heard.push('out')));
  post.mockImplementation(async () => heard.push('in'));
  const out = signOut();
  // Lets the sign-out get as far as its open call, which sets answer. The registration below must
  // then wait its turn until answer runs.
  await new Promise((resolve) => setTimeout(resolve));
  signIn('ana');
  const registered = registerForPush();
  await new Promise((resolve) => setTimeout(resolve));
  answer();
  await Promise.all([out, registered]);
  expect(heard).toEqual(['out', 'in']);
});

test('an arrival refreshes the inbox, and sends a receipt if it has an id', () => {
  const arrivals = jest.spyOn(push, 'onArrival');
  const refresh = jest.fn();
  setForegroundHandler(refresh);
  addNotificationListeners();
  // The slash is encoded, so the id stays one segment of the path. The 7 is no text and gets no
  // receipt, but still refreshes the inbox.
  for (const payload of [{ uuid: '../me' }, { uuid: 7 }]) arrivals.mock.calls[0][0](payload);
  expect(post.mock.calls).toEqual([['/notifications/..%2Fme/delivered']]);
  expect(refresh).toHaveBeenCalledTimes(2);
});

// The first column is the check at which the navigation becomes ready. Checks run from 0 to 20,
// 150 ms apart: ready at 20 × 150 = 3000 ms is still in time, ready at 3150 ms is too late.
test.each<[number, PushPayload, unknown[][]]>([
  [0, { type: 'sos' }, [['Map', undefined]]],
  [20, { type: 'game_signup', public_id: 'g' }, [['GameDetail', { public_id: 'g' }]]],
  [0, { screen: 'GameDetail', params: '{"public_id":"g"}' }, [['GameDetail', { public_id: 'g' }]]],
  [0, { screen: 'GameDetail', params: { public_id: 'g' } }, [['GameDetail', { public_id: 'g' }]]],
  [21, { type: 'sos' }, []],
  [0, { type: ['sos'] }, []],
])('the launch tap with the navigation ready at check %i: %j', async (check, payload, routes) => {
  jest.useFakeTimers();
  const readyAt = Date.now() + check * 150;
  jest.spyOn(navigationRef, 'isReady').mockImplementation(() => Date.now() >= readyAt);
  jest.spyOn(push, 'takeLaunchTap').mockReturnValue(payload);
  await consumeInitialNotification();
  jest.runAllTimers();
  jest.useRealTimers();
  expect(mockNavigateTo.mock.calls).toEqual(routes);
});
