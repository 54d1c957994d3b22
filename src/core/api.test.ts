import { startHttpServer } from './testing/httpServer';

type Server = Awaited<ReturnType<typeof startHttpServer>>;

let server: Server;
let client: typeof import('./api');
let answer: { status: number; body?: string } | null;

beforeAll(async () => {
  server = await startHttpServer(() => answer);
  jest.doMock('#/platform/system/appConfig', () => ({ appConfig: { apiBaseUrl: `${server.url}/v1` } }));
  client = require('./api');
});

beforeEach(() => {
  answer = { status: 200, body: '{"ok":true}' };
  client.setAuthToken(null);
  client.setSessionInvalidHandler(null);
  server.received.length = 0;
});

afterAll(() => server.close());

test('sends JSON, and a content type only with a body', async () => {
  client.setAuthToken('mine');
  await expect(client.api.post('/a', {})).resolves.toEqual({ ok: true });
  await client.api.patch('/b', { x: 1 }, 'other');
  await client.api.del('/c', { token: 't' });
  await client.api.del('/c');
  await client.api.get('/d');

  const seen = server.received.map(({ method, url, headers, body }) => [
    method,
    url,
    headers.authorization,
    headers['content-type'],
    body,
  ]);
  expect(seen).toEqual([
    ['POST', '/v1/a', 'Bearer mine', 'application/json', '{}'],
    ['PATCH', '/v1/b', 'Bearer other', 'application/json', '{"x":1}'],
    ['DELETE', '/v1/c', 'Bearer mine', 'application/json', '{"token":"t"}'],
    ['DELETE', '/v1/c', 'Bearer mine', undefined, ''],
    ['GET', '/v1/d', 'Bearer mine', undefined, ''],
  ]);
  expect(server.received.every(({ headers }) => headers.accept === 'application/json')).toBe(true);
});

test('uploads a form with its boundary', async () => {
  const form = new FormData();
  form.append('avatar', 'picture');
  await client.api.upload('/me/avatar', form);
  expect(server.received[0].headers['content-type']).toMatch(/^multipart\/form-data; ?boundary=/);
  expect(server.received[0].body).toContain('picture');
});

test.each([
  { status: 204, body: undefined, result: null },
  { status: 200, body: 'null', result: null },
  { status: 200, body: '<html>', error: { code: 'err_network', status: 0 } },
  {
    status: 409,
    body: '{"error":"full","message":"No room"}',
    error: { code: 'full', status: 409, message: 'No room' },
    refusal: 'No room',
  },
  { status: 500, body: undefined, error: { code: 'http_error', status: 500, message: 'http_error' } },
  { status: 500, body: '{"message":"Out of memory"}', error: { status: 500, message: 'Out of memory' } },
  { status: 400, body: '{"error":null}', error: { code: 'http_error', status: 400, message: 'http_error' } },
  { status: 400, body: '{"error":{},"message":{}}', error: { code: 'http_error', status: 400, message: 'http_error' } },
  { status: 422, body: '{"error":"odd","message":""}', error: { code: 'odd', status: 422, message: 'odd' } },
  { status: 502, body: '<html>', error: { code: 'err_network', status: 0 } },
])('answer $status $body', async ({ status, body, result, error, refusal = null }) => {
  answer = { status, body };
  const call = client.api.get('/x');
  if (!error) return expect(call).resolves.toBe(result);
  await expect(call).rejects.toMatchObject({ name: 'ApiError', ...error });
  expect(client.refusalOf(await call.catch((failure) => failure))).toBe(refusal);
});

test.each([
  { case: 'own token', body: '{"error":"expired"}', token: 'old', runs: 1, status: 401 },
  { case: 'empty answer', body: undefined, token: 'old', runs: 1, status: 401 },
  { case: 'no token', body: '{"error":"wrong_password"}', token: null, runs: 0, status: 401 },
  { case: 'a page instead of JSON', body: '<html>', token: 'old', runs: 0, status: 0 },
])('401 with $case runs the session handler $runs times', async ({ body, token, runs, status }) => {
  const handler = jest.fn();
  client.setSessionInvalidHandler(handler);
  answer = { status: 401, body };
  const error = await client.api.get('/me', token).catch((reason) => reason);
  expect(error).toMatchObject({ status });
  expect(client.isAuthError(error)).toBe(status === 401);
  expect(handler).toHaveBeenCalledTimes(runs);
});

test('gives up after the time-out, twice as long for an upload', async () => {
  answer = null;
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  const failed = { get: false, upload: false };
  const get = client.api.get('/slow').catch((error) => {
    failed.get = client.isNetworkError(error);
  });
  const upload = client.api.upload('/slow', new FormData()).catch((error) => {
    failed.upload = client.isNetworkError(error);
  });
  while (server.received.length < 2) await new Promise(setImmediate);

  jest.advanceTimersByTime(14_999);
  await new Promise(setImmediate);
  expect(failed).toEqual({ get: false, upload: false });
  jest.advanceTimersByTime(1);
  await get;
  expect(failed).toEqual({ get: true, upload: false });
  jest.advanceTimersByTime(15_000);
  await upload;
  expect(failed.upload).toBe(true);
  jest.useRealTimers();
});

test('a body that JSON cannot carry fails like a server out of reach', async () => {
  const cyclic: Record<string, unknown> = {};
  cyclic.self = cyclic;
  await expect(client.api.post('/x', cyclic)).rejects.toMatchObject({ code: 'err_network' });
  expect(server.received).toHaveLength(0);
});

test.each(['../me', '..', '.', 'a/b?c#d'])('the id %s stays one piece of the path', async (id) => {
  await client.api.get(client.apiPath`/games/${id}/signup`);
  const pieces = server.received[0].url?.split('/') ?? [];
  expect(pieces).toHaveLength(5);
  expect([pieces[2], pieces[4]]).toEqual(['games', 'signup']);
});
