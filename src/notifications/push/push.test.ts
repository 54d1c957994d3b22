import { ApiError, api, setAuthToken } from '#/core/api';
import { log } from '#/core/diagnostics/log';
import { navigationRef } from '#/core/navigation/routes';
import type { PushPayload } from '#/platform/system/contract';
import { push } from '#/platform/system/push';
import {
  addNotificationListeners,
  consumeInitialNotification,
  deregisterPush,
  registerForPush,
  setForegroundHandler,
} from './push';

const mockNavigateTo = jest.fn();
jest.mock('#/core/navigation/routes', () => ({
  navigationRef: { isReady: () => true },
  navigateTo: (...route: unknown[]) => mockNavigateTo(...route),
}));

let post: jest.SpyInstance;
let del: jest.SpyInstance;
let logged: jest.SpyInstance;

beforeEach(() => {
  jest.restoreAllMocks();
  mockNavigateTo.mockClear();
  setAuthToken('bearer');
  jest.spyOn(push, 'isAvailable').mockReturnValue(true);
  jest.spyOn(push, 'requestPermission').mockResolvedValue(true);
  jest.spyOn(push, 'token').mockResolvedValue('device');
  post = jest.spyOn(api, 'post').mockResolvedValue({});
  del = jest.spyOn(api, 'del').mockResolvedValue({});
  logged = jest.spyOn(log, 'error').mockImplementation(() => {});
});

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

test('a token is withdrawn at once, and once, even if its registration failed', async () => {
  post.mockRejectedValue(new ApiError('down', 500));
  await registerForPush();
  expect(post).toHaveBeenCalledWith('/me/devices', { token: 'device', platform: 'android', provider: push.provider });
  expect(logged.mock.calls.map(([type]) => type)).toEqual(['push.register']);
  void deregisterPush();
  void deregisterPush();
  expect(del.mock.calls).toEqual([['/me/devices', { token: 'device' }]]);
});

test('an arrival refreshes the inbox, and sends a receipt if it has an id', () => {
  const arrivals = jest.spyOn(push, 'onArrival');
  const refresh = jest.fn();
  setForegroundHandler(refresh);
  addNotificationListeners();
  for (const payload of [{ uuid: '../me' }, { uuid: 7 }]) arrivals.mock.calls[0][0](payload);
  expect(post.mock.calls).toEqual([['/notifications/..%2Fme/delivered']]);
  expect(refresh).toHaveBeenCalledTimes(2);
});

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
