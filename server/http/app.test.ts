/** @jest-environment node */
import { request } from 'node:http';
import { type LocalServer, startServer } from '../server';
import { testClient } from '../testClient';

let server: LocalServer;
beforeAll(async () => {
  // One server serves all tests below, so reports and used-up tries carry over from one to the
  // next, and their order matters. The test controls are needed for the faults in the last test.
  server = await startServer({ testControls: true });
});
afterAll(() => server.close());

/** `fetch` lets nobody choose the headers that tell where a request comes from. */
const statusWith = (headers: Record<string, string>) =>
  new Promise<[number | undefined, string | undefined]>((resolve, reject) => {
    request(`${server.url}/config`, { headers }, (response) => {
      // The body is of no interest, but it has to be drained for the response to finish.
      response.resume();
      resolve([response.statusCode, response.headers['access-control-allow-origin']]);
    })
      .on('error', reject)
      .end();
  });

// The port plays no part, as only host names are compared. An origin that merely begins like a
// loopback address is refused, and so is "null", which does not parse as an address.
test.each([
  [{}, 200, undefined],
  [{ Host: 'localhost:80', Origin: 'http://localhost:8081' }, 200, 'http://localhost:8081'],
  [{ Origin: 'http://127.0.0.1.example.com' }, 403, undefined],
  [{ Origin: 'null' }, 403, undefined],
  [{ Host: 'rebound.example.com' }, 403, undefined],
])('a request with %j is answered %i', async (headers: Record<string, string>, status, allowed) => {
  expect(await statusWith(headers)).toEqual([status, allowed]);
});

test('a body above the limit is refused, and the server goes on', async () => {
  const call = testClient(server.url);
  // 5 MiB, above the 4 MiB that the server keeps of a body.
  const body = { install_id: 'a', errors: ['x'.repeat(5 * 1024 * 1024)] };
  expect((await call('POST', '/telemetry/reports', { body })).status).toBe(413);
  expect((await call('POST', '/telemetry/reports', { body: { ...body, errors: [{ tag: 'a' }] } })).status).toBe(204);
  // The exact list shows that the refused report left nothing behind. This holds only while no
  // earlier test sends reports.
  expect(server.reports).toEqual([{ from: 'a', errors: [{ tag: 'a' }] }]);
});

test('no sender fills the memory with reports, or keeps out those of others', async () => {
  const call = testClient(server.url);
  const report = (errors: unknown[], token?: string) =>
    call('POST', token ? '/me/errors' : '/telemetry/reports', { token, body: { install_id: 'flood', errors } });
  // Far below the limit for bodies, so this 413 comes from a tighter one for reports.
  expect((await report(['x'.repeat(70_000)])).status).toBe(413);
  const statuses = [];
  for (let sent = 0; sent < 60; sent++) statuses.push((await report([sent])).status);
  // The 41st report still passes and the 60th does not; where between them the limit lies is left
  // open.
  expect([statuses[40], statuses[59]]).toEqual([204, 429]);

  const { player: email, password } = server.samples;
  const { token } = (await call('POST', '/auth/login', { body: { email, password } })).json;
  // The member gets through although the same machine has just used up its tries without a token.
  expect((await report(['from a member'], token)).status).toBe(204);
  // The report is filed under the account's email, not under the `install_id` that was sent along.
  expect(server.reports.at(-1)).toEqual({ from: email, errors: ['from a member'] });
});

test('a failure that a test asks for strikes once', async () => {
  const call = testClient(server.url);
  // Both faults wait for the same path and strike one call each, in the order in which they were
  // asked for.
  await call('POST', '/test-controls/faults', { body: { path: '/config', status: 503 } });
  await call('POST', '/test-controls/faults', { body: { path: '/config', drop: true } });
  expect((await call('GET', '/config')).status).toBe(503);
  // A dropped connection brings no status at all, so the call itself rejects.
  await expect(call('GET', '/config')).rejects.toThrow();
  expect((await call('GET', '/config')).status).toBe(200);
});
