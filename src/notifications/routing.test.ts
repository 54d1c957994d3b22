/*
 * Checks where a notification leads: a listed screen in the data goes first, then the type.
 */
import { resolveNotifRoute } from './routing';

const id = { public_id: 'g1' };

// 'eventful' and 'referee.call' match by their start, while 'sos_done' fails because sos must be
// the whole type. Auth is no listed screen, so those rows fall back to the type. toEqual ignores
// params that are undefined.
test.each([
  [{ data: { screen: 'Command' } }, { screen: 'Command' }],
  [
    { data: { screen: 'GameDetail', params: { public_id: 'g2' }, ...id } },
    { screen: 'GameDetail', params: { public_id: 'g2' } },
  ],
  [{ data: { screen: 'GameDetail', params: null, ...id } }, { screen: 'GameDetail', params: id }],
  [{ data: { screen: 'GameDetail', params: 'g2', ...id } }, { screen: 'GameDetail', params: id }],
  [{ type: 'sos', data: { screen: 'Auth' } }, { screen: 'Map' }],
  [{ type: 'sos_done', data: { screen: 'Auth' } }, null],
  [{ type: 'referee.call' }, { screen: 'Map' }],
  [{ type: 'eventful', data: id }, { screen: 'Map' }],
  [
    { type: 'game_signup', data: id },
    { screen: 'GameDetail', params: id },
  ],
  [{ type: 'game_signup', data: { public_id: 7 } }, { screen: 'Notifications' }],
  [
    { type: 'broadcast', data: id },
    { screen: 'Notifications', params: id },
  ],
  [{ type: null, data: null }, null],
])('%j leads to %j', (notification, route) => {
  expect(resolveNotifRoute(notification)).toEqual(route);
});
