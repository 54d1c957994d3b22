/** @jest-environment jsdom */
import { createStackNavigator } from '@react-navigation/stack';
import { type SessionContext, useSession } from '#/account/session';
import type { User } from '#/account/user';
import { currentRoute, render, settle } from '#/app/testing/render';
import { setAuthToken } from '#/core/api';
import { navigationRef } from '#/core/navigation/routes';
import { push } from '#/platform/system/push';
import { PushHookup } from './PushHookup';

const Stack = createStackNavigator();
const Blank = () => null;
/**
 * Shell stores the session here at each render, so that a test can sign in from outside the tree.
 */
let session: SessionContext;

function Shell() {
  session = useSession();
  return (
    <>
      <Stack.Navigator screenOptions={{ headerShown: false, animation: 'none' }}>
        {['Tabs', 'Auth', 'Notifications'].map((name) => (
          <Stack.Screen key={name} name={name} component={Blank} />
        ))}
      </Stack.Navigator>
      <PushHookup />
    </>
  );
}

beforeEach(() => {
  // The payload has no public_id, so it leads to the bare Notifications screen.
  jest.spyOn(push, 'takeLaunchTap').mockReturnValueOnce({ type: 'broadcast' });
});

test('the tap that opened the app is followed though the session began before the navigation', async () => {
  await render(<Shell />, { user: {} });
  expect(currentRoute()?.name).toBe('Notifications');
});

// requireAuth puts Auth on the stack. Were the tap followed before that form closed, Auth would
// remain between the two expected routes.
test("a guest's tap waits for the sign-in, and leaves no form behind its screen", async () => {
  await render(<Shell />);
  await settle(() => session.requireAuth());
  expect(currentRoute()?.name).toBe('Auth');
  // The token comes before the user, whose arrival starts the registration that checks for it.
  setAuthToken('token');
  await settle(() => session.enter({ id: 'u1' } as User));
  // The tap is followed from a timer, so it gets one more round.
  await settle();
  expect(navigationRef.getRootState()?.routes.map(({ name }) => name)).toEqual(['Tabs', 'Notifications']);
});
