/*
 * Answers the calls about games and fields, and keeps who signed up for what in one stored list.
 * Games are rebuilt from the clock for each call and matched by `public_id`, while the list holds
 * what real accounts add to them. Slots, waiting list, rental count and taken gear are not stored
 * but worked out from the order and content of that list. A player signs up first and can then
 * reserve gear, which is kept on the sign-up itself.
 */
import type { Account, Accounts } from '../account/accounts';
import type { Routes } from '../http/app';
import { HttpError } from '../http/error';
import { optionalChoice } from '../http/input';
import { removeWhere, type Store } from '../store';
import { packageRecords, type Reservation, reservationRecord, reserve } from './rentals';
import { sampleFields } from './sampleFields';
import { type SampleGame, sampleGames } from './sampleGames';

/**
 * Entries stay in the order of arrival, which decides who has a slot. A missing `rental` counts as
 * bringing one's own gear.
 */
interface SignUp {
  game: string;
  accountId: string;
  rental?: boolean;
  reservation?: Reservation;
}

const refusal = (message: string) => ({ json: { ok: false, message } });

/**
 * Moves the birthdate on by `years` and compares that moment with `now`: born on 10 May 2000 and
 * asked for 18, a player is too young until 10 May 2018 begins in UTC. From that moment on the
 * comparison is false.
 */
function isYoungerThan(years: number, { birthdate }: Account, now: number): boolean {
  const comingOfAge = new Date(birthdate);
  return comingOfAge.setUTCFullYear(comingOfAge.getUTCFullYear() + years) > now;
}

