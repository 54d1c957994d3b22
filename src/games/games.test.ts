import { type Game, missionGame } from './games';

const game = (public_id: string, fields: Partial<Game>): Game => ({
  public_id,
  title: public_id,
  status: 'published',
  scheduled_at: null,
  field: null,
  mode: null,
  signed: true,
  ...fields,
});

test('the mission is the earliest visible game with a sign-up, and one without a date comes last', () => {
  const undated = game('undated', {});
  const games = [
    undated,
    game('not mine', { signed: false, scheduled_at: '2027-01-01T09:00:00Z' }),
    game('draft', { status: 'scheduled', scheduled_at: '2027-01-02T09:00:00Z' }),
    game('later', { scheduled_at: '2027-01-09T09:00:00Z' }),
    game('next', { status: 'postponed', scheduled_at: '2027-01-08T09:00:00Z' }),
  ];
  expect(missionGame(games)?.public_id).toBe('next');
  expect(missionGame([undated])).toBe(undated);
  expect(missionGame(games.slice(1, 3))).toBeNull();
});
