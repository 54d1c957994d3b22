import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import { HttpError } from './error';
import type { Faults } from './faults';

export type JsonRecord = Record<string, unknown>;

export interface Call {
  /** The address by which the caller reached this server; addresses in answers begin with it. */
  origin: string;
  /**
   * The caller's network address, by which tries are counted. A server behind a proxy has to take the one that the proxy
   * passes on, or all callers are one; and of an IPv6 address the first half, as the other is the caller's to choose.
   */
  address: string;
  params: Record<string, string>;
  query: URLSearchParams;
  token: string | null;
  contentType: string;
  bytes: Buffer;
  body: JsonRecord;
}

export interface ServedFile {
  bytes: Buffer | string;
  type: string;
  headers?: Record<string, string>;
}

/** Without `json` and `file` the answer is empty. */
export interface Reply {
  json?: unknown;
  file?: ServedFile;
  /** Runs when the connection ended before the answer was out. */
  undelivered?: () => void;
}

export type Handler = (call: Call) => Reply | Promise<Reply>;

/** Keys are a method, a blank and a path, whose parts beginning with ":" are parameters. */
export type Routes = Record<string, Handler>;

interface AppParts {
  api: Routes;
  files: Routes;
  faults: Faults;
  log: (line: string) => void;
  onChange: () => void;
}

export const API_PATH = '/v1';
const MAX_BODY_BYTES = 4 * 1024 * 1024;
/** How an Android emulator names its host's loopback interface. */
const EMULATOR_HOST = '10.0.2.2';

const isLoopback = (hostname: string) =>
  hostname === 'localhost' || hostname === '[::1]' || /^127(\.\d{1,3}){3}$/.test(hostname);

function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

/** A page elsewhere can point its own host name at the loopback address, so the name itself has to be checked. */
function ownOrigin(host: string | undefined): string {
  const url = host ? parseUrl(`http://${host}`) : null;
  if (!url || !(isLoopback(url.hostname) || url.hostname === EMULATOR_HOST)) {
    throw new HttpError(403, 'foreign_host', 'This server answers only on this machine.');
  }
  return url.origin;
}

function matchPath(pattern: string, path: string): Record<string, string> | null {
  const expected = pattern.split('/');
  const given = path.split('/');
  if (expected.length !== given.length) return null;
  const params: Record<string, string> = {};
  for (const [index, part] of expected.entries()) {
    const value = given[index] as string;
    if (part.startsWith(':')) {
      try {
        params[part.slice(1)] = decodeURIComponent(value);
      } catch {
        return null;
      }
    } else if (part !== value) return null;
  }
  return params;
}

function findRoute(routes: Routes, method: string | undefined, path: string) {
  let known = false;
  for (const [key, handle] of Object.entries(routes)) {
    const [routeMethod, pattern] = key.split(' ') as [string, string];
    const params = matchPath(pattern, path);
    if (params && routeMethod === method) return { handle, params };
    known ||= params !== null;
  }
  if (known) throw new HttpError(405, 'method_not_allowed', 'This address does not take that method.');
  throw new HttpError(404, 'not_found', 'There is nothing at this address.');
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    // Read to the end even when it is too much: a browser only sees the refusal once it has sent everything.
    if (size <= MAX_BODY_BYTES) chunks.push(chunk);
  }
  if (size > MAX_BODY_BYTES) throw new HttpError(413, 'too_large', 'That is more data than the server takes.');
  return Buffer.concat(chunks);
}

function parseJson(bytes: Buffer, contentType: string): JsonRecord {
  if (bytes.length === 0 || contentType.startsWith('multipart/form-data')) return {};
  if (!contentType.startsWith('application/json')) {
    throw new HttpError(415, 'json_expected', 'The server expects JSON.');
  }
  let value: unknown;
  try {
    value = JSON.parse(bytes.toString('utf8'));
  } catch {
    value = null;
  }
  if (typeof value !== 'object' || value === null || Array.isArray(value)) {
    throw new HttpError(400, 'bad_json', 'The server could not read the request.');
  }
  return value as JsonRecord;
}

function allowOrigin(request: IncomingMessage, response: ServerResponse) {
  const { origin } = request.headers;
  if (!origin) return;
  const hostname = parseUrl(origin)?.hostname;
  if (!hostname || !isLoopback(hostname)) {
    throw new HttpError(403, 'foreign_origin', 'This server answers only pages of this machine.');
  }
  response.setHeader('Access-Control-Allow-Origin', origin);
  response.setHeader('Vary', 'Origin');
}

function send(response: ServerResponse, reply: Reply) {
  response.once('close', () => {
    if (!response.writableFinished) reply.undelivered?.();
  });
  if (reply.file) {
    const { bytes, type, headers } = reply.file;
    response.writeHead(200, { 'Content-Type': type, ...headers }).end(bytes);
  } else if (reply.json !== undefined) {
    response.writeHead(200, { 'Content-Type': 'application/json' }).end(JSON.stringify(reply.json));
  } else response.writeHead(204).end();
}

export function createApp({ api, files, faults, log, onChange }: AppParts): RequestListener {
  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const origin = ownOrigin(request.headers.host);
    const url = parseUrl(origin + request.url);
    if (!url) throw new HttpError(400, 'bad_address', 'The server could not read the address.');
    const isApi = url.pathname.startsWith(`${API_PATH}/`);
    const path = isApi ? url.pathname.slice(API_PATH.length) : url.pathname;

    if (isApi) allowOrigin(request, response);
    else {
      // Models and pictures are public; a sandboxed page that shows them has no origin to name.
      response.setHeader('Access-Control-Allow-Origin', '*');
      response.setHeader('Cross-Origin-Resource-Policy', 'cross-origin');
    }
    if (request.method === 'OPTIONS') {
      response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PATCH, DELETE');
      response.setHeader('Access-Control-Allow-Headers', 'Accept, Authorization, Content-Type');
      response.setHeader('Access-Control-Max-Age', '600');
      return send(response, {});
    }

    const bytes = await readBody(request);
    if (await faults.strike(request, path)) return;
    // Nobody waits any more: what the request asks for must not happen behind the caller's back.
    if (request.socket.destroyed) return;

    const { handle, params } = findRoute(isApi ? api : files, request.method, path);
    const contentType = request.headers['content-type'] ?? '';
    const reply = await handle({
      origin,
      address: request.socket.remoteAddress ?? '',
      params,
      query: url.searchParams,
      token: /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1] ?? null,
      contentType,
      bytes,
      body: parseJson(bytes, contentType),
    });
    if (request.method !== 'GET') onChange();
    send(response, reply);
  }

  return async (request, response) => {
    response.setHeader('X-Content-Type-Options', 'nosniff');
    try {
      await answer(request, response);
    } catch (error) {
      if (request.socket.destroyed) return;
      const known = error instanceof HttpError;
      if (!known) log(`${request.method} ${request.url} failed: ${error instanceof Error ? error.stack : error}`);
      const { status, code, message } = known
        ? error
        : new HttpError(500, 'server_error', 'Something went wrong on the server.');
      response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify({ error: code, message }));
    }
  };
}
