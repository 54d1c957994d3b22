/** @jest-environment jsdom */
import { createStackNavigator } from '@react-navigation/stack';
import { type SessionContext, useSession } from '#/account/session';
import type { User } from '#/account/user';
import { currentRoute, render, settle } from '#/app/testing/render';
import { ApiError, api, setAuthToken } from '#/core/api';
import { navigationRef, type StackParams } from '#/core/navigation/routes';
import { PushHookup } from '#/notifications/push/PushHookup';
import { registerForPush } from '#/notifications/push/push';
import { push } from '#/platform/system/push';
import './wiring';

jest.mock('#/grouptrack/screens', () => ({ endEveryGroup: async () => {} }));

const Stack = createStackNavigator<StackParams>();
const Blank = () => null;
let session: SessionContext;

function Shell() {
  session = useSession();
  return (
    <Stack.Navigator screenOptions={{ headerShown: false, animation: 'none' }}>
      {(['Tabs', 'Auth', 'Emergency', 'SignupFlow'] as const).map((name) => (
        <Stack.Screen key={name} name={name} component={Blank} />
      ))}
    </Stack.Navigator>
  );
}

async function endSession(): Promise<void> {
  jest.spyOn(globalThis, 'fetch').mockResolvedValue({ ok: false, status: 401, text: async () => '' } as Response);
  await settle(() => api.get('/games').catch(() => {}));
}

test.each([
  ['u1', 'at once', 'SignupFlow'],
  ['u2', 'at once', 'Tabs'],
  ['u1', 'later', 'SignupFlow'],
  ['u2', 'later', 'Tabs'],
])('after u1 was signed out in the middle of a sign-up, %s signs in %s and is at %s', async (id, time, route) => {
  await render(<Shell />, { user: {} });
  await settle(() => navigationRef.navigate('SignupFlow', { game: {} }));
  await endSession();
  expect(currentRoute()?.name).toBe('Auth');
  if (time === 'later') {
    await settle(() => navigationRef.goBack());
    await settle(() => session.requireAuth());
  }
  setAuthToken('token');
  await settle(() => session.enter({ id } as User));
  await settle();
  expect(currentRoute()?.name).toBe(route);
});

test('where no account is needed the end of a session disturbs nobody', async () => {
  await render(<Shell />, { user: {} });
  await settle(() => navigationRef.navigate('Emergency'));
  await endSession();
  expect([session.user, currentRoute()?.name]).toEqual([null, 'Emergency']);
});

test('a phone whose user signs out without signal gets no more push once there is some', async () => {
  jest.spyOn(push, 'isAvailable').mockReturnValue(true);
  jest.spyOn(push, 'requestPermission').mockResolvedValue(true);
  jest.spyOn(push, 'token').mockResolvedValue('device');
  const post = jest.spyOn(api, 'post').mockResolvedValue({});
  const del = jest.spyOn(api, 'del').mockRejectedValue(new ApiError('err_network', 0));
  await render(<Shell />, { user: {} });
  await registerForPush();
  await settle(session.signOut);
  // The server must go on taking the token.
  expect(post.mock.calls.map(([path]) => path)).toEqual(['/me/devices']);

  del.mockClear().mockResolvedValue({});
  await render(<PushHookup />);
  expect(del.mock.calls).toEqual([['/me/devices', { token: 'device' }, 'token']]);
});
