/*
 * Plays through the calls of a live game over HTTP, against a server started anew for each test
 * with a clock that the test moves by hand. The tests sign in as sample accounts with different
 * roles and slots, then compare what each of them is allowed, shown and sent. Nothing reaches into
 * the server's state, so every check rests on an answer.
 */
import { type LocalServer, startServer } from '../server';
import { testClient } from '../testClient';
import { LIVE_GAME_ID } from './sampleGames';

const GAME = `/games/${LIVE_GAME_ID}`;
const message = { title: 'Lunch', body: 'At one.', channels: ['push'], audience: { mode: 'all' } };

let server: LocalServer;
let now: number;

/**
 * Binds a client to one account's token, so that a test reads as who calls what. It needs the
 * running server and its sample logins, hence a fresh sign-in within each test.
 */
async function signedIn(who: 'player' | 'organizer' | 'secondPlayer') {
  const call = testClient(server.url);
  const { [who]: email, password } = server.samples;
  const { token } = (await call('POST', '/auth/login', { body: { email, password } })).json;
  return (method: string, path: string, body?: object) => call(method, path, { token, body });
}

/**
 * ROOK is the second player's callsign. Positions and roster entries both carry one, so this finds
 * the player in either.
 */
const rook = <Row extends { callsign: string }>(rows: Row[]) => rows.find(({ callsign }) => callsign === 'ROOK');

beforeEach(async () => {
  // Months count from zero, so 5 is June. This is an hour after the fixes of the map test, whose
  // times are therefore taken as they are.
  now = Date.UTC(2026, 5, 6, 11);
  server = await startServer({ clock: () => now });
});
afterEach(() => server.close());

test('a player is refused every call of the staff, in their own game too, and cannot make themselves staff', async () => {
  const player = await signedIn('secondPlayer');
  // Whatever this call answers, the role must not have changed: the refusals that follow are the
  // proof.
  await player('PATCH', '/me/profile', { role: 'organizer', membership: 'organizer' });
  const answers = await Promise.all([
    player('GET', `${GAME}/live`),
    player('GET', `${GAME}/events`),
    player('POST', `${GAME}/events`, { kind: 'out', target_user_id: 1 }),
    player('GET', `${GAME}/broadcasts`),
    player('POST', `${GAME}/broadcast`, message),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([403, 403, 403, 403, 403]);
});

test('the map shows the newest fix of those who hold a slot, and the made-up players move', async () => {
  const [organizer, player, outsider] = await Promise.all([
    signedIn('organizer'),
    signedIn('secondPlayer'),
    signedIn('player'),
  ]);
  const fix = (lat: unknown, minute: number) => ({ lat, lng: -4, captured_at: `2026-06-06T10:0${minute}:00.000Z` });
  const before = (await organizer('GET', `${GAME}/live`)).json;
  expect(rook(before.positions)).toBeUndefined();

  await player('POST', `${GAME}/track`, fix(39.2, 2));
  // Arrives second but was taken a minute earlier, so the map must stay at 39.2.
  await player('POST', `${GAME}/track`, fix(39.1, 1));
  expect((await player('POST', `${GAME}/track`, fix('39', 3))).status).toBe(422);
  expect((await outsider('POST', `${GAME}/track`, fix(39, 3))).status).toBe(403);
  // Made-up players are placed by the clock alone. They come last in the list, so the last
  // position must differ after these four seconds.
  now += 4000;
  const after = (await organizer('GET', `${GAME}/live`)).json;
  expect(rook(after.positions)).toMatchObject({ lat: 39.2, lng: -4 });
  expect(after.positions.at(-1)).not.toEqual(before.positions.at(-1));

  // A time far ahead is cut down to the server's present. Otherwise the fix sent four seconds
  // later would count as older, and 39.3 would never show.
  await player('POST', `${GAME}/track`, { ...fix(39.8, 0), captured_at: '2099-01-01T00:00:00.000Z' });
  now += 4000;
  await player('POST', `${GAME}/track`, { ...fix(39.3, 0), captured_at: new Date(now).toISOString() });
  expect(rook((await organizer('GET', `${GAME}/live`)).json.positions)).toMatchObject({ lat: 39.3 });
  expect(after.roster).toContainEqual({
    user_id: after.self,
    callsign: 'LANTERN',
    name: 'Olga Brandt',
    role: 'organizer',
  });
});

test('a message reaches only those it is meant for, and only they can give its receipt', async () => {
  const [organizer, player] = await Promise.all([signedIn('organizer'), signedIn('secondPlayer')]);
  const { roster } = (await organizer('GET', `${GAME}/live`)).json;
  const send = (title: string, user_ids: unknown) =>
    organizer('POST', `${GAME}/broadcast`, { ...message, title, audience: { mode: 'user', user_ids } });

  await send('For Rook', [rook<{ callsign: string; user_id: number }>(roster)?.user_id]);
  // The repeated 2 counts once and the unknown 999 not at all, which leaves two. With 999 alone
  // nobody is left, and the message is refused.
  expect((await send('For others', [1, 2, 2, 999])).json).toEqual({ recipient_count: 2 });
  expect((await send('For nobody', [999])).status).toBe(422);

  const [newest] = (await player('GET', '/notifications')).json.data;
  expect(newest).toMatchObject({ title: 'For Rook', data: { type: 'broadcast', uuid: newest.uuid } });
  expect((await player('POST', `/notifications/${newest.uuid}/delivered`)).status).toBe(204);
  expect((await organizer('POST', `/notifications/${newest.uuid}/delivered`)).status).toBe(404);

  // The organizer tries to mark the player's message as read, then everything. Both may only touch
  // the organizer's own inbox, so the player's unread count must still be 3.
  await organizer('POST', `/notifications/${newest.id}/read`);
  await organizer('POST', '/notifications/read-all');
  expect((await player('GET', '/notifications')).json.meta.unread_count).toBe(3);
  expect((await organizer('GET', '/notifications')).json.data).not.toContainEqual(newest);

  const device = { token: 't', platform: 'android', provider: 'fcm' };
  expect((await player('POST', '/me/devices', device)).status).toBe(204);
  expect((await player('POST', '/me/devices', { ...device, provider: 'other' })).status).toBe(422);
});
