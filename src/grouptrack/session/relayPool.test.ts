import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { type Event, finalizeEvent, generateSecretKey } from 'nostr-tools/pure';
import { WebSocket, WebSocketServer } from 'ws';
import { RelayPool } from './relayPool';
import { VerifyQueue } from './verifyQueue';

/** Gives a binary frame as no kind of text, like a browser's. */
class BrowserSocket extends WebSocket {
  constructor(url: string) {
    super(url);
    this.binaryType = 'arraybuffer';
  }
}

Object.assign(globalThis, { WebSocket: BrowserSocket });

afterEach(() => jest.useRealTimers());

/** As it comes from a relay: without the library's mark that it is verified. */
const signed = (content: string, kind = 30420): Event =>
  JSON.parse(JSON.stringify(finalizeEvent({ kind, content, created_at: 1, tags: [] }, generateSecretKey())));

test('one event is verified in a turn: control events first, each id once, and no forgery takes an id', () => {
  jest.useFakeTimers();
  const delivered: string[] = [];
  const queue = new VerifyQueue({ onEvent: ({ content }) => delivered.push(content) }, new Set());
  const genuine = signed('genuine');
  const arriving = [
    signed('control', 30421),
    genuine,
    { ...genuine },
    { ...genuine, content: 'forged' },
    signed('newest'),
  ];
  for (const event of arriving) queue.add(event);
  expect(delivered).toEqual([]);
  jest.runOnlyPendingTimers();
  expect(delivered).toEqual(['control']);
  jest.runAllTimers();
  expect(delivered).toEqual(['control', 'newest', 'genuine']);
});

test('a relay that floods the phone with forgeries holds up no other', () => {
  jest.useFakeTimers();
  const delivered: string[] = [];
  const queue = new VerifyQueue({ onEvent: ({ content }) => delivered.push(content) }, new Set());
  const control = signed('control', 30421);
  for (const event of [control, signed('position')]) queue.add(event, 'honest');
  for (let n = 0; n < 5000; n++) queue.add({ ...control, content: `forged ${n}` }, 'hostile');
  for (let turn = 0; turn < 4; turn++) jest.runOnlyPendingTimers();
  expect(delivered).toEqual(['control', 'position']);
  queue.clear();
});

test('a relay that has fallen silent is left, and listened to anew', async () => {
  const server = new WebSocketServer({ host: '127.0.0.1', port: 0 });
  await once(server, 'listening');
  const url = `ws://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const nextMessage = async (socket: WebSocket) => JSON.parse(String((await once(socket, 'message'))[0]));
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });

  const pool = new RelayPool([url, '', 'not a relay', url]);
  expect(pool.urls).toEqual([url]);
  pool.subscribe({ kinds: [30420] }, () => {});
  const [first] = await once(server, 'connection');
  first.send(Buffer.from('no text'));
  first.send(JSON.stringify(['EOSE', (await nextMessage(first))[1]]));
  const publishing = pool.publish(signed('unanswered'));
  await nextMessage(first);
  await jest.advanceTimersByTimeAsync(6000);
  expect(await publishing).toBe(false);

  jest.advanceTimersByTime(2000);
  const [second] = await once(server, 'connection');
  expect(await nextMessage(second)).toEqual(['REQ', expect.any(String), { kinds: [30420] }]);
  pool.close();
  await once(second, 'close');
  server.close();
});
