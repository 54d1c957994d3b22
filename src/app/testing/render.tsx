import { NavigationContainer } from '@react-navigation/native';
import { createStackNavigator } from '@react-navigation/stack';
import { act, type ComponentType, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { AuthProvider, type SessionContext, useSession } from '#/account/session';
import type { User } from '#/account/user';
import { setAuthToken } from '#/core/api';
import { navigateTo, navigationRef, type StackParams } from '#/core/navigation/routes';
import { AlertHost } from '#/platform/view/alert';
import { ThemeModeProvider } from '#/ui/themeMode';

// Draws a screen as the app does, with the real session, navigation and stores, and with no server in reach.
// The test file begins with the docblock `@jest-environment jsdom`. Stores keep their state through the file.

interface Options {
  /** Who is signed in; a guest without it. */
  user?: Partial<User>;
}

interface ScreenOptions<Name extends keyof StackParams> extends Options {
  params?: StackParams[Name];
  /** The other routes that the screen may open. They stay blank. */
  leadsTo?: (keyof StackParams)[];
}

const PHONE = { frame: { x: 0, y: 0, width: 360, height: 780 }, insets: { top: 0, right: 0, bottom: 0, left: 0 } };
const Stack = createStackNavigator<StackParams>();
const Blank = () => null;

let root: Root | undefined;
let session: SessionContext;

function SessionProbe() {
  session = useSession();
  return null;
}

/** Does `job` and lets what it started in storage and stores come to its end. */
export const settle = (job?: () => unknown): Promise<void> =>
  act(async () => {
    await job?.();
    await new Promise((resolve) => setTimeout(resolve));
  });

async function unmount(): Promise<void> {
  await settle(() => root?.unmount());
  root = undefined;
  document.body.replaceChildren();
}

afterEach(async () => {
  jest.restoreAllMocks();
  if (root && session.user) await settle(session.signOut);
  await unmount();
});

/** Draws `node` in place of what was there. */
export async function render(node: ReactNode, { user }: Options = {}): Promise<void> {
  await unmount();
  root = createRoot(document.body.appendChild(document.createElement('div')));
  const show = (content: ReactNode) =>
    root?.render(
      <SafeAreaProvider initialMetrics={PHONE}>
        <ThemeModeProvider>
          <AuthProvider>
            <SessionProbe />
            <NavigationContainer ref={navigationRef}>{content}</NavigationContainer>
            <AlertHost />
          </AuthProvider>
        </ThemeModeProvider>
      </SafeAreaProvider>,
    );
  // As in the app, nothing is drawn before the session has started.
  await settle(() => show(null));
  await settle();
  if (user) {
    setAuthToken('token');
    await settle(() => session.enter({ id: 'u1', email: 'dana@halvorex.app', name: 'Dana', ...user } as User));
  }
  await settle(() => show(node));
  await settle();
}

/** Opens `Screen` as the route `name`, over a blank `Tabs` to go back to. */
export async function renderScreen<Name extends keyof StackParams>(
  name: Name,
  // biome-ignore lint/suspicious/noExplicitAny: each screen takes the parameters of its own route
  Screen: ComponentType<any>,
  { params, leadsTo = [], user }: ScreenOptions<Name> = {},
): Promise<void> {
  await render(
    <Stack.Navigator screenOptions={{ headerShown: false, animation: 'none' }}>
      {(['Tabs', name, ...leadsTo] as const).map((route) => (
        <Stack.Screen key={route} name={route} component={route === name ? Screen : Blank} />
      ))}
    </Stack.Navigator>,
    { user },
  );
  await settle(() => navigateTo(name, params));
  await settle();
}

export const currentRoute = () => navigationRef.getCurrentRoute();

/** All that is written on the screen, dialogs and alerts included. */
export const shownText = (): string => document.body.textContent ?? '';

function find<Found extends HTMLElement>(selector: string, name: string, nth = 0): Found {
  const found = [...document.querySelectorAll<Found>(selector)].filter(
    (one) => one.getAttribute('aria-label') === name || one.textContent === name,
  );
  if (!found[nth]) throw new Error(`${found.length} of "${name}" on a screen that says: ${shownText()}`);
  return found[nth];
}

/** By its label or its whole text. */
export const button = (name: string, nth?: number) =>
  find('[role=button], [role=radio], [role=switch], [role=checkbox], [role=tab], [role=link]', name, nth);

export const field = (label: string) => find<HTMLInputElement | HTMLTextAreaElement>('input, textarea', label);

export async function press(name: string, nth?: number): Promise<void> {
  await settle(() => button(name, nth).click());
}

/** Replaces the text of a field. */
export async function type(label: string, text: string): Promise<void> {
  const input = field(label);
  await settle(() => {
    // React takes no notice of a value that is set on the element itself.
    Reflect.set(Object.getPrototypeOf(input), 'value', text, input);
    input.dispatchEvent(new Event('input', { bubbles: true }));
  });
}
