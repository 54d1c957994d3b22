import type { Event } from 'nostr-tools/pure';
import { type ControlState, expiryOf, groupIdOf, hasPassed, type LocationReport } from '#/grouptrack/protocol/events';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { nowSec, recordedTime } from '#/grouptrack/tracks/time';

interface Listener {
  groupId: string;
  pubkey: string;
  expiresAt: number;
}

/**
 * Whether a location event says that it is another participant's, of this group and not expired. A group that plays on
 * past its own expiry sends nothing but expired events, and those count.
 */
export function isFromPeer(event: Event, { groupId, pubkey, expiresAt }: Listener): boolean {
  const now = nowSec();
  const outdated = hasPassed(expiryOf(event), now) && !hasPassed(expiresAt, now);
  return groupIdOf(event) === groupId && event.pubkey !== pubkey && !outdated;
}

/** Whether a control event says that it is the owner's, of this group, and no older than the one held. */
export function isFromOwner(event: Event, group: { groupId: string; ownerPubkey: string }, held: ControlState | null) {
  const isCurrent = !held || event.created_at >= held.createdAt;
  return event.pubkey === group.ownerPubkey && groupIdOf(event) === group.groupId && isCurrent;
}

/** The point to record, if the report holds a position. Both of its times are only the peer's word. */
export function peerPoint({ pubkey, alias, pos, createdAt }: LocationReport): TrackPoint | null {
  return pos && { pubkey, alias, isSelf: false, ...pos, t: recordedTime(pos.t, recordedTime(createdAt, nowSec())) };
}
