import type { Event } from 'nostr-tools/pure';
import { buildLocationEvent, expiryOf } from '#/grouptrack/protocol/events';
import { nowSec } from '#/grouptrack/tracks/time';
import type { SessionParams } from './feed';
import { RelayPool } from './relayPool';

// What is said when a session's own connections are gone.

const RETRY_MS = 10_000;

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

/** Tries again while the app runs, until a relay has accepted the event or it has expired. Waits for the first try only. */
async function insist(relays: string[], event: Event): Promise<void> {
  if (nowSec() < expiryOf(event) && !(await sendOnce(relays, event))) sendLater(relays, event);
}

export function sendLater(relays: string[], event: Event): void {
  setTimeout(() => insist(relays, event), RETRY_MS);
}
