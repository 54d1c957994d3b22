import { conf } from '#/core/conf';
import type { LatLon } from '#/core/geo';
import type { GroupEnd, Role } from '#/grouptrack/protocol/events';
import type { LocationPayload } from '#/grouptrack/protocol/payload';
import type { GroupRosterEntry } from '#/grouptrack/protocol/roster';

export interface MemberMarker {
  /** The participant's public key. */
  id: string;
  alias: string;
  role: Role;
  isSelf: boolean;
  lat: number;
  lon: number;
  acc?: number;
  hdg?: number;
  ageSec: number;
  stale: boolean;
}

export interface FeedSnapshot {
  status: 'connecting' | 'active' | GroupEnd;
  /** A relay accepted what was sent last. */
  connected: boolean;
  groupName: string;
  groupRecording: boolean;
  /** Null until the first fix. */
  self: MemberMarker | null;
  /** The others whose position is known: the owner, then by alias. */
  members: MemberMarker[];
  expiresAt: number;
}

/** Those of the roster who can be put on a map. */
export function memberMarkers(roster: readonly GroupRosterEntry[]): MemberMarker[] {
  return roster.flatMap(({ pubkey, alias, role, pos, ageSec, stale }) =>
    pos && hasPlace(pos)
      ? [{ id: pubkey, alias: alias || '—', role, isSelf: false, ...placeOf(pos), ageSec, stale }]
      : [],
  );
}

/** A phone that has lost its satellites no longer knows where it is, as little as the others do. */
export function selfMarker(self: Pick<MemberMarker, 'id' | 'alias' | 'role'>, fix: LocationPayload, now: number) {
  const ageSec = Math.max(0, now - fix.t);
  return { ...self, isSelf: true, ...placeOf(fix), ageSec, stale: ageSec > conf.groupTrack.staleSec };
}

/** A receiver without a fix may report 0°, 0°. */
export const hasPlace = ({ lat, lon }: LatLon): boolean => lat !== 0 || lon !== 0;

const placeOf = ({ lat, lon, acc, hdg }: LocationPayload) => ({ lat, lon, acc, hdg });
