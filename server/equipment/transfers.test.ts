/** @jest-environment node */
import { createHash } from 'node:crypto';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type LocalServer, startServer } from '../server';
import { testClient } from '../testClient';

const payload = {
  version: 1,
  from_callsign: 'VESPER',
  marcadora: { id: 'replica-1', name: 'Störk «M4»', brand: 'Kestrel', kind: 'primary', provenance: [{ from: 'A' }] },
  histories: { chrono: [{ fps: 331.5 }, { fps: 330 }], maintenance: [], bbs: [], usage: [{}] },
};
/**
 * Taken over the compact JSON text, so the order of the keys counts: the server hashes its own
 * `JSON.stringify` of the body and must arrive at the same characters.
 */
const fingerprint = createHash('sha256').update(JSON.stringify(payload)).digest('hex');

const dataDir = mkdtempSync(join(tmpdir(), 'server-'));
let server: LocalServer;
let call: ReturnType<typeof testClient>;
let seller: string;
let buyer: string;
let other: string;
/**
 * Shared by all tests here and only ever moved forward. A test that adds a day also lets the codes
 * of the tests before it run out.
 */
let now = Date.now();

beforeAll(async () => {
  server = await startServer({ dataDir, clock: () => now, testControls: true });
  call = testClient(server.url);
  const login = async (email: string) =>
    (await call('POST', '/auth/login', { body: { email, password: server.samples.password } })).json.token;
  seller = await login(server.samples.player);
  buyer = await login(server.samples.secondPlayer);
  other = await login(server.samples.organizer);
});
afterAll(async () => {
  await server.close();
  rmSync(dataDir, { recursive: true });
});

/**
 * Puts the replica on offer as the seller and returns the path of its code, to which a test adds
 * `/claim`.
 */
async function offer(): Promise<string> {
  const { json } = await call('POST', '/me/equipment/transfers', { token: seller, body: { payload, fingerprint } });
  return `/me/equipment/transfers/${json.code}`;
}
const statusOf = async (path: string) => (await call('GET', path, { token: seller })).json.status;

test('a replica is handed out to one account, which may ask again', async () => {
  const path = await offer();
  expect((await call('GET', path, { token: buyer })).json).toMatchObject({
    status: 'pending',
    preview: {
      name: 'Störk «M4»',
      brand: 'Kestrel',
      kind: 'primary',
      counts: { chrono: 2, maintenance: 0, bbs: 0, usage: 1 },
      provenance: 1,
    },
  });
  expect((await call('POST', `${path}/claim`)).status).toBe(401);

  // The three race for one code, and the seller may win as well. Which of them does is left open,
  // so the winner is looked up by its 200 before asking again.
  const claims = await Promise.all([buyer, other, seller].map((token) => call('POST', `${path}/claim`, { token })));
  expect(claims.map(({ status }) => status).sort()).toEqual([200, 410, 410]);
  const claimer = [buyer, other, seller][claims.findIndex(({ status }) => status === 200)];
  const again = await call('POST', `${path}/claim`, { token: claimer });
  expect(again.json).toEqual({ status: 'claimed', payload, fingerprint });
  expect(await statusOf(path)).toBe('claimed');
});

test('a code expires', async () => {
  const path = await offer();
  // Exactly one lifetime later, not a moment more: a code is already void at the very instant in
  // which it expires.
  now += 24 * 60 * 60_000;
  expect(await statusOf(path)).toBe('expired');
  expect((await call('POST', `${path}/claim`, { token: buyer })).status).toBe(410);
});

test('a claim whose buyer has given up waiting leaves the replica claimable', async () => {
  const path = await offer();
  // The answer is held back for 150 ms while the buyer hangs up after 30. The pause of 200 ms
  // below lets the server notice before the status is asked for.
  server.failNext({ path: `${path}/claim`, delayMs: 150 });
  await expect(call('POST', `${path}/claim`, { token: buyer, signal: AbortSignal.timeout(30) })).rejects.toThrow();
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(await statusOf(path)).toBe('pending');
});

test('unknown codes and damaged replicas are refused', async () => {
  expect((await call('GET', '/me/equipment/transfers/..%2F..%2Fme', { token: buyer })).status).toBe(404);
  // Still a well-formed replica, but one callsign differs from what was hashed, so the fingerprint
  // alone gives it away.
  const damaged = { payload: { ...payload, from_callsign: 'X' }, fingerprint };
  expect((await call('POST', '/me/equipment/transfers', { token: seller, body: damaged })).status).toBe(422);
});

test('an owner can leave only so many replicas on the server, and they go with their codes', async () => {
  const offerAs = (token: string) =>
    call('POST', '/me/equipment/transfers', { token, body: { payload, fingerprint } }).then(
      ({ status, json }) => json.message ?? status,
    );
  // Each stored payload has one `histories` key while previews have none, so the key's occurrences
  // in the saved file count the payloads. Splitting yields one piece more than there are
  // occurrences.
  const kept = () => readFileSync(join(dataDir, 'server.json'), 'utf8').split('"histories":').length - 1;
  for (let offered = 0; offered < 30; offered++) await offerAs(other);
  expect([await offerAs(other), await offerAs(buyer)]).toEqual(['Too many attempts. Try again in 24 h.', 200]);
  expect(kept()).toBeGreaterThan(30);
  // This ends both the owner's allowance and every code given out so far. The next offer sweeps
  // the old payloads before it adds its own, which leaves one.
  now += 24 * 60 * 60_000;
  expect(await offerAs(other)).toBe(200);
  expect(kept()).toBe(1);
});
