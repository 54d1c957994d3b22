import { appConfig } from '#/platform/system/appConfig';
import { conf } from './conf';

const baseUrl = appConfig.apiBaseUrl || 'https://api.halvorex.app/v1';
const { requestTimeoutMs } = conf.network;

let moduleToken: string | null = null;
type SessionInvalidHandler = (rejectedToken: string) => void;
let onSessionInvalid: SessionInvalidHandler | null = null;
const successListeners = new Set<(path: string) => void>();

/** `status` is the server's, or 0 when no usable answer arrived. */
export class ApiError extends Error {
  constructor(
    readonly code: string,
    readonly status: number,
    message?: string,
  ) {
    super(message ?? code);
    this.name = 'ApiError';
  }
}

export const isAuthError = (error: unknown): error is ApiError => error instanceof ApiError && error.status === 401;
export const isNetworkError = (error: unknown): error is ApiError => error instanceof ApiError && error.status === 0;

/** The server's own words on what it refused. No other message of an error is fit for a player to read. */
export const refusalOf = (error: unknown): string | null =>
  error instanceof ApiError && error.status >= 400 && error.status < 500 && error.message !== error.code
    ? error.message
    : null;

export function setAuthToken(token: string | null): void {
  moduleToken = token;
}

export const getAuthToken = (): string | null => moduleToken;

/** `handler` may run several times: once for each call that the server answers with 401. */
export function setSessionInvalidHandler(handler: SessionInvalidHandler | null): void {
  onSessionInvalid = handler;
}

/** Tells of each successful call that carried the token which is still in use. */
export function onSessionCallSucceeded(listener: (path: string) => void): () => void {
  successListeners.add(listener);
  return () => void successListeners.delete(listener);
}

export const apiUrl = (path: string): string => baseUrl + path;

/**
 * Writes ids into a path: apiPath`/games/${id}/signup`. Ids come from links and from other people; encoded, none
 * leads to another address. Dots are encoded twice because an address resolves "%2E%2E" like "..".
 */
export function apiPath(texts: TemplateStringsArray, ...ids: (string | number)[]): string {
  const encode = (id: string | number) =>
    /^\.{1,2}$/.test(String(id)) ? String(id).replaceAll('.', '%252E') : encodeURIComponent(id);
  return texts.reduce((path, text, index) => path + encode(ids[index - 1]) + text);
}

/** A refusal is shown as it came, so what is no text, or an empty one, counts as missing. */
const wordsIn = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined);

type Token = string | null;

export const api = {
  get: <Answer>(path: string, token?: Token) => send<Answer>('GET', path, null, token),
  post: <Answer>(path: string, body?: object | null, token?: Token) => send<Answer>('POST', path, body, token),
  patch: <Answer>(path: string, body?: object | null, token?: Token) => send<Answer>('PATCH', path, body, token),
  del: <Answer>(path: string, body?: object | null, token?: Token) => send<Answer>('DELETE', path, body, token),
  upload: <Answer>(path: string, form: FormData, token?: Token) => send<Answer>('POST', path, form, token),
};

async function send<Answer>(
  method: string,
  path: string,
  body: object | null | undefined,
  ownToken: Token | undefined,
): Promise<Answer> {
  const token = ownToken ?? moduleToken;
  const form = body instanceof FormData ? body : null;
  const headers: Record<string, string> = { Accept: 'application/json' };
  // The platform itself writes a form's content type, with the boundary between its parts.
  if (body && !form) headers['Content-Type'] = 'application/json';
  if (token) headers.Authorization = `Bearer ${token}`;

  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), form ? 2 * requestTimeoutMs : requestTimeoutMs);
  try {
    const response = await fetch(apiUrl(path), {
      method,
      headers,
      body: form ?? (body ? JSON.stringify(body) : undefined),
      signal: abort.signal,
    });
    const text = await response.text();
    const answer = text ? JSON.parse(text) : null;
    if (response.ok) {
      // A hotspot's gate answers with an empty 200 too.
      const fromServer = answer !== null || response.status === 204;
      if (fromServer && token && token === moduleToken) for (const listener of successListeners) listener(path);
      return answer;
    }
    if (response.status === 401 && token) onSessionInvalid?.(token);
    throw new ApiError(wordsIn(answer?.error) ?? 'http_error', response.status, wordsIn(answer?.message));
  } catch (error) {
    if (error instanceof ApiError) throw error;
    throw new ApiError('err_network', 0, error instanceof Error ? error.message : String(error));
  } finally {
    clearTimeout(timer);
  }
}
