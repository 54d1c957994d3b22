/** @jest-environment jsdom */
import { press, render, settle, shownText } from '#/app/testing/render';
import { ApiError, api } from '#/core/api';
import { useLiveGame } from './useLiveGame';

let view: ReturnType<typeof useLiveGame>;

function Probe() {
  view = useLiveGame();
  return null;
}

function serverAnswers(live: unknown, events: unknown) {
  const answers: Record<string, unknown> = {
    '/games/next': { game: { public_id: 'g1', status: 'live' } },
    '/games/g1/live': live,
    '/games/g1/events': events,
  };
  jest.spyOn(api, 'get').mockImplementation(async (path) => {
    if (answers[path] instanceof Error) throw answers[path];
    return answers[path];
  });
}

test('the field stays as last known until both calls give a sound answer', async () => {
  const emptyField = { zones: [], positions: [], self: 1 };
  const positions = [
    { user_id: 2, lat: 41, lng: -4 },
    { user_id: 3, lat: 1e308, lng: -4 },
  ];
  const roster = [{ user_id: 2, name: 'Sam' }];
  serverAnswers({ ...emptyField, positions, roster }, { events: [{ id: 1, kind: 'warn' }] });
  await render(<Probe />);
  const known = view.live;
  expect([known.positions.length, known.roster.length, known.events.length]).toEqual([1, 1, 1]);

  for (const [live, events] of [
    [{ message: 'Accept the terms of this hotspot' }, { events: [] }],
    [emptyField, new ApiError('err_network', 0)],
  ]) {
    serverAnswers(live, events);
    await settle(view.retry);
    expect(view.live).toBe(known);
    expect(view.failure).not.toBeNull();
  }

  serverAnswers(emptyField, { events: [] });
  await settle(view.retry);
  expect(view).toMatchObject({ live: { roster: [], events: [] }, failure: null });
});

const field = { positions: [], roster: [{ user_id: 2, name: 'Sam', callsign: 'GALE' }] };
const warned = (id: number) => ({ id, kind: 'warn', target: 'GALE' });
const lost = new ApiError('err_network', 0);

test('a ruling that the server took is no failure, and is not sent again, when only the answers get lost', async () => {
  serverAnswers(field, { events: [warned(1)] });
  await render(<Probe />);
  const post = jest.spyOn(api, 'post').mockRejectedValue(lost);

  serverAnswers(field, { events: [warned(2), warned(1)] });
  await settle(() => view.act(2, 'warn'));
  expect([shownText(), view.live.events.length]).toEqual(['', 2]);

  serverAnswers(field, lost);
  await settle(() => view.act(2, 'warn'));
  expect(shownText()).toContain('Something went wrong');
  expect(post).toHaveBeenCalledTimes(2);

  // The signal is away for longer than anybody waits for an answer.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000);
  await press('OK');
  serverAnswers(field, new ApiError('http_error', 503));
  await settle(() => view.act(2, 'warn'));
  await press('OK');
  serverAnswers(field, { events: [warned(3), warned(2), warned(1)] });
  await settle(view.retry);
  await settle(() => view.act(2, 'warn'));
  expect(post).toHaveBeenCalledTimes(2);

  await settle(() => view.act(2, 'warn'));
  expect(post).toHaveBeenCalledTimes(3);
  await press('OK');
  serverAnswers(field, { events: [warned(4), warned(3), warned(2), warned(1)] });
  await settle(view.retry);
  clock.mockReturnValue(Date.now() + 60_000);
  // A minute with the server in reach: this one is for something new.
  await settle(() => view.act(2, 'warn'));
  expect(post).toHaveBeenCalledTimes(4);
});

test('a silent network keeps the organiser waiting for the answer to the ruling, not for a second one', async () => {
  serverAnswers(field, { events: [] });
  await render(<Probe />);
  jest.spyOn(api, 'post').mockRejectedValue(lost);
  jest.spyOn(api, 'get').mockReturnValue(new Promise(() => {}));
  await settle(() => view.act(2, 'warn'));
  expect(shownText()).toContain('Something went wrong');
});
