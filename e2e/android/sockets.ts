/*
 * Gives code written for React Native's socket module real connections through ws. Each event of a
 * socket goes out through deviceEvents with the id given to connect, and send and close find their
 * socket by that id.
 */
import { WebSocket } from 'ws';
import { deviceEvents } from './deviceEvents';

const sockets = new Map<number, WebSocket>();

/** Stands in for React Native's module. Only this machine can be reached. */
export const webSocketModule = {
  connect(url: string, _protocols: unknown, _options: unknown, id: number) {
    const tell = (event: string, payload = {}) => deviceEvents.emit(`websocket${event}`, { id, ...payload });
    // Told from a timer, the failure comes only after connect has returned. Nothing is stored for
    // the id, so a later send or close on it does nothing.
    if (new URL(url).hostname !== '127.0.0.1') return void setTimeout(tell, 0, 'Failed', { message: 'No route' });
    const socket = new WebSocket(url);
    sockets.set(id, socket);
    socket.on('open', () => tell('Open'));
    socket.on('message', (data) => tell('Message', { type: 'text', data: String(data) }));
    socket.on('error', ({ message }) => tell('Failed', { message }));
    socket.on('close', (code) => tell('Closed', { code }));
  },
  send: (text: string, id: number) => sockets.get(id)?.send(text),
  close: (code: number, _reason: string, id: number) => sockets.get(id)?.close(code),
};
