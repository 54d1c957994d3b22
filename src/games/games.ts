import { api } from '#/core/api';

/** An organised game as the server describes it to the signed-in user. */
export interface Game {
  public_id: string;
  title: string;
  status: string;
  /** ISO texts of one form, so that text order is time order. */
  scheduled_at: string | null;
  field: string | null;
  mode: string | null;
  signed: boolean;
}

const VISIBLE_STATUSES = ['published', 'live', 'postponed'];

export const isVisible = (status: string): boolean => VISIBLE_STATUSES.includes(status);

export const upcomingGames = () => api.get<{ games: Game[] }>('/games');

/** The game to get ready for: signed up, on show, and the earliest; a game without a date comes last. */
export function missionGame(games: readonly Game[]): Game | null {
  const mine = games.filter(({ signed, status }) => signed && isVisible(status));
  const order = (game: Game) => game.scheduled_at ?? '\uffff';
  return mine.sort((a, b) => (order(a) < order(b) ? -1 : order(a) > order(b) ? 1 : 0))[0] ?? null;
}
