/** @jest-environment jsdom */
import {
  createNavigatorFactory,
  NavigationContainer,
  StackRouter,
  TabRouter,
  useNavigationBuilder,
} from '@react-navigation/native';
import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { navigateTo, navigationRef } from './routes';
import { TABS } from './tabs';

type Built = Pick<ReturnType<typeof useNavigationBuilder>, 'state' | 'descriptors' | 'NavigationContent'>;

/**
 * Renders just the focused route, so the tab navigator is mounted only while `Tabs` is on top.
 */
const focused = ({ state, descriptors, NavigationContent }: Built) => (
  <NavigationContent>{descriptors[state.routes[state.index].key].render()}</NavigationContent>
);

function StackNavigator({ children }: { children: ReactNode }) {
  return focused(useNavigationBuilder(StackRouter, { children }));
}

function TabNavigator({ children }: { children: ReactNode }) {
  return focused(useNavigationBuilder(TabRouter, { children }));
}

const Stack = createNavigatorFactory(StackNavigator)();
const Tab = createNavigatorFactory(TabNavigator)();
const Blank = () => null;

const Tabs = () => (
  <Tab.Navigator>
    {TABS.map((name) => (
      <Tab.Screen key={name} name={name} component={Blank} />
    ))}
  </Tab.Navigator>
);

/**
 * The name of the deepest focused route, and how many routes the root stack holds.
 */
const where = () => [navigationRef.getCurrentRoute()?.name, navigationRef.getRootState()?.routes.length];

test('a tab is reached by its bare name, under whatever routes lie above', async () => {
  // Before the container is mounted, a call is refused with false and does not throw.
  expect([navigationRef.isReady(), navigateTo('Games')]).toEqual([false, false]);
  const root = createRoot(document.createElement('div'));
  await act(() =>
    root.render(
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          <Stack.Screen name="Tabs" component={Tabs} />
          <Stack.Screen name="GameDetail" component={Blank} />
          <Stack.Screen name="News" component={Blank} />
        </Stack.Navigator>
      </NavigationContainer>,
    ),
  );
  expect(where()).toEqual(['Base', 1]);
  // The tabs live one level down, so switching between them leaves the stack at one route.
  await act(() => navigationRef.navigate('Games'));
  expect(where()).toEqual(['Games', 1]);

  await act(() => navigationRef.navigate('News'));
  // Lands on top of `Tabs` and `News`, hence three routes.
  await act(() => void navigateTo('GameDetail', { public_id: 'g1' }));
  expect(where()).toEqual(['GameDetail', 3]);
  expect(navigationRef.getCurrentRoute()?.params).toEqual({ public_id: 'g1' });

  // Returns to the `Tabs` at the bottom and takes `News` and `GameDetail` off. A second `Tabs`
  // laid on top would make the count 4.
  await act(() => void navigateTo('Settings'));
  expect(where()).toEqual(['Settings', 1]);
  // Neither a tab nor a route of the root stack, so it is refused before anything is opened.
  expect(navigateTo('Nowhere')).toBe(false);

  await act(() => root.unmount());
  expect(navigationRef.isReady()).toBe(false);
});
