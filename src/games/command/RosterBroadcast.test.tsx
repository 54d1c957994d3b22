/** @jest-environment jsdom */
import { button, field, press, renderScreen, settle, shownText, type } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { RosterBroadcast } from './RosterBroadcast';

const roster = [
  { user_id: 1, callsign: 'ROOK', name: 'Sam', role: ' dmr' },
  { user_id: 2, callsign: null, name: 'Ines', role: ' medic' },
];

async function openAndWrite(broadcasts: unknown[] = []) {
  jest.spyOn(api, 'get').mockResolvedValue({ broadcasts });
  await renderScreen('RosterBroadcast', RosterBroadcast, { params: { publicId: '../me', gameTitle: 'G', roster } });
  await type('TITLE', ' Lunch ');
  await type('MESSAGE', 'At one.\n');
}

test('a message goes once to the picked players, however often SEND is tapped', async () => {
  await openAndWrite();
  let answer = (_: unknown) => {};
  const post = jest.spyOn(api, 'post').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await press('Pick players');
  await press('SEND');
  expect(post).not.toHaveBeenCalled();

  for (const name of ['Ines medic', 'ROOK dmr', 'Email']) await press(name);
  const send = button('SEND');
  await settle(() => [send.click(), send.click()]);
  await press('SENDING…');
  const audience = { mode: 'user', user_ids: [2, 1] };
  expect(post.mock.calls).toEqual([
    ['/games/..%2Fme/broadcast', { title: 'Lunch', body: 'At one.', channels: ['push', 'email'], audience }],
  ]);

  await settle(() => answer({ recipient_count: 2 }));
  expect(shownText()).toContain('Sent to 2 players');
  expect(field('TITLE').value).toBe('');
  expect(['Everyone', 'Email'].map((name) => button(name).getAttribute('aria-checked'))).toEqual(['true', 'true']);
});

test('a refusal or an empty answer keeps the text, and broken rows of the list cost only themselves', async () => {
  const queued = { uuid: 'a', title: 'Old', recipient_count: 3, channels: ['in_app', 'push'], status: 'queued' };
  await openAndWrite([null, { title: 'no id' }, { uuid: 'b', title: {}, channels: 'push' }, queued]);
  expect(shownText()).toContain('Old3 players · pushQUEUED');

  const post = jest.spyOn(api, 'post').mockRejectedValueOnce(new ApiError('forbidden', 403, 'Not your game.'));
  await press('SEND');
  expect(shownText()).toContain('Not your game.');
  post.mockResolvedValueOnce(null);
  await press('SEND');
  expect(shownText()).toContain('Could not send. Try again.');
  expect(shownText()).not.toMatch(/Not your game|Sent to/);
  expect(field('TITLE').value).toBe(' Lunch ');
});

test('what a silent server leaves of an error is not for the organiser to read', async () => {
  await openAndWrite();
  const aborted = new ApiError('err_network', 0, 'signal is aborted without reason');
  jest.spyOn(api, 'post').mockRejectedValueOnce(aborted);
  await press('SEND');
  expect(shownText()).toContain('Could not send. Try again.');
  expect(shownText()).not.toContain('aborted');
});

test.each([
  { list: 'has it', sent: ['old', 'new'], says: 'Sent to 2 players', title: '' },
  { list: 'has only an older one like it', sent: ['old'], says: 'Could not send. Try again.', title: ' Lunch ' },
])('after a lost answer the list $list: $says', async ({ sent, says, title }) => {
  const row = (uuid: string) => ({ uuid, title: 'Lunch', recipient_count: 2, status: 'sent' });
  await openAndWrite([row('old')]);
  jest.spyOn(api, 'post').mockRejectedValueOnce(new ApiError('err_network', 0));
  await press('SEND');
  jest.mocked(api.get).mockResolvedValue({ broadcasts: sent.map(row) });
  await press('Retry');
  expect(shownText().match(/Sent to 2 players|Could not send. Try again./g)).toEqual([says]);
  expect(field('TITLE').value).toBe(title);
});

test('SEND pressed again after a lost answer tells nobody twice', async () => {
  await openAndWrite();
  const post = jest.spyOn(api, 'post').mockRejectedValueOnce(new ApiError('err_network', 0));
  await press('SEND');
  jest.mocked(api.get).mockResolvedValue({ broadcasts: [{ uuid: 'new', title: 'Lunch', recipient_count: 2 }] });
  await press('SEND');
  expect(post).toHaveBeenCalledTimes(1);
  expect(shownText()).toContain('Sent to 2 players');
});

test.each(['SEND', 'Retry'])('%s after a lost answer takes no corrected message for the first one', async (name) => {
  await openAndWrite();
  const post = jest.spyOn(api, 'post').mockRejectedValue(new ApiError('err_network', 0));
  await press('SEND');
  await type('MESSAGE', 'At two.');
  if (name === 'SEND') await press('SEND');
  jest.mocked(api.get).mockResolvedValue({ broadcasts: [{ uuid: 'first', title: 'Lunch', recipient_count: 2 }] });
  await press(name);
  expect(field('MESSAGE').value).toBe('At two.');
  post.mockResolvedValue({ recipient_count: 2 });
  await press('SEND');
  expect(post).toHaveBeenLastCalledWith(expect.anything(), expect.objectContaining({ body: 'At two.' }));
  expect(field('MESSAGE').value).toBe('');
});

test('an earlier message of the same title, which the list had not shown yet, is no answer', async () => {
  await openAndWrite();
  jest
    .spyOn(api, 'post')
    .mockResolvedValueOnce({ recipient_count: 2 })
    .mockRejectedValue(new ApiError('err_network', 0));
  jest.mocked(api.get).mockRejectedValue(new ApiError('err_network', 0));
  await press('SEND');
  await type('TITLE', 'Lunch');
  await type('MESSAGE', 'At two.');
  await press('SEND');
  jest.mocked(api.get).mockResolvedValue({ broadcasts: [{ uuid: 'first', title: 'Lunch', recipient_count: 2 }] });
  await press('Retry');
  expect(shownText()).toContain('Could not send. Try again.');
});

test('a message that fails after the organiser has left the screen is not lost in silence', async () => {
  await openAndWrite();
  let fail = (_: unknown) => {};
  jest.spyOn(api, 'post').mockReturnValue(new Promise((_, reject) => (fail = reject)));
  await press('SEND');
  await press('BACK');
  await settle(() => fail(new ApiError('err_network', 0)));
  expect(shownText()).toContain('LunchCould not send. Try again.');
  await press('OK');
});
