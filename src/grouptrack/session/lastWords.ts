import type { Event } from 'nostr-tools/pure';
import * as v from 'valibot';
import { trustedRecord } from '#/core/schema';
import { asJson, stored } from '#/core/stored';
import { buildLocationEvent, expiryOf } from '#/grouptrack/protocol/events';
import { nowSec } from '#/grouptrack/tracks/time';
import { LAST_WORDS } from './activeGroup';
import type { SessionParams } from './feed';
import { RelayPool } from './relayPool';

// What is said when a session's own connections are gone.

const RETRY_MS = 10_000;

interface Words {
  relays: string[];
  event: Event;
}

const storedWords = stored<Words[]>(LAST_WORDS, {
  ...asJson(v.array(trustedRecord<Words>()), []),
  format: (words) => (words.length > 0 ? JSON.stringify(words) : null),
});

const without = ({ id }: Event, words: Words[]) => words.filter(({ event }) => event.id !== id);

async function sendOnce(relays: string[], event: Event): Promise<boolean> {
  const pool = new RelayPool(relays);
  try {
    return await pool.publish(event);
  } finally {
    pool.close();
  }
}

type Leaver = Pick<SessionParams, 'groupId' | 'expiresAt' | 'relays' | 'alias' | 'isOwner'>;

/** On the relays it takes the place of the last position. */
export async function sayGoodbye(sk: Uint8Array, { groupId, expiresAt, relays, alias, isOwner }: Leaver) {
  const role = isOwner ? 'owner' : 'member';
  await insist(relays, buildLocationEvent(sk, { groupId, expiresAt, alias, role, bye: true }));
}

const forget = (event: Event) => storedWords.update((words) => without(event, words));

async function insist(relays: string[], event: Event): Promise<void> {
  if (nowSec() < expiryOf(event)) await sayLast(relays, event, sendOnce(relays, event));
  else await forget(event);
}

/**
 * Tries again until a relay has accepted the event or it has expired. Waits for the first try only, which is `sending`.
 * The words are kept meanwhile: whoever leaves closes the app, too, perhaps before a bad line has given any answer.
 */
export async function sayLast(relays: string[], event: Event, sending: Promise<boolean>): Promise<void> {
  await storedWords.update((words) => [...without(event, words), { relays, event }]);
  if (await sending) await forget(event);
  else setTimeout(() => insist(relays, event), RETRY_MS);
}

/** Those of an earlier run of the app. */
export async function repeatLastWords(): Promise<void> {
  const words = await storedWords.read();
  await Promise.all(words.map(({ relays, event }) => insist(relays, event)));
}
