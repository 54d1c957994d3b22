/** @jest-environment jsdom */
import type { SessionContext } from './session';

// The first test also loads the app's modules.
jest.setTimeout(60_000);

const USER = { id: 'u1', email: 'Dana@halvorex.app', name: 'Dana', lang: 'en', units: 'metric' };
const OTHER = { ...USER, id: 'u2', email: 'rook@halvorex.app', name: 'Sam' };
const HELD = { 'halvorex.token': 'old', 'halvorex.user': JSON.stringify(USER) };
const VERIFIER = { 'halvorex.localcred': JSON.stringify({ email: USER.email, salt: '00', hash: 'ab', params: {} }) };

const realTimeout = globalThis.setTimeout;

interface ProbeProps {
  useSession: () => SessionContext;
  onRender: (session: SessionContext) => void;
}

function Probe({ useSession, onRender }: ProbeProps) {
  onRender(useSession());
  return null;
}

interface Call {
  request: string;
  token: string | null;
  /** A body of null is an empty one. */
  answer(status: number, body?: object | null): Promise<void>;
  /** As when there is no network. */
  drop(): Promise<void>;
}

/** Starts the session on a device that holds `stored`, with a server whose answers the test gives. */
async function start(
  stored: Record<string, string> = {},
  unreadable = false,
  { fingerFits = false, splash = false, foreign = false } = {},
) {
  jest.resetModules();
  const { act } = require('react') as typeof import('react');
  const { createRoot } = require('react-dom/client') as typeof import('react-dom/client');
  const { secureStorage } =
    require('#/platform/storage/secureStorage') as typeof import('#/platform/testing/secureStorage');
  const { biometrics } = require('#/platform/identity/biometrics') as typeof import('#/platform/identity/biometrics');
  for (const [key, value] of Object.entries(stored)) await secureStorage.set(key, value);
  const { TRANSLATIONS } = require('#/i18n/translations') as typeof import('#/i18n/translations');
  // Compiling a real catalog would take longer than `settle` waits.
  jest.spyOn(TRANSLATIONS, 'es').mockResolvedValue({ default: {} as never });
  if (foreign) jest.spyOn(require('#/i18n/languages'), 'matchDeviceLang').mockReturnValue(null);
  if (unreadable) secureStorage.get = async () => Promise.reject(new Error('locked'));
  jest.spyOn(biometrics, 'isAvailable').mockResolvedValue('halvorex.biometric' in stored);
  jest.spyOn(biometrics, 'authenticate').mockResolvedValue(fingerFits);
  const scrypt = jest.spyOn(require('@noble/hashes/scrypt.js'), 'scryptAsync').mockImplementation();

  const settle = (job: () => unknown = () => {}) =>
    act(async () => {
      void job();
      await new Promise((resolve) => setTimeout(resolve, 20));
    });

  const calls: Call[] = [];
  globalThis.fetch = ((url: string, { method, headers }: { method: string; headers: Record<string, string> }) =>
    new Promise((resolve, reject) => {
      calls.push({
        request: `${method} ${new URL(url).pathname.replace('/v1', '')}`,
        token: headers.Authorization?.replace('Bearer ', '') ?? null,
        answer: (status, body = {}) =>
          settle(() => resolve({ ok: status < 400, status, text: async () => (body ? JSON.stringify(body) : '') })),
        drop: () => settle(() => reject(new TypeError('Failed to fetch'))),
      });
    })) as unknown as typeof fetch;
  const call = (request: string): Call => {
    const found = calls.findLast((made) => made.request === request);
    if (!found) throw new Error(`No ${request} among ${calls.map((made) => made.request)}`);
    return found;
  };

  const { AuthProvider, bootDuringSplash, PATIENCE_MS, useSession } =
    require('./session') as typeof import('./session');
  // A busy machine may start more slowly than the app waits for a silent server.
  const waits: (() => void)[] = [];
  jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((job: () => void, ms: number) =>
      ms === PATIENCE_MS ? waits.push(job) : realTimeout(job, ms)) as typeof setTimeout);
  const endPatience = () => {
    for (const end of waits.splice(0)) end();
  };
  if (splash) await settle(bootDuringSplash);
  let session = {} as SessionContext;
  const root = createRoot(document.createElement('div'));
  await settle(() =>
    root.render(
      <AuthProvider>
        <Probe
          useSession={useSession}
          onRender={(now) => {
            session = now;
          }}
        />
      </AuthProvider>,
    ),
  );
  return {
    session: () => session,
    user: () => [session.status, session.mode, session.user?.id ?? null],
    account: require('./accountApi') as typeof import('./accountApi'),
    api: (require('#/core/api') as typeof import('#/core/api')).api,
    biometrics,
    scrypt,
    endPatience,
    async keepSilent() {
      for (let turn = 0; turn < 100 && session.status === 'loading'; turn++) await settle(endPatience);
    },
    call,
    count: (request: string) => calls.filter((made) => made.request === request).length,
    settle,
    held: async () => Promise.all(Object.keys(HELD).map((key) => secureStorage.get(key))),
    verifier: () => secureStorage.get('halvorex.localcred'),
  };
}

