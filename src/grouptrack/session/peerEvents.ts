import type { Event } from 'nostr-tools/pure';
import { type ControlState, expiryOf, groupIdOf, hasPassed, type LocationReport } from '#/grouptrack/protocol/events';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { nowSec, recordedTime } from '#/grouptrack/tracks/time';

/** Whether a location event says that it is another participant's, of this group and not expired. */
export const isFromPeer = (event: Event, { groupId, pubkey }: { groupId: string; pubkey: string }): boolean =>
  groupIdOf(event) === groupId && event.pubkey !== pubkey && !hasPassed(expiryOf(event), nowSec());

/** Whether a control event says that it is the owner's, of this group, and no older than the one held. */
export function isFromOwner(event: Event, group: { groupId: string; ownerPubkey: string }, held: ControlState | null) {
  const isCurrent = !held || event.created_at >= held.createdAt;
  return event.pubkey === group.ownerPubkey && groupIdOf(event) === group.groupId && isCurrent;
}

/** The point to record, if the report holds a position. Both of its times are only the peer's word. */
export function peerPoint({ pubkey, alias, pos, createdAt }: LocationReport): TrackPoint | null {
  return pos && { pubkey, alias, isSelf: false, ...pos, t: recordedTime(pos.t, recordedTime(createdAt, nowSec())) };
}
