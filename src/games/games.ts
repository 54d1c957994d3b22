import * as v from 'valibot';
import { api } from '#/core/api';
import { orNull, soundItems } from '#/core/schema';
import { createStore } from '#/core/store';
import { count, flag, group, list, number, text } from './answers';

const gameSchema = v.object({
  public_id: v.pipe(v.string(), v.nonEmpty()),
  title: v.fallback(v.string(), ''),
  status: v.string(),
  /** ISO texts of one form, so that text order is time order. */
  scheduled_at: text,
  ends_at: text,
  field: text,
  field_logo: text,
  field_public_id: text,
  mode: text,
  style: text,
  /** Null for no limit. */
  capacity: number,
  players_count: count,
  signed: flag,
  /** "going" or "waitlist". */
  signed_status: text,
  /** "byop" or "rental". */
  signed_loadout: text,
  signup_open: flag,
  signups_open_at: text,
  signups_close_at: text,
  rental: group({ allowed: flag, count, capacity: count }),
  pricing: group({ entry_fee: number, rental_fee: number, currency: text }),
  eligibility: group({ require_team: flag, min_age: number }),
  reservation: orNull(v.object({ package: text, price: count, items: list(v.string()) })),
});

/** An organised game as the server describes it to the signed-in user. */
export type Game = v.InferOutput<typeof gameSchema>;

/** For a record that came with a route, which a notification can name too. */
export const asGame = (record: unknown): Game | null => v.parse(orNull(gameSchema), record);

/** Counts the user's attempts to change a sign-up. One whose answer got lost may have been taken all the same. */
export const signupChanges = createStore(0);

const gamesAnswer = v.object({ games: soundItems(gameSchema) });
const nextAnswer = v.object({ game: v.nullish(gameSchema, null) });

/** All games, of every status. There is no call for a single one. */
export const upcomingGames = async () => v.parse(gamesAnswer, await api.get('/games'));

export const nextGame = async () => v.parse(nextAnswer, await api.get('/games/next'));

export const VISIBLE_STATUSES = ['published', 'live', 'postponed'];

export const isVisible = (status: string): boolean => VISIBLE_STATUSES.includes(status);

export const rentalLeft = (rental: Game['rental']): number => Math.max(0, rental.capacity - rental.count);

/** The game to get ready for: signed up, on show, and the earliest; a game without a date comes last. */
export function missionGame(games: readonly Game[]): Game | null {
  const mine = games.filter(({ signed, status }) => signed && isVisible(status));
  const order = (game: Game) => game.scheduled_at ?? '\uffff';
  return mine.sort((a, b) => (order(a) < order(b) ? -1 : order(a) > order(b) ? 1 : 0))[0] ?? null;
}