test.each([
  { case: 'the server confirms the token', stored: HELD, status: 200, end: ['in', 'online', 'u1'], held: true },
  { case: 'the server fails', stored: HELD, status: 500, end: ['in', 'offline', 'u1'], held: true },
  { case: 'the server rejects the token', stored: HELD, status: 401, end: ['in', 'online', null], held: false },
  {
    case: 'the server fails and no user is cached',
    stored: { 'halvorex.token': 'old', 'halvorex.user': '{' },
    status: 500,
    end: ['in', 'online', null],
    held: true,
  },
])('at the start $case', async ({ stored, status, end, held }) => {
  const app = await start(stored);
  expect(app.user()).toEqual(['loading', 'online', null]);
  await app.call('GET /me').answer(status, USER);
  expect(app.user()).toEqual(end);
  expect((await app.held())[0]).toBe(held ? 'old' : null);
});

test.each([null, {}, [], { id: 'u1' }])('an answer of %j is no user, and the cached one stays', async (body) => {
  const app = await start(HELD);
  await app.call('GET /me').answer(200, body);
  expect(app.user()).toEqual(['in', 'offline', 'u1']);
  expect(await app.held()).toEqual(Object.values(HELD));
});

describe('a silent server does not hold up the start', () => {
  const NO_CACHE = { 'halvorex.token': 'old' };
  test.each([
    { stored: HELD, first: ['in', 'offline', 'u1'], status: 200, end: ['in', 'online', 'u1'] },
    { stored: HELD, first: ['in', 'offline', 'u1'], status: 401, end: ['in', 'online', null] },
    { stored: NO_CACHE, first: ['in', 'online', null], status: 200, end: ['in', 'online', 'u1'] },
    { stored: NO_CACHE, first: ['in', 'online', null], status: 401, end: ['in', 'online', null] },
  ])('from $first its late $status leads to $end', async ({ stored, first, status, end }) => {
    const app = await start(stored);
    await app.keepSilent();
    expect(app.user()).toEqual(first);
    await app.call('GET /me').answer(status, USER);
    expect(app.user()).toEqual(end);

    const token = status === 200 ? 'old' : null;
    await app.settle(() => app.api.get('/games'));
    expect([app.call('GET /games').token, (await app.held())[0]]).toEqual([token, token]);
  });

  test('any call that succeeds ends the offline mode and renews the user', async () => {
    const app = await start(HELD);
    await app.keepSilent();
    const first = app.call('GET /me');
    await app.settle(() => app.api.get('/games').catch(() => {}));
    await app.call('GET /games').answer(503);
    await app.settle(() => app.api.get('/games'));
    await app.call('GET /games').answer(200, null);
    expect(app.user()).toEqual(['in', 'offline', 'u1']);

    await app.settle(() => app.api.get('/games'));
    await app.call('GET /games').answer(200);
    expect(app.user()).toEqual(['in', 'online', 'u1']);
    await app.call('GET /me').answer(200, { ...USER, city: 'Toledo' });
    await first.drop();
    expect([app.session().mode, app.session().user?.city]).toEqual(['online', 'Toledo']);
  });

  test('a merely slow one answers during the splash, and is asked once', async () => {
    const app = await start(HELD, false, { splash: true });
    await app.settle(app.endPatience);
    expect([app.session().status, app.count('GET /me')]).toEqual(['loading', 1]);
    await app.call('GET /me').answer(200, USER);
    expect(app.user()).toEqual(['in', 'online', 'u1']);
  });

  test.each([
    { stored: HELD, first: ['in', 'offline', 'u1'] },
    { stored: NO_CACHE, first: ['in', 'online', null] },
  ])('after a fingerprint it opens as $first', async ({ stored, first }) => {
    const app = await start({ ...stored, 'halvorex.biometric': '1' }, false, { fingerFits: true });
    await app.keepSilent();
    expect(app.user()).toEqual(first);
    await app.call('GET /me').answer(200, USER);
    expect(app.user()).toEqual(['in', 'online', 'u1']);
  });

  test('its answer leaves a guest alone who has begun to sign in', async () => {
    const app = await start(NO_CACHE);
    await app.keepSilent();
    const { navigationRef } = require('#/core/navigation/routes');
    const goBack = jest.fn();
    Object.assign(navigationRef, { isReady: () => true, getCurrentRoute: () => ({ name: 'Auth' }), goBack });
    await app.settle(() => app.session().signIn(OTHER.email, 'right'));
    await app.call('GET /me').answer(200, USER);
    expect(app.user()).toEqual(['in', 'online', null]);
    expect(goBack).not.toHaveBeenCalled();

    await app.call('POST /auth/login').answer(200, { token: 'new', user: OTHER });
    expect(app.user()).toEqual(['in', 'online', 'u2']);
    expect(await app.held()).toEqual(['new', JSON.stringify(OTHER)]);
  });

  test.each([200, 401])('its %i after another user has signed in changes nothing', async (status) => {
    const app = await start(NO_CACHE);
    await app.keepSilent();
    await app.settle(() => app.session().signIn(OTHER.email, 'right'));
    await app.call('POST /auth/login').answer(200, { token: 'new', user: OTHER });
    await app.call('GET /me').answer(status, USER);
    await app.settle(() => app.session().applyUser(USER as never));
    expect(app.user()).toEqual(['in', 'online', 'u2']);
    expect(await app.held()).toEqual(['new', JSON.stringify(OTHER)]);
  });

  test('its answer after a sign-out signs nobody in', async () => {
    const app = await start(HELD);
    await app.keepSilent();
    await app.settle(() => app.session().signOut());
    await app.call('GET /me').answer(200, USER);
    expect(app.user()).toEqual(['in', 'online', null]);
    expect(await app.held()).toEqual([null, null]);
  });
});

