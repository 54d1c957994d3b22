import { type Event, finalizeEvent } from 'nostr-tools/pure';
import { sanitizeAlias } from './alias';
import {
  buildControlEvent,
  buildLocationEvent,
  isClosed,
  type LocationReport,
  parseControlEvent,
  parseLocationEvent,
} from './events';
import { decodeInvite, encodeInvite, isInviteExpired } from './invite';
import { sessionKeyFromHex } from './keys';
import { coordsToLocationPayload, parsePayload } from './payload';
import { deriveRoster } from './roster';

const { sk, pubkey } = sessionKeyFromHex('11'.repeat(32));
const GROUP = { groupId: 'ab12', expiresAt: 2000 };
const HEAD = [
  ['d', 'ab12'],
  ['expiration', '2000'],
];

/** As it comes from a relay: without the library's mark that it is verified. */
const received = (event: Event, changes: Partial<Event> = {}): Event => ({
  ...JSON.parse(JSON.stringify(event)),
  ...changes,
});

describe('events', () => {
  const coords = { latitude: 40.5, longitude: -3.25, accuracy: 4, altitude: null, heading: -1, speed: 0 };
  const fields = {
    ...GROUP,
    alias: 'Rook<b>',
    role: 'member',
    payload: coordsToLocationPayload(coords, 1999),
  } as const;

  test('a location travels in the form that other clients read', () => {
    const event = buildLocationEvent(sk, fields);
    expect(event).toMatchObject({
      kind: 30420,
      tags: [...HEAD, ['n', 'Rook<b>'], ['role', 'member']],
      content: '{"lat":40.5,"lon":-3.25,"acc":4,"spd":0,"t":1}',
    });
    expect(parseLocationEvent(received(event), 'ab12')).toMatchObject({ pubkey, alias: 'Rookb', pos: { lat: 40.5 } });
    expect(parseLocationEvent(received(event), 'other')).toBeNull();
    expect(parseLocationEvent(received(event, { content: '' }), 'ab12')).toBeNull();

    const leaving = buildLocationEvent(sk, { ...fields, bye: true });
    expect([leaving.content, leaving.tags.at(-1)]).toEqual(['', ['bye']]);
    // Or a relay could keep the position and drop the leave.
    expect(leaving.created_at).toBeGreaterThan(event.created_at);
  });

  test('a control event counts only from the owner, and names the removed by their mark', () => {
    const event = buildControlEvent(sk, { ...GROUP, status: 'active', name: 'N', recording: true, kicked: ['k1'] });
    expect(event.tags).toEqual([...HEAD, ['status', 'active'], ['name', 'N'], ['rec', '1'], ['p', 'k1', '', 'kicked']]);
    expect(parseControlEvent(received(event), 'f'.repeat(64))).toBeNull();
    expect(parseControlEvent(received(event, { tags: HEAD }), pubkey)).toBeNull();
    const control = parseControlEvent(received(event), pubkey);
    expect(control).toMatchObject({ recording: true, kicked: ['k1'] });
    expect([isClosed(control, 1999), isClosed(control, 2000)]).toEqual([false, true]);

    const tags = [HEAD[0], ['status', 'over'], ['status', 'closed'], ['p', 'k2']];
    const odd = parseControlEvent(finalizeEvent({ kind: 30421, created_at: 1, content: '', tags }, sk), pubkey);
    expect(odd).toMatchObject({ status: 'active', expiresAt: 0, kicked: [], name: '' });
  });

  test.each([
    ['{"lat":91,"lon":0}', null],
    ['{"lat":"40","lon":0}', null],
    ['{"lat":1e999,"lon":0}', null],
    ['null', null],
    ['{"lat":-90,"lon":180,"hdg":-5,"acc":"x","pubkey":"other"}', { lat: -90, lon: 180, hdg: -5, t: 0 }],
  ])('the content %s', (content, payload) => expect(parsePayload(content)).toEqual(payload));
});

test.each([
  ['  Big\tDog  ', 'BigDog'],
  ['Big 🐕 Dog', 'Big Dog'],
  ['Jose\u0301_2.-', 'José_2.-'],
  ['x'.repeat(30), 'x'.repeat(24)],
  [`${'x'.repeat(23)}𠮷`, 'x'.repeat(23)],
  [`${'x'.repeat(22)}𠮷`, `${'x'.repeat(22)}𠮷`],
])('the alias %j is cleaned', (text, alias) => expect(sanitizeAlias(text)).toBe(alias));

test('the roster holds the latest report of each who is present, the owner first', () => {
  const report = (alias: string, ageSec: number, more?: Partial<LocationReport>): LocationReport => ({
    ...{ pubkey: alias, alias, role: 'member', bye: false, pos: null, createdAt: 1000 - ageSec, heardAt: 1000 },
    ...more,
  });
  const reports = [
    report('Echo', 300),
    report('gone', 301),
    report('delta', 61, { role: 'owner' }),
    report('Bravo', 60),
    report('Bravo', 90),
    report('Zulu', -20),
    report('Kilo', 5, { pos: { lat: 40, lon: 3, t: 400 } }),
    report('Tango', -200, { heardAt: 910 }),
    report('gone too', -200, { heardAt: 699 }),
    report('left', 9),
    report('left', 5, { bye: true }),
    report('removed', 0),
  ];
  const roster = deriveRoster(reports, { kicked: ['removed'] }, 'Zulu', 1000);
  expect(roster.map(({ alias, role, ageSec, stale }) => [alias, role, ageSec, stale])).toEqual([
    ['Zulu', 'owner', 0, false],
    ['Bravo', 'member', 60, false],
    ['delta', 'member', 61, true],
    ['Echo', 'member', 300, true],
    ['Kilo', 'member', 600, true],
    ['Tango', 'member', 90, true],
  ]);
});

describe('invites', () => {
  const bare = `halvorex://group?gid=ab12&own=${pubkey}`;

  test('one goes into a code and comes back the same', () => {
    const relays = ['wss://a.example', 'ws://b.example:81'];
    const invite = { v: 1, groupId: 'ab12', ownerPubkey: pubkey, name: 'A&B +ñ', exp: 50, rec: true, relays };
    const uri = encodeInvite(invite);
    expect(uri).toBe(
      `halvorex://group?v=1&gid=ab12&own=${pubkey}&name=A%26B%20%2B%C3%B1&exp=50&rec=1` +
        '&r=wss%3A%2F%2Fa.example&r=ws%3A%2F%2Fb.example%3A81',
    );
    expect(decodeInvite(` ${uri}\n`)).toEqual(invite);
    expect([isInviteExpired(invite, 49), isInviteExpired(invite, 50)]).toEqual([false, true]);
  });

  test.each([
    ['&v=x&exp=soon&rec=true&name=a+b&&other', { v: 1, exp: 0, rec: false, name: 'a+b' }],
    ['&v=2&v=0', { v: 2 }],
    [`&own=${pubkey.toUpperCase()}`, { ownerPubkey: pubkey }],
    ['&r=https://a.example&r=wss://&r=wss://b.example', { relays: ['wss://b.example'] }],
    ['&r=nonsense', { relays: ['ws://127.0.0.1:9'] }],
  ])('with %s', (more, fields) => expect(decodeInvite(bare + more)).toMatchObject(fields));

  test.each([
    7,
    'halvorex://group?',
    bare.replace('halvorex', 'HALVOREX'),
    bare.slice(0, -1),
    `${bare}&gid=../x`,
    `${bare}&x=%zz`,
  ])('%j is none', (value) => expect(decodeInvite(value)).toBeNull());
});
