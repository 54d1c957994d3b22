import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createOutgoingNoticeMessage, type Event } from '@nostr-relay/common';
import { NostrRelay } from '@nostr-relay/core';
import { Validator } from '@nostr-relay/validator';
import { type WebSocket, WebSocketServer } from 'ws';
import { LatestEvents } from './events';

/** A Nostr relay for trying groups without internet. It sends live events of every group to every listener. */
export interface LocalRelay {
  /** Drops every connection, forgets every event and lets nobody in, as when its process has ended. */
  stop(): void;
  start(): void;
  /** What a new subscriber would get. */
  events(): Event[];
  /** Sends an event to the listeners unchecked, as a hostile relay might. */
  inject(event: Event): Promise<void>;
}

const MOST_BYTES = 256 * 1024;

export function openRelay(server: Server, path = '/'): LocalRelay {
  const events = new LatestEvents();
  const validator = new Validator();
  // With its caches it would answer from before the last event, and from before a restart.
  const relay = new NostrRelay(events, { filterResultCacheTtl: 0, eventHandlingResultCacheTtl: 0 });
  let running = true;

  async function answer(socket: WebSocket, text: string): Promise<void> {
    try {
      await relay.handleMessage(socket, await validator.validateIncomingMessage(text));
    } catch (error) {
      socket.send(JSON.stringify(createOutgoingNoticeMessage((error as Error).message)));
    }
  }

  const sockets = new WebSocketServer({ noServer: true, path, maxPayload: MOST_BYTES });
  server.on('upgrade', (request, stream, head) => {
    if (!running) return stream.destroy();
    sockets.handleUpgrade(request, stream, head, (socket) => {
      relay.handleConnection(socket);
      socket.on('message', (data) => answer(socket, String(data)));
      socket.on('error', () => socket.terminate());
      socket.on('close', () => relay.handleDisconnect(socket));
    });
  });

  return {
    stop() {
      running = false;
      for (const socket of sockets.clients) socket.terminate();
      void events.destroy();
    },
    start() {
      running = true;
    },
    events: () => events.find({}),
    inject: (event) => relay.broadcast(event),
  };
}

export interface RelayServer extends LocalRelay {
  url: string;
  close(): Promise<void>;
}

/** A relay at an address of its own. */
export async function startRelay(port = 0): Promise<RelayServer> {
  const server = createServer((_request, response) => response.writeHead(426).end());
  const relay = openRelay(server);
  await once(server.listen(port, '127.0.0.1'), 'listening');
  return {
    ...relay,
    url: `ws://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async close() {
      relay.stop();
      await once(server.close(), 'close');
    },
  };
}