test.each([
  ['99.0.0', true],
  ['0.0.1', false],
])('a least version of %s asks for an update: %s', async (min_version, required) => {
  const app = await start();
  await app.call('GET /config').answer(200, { update: { min_version } });
  expect(app.session().updateRequired).toBe(required);
});

test('a sign-out leaves nothing on the device before the server has answered', async () => {
  const app = await start({ ...HELD, ...VERIFIER });
  await app.call('GET /me').answer(200, USER);
  await app.settle(() => app.session().signOut());
  expect(app.user()).toEqual(['in', 'online', null]);
  expect([...(await app.held()), await app.verifier()]).toEqual([null, null, null]);
  expect(app.call('POST /auth/logout').token).toBe('old');
});

test.each([
  { case: 'gives no answer', reply: (call: Call) => call.drop(), end: ['in', 'offline', 'u1'] },
  { case: 'gives an empty answer', reply: (call: Call) => call.answer(200, null), end: ['in', 'offline', 'u1'] },
  { case: 'refuses the password', reply: (call: Call) => call.answer(401), end: ['in', 'online', null] },
  { case: 'fails', reply: (call: Call) => call.answer(500), end: ['in', 'online', null] },
])('with a password that fits the verifier, a server that $case leads to $end', async ({ reply, end }) => {
  const app = await start({ ...HELD, ...VERIFIER, 'halvorex.biometric': '1' });
  app.scrypt.mockResolvedValue(Uint8Array.of(0xab));
  const failed = jest.fn();
  await app.settle(() => app.session().signIn(USER.email, 'right').catch(failed));
  await reply(app.call('POST /auth/login'));
  expect(app.user()).toEqual(end);
  expect(failed).toHaveBeenCalledTimes(end[2] ? 0 : 1);
});

