export interface MemberMarker {
  /** The participant's public key. */
  id: string;
  alias: string;
  role: 'owner' | 'member';
  isSelf: boolean;
  lat: number;
  lon: number;
  acc?: number;
  hdg?: number;
  ageSec: number;
  stale: boolean;
}

export interface FeedSnapshot {
  status: 'connecting' | 'active' | 'closed' | 'kicked';
  /** A relay has accepted one of our events, at some time. */
  connected: boolean;
  groupName: string;
  groupRecording: boolean;
  /** Null until the first fix. */
  self: MemberMarker | null;
  /** The others whose position is known: the owner, then by alias. */
  members: MemberMarker[];
  expiresAt: number;
}
