/** @jest-environment node */
import type { Call } from '../http/app';
import { type LocalServer, startServer } from '../server';
import { openStore } from '../store';
import { testClient } from '../testClient';
import { openAccounts } from './accounts';
import { hashPassword } from './passwords';
import { signInRoutes } from './signIn';

let server: LocalServer;
let call: ReturnType<typeof testClient>;
let now = Date.parse('2027-03-01T12:00:00Z');

beforeAll(async () => {
  server = await startServer({ clock: () => now });
  call = testClient(server.url);
});
afterAll(() => server.close());

const post = (path: string, body: unknown) => call('POST', path, { body });

test('a new player registers, signs in again, reads the profile and signs out', async () => {
  const email = 'new.player@example.com';
  await post('/auth/register-start', { email, terms: true, lang: 'es' });
  const code = server.lastCode(email);
  expect(await post('/auth/register-verify', { email, code: '0000000' })).toMatchObject({
    status: 422,
    json: { error: 'code_wrong' },
  });
  expect((await post('/auth/register-verify', { email, code })).status).toBe(204);

  // Filling in the details takes longer than a code may lie unused.
  now += 10 * 60_000;
  const details = { email, code, password: 'Kestrel-42', callsign: 'NOVA', name: 'Nora Vale', country: 'Chile' };
  const registered = await post('/auth/register-complete', details);
  expect(registered.json.user).toMatchObject({ email, callsign: 'NOVA', country: 'Chile', lang: 'es', avatar: null });
  expect((await post('/auth/register-complete', details)).status).toBe(422);

  const { json } = await post('/auth/login', { email: ' New.Player@example.com', password: 'Kestrel-42' });
  expect((await call('GET', '/me', { token: json.token })).json).toEqual(registered.json.user);
  expect((await call('POST', '/auth/logout', { token: json.token })).status).toBe(204);
  expect((await call('GET', '/me', { token: json.token })).status).toBe(401);
  expect((await call('GET', '/me', { token: registered.json.token })).status).toBe(200);
});

test('recovery sets a new password and ends every older session', async () => {
  const email = server.samples.player;
  const before = await post('/auth/login', { email, password: server.samples.password });
  await post('/auth/recover-start', { email });
  const code = server.lastCode(email);
  const { json } = await post('/auth/recover-reset', { email, code, password: 'another-way-in' });
  expect((await post('/auth/recover-reset', { email, code, password: 'a-third-way-in' })).status).toBe(422);

  expect((await call('GET', '/me', { token: json.token })).json.email).toBe(email);
  expect((await call('GET', '/me', { token: before.json.token })).status).toBe(401);
  expect((await post('/auth/login', { email, password: server.samples.password })).status).toBe(401);
});

test('a code stops counting when its time is up, when a newer one is sent and after five wrong tries', async () => {
  const email = 'slow@example.com';
  const verify = async (code: string | null) => (await post('/auth/register-verify', { email, code })).json?.error;
  await post('/auth/register-start', { email, terms: true });
  const first = server.lastCode(email);
  now += 91_000;
  expect(await verify(first)).toBe('code_expired');

  await post('/auth/register-resend', { email });
  const second = server.lastCode(email);
  for (let attempt = 0; attempt < 5; attempt++) expect(await verify('')).toBe('code_wrong');
  expect(await verify(second)).toBe('code_blocked');
});

test.each([
  ['a wrong password', '/auth/login', { email: 'second@halvorex.app', password: 'guess' }, 401],
  ['an unknown address', '/auth/login', { email: 'nobody@example.com', password: 'guess' }, 401],
  ['empty fields', '/auth/login', { email: '', password: '' }, 401],
  ['any Google token when none is set up', '/auth/google', { id_token: '' }, 401],
  ['a taken address', '/auth/register-start', { email: 'second@halvorex.app', terms: true }, 409],
  ['terms that were not accepted', '/auth/register-start', { email: 'x@example.com' }, 422],
  ['a malformed address', '/auth/register-start', { email: 'x@example', terms: true }, 422],
])('%s is refused with a message', async (_case, path, body, status) => {
  expect(await post(path, body)).toEqual({
    status,
    json: { error: expect.any(String), message: expect.stringMatching(/\.$/) },
  });
});

test('guessing a password is stopped, and the right one does not pass either until the window is over', async () => {
  const login = async (password: string) =>
    (await post('/auth/login', { email: server.samples.organizer, password })).status;
  for (let attempt = 0; attempt < 10; attempt++) expect(await login('guess')).toBe(401);
  expect(await login(server.samples.password)).toBe(429);
  now += 15 * 60_000;
  expect(await login(server.samples.password)).toBe(200);
});

test('whoever guesses at an account locks themselves out, and not its owner', async () => {
  const email = 'owner@example.com';
  const accounts = openAccounts(openStore());
  accounts.create({ email, name: 'Owner', callsign: '', passwordHash: await hashPassword('Kestrel-42') });
  let code = '';
  const sendCode = (_email: string, sent: string) => {
    code = sent;
  };
  const routes = signInRoutes({ accounts, clock: () => now, sendCode, log() {} });
  const ask = async (address: string, route: string, fields?: object) => {
    const call = { address, body: { email, ...fields } } as unknown as Call;
    return Promise.resolve(call)
      .then(routes[`POST /auth/${route}`])
      .then(
        () => 'ok',
        (error) => error.code,
      );
  };
  const [guesser, owner] = ['198.51.100.7', '203.0.113.4'];

  for (let attempt = 0; attempt < 10; attempt++) await ask(guesser, 'login', { password: 'guess' });
  expect(await ask(guesser, 'login', { password: 'Kestrel-42' })).toBe('too_many_attempts');
  expect(await ask(owner, 'login', { password: 'Kestrel-42' })).toBe('ok');

  for (let attempt = 0; attempt < 5; attempt++) await ask(guesser, 'recover-start');
  expect(await ask(guesser, 'recover-start')).toBe('too_many_attempts');
  expect(await ask(owner, 'recover-start')).toBe('ok');
  for (let attempt = 0; attempt < 5; attempt++) await ask(guesser, 'recover-verify', { code: 'guess' });
  expect(await ask(guesser, 'recover-verify', { code })).toBe('code_blocked');
  expect(await ask(owner, 'recover-verify', { code })).toBe('ok');

  // From many places at once a code is no easier to guess.
  await ask(owner, 'recover-start');
  for (let place = 0; place < 10; place++) await ask(`192.0.2.${place}`, 'recover-verify', { code: 'guess' });
  expect(await ask(owner, 'recover-verify', { code })).toBe('code_blocked');
});