test.each(['asked', 'refused'])('jobs run at a sign-out (%s) while the token is still there', async (cause) => {
  const app = await start(HELD);
  await app.call('GET /me').answer(200, USER);
  const { onSignOut } = require('./signOutJobs') as typeof import('./signOutJobs');
  const { getAuthToken } = require('#/core/api') as typeof import('#/core/api');
  const heard: unknown[] = [];
  onSignOut(() => {
    throw new Error('One job fails');
  });
  onSignOut(() => heard.push(getAuthToken()));

  if (cause === 'asked') await app.settle(app.session().signOut);
  else {
    await app.settle(() => app.api.get('/games').catch(() => {}));
    await app.call('GET /games').answer(401);
  }
  expect(heard).toEqual(['old']);
  expect(app.user()).toEqual(['in', 'online', null]);
});

test('a user whose token the server has taken back meanwhile does not enter', async () => {
  const app = await start();
  const signedIn = app.account.signIn(USER.email, 'right');
  await app.call('POST /auth/login').answer(200, { token: 'new', user: USER });
  await app.settle(() => app.account.removeAvatar().catch(() => {}));
  await app.call('DELETE /me/avatar').answer(401);
  await expect(app.session().enter(await signedIn)).rejects.toThrow();
  expect(app.user()).toEqual(['in', 'online', null]);
});

test('a language and units that the app lacks leave the present ones', async () => {
  const app = await start({ ...HELD, 'halvorex.locale.lang': 'es', 'halvorex.locale.units': 'imperial' });
  await app.call('GET /me').answer(200, { ...USER, lang: 'tlh', units: null });
  expect(app.user()).toEqual(['in', 'online', 'u1']);
  expect([app.session().lang, app.session().units]).toEqual(['es', 'imperial']);
  const { langStore, unitsStore } = require('#/i18n/current') as typeof import('#/i18n/current');
  expect([langStore.get(), unitsStore.get()]).toEqual(['es', 'imperial']);
});

test.each([true, false])("the first screen waits for the user's language, which loads: %s", async (loads) => {
  const app = await start(HELD);
  const { TRANSLATIONS } = require('#/i18n/translations') as typeof import('#/i18n/translations');
  let end = () => {};
  jest.spyOn(TRANSLATIONS, 'de').mockReturnValue(
    new Promise((resolve, reject) => {
      end = () => (loads ? resolve({ default: {} as never }) : reject(new Error('offline')));
    }),
  );
  await app.call('GET /me').answer(200, { ...USER, lang: 'de' });
  expect([app.session().status, app.session().lang]).toEqual(['loading', 'en']);
  await app.settle(end);
  expect([app.session().status, app.session().lang]).toEqual(['in', loads ? 'de' : 'en']);
});

test.each([
  ['de', 'ja'],
  ['ja', 'de'],
] as const)('of two quick choices the first screen waits for the last, when %s arrives before %s', async (...order) => {
  const app = await start({}, false, { foreign: true });
  const { TRANSLATIONS } = require('#/i18n/translations') as typeof import('#/i18n/translations');
  const arrive = { de: () => {}, ja: () => {} };
  for (const lang of ['de', 'ja'] as const) {
    jest.spyOn(TRANSLATIONS, lang).mockReturnValue(
      new Promise((resolve) => {
        arrive[lang] = () => resolve({ default: {} as never });
      }),
    );
    await app.settle(() => app.session().resolveLangChoice(lang));
  }
  const shown = () => (app.session().needsLangChoice ? 'picker' : app.session().lang);
  await app.settle(arrive[order[0]]);
  expect(shown()).toBe(order[0] === 'ja' ? 'ja' : 'picker');
  await app.settle(arrive[order[1]]);
  expect(shown()).toBe('ja');
});

