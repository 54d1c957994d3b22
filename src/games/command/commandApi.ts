import * as v from 'valibot';
import { api, apiPath } from '#/core/api';
import { soundItems } from '#/core/schema';
import { count, group, latitude, list, longitude, text } from '#/games/answers';

const label = v.fallback(v.string(), '');

const rosterEntry = v.object({ user_id: v.number(), callsign: text, name: label, role: label });

const gameLive = v.object({
  zones: list(v.object({ kind: label, points: v.array(v.tuple([latitude, longitude])) })),
  // Without them it is no live answer, and would show a full field as empty.
  positions: soundItems(v.object({ user_id: v.number(), lat: latitude, lng: longitude, callsign: text, name: text })),
  roster: list(rosterEntry),
  /** The caller's `user_id`. */
  self: count,
});

const gameEvent = v.object({ id: v.union([v.string(), v.number()]), kind: v.string(), target: text, detail: text });

const broadcast = v.object({
  uuid: v.string(),
  title: label,
  audience: group({ mode: text }),
  recipient_count: count,
  channels: list(v.string()),
  status: label,
});

const eventsAnswer = v.object({ events: list(gameEvent) });
const broadcastsAnswer = v.object({ broadcasts: list(broadcast) });
const sentAnswer = v.object({ recipient_count: v.number() });

export type RosterEntry = v.InferOutput<typeof rosterEntry>;
export type GameLive = v.InferOutput<typeof gameLive>;
export type GameEvent = v.InferOutput<typeof gameEvent>;
export type Broadcast = v.InferOutput<typeof broadcast>;

export type Ruling = 'warn' | 'out';

export interface Message {
  title: string;
  body: string;
  channels: ('push' | 'email')[];
  audience: { mode: 'all' } | { mode: 'user'; user_ids: number[] };
}

export const getLive = async (game: string) => v.parse(gameLive, await api.get(apiPath`/games/${game}/live`));

export const getEvents = async (game: string) => v.parse(eventsAnswer, await api.get(apiPath`/games/${game}/events`));

export const postEvent = (game: string, event: { kind: Ruling; target_user_id: number }) =>
  api.post(apiPath`/games/${game}/events`, event);

export const sendBroadcast = async (game: string, message: Message) =>
  v.parse(sentAnswer, await api.post(apiPath`/games/${game}/broadcast`, message));

export const listBroadcasts = async (game: string) =>
  v.parse(broadcastsAnswer, await api.get(apiPath`/games/${game}/broadcasts`));
