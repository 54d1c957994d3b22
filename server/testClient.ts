interface Sent {
  token?: string;
  body?: unknown;
  signal?: AbortSignal;
}

/** Talks to a running server as the app does. */
export const testClient =
  (baseUrl: string) =>
  async (method: string, path: string, { token, body, signal }: Sent = {}) => {
    const response = await fetch(baseUrl + path, {
      method,
      signal,
      headers: {
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(body !== undefined && !(body instanceof FormData) && { 'Content-Type': 'application/json' }),
      },
      body: body === undefined || body instanceof FormData ? body : JSON.stringify(body),
    });
    const text = await response.text();
    return { status: response.status, json: text ? JSON.parse(text) : null };
  };