test('a language that hangs holds the start only for a while, and shows when it comes', async () => {
  const app = await start(HELD);
  const { TRANSLATIONS } = require('#/i18n/translations') as typeof import('#/i18n/translations');
  const { CATALOG_PATIENCE_MS } = require('#/i18n/catalogRequest') as typeof import('#/i18n/catalogRequest');
  let arrive = () => {};
  jest.spyOn(TRANSLATIONS, 'de').mockReturnValue(
    new Promise((resolve) => {
      arrive = () => resolve({ default: {} as never });
    }),
  );
  const timers = jest.spyOn(globalThis, 'setTimeout');
  await app.call('GET /me').answer(200, { ...USER, lang: 'de' });
  const [runOut] = timers.mock.calls.find(([, ms]) => ms === CATALOG_PATIENCE_MS) ?? [];
  timers.mockRestore();

  await app.settle(runOut);
  expect([app.session().status, app.session().lang]).toEqual(['in', 'en']);
  await app.settle(arrive);
  expect(app.session().lang).toBe('de');
});

test('the first screen no longer waits for the language of a record that a newer one has replaced', async () => {
  const app = await start({ ...HELD, 'halvorex.user': JSON.stringify({ ...USER, lang: 'de' }) });
  const { TRANSLATIONS } = require('#/i18n/translations') as typeof import('#/i18n/translations');
  const asked = jest.spyOn(TRANSLATIONS, 'de').mockReturnValue(new Promise(() => {}));
  while (asked.mock.calls.length === 0) await app.settle(app.endPatience);
  expect(app.session().status).toBe('loading');
  await app.call('GET /me').answer(200, USER);
  expect([app.session().status, app.session().lang]).toEqual(['in', 'en']);
});

test.each([
  { case: 'outlasts a record of the user', signsInAnew: false, shown: 'ja' },
  { case: 'gives way to a sign-in', signsInAnew: true, shown: 'en' },
])('a choice whose texts are on their way $case', async ({ signsInAnew, shown }) => {
  const app = await start(HELD);
  await app.call('GET /me').answer(200, USER);
  const { TRANSLATIONS } = require('#/i18n/translations') as typeof import('#/i18n/translations');
  let arrive = () => {};
  jest.spyOn(TRANSLATIONS, 'ja').mockReturnValue(
    new Promise((resolve) => {
      arrive = () => resolve({ default: {} as never });
    }),
  );
  const chosen = app.session().setLang('ja');
  await app.settle(() => (signsInAnew ? app.session().enter(OTHER as never) : app.session().applyUser(USER as never)));
  await app.settle(arrive);
  expect([app.session().lang, await chosen]).toEqual([shown, shown === 'ja']);
});

test('a choice outlasts a record that was asked for before it, but not a later one', async () => {
  const app = await start(HELD);
  await app.keepSilent();
  await app.settle(() => app.session().setLang('es'));
  await app.call('GET /me').answer(200, USER);
  expect([app.session().mode, app.session().lang]).toEqual(['online', 'es']);
  await app.settle(() => app.session().applyUser(USER as never));
  expect(app.session().lang).toBe('en');
});

test('storage that cannot be read makes a guest, not an endless start', async () => {
  const app = await start(HELD, true);
  expect(app.user()).toEqual(['in', 'online', null]);
});

test('answers that arrive after the sign-out change nothing', async () => {
  const app = await start(HELD);
  await app.call('GET /me').answer(200, USER);
  await app.settle(async () => app.session().applyUser(await app.account.updateProfile({ city: 'Toledo' })));
  await app.settle(() => app.account.me());
  await app.settle(() => app.session().signOut());
  await app.call('POST /auth/logout').drop();
  expect(app.user()).toEqual(['in', 'online', null]);

  await app.call('PATCH /me/profile').answer(200, { ...USER, city: 'Toledo' });
  await app.call('GET /me').answer(200, USER);
  expect(app.user()).toEqual(['in', 'online', null]);
  expect(await app.held()).toEqual([null, null]);
});

