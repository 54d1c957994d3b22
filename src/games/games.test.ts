/*
 * Checks which game is picked as the mission, what is left of damaged records and how rental slots
 * are counted. The tests of upcomingGames mock just the request, so the real schemas judge the
 * answers.
 */
import { api } from '#/core/api';
import { type Game, missionGame, rentalLeft, upcomingGames } from './games';
import { aGame } from './testing/game';

/**
 * Signed up unless a case says otherwise: fields is spread last and can overrule it.
 */
const game = (public_id: string, fields: Partial<Game>) => aGame({ public_id, signed: true, ...fields });

test('the mission is the earliest visible game with a sign-up, and one without a date comes last', () => {
  const undated = game('undated', {});
  const games = [
    undated,
    game('not mine', { signed: false, scheduled_at: '2027-01-01T09:00:00Z' }),
    game('draft', { status: 'scheduled', scheduled_at: '2027-01-02T09:00:00Z' }),
    game('later', { scheduled_at: '2027-01-09T09:00:00Z' }),
    game('next', { status: 'postponed', scheduled_at: '2027-01-08T09:00:00Z' }),
  ];
  // Two dated games pass the filter, and the 8th beats the 9th although it stands later in the
  // list. Postponed counts as visible.
  expect(missionGame(games)?.public_id).toBe('next');
  expect(missionGame([undated])).toBe(undated);
  // Each of these two fails one condition: the first has no sign-up, the second has a status that
  // is not on show.
  expect(missionGame(games.slice(1, 3))).toBeNull();
});

test('a damaged record keeps what is sound, and one without an id is left out', async () => {
  const bare = { public_id: 'g1', title: 'Ridge Line', status: 'published', signup_open: true };
  // Each bad member falls back by itself and leaves the others alone. In the reservation the 7 is
  // dropped from the items, "M4" stays, and the absent package and price become null and 0.
  const wrong = { ...bare, field: {}, capacity: '60', rental: null, pricing: [], reservation: { items: ['M4', 7] } };
  jest.spyOn(api, 'get').mockResolvedValueOnce({ games: [null, bare, { ...bare, public_id: 7 }, wrong] });
  expect(await upcomingGames()).toEqual({
    games: [aGame(), aGame({ reservation: { package: null, price: 0, items: ['M4'] } })],
  });
});

test.each([null, {}, { games: 'none' }])('the answer %j is a failure, not an empty list', async (answer) => {
  jest.spyOn(api, 'get').mockResolvedValueOnce(answer);
  await expect(upcomingGames()).rejects.toThrow();
});

test('an overbooked rental has no slots left', () => {
  expect(rentalLeft({ allowed: true, capacity: 10, count: 12 })).toBe(0);
});
