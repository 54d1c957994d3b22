import type { Account, Accounts } from '../account/accounts';
import type { Routes } from '../http/app';
import type { Store } from '../store';

interface SignUp {
  game: string;
  accountId: string;
}

const DAY_MS = 24 * 60 * 60_000;
export const NEXT_GAME_ID = 'sample-ridge-line';

/** Ten in the morning of the Saturday after `now`, `weeks` weeks on. */
function saturday(now: number, weeks: number): Date {
  const date = new Date(now);
  date.setDate(date.getDate() + ((6 - date.getDay() + 7) % 7 || 7) + weeks * 7);
  date.setHours(10, 0, 0, 0);
  return date;
}

const iso = (time: Date | number) => new Date(time).toISOString();

/** Sample games, dated from `now` so that there is always one coming up. */
function sampleGames(now: number) {
  const common = {
    field_logo: null,
    field_public_id: null,
    style: null,
    signups_open_at: iso(now - 14 * DAY_MS),
    eligibility: { require_team: false, min_age: 18 as number | null },
    pricing: { entry_fee: 20 as number | null, rental_fee: 35 as number | null, currency: 'USD' },
    rental: { allowed: true, count: 3, capacity: 12 },
    reservation: null,
  };
  const dated = (start: Date) => ({
    scheduled_at: iso(start),
    ends_at: iso(start.getTime() + 6 * 60 * 60_000),
    signups_close_at: iso(start.getTime() - 12 * 60 * 60_000),
  });
  return [
    {
      ...common,
      ...dated(saturday(now, 0)),
      public_id: NEXT_GAME_ID,
      title: 'Ridge Line',
      status: 'published',
      field: 'Quarry North (sample)',
      mode: 'Domination',
      style: 'Milsim',
      capacity: 60 as number | null,
      players_count: 41,
      signup_open: true,
    },
    {
      ...common,
      ...dated(saturday(now, 2)),
      public_id: 'sample-night-shift',
      title: 'Night Shift',
      status: 'published',
      field: 'Old Mill (sample)',
      mode: 'Capture the flag',
      capacity: null,
      players_count: 12,
      pricing: { entry_fee: 0, rental_fee: null, currency: 'USD' },
      rental: { allowed: false, count: 0, capacity: 0 },
      signup_open: true,
    },
    {
      ...common,
      ...dated(saturday(now, 4)),
      public_id: 'sample-cold-front',
      title: 'Cold Front',
      status: 'postponed',
      scheduled_at: null,
      ends_at: null,
      signups_close_at: null,
      field: 'Quarry North (sample)',
      mode: 'Last team standing',
      capacity: 40,
      players_count: 8,
      signup_open: false,
    },
    {
      ...common,
      ...dated(saturday(now, -2)),
      public_id: 'sample-opening-day',
      title: 'Opening Day',
      status: 'finished',
      field: 'Old Mill (sample)',
      mode: 'Domination',
      capacity: 60,
      players_count: 57,
      signup_open: false,
    },
  ];
}

export function openGames(store: Store, accounts: Accounts, clock: () => number) {
  const signUps = store.list<SignUp>('signUps');

  function gamesFor(account: Account) {
    return sampleGames(clock()).map((game) => {
      const players = signUps.filter((signUp) => signUp.game === game.public_id);
      const signed = players.some(({ accountId }) => accountId === account.id);
      return {
        ...game,
        players_count: game.players_count + players.length,
        signed,
        signed_status: signed ? 'going' : null,
        signed_loadout: signed ? 'byop' : null,
      };
    });
  }

  const routes: Routes = {
    'GET /games': accounts.member((account) => ({ json: { games: gamesFor(account) } })),
    'GET /games/next': accounts.member((account) => ({
      json: { game: gamesFor(account).find(({ signed, status }) => signed && status === 'published') ?? null },
    })),
  };
  return { routes, signUp: (account: Account, game: string) => void signUps.push({ game, accountId: account.id }) };
}