test.each([true, false])('a password verifier is stored only for a session that still runs: %s', async (runs) => {
  const app = await start();
  let derive = (_key: Uint8Array) => {};
  app.scrypt.mockReturnValue(
    new Promise((resolve) => {
      derive = resolve;
    }),
  );
  await app.settle(() => app.session().signIn(USER.email, 'right'));
  await app.call('POST /auth/login').answer(200, { token: 'new', user: USER });
  if (!runs) await app.settle(() => app.account.forceSignOut());
  await app.settle(() => derive(new Uint8Array(32)));
  expect((await app.verifier()) !== null).toBe(runs);
});

test('a rejected token of an older session leaves the new one alone', async () => {
  const app = await start(HELD);
  await app.call('GET /me').answer(200, USER);
  await app.settle(() => app.account.me().catch(() => {}));
  const late = app.call('GET /me');
  await app.settle(() => app.session().signOut());
  await app.call('POST /auth/logout').answer(200);
  await app.settle(() => app.session().signIn(OTHER.email, 'right'));
  await app.call('POST /auth/login').answer(200, { token: 'new', user: OTHER });

  await late.answer(401);
  expect(app.user()).toEqual(['in', 'online', 'u2']);
  expect((await app.held())[0]).toBe('new');

  await app.settle(() => app.account.me().catch(() => {}));
  await app.call('GET /me').answer(401);
  expect(app.user()).toEqual(['in', 'online', null]);
  expect(await app.held()).toEqual([null, null]);
});

test('after a cancelled fingerprint prompt a guest keeps the token but does not send it', async () => {
  const app = await start({ ...HELD, 'halvorex.biometric': '1' });
  expect(app.biometrics.authenticate).toHaveBeenCalledTimes(1);
  expect(app.user()).toEqual(['in', 'online', null]);
  await app.settle(() =>
    app
      .session()
      .signIn(USER.email, 'wrong')
      .catch(() => {}),
  );
  expect(app.call('POST /auth/login').token).toBeNull();
  await app.call('POST /auth/login').answer(401);
  expect((await app.held())[0]).toBe('old');

  await app.settle(() => app.session().unlock());
  expect(app.call('GET /me').token).toBe('old');
  await app.call('GET /me').answer(200, USER);
  expect(app.user()).toEqual(['in', 'online', 'u1']);
});

test('after a sign-out a guest keeps the language and the units that show, through a restart too', async () => {
  const app = await start({ ...HELD, 'halvorex.locale.lang': 'es', 'halvorex.locale.units': 'imperial' });
  await app.call('GET /me').answer(200, USER);
  await app.settle(() => app.session().signOut());
  const { loadLang, loadUnits } = require('#/i18n/languages') as typeof import('#/i18n/languages');
  expect([await loadLang(), await loadUnits()]).toEqual([app.session().lang, app.session().units]);
  expect([app.session().lang, app.session().units]).toEqual(['en', 'metric']);
});

test('units just chosen outlast a record that was asked for before them, but not a later one', async () => {
  const app = await start(HELD);
  await app.keepSilent();
  await app.settle(() => app.session().setUnits('imperial'));
  await app.call('GET /me').answer(200, USER);
  expect([app.session().mode, app.session().units]).toEqual(['online', 'imperial']);
  await app.settle(() => app.session().applyUser(USER as never));
  expect(app.session().units).toBe('metric');
});

test('what was chosen without a signal holds for whoever signs in again, and the server hears of it', async () => {
  const app = await start({ 'halvorex.locale.untold': JSON.stringify({ of: USER.id, units: 'imperial' }) });
  await app.settle(() => app.session().signIn(USER.email, 'right'));
  await app.call('POST /auth/login').answer(200, { token: 'new', user: USER });
  expect([app.session().units, app.count('PATCH /me/profile')]).toEqual(['imperial', 1]);
});
