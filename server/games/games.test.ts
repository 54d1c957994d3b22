/*
 * Plays sign-up and gear reservation through HTTP, with a server started for each test and players
 * who log in first. `signedIn` gives back a function that sends calls with one account's token and
 * returns the parsed answer. The expected numbers follow from the stock in rentals.ts and the
 * counts in sampleGames.ts, so a change there can break them.
 */
import { type LocalServer, startServer } from '../server';
import { testClient } from '../testClient';

let server: LocalServer;
beforeEach(async () => {
  server = await startServer();
});
afterEach(() => server.close());

async function signedIn(email: string) {
  const send = testClient(server.url);
  const { token } = (await send('POST', '/auth/login', { body: { email, password: server.samples.password } })).json;
  return async (method: string, path: string, body?: object) => (await send(method, path, { token, body })).json;
}

const RENTAL = { loadout: 'rental', accepted_waiver: true };

// Each row trips a different check, in the order in which the route makes them: the waiver, then
// the closed sign-up, then the missing team.
test.each([
  ['dust-devil', { ...RENTAL, accepted_waiver: false }, 'waiver'],
  ['cold-front', RENTAL, 'closed'],
  ['night-shift', { ...RENTAL, loadout: 'byop' }, 'team'],
])('a sign-up for %s with %j is refused', async (game, body, reason) => {
  const sam = await signedIn(server.samples.secondPlayer);
  expect(await sam('POST', `/games/sample-${game}/signup`, body)).toEqual({
    ok: false,
    message: expect.stringContaining(reason),
  });
});

test('the last unit goes to one player only, until that one withdraws', async () => {
  const [dana, sam] = [await signedIn(server.samples.player), await signedIn(server.samples.secondPlayer)];
  const game = '/games/sample-dust-devil';
  const lastUnit = { package_id: 1, picks: { primary: 12 } };
  expect((await dana('POST', `${game}/reserve`, lastUnit)).ok).toBe(false);
  // Dana asks twice, but the second call finds her earlier entry: 17 + 2 players give the 19
  // below, and 3 + 2 rentals give the 5.
  for (const player of [dana, sam, dana]) await player('POST', `${game}/signup`, RENTAL);

  expect(await dana('POST', `${game}/reserve`, lastUnit)).toEqual({ ok: true });
  expect((await sam('POST', `${game}/reserve`, lastUnit)).ok).toBe(false);
  // Unit 14 is in stock but belongs to package 2, so package 1 refuses it.
  expect((await sam('POST', `${game}/reserve`, { package_id: 1, picks: { primary: 14 } })).ok).toBe(false);
  expect((await sam('GET', `${game}/reserve`)).packages[0].categories[0].options[1].sold_out).toBe(true);
  expect((await dana('GET', `${game}/reserve`)).current).toEqual(lastUnit);
  expect((await dana('GET', '/games')).games).toContainEqual(
    expect.objectContaining({
      title: 'Dust Devil',
      players_count: 19,
      rental: { allowed: true, count: 5, capacity: 12 },
      reservation: { package: 'Rifleman', price: 35, items: ['M4 short'] },
    }),
  );

  // The reservation hangs on the sign-up, so removing that frees the unit as well.
  await dana('DELETE', `${game}/signup`);
  expect(await sam('POST', `${game}/reserve`, lastUnit)).toEqual({ ok: true });
});
