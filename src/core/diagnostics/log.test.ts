/*
 * Runs the log, the consent and the API client together against an HTTP server and checks the
 * requests that arrive there. `start` loads the modules anew with empty state, while the server
 * and the secure storage last for the whole file and are cleared before each test. A test steers
 * the server's answer through `status` and the error-reporting client through `loadClient`; both
 * are looked up at each call, so they can change after `start`. Reports are posted in the
 * background, so a test waits with `until` or `flush` before it looks.
 */
import { startHttpServer } from '#/core/testing/httpServer';
import { secureStorage } from '#/platform/storage/secureStorage';
import type { ErrorReportingClient } from '#/platform/system/sentryClient';

type Server = Awaited<ReturnType<typeof startHttpServer>>;

const CONSENT = 'halvorex.telemetry.consent';
const INSTALL_ID = 'halvorex.telemetry.install_id';

let server: Server;
let status: (body: string) => number;
let loadClient: () => Promise<ErrorReportingClient | null>;

/** The modules as they are right after the start of the app. */
function start() {
  jest.resetModules();
  // Fresh modules get the same storage object, so a second `start` finds what the first one saved,
  // as after a restart of the app.
  jest.doMock('#/platform/storage/secureStorage', () => ({ secureStorage }));
  // The server's address is read here, so `start` can run only after `beforeAll` has finished.
  jest.doMock('#/platform/system/appConfig', () => ({
    appConfig: { apiBaseUrl: server.url, version: '1.2.3', sentryDsn: 'https://key@reports.test/1' },
  }));
  jest.doMock('#/platform/system/errorReporting', () => ({ loadErrorReporting: () => loadClient() }));
  const api: typeof import('#/core/api') = require('#/core/api');
  const log: typeof import('./log') = require('./log');
  const consent: typeof import('./telemetryConsent') = require('./telemetryConsent');
  return { ...api, ...log, ...consent };
}

const posts = () => server.received.map(({ url, body }) => ({ url, ...JSON.parse(body) }));
const tags = () => posts().map(({ errors }) => errors.map(({ tag }: { tag: string }) => tag));

/**
 * Has no limit of its own: if the condition never comes true, the test ends by Jest's timeout.
 */
async function until(condition: () => boolean) {
  while (!condition()) await new Promise((resolve) => setTimeout(resolve, 2));
}

beforeAll(async () => {
  server = await startHttpServer(({ body }) => ({ status: status(body) }));
});

beforeEach(async () => {
  // Empties the array in place, since the server object holds on to this very array.
  server.received.length = 0;
  status = () => 204;
  loadClient = async () => null;
  await secureStorage.remove(INSTALL_ID);
  await secureStorage.remove(CONSENT);
});

afterAll(() => server.close());

test('reports wait for the consent, go out without personal data, and change address with the sign-in', async () => {
  const app = start();
  app.log.action('tap', 'signup', { phone: '555' });
  app.logError('games.load', new Error('broken'), { email: 'a@b.c', lat: 1, name: 'x', ip_address: 'y' });
  // Counts as benign because its status is 0, so it is missing from the errors expected below.
  app.logError('games.load', new app.ApiError('err_network', 0));
  app.log.info('sim.telemetry.session', { shots: 3 });
  // Below the minimum level `error` and covered by no entry of `conf.log.types`, so it is dropped,
  // unlike the telemetry event before it.
  app.log.info('sim.fire');
  await app.log.flush();
  // The flush sends nothing while the backend sink is off, but the events are kept: the first post
  // after switching on contains them.
  expect(server.received).toHaveLength(0);

  app.setReportEnabled(true);
  await until(() => server.received.length === 1);
  const id = await secureStorage.get(INSTALL_ID);
  expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4/);
  expect(posts()[0]).toMatchObject({
    url: '/telemetry/reports',
    install_id: id,
    errors: [
      {
        level: 'error',
        tag: 'games.load',
        message: 'broken',
        app_version: '1.2.3',
        context: {
          email: '[redacted]',
          lat: '[redacted]',
          name: 'x',
          ip_address: 'y',
          breadcrumbs: [{ type: 'tap', context: { phone: '[redacted]' } }],
        },
      },
      { level: 'info', tag: 'sim.telemetry.session', message: '{"shots":3}' },
    ],
  });

  app.setAuthToken('mine');
  app.logError('later');
  await until(() => server.received.length === 2);
  expect(posts()[1]).toMatchObject({ url: '/me/errors', errors: [{ tag: 'later' }] });
  // A signed-in report is tied to the account by its token, so the installation id is left out.
  expect(posts()[1].install_id).toBeUndefined();
  expect(server.received[1].headers.authorization).toBe('Bearer mine');
});

