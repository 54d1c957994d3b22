import type { Game } from '#/games/games';

/** An open game with nothing special about it. */
export const aGame = (fields: Partial<Game> = {}): Game => ({
  public_id: 'g1',
  title: 'Ridge Line',
  status: 'published',
  scheduled_at: null,
  ends_at: null,
  field: null,
  field_logo: null,
  field_public_id: null,
  mode: null,
  style: null,
  capacity: null,
  players_count: 0,
  signed: false,
  signed_status: null,
  signed_loadout: null,
  signup_open: true,
  signups_open_at: null,
  signups_close_at: null,
  rental: { allowed: false, count: 0, capacity: 0 },
  pricing: { entry_fee: null, rental_fee: null, currency: null },
  eligibility: { require_team: false, min_age: null },
  reservation: null,
  ...fields,
});