export function openGames(store: Store, accounts: Accounts, clock: () => number) {
  const signUps = store.list<SignUp>('signUps');

  function gameById(id: string | undefined): SampleGame {
    const game = sampleGames(clock()).find(({ public_id }) => public_id === id);
    if (!game) throw new HttpError(404, 'not_found', 'There is no such game.');
    return game;
  }

  // Filtering keeps the order of arrival, on which `going` relies.
  const queueOf = (game: SampleGame) => signUps.filter((signUp) => signUp.game === game.public_id);
  const signUpOf = (game: SampleGame, { id }: Account) => queueOf(game).find(({ accountId }) => accountId === id);

  /** The slots go to those who came first, so a withdrawal lets the first of the waiting list move up. */
  function going(game: SampleGame): SignUp[] {
    const queue = queueOf(game);
    // Iron Gate has 24 - 10 = 14 slots for accounts, Close Quarters 20 - 20 = 0, so there
    // everybody waits. `players_count` must not exceed `capacity`: a negative end would make
    // `slice` count from the back.
    return game.capacity === null ? queue : queue.slice(0, game.capacity - game.players_count);
  }

  // `includes` compares by identity, so `signUp` has to be the very object in the list, not a
  // copy.
  const statusOf = (game: SampleGame, signUp: SignUp) => (going(game).includes(signUp) ? 'going' : 'waitlist');

  /** Those who wait count too: their gear has to be there when they move up. */
  const rentalCount = (game: SampleGame) => game.rental.count + queueOf(game).filter(({ rental }) => rental).length;

  // The player's own reservation is left out, so that changing a pick does not collide with the
  // unit they already hold.
  const takenByOthers = (game: SampleGame, { id }: Account) =>
    queueOf(game).flatMap(({ accountId, reservation }) => (accountId !== id && reservation ? [reservation] : []));

  function gamesFor(account: Account, origin: string) {
    const fields = sampleFields(origin);
    // The spread makes new objects, so the counts of accounts never add up in the sample.
    // `players_count` leaves out the waiting list, whereas the rental count includes it.
    return sampleGames(clock()).map((game) => {
      const field = fields.find(({ public_id }) => public_id === game.field_public_id);
      const own = signUpOf(game, account);
      return {
        ...game,
        field: field?.name ?? null,
        field_logo: field?.logo ?? null,
        players_count: game.players_count + going(game).length,
        rental: { ...game.rental, count: rentalCount(game) },
        signed: own !== undefined,
        signed_status: own ? statusOf(game, own) : null,
        signed_loadout: own ? (own.rental ? 'rental' : 'byop') : null,
        reservation: own?.reservation ? reservationRecord(own.reservation) : null,
      };
    });
  }

  // The first check that fails gives the answer, and null means that nothing is in the way. A game
  // without rental needs no check of its own: its capacity is 0, so 0 >= 0 refuses.
  function obstacle(game: SampleGame, account: Account, rental: boolean): string | null {
    const { require_team, min_age } = game.eligibility;
    if (!game.signup_open) return 'Sign-up for this game is closed.';
    if (require_team && !account.team) return 'This game is for players in a team.';
    if (min_age && isYoungerThan(min_age, account, clock())) return `This game is for players from ${min_age} years.`;
    if (rental && rentalCount(game) >= game.rental.capacity) return 'There is no rental gear left for this game.';
    return null;
  }

  const routes: Routes = {
    'GET /games': accounts.member((account, { origin }) => ({ json: { games: gamesFor(account, origin) } })),
    'GET /games/next': accounts.member((account, { origin }) => {
      const mine = gamesFor(account, origin).filter(({ signed_status }) => signed_status === 'going');
      // The first match wins, so the order of `sampleGames` matters: the running game stands
      // before the coming ones, and those run from the nearest Saturday on.
      return { json: { game: mine.find(({ status }) => status === 'live' || status === 'published') ?? null } };
    }),

    'POST /games/:id/signup': accounts.member((account, { params, body }) => {
      const game = gameById(params.id);
      const rental = optionalChoice(body, 'loadout', ['byop', 'rental']) === 'rental';
      if (body.accepted_waiver !== true) return refusal('Accept the waiver to sign up.');
      // Whoever missed the first answer asks again, and keeps their place.
      const earlier = signUpOf(game, account);
      // Someone already counted as renting needs no further set. Without this exception, a
      // repeated request at 12 of 12 would be refused because of the player's own entry.
      const reason = obstacle(game, account, rental && !earlier?.rental);
      if (reason) return refusal(reason);
      const signUp = earlier ?? { game: game.public_id, accountId: account.id };
      // This has to come before the status is worked out, as `statusOf` looks the entry up in the
      // list.
      if (!earlier) signUps.push(signUp);
      signUp.rental = rental;
      // Switching to one's own gear gives the reserved units back to the others.
      if (!rental) signUp.reservation = undefined;
      return { json: { ok: true, status: statusOf(game, signUp) } };
    }),
    'DELETE /games/:id/signup': accounts.member((account, { params }) => {
      const own = signUpOf(gameById(params.id), account);
      // Without a sign-up `own` is undefined and matches no entry, so withdrawing twice does no
      // harm and gets the same empty answer.
      removeWhere(signUps, (signUp) => signUp === own);
      return {};
    }),

    'GET /games/:id/reserve': accounts.member((account, { params, origin }) => {
      const game = gameById(params.id);
      // Without a sign-up or a reservation the answer still has its full shape: a null
      // `package_id` and empty picks.
      const { packageId = null, picks = {} } = signUpOf(game, account)?.reservation ?? {};
      const packages = game.rental.allowed ? packageRecords(takenByOthers(game, account), origin) : [];
      return { json: { packages, current: { package_id: packageId, picks } } };
    }),
    'POST /games/:id/reserve': accounts.member((account, { params, body }) => {
      const game = gameById(params.id);
      const own = signUpOf(game, account);
      // Waiting players count towards the rental gear but cannot choose units until they move up.
      if (!own?.rental || statusOf(game, own) !== 'going') return refusal('Gear is for players with a rental slot.');
      // `reserve` returns a string when it refuses, and that text goes to the player as it is.
      const reservation = reserve(body.package_id, body.picks, takenByOthers(game, account));
      if (typeof reservation === 'string') return refusal(reservation);
      own.reservation = reservation;
      return { json: { ok: true } };
    }),

    'GET /fields/:id': accounts.member((_account, { params, origin }) => {
      const field = sampleFields(origin).find(({ public_id }) => public_id === params.id);
      if (!field) throw new HttpError(404, 'not_found', 'There is no such field.');
      return { json: field };
    }),
  };

  return {
    routes,
    /** Refuses an unknown id with 404. */
    gameById,
    /** The ids of the accounts that hold a slot. */
    playersOf: (game: SampleGame) => going(game).map(({ accountId }) => accountId),
    // Goes round the checks of the sign-up route, also the search for an earlier entry, so the
    // caller must not add an account twice. `game` is the `public_id` here.
    signUp: (account: Account, game: string) => void signUps.push({ game, accountId: account.id }),
  };
}

export type Games = ReturnType<typeof openGames>;
