/*
 * Serves the calls made during a game: players report positions, referees and organizers watch the
 * map and rule on players, and organizers write to them. All of it rests on the roster, which
 * joins the accounts that hold a slot with the made-up players of a live game; its `user_id` ties
 * positions, rulings and audiences together. Fixes, events and broadcasts of all games lie in
 * three stored lists. Rulings and broadcasts also go out as notifications, to those on the roster
 * who have an account.
 */
import { randomUUID } from 'node:crypto';
import type { Account, Accounts } from '../account/accounts';
import type { Call, JsonRecord, Reply, Routes } from '../http/app';
import { HttpError } from '../http/error';
import { isRecord, optionalChoice, requiredText } from '../http/input';
import type { Notifications } from '../notifications/inbox';
import type { Store } from '../store';
import type { Games } from './games';
import { QUARRY_ID } from './sampleFields';
import type { SampleGame } from './sampleGames';
import { MADE_UP_PLAYERS, madeUpPlace, QUARRY_ZONES } from './sampleLive';

interface CommandParts {
  store: Store;
  accounts: Accounts;
  games: Games;
  notifications: Notifications;
  clock: () => number;
}

/**
 * One entry of a game's roster. The `account` is for use within the server and has to be taken out
 * before an entry goes into an answer.
 */
interface Player {
  user_id: number;
  callsign: string | null;
  name: string;
  role: string;
  /** Made-up players have none. */
  account?: Account;
}

/**
 * Degrees for the place, milliseconds since the epoch for the time, so that two fixes can be
 * compared as numbers.
 */
interface Fix {
  lat: number;
  lng: number;
  capturedAt: number;
}

/**
 * Rows of all games share one list, and `game` holds the `public_id` that tells them apart.
 * `rowsOf` filters by it and strips it again.
 */
type OfGame<Row> = Row & { game: string };

/**
 * An organizer may do whatever a referee may, but not the other way round: writing to the players
 * takes the second list.
 */
const REFEREES: Account['role'][] = ['organizer', 'referee'];
const ORGANIZERS: Account['role'][] = ['organizer'];

const CALLS = {
  warn: { severity: 'warning', title: 'You have been warned', body: 'Play by the rules of the field.' },
  out: { severity: 'critical', title: 'You are out', body: 'Leave the field and report to the staff.' },
};

/**
 * Also turns away NaN, since no comparison with it holds, and numbers sent as text, such as '39'.
 */
const isWithin = (value: unknown, limit: number): value is number =>
  typeof value === 'number' && Math.abs(value) <= limit;

function readFix({ lat, lng, captured_at }: JsonRecord, now: number): Fix {
  const capturedAt = typeof captured_at === 'string' ? Date.parse(captured_at) : Number.NaN;
  if (!isWithin(lat, 90) || !isWithin(lng, 180) || Number.isNaN(capturedAt)) {
    throw new HttpError(422, 'invalid_fix', 'A position needs a latitude, a longitude and its time.');
  }
  // From a phone whose clock runs ahead, it would outdo all that come after it.
  return { lat, lng, capturedAt: Math.min(capturedAt, now) };
}

/**
 * Goes through the roster and not through the ids that were sent, so repeated and unknown ids fall
 * away: [1, 2, 2, 999] reaches two players if 1 and 2 are on it. Only a message to picked players
 * insists on at least one; `all` takes the roster as it is.
 */
function readAudience({ audience }: JsonRecord, roster: Player[]): { mode: string; recipients: Player[] } {
  const { mode, user_ids } = isRecord(audience) ? audience : ({} as JsonRecord);
  if (mode === 'all') return { mode, recipients: roster };
  const recipients = Array.isArray(user_ids) ? roster.filter(({ user_id }) => user_ids.includes(user_id)) : [];
  if (mode !== 'user' || recipients.length === 0) {
    throw new HttpError(422, 'invalid_audience', 'Pick at least one player of this game.');
  }
  return { mode, recipients };
}

/** The newest first. */
const rowsOf = <Row>(rows: OfGame<Row>[], { public_id }: SampleGame) =>
  rows
    .filter(({ game }) => game === public_id)
    .map(({ game: _game, ...row }) => row)
    .reverse();

