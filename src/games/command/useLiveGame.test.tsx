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

test('a ruling whose answer got lost is told to have failed, over a feed that has it', async () => {
  serverAnswers({ positions: [] }, { events: [] });
  await render(<Probe />);
  jest.spyOn(api, 'post').mockRejectedValue(new ApiError('err_network', 0));
  serverAnswers({ positions: [] }, { events: [{ id: 1, kind: 'warn', target: 'GALE' }] });
  await settle(() => view.act(2, 'warn'));
  expect(shownText()).toContain('Something went wrong');
  expect(view.live.events).toHaveLength(1);
  await press('OK');
});
