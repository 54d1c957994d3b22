/*
 * Builds the list of sample games anew from the given time, so the dates never grow stale. Shared
 * defaults come first, then the dates worked out from the start, then what is special to a game;
 * later keys win. Nothing is kept between calls, and sign-ups of accounts are added by games.ts on
 * top of these counts.
 */
import { MILL_ID, QUARRY_ID } from './sampleFields';

const HOUR_MS = 60 * 60_000;
const DAY_MS = 24 * HOUR_MS;

export const NEXT_GAME_ID = 'sample-ridge-line';
export const LIVE_GAME_ID = 'sample-iron-gate';

/** A game before anyone with an account has signed up: its counts are those of made-up players. */
export interface SampleGame {
  public_id: string;
  title: string;
  status: 'published' | 'live' | 'postponed' | 'finished';
  scheduled_at: string | null;
  ends_at: string | null;
  /**
   * Null stands for a game without a known field.
   */
  field_public_id: string | null;
  mode: string | null;
  style: string | null;
  /**
   * Null means that there is no limit, so nobody has to wait.
   */
  capacity: number | null;
  players_count: number;
  signup_open: boolean;
  signups_open_at: string | null;
  signups_close_at: string | null;
  rental: { allowed: boolean; count: number; capacity: number };
  pricing: { entry_fee: number | null; rental_fee: number | null; currency: string };
  /**
   * With a null `min_age` the birthdate is not checked.
   */
  eligibility: { require_team: boolean; min_age: number | null };
}

/** Ten in the morning of the Saturday after `now`, `weeks` weeks on. */
function saturday(now: number, weeks: number): number {
  const date = new Date(now);
  // `getDay` gives 6 for Saturday. On a Wednesday this adds (6 - 3 + 7) % 7 = 3 days; on a
  // Saturday the remainder is 0 and `|| 7` moves on to next week, so the result is never today.
  // With `weeks` at -2 the date lies in the past on any weekday.
  date.setDate(date.getDate() + ((6 - date.getDay() + 7) % 7 || 7) + weeks * 7);
  // Ten o'clock in the time zone of the server, while `iso` writes the same moment in UTC.
  return date.setHours(10, 0, 0, 0);
}

const iso = (time: number) => new Date(time).toISOString();

/**
 * A start at 10:00 gives an end at 16:00 and closes the sign-up at 09:00.
 */
const dated = (start: number) => ({
  scheduled_at: iso(start),
  ends_at: iso(start + 6 * HOUR_MS),
  signups_close_at: iso(start - HOUR_MS),
});

/** Dated from `now`, so that one is always running and one is always coming up. */
export function sampleGames(now: number): SampleGame[] {
  // The nested objects are shared by the games of one call, so a change to one game's `rental`
  // would show in others. Copy before changing.
  const common = {
    status: 'published' as const,
    field_public_id: QUARRY_ID,
    mode: 'Domination',
    style: null,
    capacity: 60,
    signup_open: true,
    signups_open_at: iso(now - 30 * DAY_MS),
    eligibility: { require_team: false, min_age: 18 },
    pricing: { entry_fee: 20, rental_fee: 35, currency: 'USD' },
    rental: { allowed: true, count: 3, capacity: 12 },
  };
  const noRental = { allowed: false, count: 0, capacity: 0 };
  // The running game starts one hour before the last full hour: at 14:25 UTC it has run since
  // 13:00 and ends at 19:00, so it is under way at any `now`. The order counts too, as the search
  // for a player's next game takes the first match.
  return [
    {
      ...common,
      ...dated(now - (now % HOUR_MS) - HOUR_MS),
      public_id: LIVE_GAME_ID,
      title: 'Iron Gate',
      status: 'live',
      capacity: 24,
      players_count: 10,
      signup_open: false,
    },
    {
      ...common,
      ...dated(saturday(now, 0)),
      public_id: NEXT_GAME_ID,
      title: 'Ridge Line',
      style: 'Milsim',
      players_count: 41,
    },
    {
      ...common,
      ...dated(saturday(now, 1)),
      public_id: 'sample-dust-devil',
      title: 'Dust Devil',
      mode: 'Escort',
      style: 'Skirmish',
      players_count: 17,
    },
    {
      ...common,
      ...dated(saturday(now, 2)),
      public_id: 'sample-night-shift',
      title: 'Night Shift',
      field_public_id: MILL_ID,
      mode: 'Capture the flag',
      capacity: null,
      players_count: 12,
      eligibility: { require_team: true, min_age: null },
      pricing: { entry_fee: 0, rental_fee: null, currency: 'USD' },
      rental: noRental,
    },
    {
      ...common,
      ...dated(saturday(now, 3)),
      public_id: 'sample-close-quarters',
      title: 'Close Quarters',
      field_public_id: MILL_ID,
      mode: 'Elimination',
      style: 'CQB',
      capacity: 20,
      players_count: 20,
    },
    {
      ...common,
      public_id: 'sample-cold-front',
      title: 'Cold Front',
      status: 'postponed',
      scheduled_at: null,
      ends_at: null,
      signups_close_at: null,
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
      field_public_id: MILL_ID,
      players_count: 57,
      signup_open: false,
    },
  ];
}
