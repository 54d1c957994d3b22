import { type Event, finalizeEvent, verifyEvent } from 'nostr-tools/pure';
import { bytesToHex } from 'nostr-tools/utils';
import { conf } from '#/core/conf';
import { nowSec } from '#/grouptrack/tracks/time';
import { sanitizeAlias, wholeCharacters } from './alias';
import { type LocationPayload, parsePayload } from './payload';

// Both kinds are addressable: a relay keeps only the latest of each author and group. They are signed, not encrypted.
export const KIND_LOCATION = conf.groupTrack.kinds.location;
export const KIND_CONTROL = conf.groupTrack.kinds.control;

export type Role = 'owner' | 'member';

/** What a participant last said of itself. */
export interface LocationReport {
  pubkey: string;
  alias: string;
  /** As it claims. */
  role: Role;
  bye: boolean;
  pos: LocationPayload | null;
  createdAt: number;
  /** By this phone's clock. The participant's may run ahead. */
  heardAt: number;
}

/** What the owner last said of the group. */
export interface ControlState {
  groupId: string;
  ownerPubkey: string;
  name: string;
  status: 'active' | 'closed';
  recording: boolean;
  /** 0 for never. */
  expiresAt: number;
  kicked: string[];
  createdAt: number;
}

interface OfGroup {
  groupId: string;
  expiresAt: number;
}

const lastCreatedAt = new Map<string, number>();

function sign(sk: Uint8Array, kind: number, group: OfGroup, more: string[][], content = ''): Event {
  // Of two events of one second a relay keeps the one with the lower id, which may be the earlier.
  const address = `${kind} ${bytesToHex(sk)}`;
  const created_at = Math.max(nowSec(), (lastCreatedAt.get(address) ?? 0) + 1);
  lastCreatedAt.set(address, created_at);
  const tags = [['d', group.groupId], ['expiration', String(group.expiresAt)], ...more];
  return finalizeEvent({ kind, created_at, tags, content }, sk);
}

/** After an own event of an earlier run, whose clock may have been ahead: a relay replaces it by a later one only. */
export function goOnAfter({ kind, created_at }: Event, skHex: string): void {
  const address = `${kind} ${skHex}`;
  lastCreatedAt.set(address, Math.max(created_at, lastCreatedAt.get(address) ?? 0));
}

interface LocationFields extends OfGroup {
  alias: string;
  role: Role;
  payload?: LocationPayload | null;
  bye?: boolean;
}

export function buildLocationEvent(sk: Uint8Array, { alias, role, payload, bye, ...group }: LocationFields): Event {
  const tags = [
    ['n', wholeCharacters(alias)],
    ['role', role],
  ];
  if (bye) tags.push(['bye']);
  return sign(sk, KIND_LOCATION, group, tags, payload && !bye ? JSON.stringify(payload) : '');
}

interface ControlFields extends OfGroup, Pick<ControlState, 'status' | 'name' | 'recording'> {
  kicked?: readonly string[];
}

export function buildControlEvent(sk: Uint8Array, fields: ControlFields): Event {
  const { status, name, recording, kicked = [] } = fields;
  return sign(sk, KIND_CONTROL, fields, [
    ['status', status],
    ['name', name],
    ...(recording ? [['rec', '1']] : []),
    ...kicked.map((pubkey) => ['p', pubkey, '', 'kicked']),
  ]);
}

const tagValue = ({ tags }: Event, name: string): string => tags.find(([first]) => first === name)?.[1] ?? '';

export const groupIdOf = (event: Event): string => tagValue(event, 'd');

/** 0 for never. */
export const expiryOf = (event: Event): number => Number(tagValue(event, 'expiration')) || 0;

/** An expiry that is not above 0 never comes. */
export const hasPassed = (expiry: number, now: number): boolean => expiry > 0 && now >= expiry;

export function parseLocationEvent(event: Event, groupId: string): LocationReport | null {
  if (event.kind !== KIND_LOCATION || !groupId || groupIdOf(event) !== groupId || !verifyEvent(event)) return null;
  const bye = event.tags.some(([name]) => name === 'bye');
  return {
    pubkey: event.pubkey,
    alias: sanitizeAlias(tagValue(event, 'n')),
    role: tagValue(event, 'role') === 'owner' ? 'owner' : 'member',
    bye,
    pos: bye ? null : parsePayload(event.content),
    createdAt: event.created_at,
    heardAt: nowSec(),
  };
}

export function parseControlEvent(event: Event, ownerPubkey: string): ControlState | null {
  if (event.kind !== KIND_CONTROL || event.pubkey !== ownerPubkey) return null;
  if (!groupIdOf(event) || !verifyEvent(event)) return null;
  return {
    groupId: groupIdOf(event),
    ownerPubkey,
    name: tagValue(event, 'name'),
    status: tagValue(event, 'status') === 'closed' ? 'closed' : 'active',
    recording: tagValue(event, 'rec') === '1',
    expiresAt: expiryOf(event),
    kicked: event.tags.filter(([name, key, , mark]) => name === 'p' && key && mark === 'kicked').map(([, key]) => key),
    createdAt: event.created_at,
  };
}

export const amIKicked = (control: ControlState | null, pubkey: string): boolean =>
  control?.kicked.includes(pubkey) ?? false;

export const isExpired = (control: ControlState | null, now: number): boolean =>
  hasPassed(control?.expiresAt ?? 0, now);

export const isClosed = (control: ControlState | null, now: number): boolean =>
  control?.status === 'closed' || isExpired(control, now);

/** Why a group is over for a participant who did not end it. */
export type GroupEnd = 'kicked' | 'closed' | 'expired';

export function endFor(pubkey: string, control: ControlState | null, now: number): GroupEnd | null {
  if (amIKicked(control, pubkey)) return 'kicked';
  if (!isClosed(control, now)) return null;
  return control?.status === 'closed' ? 'closed' : 'expired';
}
