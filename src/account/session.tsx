import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import {
  getAuthToken,
  isAuthError,
  isNetworkError,
  onSessionCallSucceeded,
  setAuthToken,
  setSessionInvalidHandler,
} from '#/core/api';
import { conf } from '#/core/conf';
import { setReportEnabled, setSentryEnabled } from '#/core/diagnostics/log';
import { useTelemetryConsent } from '#/core/diagnostics/telemetryConsent';
import { navigationRef } from '#/core/navigation/routes';
import { onOnlineChange } from '#/core/online';
import { createStore } from '#/core/store';
import { isUpdateRequired } from '#/core/version';
import { langStore, unitsStore, useLang, useUnits } from '#/i18n/current';
import { type Lang, loadLang, loadUnits, matchDeviceLang, type Units } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { appState } from '#/platform/system/appState';
import * as account from './accountApi';
import * as credentials from './deviceCredentials';
import {
  adoptChoices,
  choiceCheck,
  chooseLang,
  chooseUnits,
  langSettled,
  loadUntold,
  showLang,
  tellServer,
} from './preferences';
import { loadConfig } from './serverConfig';
import { runSignOutJobs } from './signOutJobs';
import type { User } from './user';

interface SessionState {
  /** "loading" until the start has decided, then "in": for a guest as for a user. */
  status: 'loading' | 'in';
  /** "offline" while the server has not confirmed the cached user in this run. */
  mode: 'online' | 'offline';
  /** Null for a guest. */
  user: User | null;
  updateRequired: boolean;
  biometricEnabled: boolean;
  bioOffer: boolean;
  bioResumePending: boolean;
  needsLangChoice: boolean;
}

const state = createStore<SessionState>({
  status: 'loading',
  mode: 'online',
  user: null,
  updateRequired: false,
  biometricEnabled: false,
  bioOffer: false,
  bioResumePending: false,
  needsLangChoice: false,
});

/** Every reader of the session redraws, so only a real change is told. */
function change(fields: Partial<SessionState>): void {
  const current = state.get();
  const differs = (Object.keys(fields) as (keyof SessionState)[]).some((key) => fields[key] !== current[key]);
  if (differs) state.patch(fields);
}

/** The first screen waits for the user's language, but not for ever. */
async function open(fields: Partial<SessionState>): Promise<void> {
  change(fields);
  await langSettled();
  change({ status: 'in' });
}

export const getUser = (): User | null => state.get().user;

/** Tells of every new record of the user, and of null when there is none any more. */
export function onUserChange(listener: (user: User | null) => void): () => void {
  let known = getUser();
  return state.subscribe(() => {
    if (known === getUser()) return;
    known = getUser();
    listener(known);
  });
}

function adopt(user: User, knowsChoices = choiceCheck()): void {
  if (user.id !== getUser()?.id || knowsChoices()) adoptChoices(user);
}

function settleSignedIn(user: User, mode: SessionState['mode'], more?: Partial<SessionState>): void {
  adopt(user);
  void open({ user, mode, ...more });
}

function settleGuest(more?: Partial<SessionState>): void {
  // The token may stay on the device for a later fingerprint or offline sign-in, but a guest never sends it.
  setAuthToken(null);
  change({ user: null, mode: 'online', status: 'in', ...more });
}

function endSession(): void {
  runSignOutJobs();
  void account.forceSignOut();
  settleGuest();
}

/** How long a silent server may hold up the start: the emergency numbers lie behind it. */
export const PATIENCE_MS = 400;

const after = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

let bootedEarly = false;

/** Gives the server the splash's time to answer in, so that a merely slow network does not open as offline. */
export function bootDuringSplash(): void {
  if (!bootedEarly) void boot(conf.ui.splashMinMs);
  bootedEarly = true;
}

async function boot(patienceMs: number): Promise<void> {
  const patience = after(patienceMs);
  const [lang, units] = await Promise.all([loadLang(), loadUnits(), loadUntold()]);
  const matched = lang ?? matchDeviceLang();
  if (units) unitsStore.set(units);
  if (matched) await showLang(matched);

  void loadConfig().then((config) => {
    const minimum = config?.update?.min_version;
    if (minimum && isUpdateRequired(minimum)) change({ updateRequired: true });
  });

  const biometricEnabled = await credentials.isEnabled();
  change({ biometricEnabled });
  if (!(await account.getStoredToken())) return settleGuest({ needsLangChoice: matched === null });
  if (biometricEnabled && (await credentials.isAvailable())) return change({ bioResumePending: true });
  await confirmToken(patience, { keepWithoutCache: true });
}

const isSignInOpen = () => navigationRef.isReady() && navigationRef.getCurrentRoute()?.name === 'Auth';

/** Asks the server who the token belongs to, and tells whether it said. If not, everything stays as it is. */
async function askServer(): Promise<boolean> {
  const isCurrent = account.sessionCheck();
  const token = getAuthToken();
  const knowsChoices = choiceCheck();
  try {
    const user = await account.me();
    // The app may have opened for a guest meanwhile, who is now signing in or up, perhaps as someone else.
    const guestTookOver = getAuthToken() === null && isSignInOpen();
    if (isCurrent() && !guestTookOver) {
      setAuthToken(token);
      adopt(user, knowsChoices);
      void open({ user, mode: 'online' });
      tellServer(user.id).catch(() => {});
    }
    return true;
  } catch (error) {
    if (isCurrent() && isAuthError(error)) endSession();
    return false;
  }
}

