import { createServer, request, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import sirv from 'sirv';
import { type LocalRelay, openRelay } from '../server/relay/relay';

export interface Site {
  url: string;
  /** For groups, at `RELAY_PATH`. */
  relay: LocalRelay;
  close(): Promise<void>;
}

export const APP_SERVER_PATHS = /^\/(v1\/|ar\/|avatars\/|models\/|samples\/|3d-viewer)/;
export const RELAY_PATH = '/relay';

/** Serves the built app and a relay, and passes on the calls to the app server, so that all stand at one address. */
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
  const relay = openRelay(server, RELAY_PATH);
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    relay,
    close: () =>
      new Promise((resolve) => {
        relay.stop();
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
}
