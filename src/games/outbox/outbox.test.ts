/*
 * Runs the outbox and the tracking on a real database, with the session, the token, the network
 * state and the clock replaced. mockUser decides both who is signed in and which token is read, so
 * setting it plays a sign-out or a change of user. isOnline is false throughout, so enqueueFix
 * does not start a drain and each sending comes from a drain that a test calls. Time stands still
 * until a test moves now.
 */
import { ApiError, api } from '#/core/api';
import { getDb } from '#/core/db';
import { log } from '#/core/diagnostics/log';
import type { Position } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import { drain, enqueueFix, pendingCount } from './outbox';
import { isTracking, startTracking, stopTracking } from './tracking';

let mockUser: string | null = null;
// Jest lifts these mocks above the imports and lets their factories use an outer variable only
// when its name begins with mock. The variable is read at each call, so a later change of user
// takes effect.
jest.mock('#/account/session', () => ({ getUser: () => mockUser && { id: mockUser } }));
jest.mock('#/account/deviceCredentials', () => ({ readToken: async () => mockUser && `token of ${mockUser}` }));
jest.mock('#/core/online', () => ({ isOnline: () => false }));

const fix = (lat: number) => ({ lat, lng: 2, captured_at: '2026-05-01T10:00:00.000Z' });
let post: jest.SpyInstance;
let now: number;

beforeEach(async () => {
  jest.restoreAllMocks();
  mockUser = 'ana';
  now = 1_000_000;
  jest.spyOn(Date, 'now').mockImplementation(() => now);
  post = jest.spyOn(api, 'post').mockResolvedValue({});
  // Called for its side effect: it creates the table, without which the DELETE below would fail on
  // a new database.
  await pendingCount();
  await (await getDb('outbox.db')).run('DELETE FROM fixes');
});

test('fixes leave once, in order, and only under the token of whoever took them', async () => {
  // The clock does not move, so all three rows share one created_at and their order rests on
  // rowid.
  for (const lat of [1, 2, 3]) await enqueueFix('a/b', fix(lat));
  mockUser = null;
  await drain();
  mockUser = 'ben';
  await enqueueFix('c', fix(9));
  await drain();
  mockUser = 'ana';
  // The second drain starts while the first is under way and returns at once, so no fix is posted
  // twice. The drain after them finds nothing left.
  await Promise.all([drain(), drain()]);
  await drain();
  expect(post.mock.calls).toEqual([
    ['/games/c/track', fix(9), 'token of ben'],
    ...[1, 2, 3].map((lat) => ['/games/a%2Fb/track', fix(lat), 'token of ana']),
  ]);
});

test('a fix waits longer after each failure, holds up no other, and is dropped at the fifth', async () => {
  const logged = jest.spyOn(log, 'error').mockImplementation(() => {});
  post.mockImplementation(async (_, { lat }) => (lat === 1 ? Promise.reject(new ApiError('down', 500)) : {}));
  await enqueueFix('g', fix(1));
  await enqueueFix('g', fix(2));
  await drain();
  // The second fix went out although the one before it had failed.
  expect(await pendingCount()).toBe(1);
  // The waits after the first four failures, before they are spread by 0.8 to 1.2. For 3000 the
  // first check is at 2399, when the fix cannot be due yet, and the second at 3600, when it must
  // be. The fourth round is the fifth attempt, which drops the fix.
  for (const delayMs of [3000, 6000, 12_000, 24_000]) {
    post.mockClear();
    now += 0.8 * delayMs - 1;
    await drain();
    expect(post).not.toHaveBeenCalled();
    now += 0.4 * delayMs + 1;
    await drain();
    expect(post).toHaveBeenCalledTimes(1);
  }
  expect(await pendingCount()).toBe(0);
  expect(logged.mock.calls).toEqual([['outbox.drop', expect.any(ApiError), { id: expect.any(String), attempts: 5 }]]);
});

test('a full outbox gives up its oldest fix', async () => {
  const db = await getDb('outbox.db');
  // Fills the table to its limit in one statement, with created_at running from 1 to 5000. The new
  // fix is stamped 1,000,000, so the row stamped 1 has to go and 2 becomes the oldest.
  await db.run(`WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 5000)
    INSERT INTO fixes (id, game, payload, created_at, owner) SELECT i, 'g', '{}', i, 'ana' FROM n`);
  await enqueueFix('g', fix(1));
  expect(await db.first('SELECT COUNT(*) AS n, MIN(created_at) AS oldest FROM fixes')).toEqual({ n: 5000, oldest: 2 });
});

describe('the watch', () => {
  const stop = jest.fn();
  let watch: jest.SpyInstance;
  beforeEach(() => {
    stop.mockClear();
    jest.spyOn(location, 'requestPermission').mockResolvedValue(true);
    watch = jest.spyOn(location, 'watch').mockResolvedValue(stop);
  });

  test('keeps its game, and leaves out what a position lacks', async () => {
    // The second start reports true as well, but it neither opens another watch nor changes the
    // game: the fix below goes to game a.
    expect(await Promise.all([startTracking('a'), startTracking('b')])).toEqual([true, true]);
    watch.mock.calls[0][1]({ latitude: 1, longitude: 2, altitude: null, accuracy: null, at: 0 } satisfies Position);
    await stopTracking();
    await pendingCount();
    await drain();
    expect(post.mock.calls.map(([path, body]) => [path, body])).toStrictEqual([
      ['/games/a/track', { lat: 1, lng: 2, captured_at: '1970-01-01T00:00:00.000Z' }],
    ]);
    expect([watch.mock.calls.length, stop.mock.calls.length]).toEqual([1, 1]);
  });

  test('does not outlive a stop that came while it was starting', async () => {
    // The stop happens inside the call to watch, before the caller has been given the function
    // that ends it. startTracking has to notice this and call that function itself, hence one call
    // and no tracking.
    watch.mockImplementation(() => stopTracking().then(() => stop));
    await startTracking('a');
    expect([isTracking(), stop.mock.calls.length]).toEqual([false, 1]);
  });
});