test('what could not be posted goes out again; only a report the server refuses is given up', async () => {
  const app = start();
  status = () => 503;
  for (const tag of ['a', 'bad', 'c']) app.logError(tag);
  app.setReportEnabled(true);
  // Switching on has begun the post, and a flush waits for it.
  await app.log.flush();
  expect(tags()).toEqual([['a', 'bad', 'c']]);

  status = (body) => (body.includes('"bad"') ? 422 : 204);
  server.received.length = 0;
  await app.log.flush();
  // A refused batch is split until the bad report stands alone. All three get 422, then `a` and
  // `bad` do, then `a` passes, `bad` is refused by itself and given up, and `c` passes: five posts
  // in all. The next flush finds nothing left to send.
  expect(tags()).toEqual([['a', 'bad', 'c'], ['a', 'bad'], ['a'], ['bad'], ['c']]);
  await app.log.flush();
  expect(server.received).toHaveLength(5);
});

test('the queue keeps the newest', async () => {
  const app = start();
  // 50 more than the queue holds, so the oldest 50 have to make room.
  for (let count = 1; count <= 150; count++) app.logError(`e${count}`);
  app.setReportEnabled(true);
  await until(() => server.received.length === 1);
  expect(tags()[0]).toHaveLength(100);
  expect(tags()[0][99]).toBe('e150');
});

test('consent is remembered, and its withdrawal stops the reports and forgets the installation', async () => {
  let app = start();
  await app.initTelemetryConsent();
  expect(app.getTelemetryConsent()).toBe(false);
  const saved = app.setTelemetryConsent(true);
  expect(app.getTelemetryConsent()).toBe(true);
  await saved;

  // Only the storage connects this start with the one before, so the consent must have been read
  // back from there.
  app = start();
  await app.initTelemetryConsent();
  expect(app.getTelemetryConsent()).toBe(true);
  app.setReportEnabled(true);
  app.logError('before');
  await until(() => server.received.length === 1);
  await app.setTelemetryConsent(false);
  app.logError('after');
  await app.log.flush();
  expect(server.received).toHaveLength(1);
  expect([await secureStorage.get(CONSENT), await secureStorage.get(INSTALL_ID)]).toEqual(['denied', null]);
});

test('an answer given while the stored one loads wins', async () => {
  const app = start();
  const loading = app.initTelemetryConsent();
  // Deliberately not awaited: the answer has to count at once, while the stored value is still on
  // its way.
  app.setTelemetryConsent(true);
  await loading;
  expect(app.getTelemetryConsent()).toBe(true);
});

describe('error-reporting service', () => {
  const client = () => ({
    start: jest.fn(),
    captureError: jest.fn(),
    captureMessage: jest.fn(),
    flush: jest.fn(async () => {}),
    close: jest.fn(async () => {}),
  });

  test('gets events without personal data while it is on', async () => {
    const service = client();
    loadClient = async () => service;
    const app = start();
    await app.setSentryEnabled(true);
    // Repeats the switch to show that a running client is not started twice.
    await app.setSentryEnabled(true);
    app.logError('x.y', 'broken', { coords: [1, 2], name: 'n' });
    app.log.info('sim.telemetry.session', 'done');
    await app.log.flush();
    expect(service.flush).toHaveBeenCalledTimes(1);
    await app.setSentryEnabled(false);
    app.logError('x.y', 'late');

    expect(service.start.mock.calls).toEqual([['https://key@reports.test/1']]);
    expect(service.captureError.mock.calls).toEqual([
      [{ message: 'broken' }, { tags: { 'log.type': 'x.y' }, extra: { coords: '[redacted]', name: 'n' } }],
    ]);
    expect(service.captureMessage.mock.calls).toEqual([
      ['sim.telemetry.session: done', 'info', { tags: { 'log.type': 'sim.telemetry.session' }, extra: {} }],
    ]);
    expect(service.close).toHaveBeenCalledTimes(1);
  });

  test('never starts when the consent is withdrawn while it loads', async () => {
    const service = client();
    let loaded = (_: ErrorReportingClient) => {};
    loadClient = () =>
      new Promise((resolve) => {
        loaded = resolve;
      });
    const app = start();
    const on = app.setSentryEnabled(true);
    // Lets the queued switch get as far as calling `loadClient`, which puts the real resolver into
    // `loaded`. Before that, `loaded` is an empty function, and calling it would leave the switch
    // waiting for ever.
    await new Promise(setImmediate);
    // From here the latest wish is off, so the first switch gives up once its client has loaded.
    // The second then finds that nothing runs and returns without loading.
    const off = app.setSentryEnabled(false);
    loaded(service);
    await Promise.all([on, off]);
    app.logError('x');
    expect(service.start).not.toHaveBeenCalled();
    expect(service.captureError).not.toHaveBeenCalled();
  });

  test('a failed start is logged and tried again', async () => {
    const service = client();
    // Throws on the first start only, so the second attempt can succeed with the same client.
    service.start.mockImplementationOnce(() => {
      throw new Error('bad address');
    });
    loadClient = async () => service;
    const app = start();
    await app.setSentryEnabled(true);
    expect(app.log.recentEvents()).toMatchObject([{ type: 'sentry.init', message: 'bad address' }]);
    await app.setSentryEnabled(true);
    app.logError('x');
    expect(service.captureError).toHaveBeenCalledTimes(1);
  });
});