/** Opens with what the server says of the stored token, else with the cached user. A late answer still counts. */
async function confirmToken(patience: Promise<void>, { keepWithoutCache }: { keepWithoutCache: boolean }) {
  const isCurrent = account.sessionCheck();
  const isUndecided = () => isCurrent() && !state.get().user;
  const asked = askServer();
  const cached = await credentials.getCachedUser();
  await Promise.race([asked, patience]);

  if (!isUndecided()) return;
  if (cached) return settleSignedIn(cached, 'offline');
  if (keepWithoutCache || state.get().status === 'loading') settleGuest();
  // No token is given up just because the server is slow.
  if (keepWithoutCache || (await asked) || !isUndecided()) return;
  await account.forceSignOut();
  settleGuest();
}

/** Watches for the server's return, until the function that it gives is called. */
function watchForServer(): () => void {
  let asking = false;
  const revalidate = async () => {
    if (asking) return;
    asking = true;
    await askServer();
    asking = false;
  };
  const stops = [
    onOnlineChange((online) => online && void revalidate()),
    appState.onChange((active) => active && void revalidate()),
    onSessionCallSucceeded((path) => {
      // That answer is judged by what it holds.
      if (path === '/me') return;
      change({ mode: 'online' });
      void revalidate();
    }),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

async function unlock(): Promise<void> {
  await account.getStoredToken();
  await confirmToken(after(PATIENCE_MS), { keepWithoutCache: false });
}

async function resumeBiometric(): Promise<void> {
  change({ bioResumePending: false });
  const lang = langStore.get();
  const confirmed = await credentials.authenticate({
    promptMessage: t(lang, 'common.lock_prompt'),
    cancelLabel: t(lang, 'common.lock_guest'),
  });
  if (confirmed) await unlock();
  else settleGuest();
}

/** The cached user, when this device still holds the whole session that the typed sign-in belongs to. */
async function offlineUser(email: string, password: string): Promise<User | null> {
  if (!(await credentials.verifyLocalPassword(email, password))) return null;
  const user = await credentials.getCachedUser();
  if (!user || !credentials.sameEmail(user.email, email)) return null;
  return (await account.getStoredToken()) ? user : null;
}

async function signIn(email: string, password: string): Promise<void> {
  let user: User;
  try {
    user = await account.signIn(email, password);
  } catch (error) {
    const cached = isNetworkError(error) ? await offlineUser(email, password) : null;
    if (!cached) throw error;
    return settleSignedIn(cached, 'offline');
  }
  await enter(user);
}

async function enter(user: User): Promise<void> {
  const bioOffer =
    (await credentials.isAvailable()) && !(await credentials.isEnabled()) && !(await credentials.wasOffered());
  if (!getAuthToken()) throw new Error('The server took the token back before the session began');
  settleSignedIn(user, 'online', { bioOffer });
  tellServer(user.id).catch(() => {});
}

type Continuation = () => void;
let parked: Continuation | undefined;

export function requireAuth(continuation?: Continuation): void {
  const { user, updateRequired } = state.get();
  if (user) {
    continuation?.();
  } else if (navigationRef.isReady()) {
    if (!updateRequired) parked = continuation;
    navigationRef.navigate(updateRequired ? 'UpdateRequired' : 'Auth');
  }
}

async function signOut(): Promise<void> {
  runSignOutJobs();
  void credentials.googleSignOutNative();
  await account.signOut();
  settleGuest();
}

function onSessionInvalid(rejectedToken: string): void {
  // The answer to a request from before the present sign-in says nothing about it.
  if (rejectedToken === getAuthToken()) endSession();
}

const operations = {
  signIn,
  enter,
  unlock,
  resumeBiometric,
  requireAuth,
  signOut,
  /** Takes over the record after a profile or avatar change; the answer to one made before a sign-out changes nothing. */
  applyUser(user: User) {
    if (getUser()?.id !== user.id) return;
    adopt(user);
    change({ user });
  },
  setLang: chooseLang,
  setUnits: chooseUnits,
  async resolveLangChoice(lang: Lang) {
    if (await chooseLang(lang)) change({ needsLangChoice: false });
  },
  async setBiometric(on: boolean) {
    await credentials.setEnabled(on);
    change({ biometricEnabled: on });
  },
  async resolveBioOffer(accept: boolean) {
    await credentials.setOffered(true);
    if (accept) await operations.setBiometric(true);
    change({ bioOffer: false });
  },
};

export type SessionContext = SessionState & typeof operations & { lang: Lang; units: Units };

const Context = createContext<SessionContext | null>(null);

export function useSession(): SessionContext {
  const session = useContext(Context);
  if (!session) throw new Error('useSession must be used inside <AuthProvider>');
  return session;
}

export function AuthProvider({ children }: { children: ReactNode }) {
  const session = state.use();
  const lang = useLang();
  const units = useUnits();
  const { status, mode, user, bioOffer, bioResumePending } = session;

  useEffect(() => {
    setSessionInvalidHandler(onSessionInvalid);
    if (!bootedEarly) void boot(PATIENCE_MS);
    return () => setSessionInvalidHandler(null);
  }, []);

  useEffect(() => {
    if (bioResumePending) void resumeBiometric();
  }, [bioResumePending]);

  useEffect(() => {
    if (status !== 'in' || !user || bioOffer) return;
    if (isSignInOpen()) navigationRef.goBack();
    const continuation = parked;
    parked = undefined;
    if (continuation) setTimeout(continuation);
  }, [status, user, bioOffer]);

  const offline = status === 'in' && mode === 'offline';
  useEffect(() => (offline ? watchForServer() : undefined), [offline]);

  const consent = useTelemetryConsent();
  useEffect(() => {
    setReportEnabled(consent);
    setSentryEnabled(consent);
  }, [consent]);

  const value = useMemo(() => ({ ...session, lang, units, ...operations }), [session, lang, units]);
  return <Context.Provider value={value}>{children}</Context.Provider>;
}
