import { createServer, request, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import sirv from 'sirv';

export interface Site {
  url: string;
  close(): Promise<void>;
}

export const APP_SERVER_PATHS = /^\/(v1\/|avatars\/|models\/|3d-viewer)/;

/** Serves the built app, and passes on the calls to the app server, so that both stand at one address. */
export async function serveSite(dir: string, port: number, appServer: () => string | null): Promise<Site> {
  const files = sirv(dir, { single: true, dev: true, dotfiles: true, gzip: true });
  const server: Server = createServer((req, res) => {
    const path = req.url ?? '/';
    if (!APP_SERVER_PATHS.test(path)) return files(req, res);
    const target = appServer();
    if (!target) return req.socket.destroy();
    const upstream = request(new URL(path, target), { method: req.method, headers: req.headers }, (answer) => {
      res.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.pipe(res);
    });
    // A caller must see a dead server as no answer at all.
    upstream.on('error', () => req.socket.destroy());
    res.on('close', () => upstream.destroy());
    req.pipe(upstream);
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