/** What happens during a game: the players report where they are, and its staff watch, rule and write to them. */
export function commandRoutes({ store, accounts, games, notifications, clock }: CommandParts): Routes {
  const lastFixes = store.list<OfGame<Fix & { accountId: string }>>('lastFixes');
  const events = store.list<OfGame<{ id: number; kind: string; target: string; detail: string }>>('gameEvents');
  const broadcasts = store.list<OfGame<JsonRecord>>('broadcasts');

  // The offset keeps as many numbers free as there are made-up players, so the two kinds do not
  // collide in one roster. With 5 of them, serial 2 would become 7.
  const userIdOf = (account: Account) => MADE_UP_PLAYERS.length + accounts.serialOf(account);

  // Ids without an account are dropped, and an empty callsign becomes null so that `name` can
  // stand in for it. The made-up players follow the real ones, and only while the game is live.
  function rosterOf(game: SampleGame): Player[] {
    const members = games.playersOf(game).flatMap((id) => accounts.byId(id) ?? []);
    const players = members.map((account) => {
      const { callsign, name, role } = account;
      return { user_id: userIdOf(account), callsign: callsign || null, name, role, account };
    });
    return game.status === 'live' ? [...players, ...MADE_UP_PLAYERS] : players;
  }

  const lastFixOf = (account: Account, { public_id }: SampleGame) =>
    lastFixes.find(({ game, accountId }) => game === public_id && accountId === account.id);

  // A real player is missing from the map until a first fix arrives. Made-up ones have no stored
  // fix: their place is worked out from their id and the clock each time.
  function positionsOf(game: SampleGame) {
    return rosterOf(game).flatMap(({ user_id, callsign, name, account }) => {
      const place = account ? lastFixOf(account, game) : madeUpPlace(user_id, clock());
      return place ? [{ user_id, lat: place.lat, lng: place.lng, callsign, name }] : [];
    });
  }

  // Made-up players have no inbox, so a message to them ends here without an error, though they
  // still count as recipients.
  function tell({ account }: Player, message: Omit<Parameters<Notifications['notify']>[1], 'category' | 'created_at'>) {
    const created_at = new Date(clock()).toISOString();
    if (account) notifications.notify(account, { ...message, category: 'game', created_at });
  }

  // Wraps a handler so that it runs only for the given roles. The role is checked before the game
  // is looked up, so others get the same 403 whatever id they ask for.
  const staff = (roles: Account['role'][], handle: (game: SampleGame, account: Account, call: Call) => Reply) =>
    accounts.member((account, call) => {
      if (!roles.includes(account.role)) throw new HttpError(403, 'forbidden', 'This is for the staff of the game.');
      return handle(games.gameById(call.params.id), account, call);
    });

  return {
    'POST /games/:id/track': accounts.member((account, { params, body }) => {
      const game = games.gameById(params.id);
      if (!games.playersOf(game).includes(account.id)) {
        throw new HttpError(403, 'not_in_game', 'You hold no slot in this game.');
      }
      const fix = readFix(body, clock());
      // There is at most one row for each account and game: the first fix adds it, and later ones
      // are written over it in place.
      const last = lastFixOf(account, game);
      if (!last) lastFixes.push({ game: game.public_id, accountId: account.id, ...fix });
      // A fix that had to be sent again arrives after newer ones.
      else if (fix.capturedAt >= last.capturedAt) Object.assign(last, fix);
      return {};
    }),

    'GET /games/:id/live': staff(REFEREES, (game, account) => ({
      json: {
        zones: game.field_public_id === QUARRY_ID ? QUARRY_ZONES : [],
        positions: positionsOf(game),
        roster: rosterOf(game).map(({ account: _account, ...entry }) => entry),
        self: userIdOf(account),
      },
    })),

    'GET /games/:id/events': staff(REFEREES, (game) => ({ json: { events: rowsOf(events, game) } })),
    'POST /games/:id/events': staff(REFEREES, (game, account, { body }) => {
      const kind = optionalChoice(body, 'kind', ['warn', 'out'] as const);
      const player = rosterOf(game).find(({ user_id }) => user_id === body.target_user_id);
      if (!kind || !player)
        throw new HttpError(422, 'invalid_event', 'An event needs a kind and a player of this game.');
      const { public_id } = game;
      const detail = `by ${account.callsign || account.name}`;
      // Rows are only ever added to the list, so its length yields the next free id. Ids run on
      // across all games, and one game's may have gaps. The target is kept as text, as the player
      // was called at the time.
      events.push({ game: public_id, id: events.length + 1, kind, target: player.callsign ?? player.name, detail });
      tell(player, { ...CALLS[kind], type: `referee_${kind}`, data: { public_id } });
      return {};
    }),

    'GET /games/:id/broadcasts': staff(ORGANIZERS, (game) => ({ json: { broadcasts: rowsOf(broadcasts, game) } })),
    'POST /games/:id/broadcast': staff(ORGANIZERS, (game, _account, { body }) => {
      // Title, text and audience are all read before the first message goes out, so a refused
      // broadcast has reached nobody.
      const title = requiredText(body, 'title', 'The title', 120);
      const text = requiredText(body, 'body', 'The message', 1000);
      const { mode, recipients } = readAudience(body, rosterOf(game));
      // Email is the only channel that the request decides; the other two are listed for each
      // broadcast, whatever was asked for.
      const byEmail = Array.isArray(body.channels) && body.channels.includes('email');
      const data = { screen: 'GameDetail', public_id: game.public_id };
      for (const player of recipients) tell(player, { type: 'broadcast', severity: 'info', title, body: text, data });
      broadcasts.push({
        game: game.public_id,
        uuid: randomUUID(),
        title,
        audience: { mode },
        recipient_count: recipients.length,
        channels: byEmail ? ['in_app', 'push', 'email'] : ['in_app', 'push'],
        status: 'sent',
      });
      return { json: { recipient_count: recipients.length } };
    }),
  };
}
