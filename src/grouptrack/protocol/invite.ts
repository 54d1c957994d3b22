import { conf } from '#/core/conf';
import { hasPassed } from './events';
import { relaysOrDefault } from './relays';

/** All that a phone needs to take part. Whoever holds it can. */
export interface GroupInvite {
  /** Carried, never compared. */
  v: number;
  groupId: string;
  ownerPubkey: string;
  name: string;
  /** Epoch seconds; not above 0 for never. */
  exp: number;
  /** The owner records the group. */
  rec: boolean;
  relays: string[];
}

const START = `${conf.groupTrack.qrScheme}?`;

export function encodeInvite({ v, groupId, ownerPubkey, name, exp, rec, relays }: GroupInvite): string {
  const fields = [
    `v=${v}`,
    `gid=${encodeURIComponent(groupId)}`,
    `own=${encodeURIComponent(ownerPubkey)}`,
    `name=${encodeURIComponent(name)}`,
    `exp=${exp}`,
    ...(rec ? ['rec=1'] : []),
    ...relays.map((relay) => `r=${encodeURIComponent(relay)}`),
  ];
  return START + fields.join('&');
}

/** Null when an escape is broken. Not `URLSearchParams`, which would pass that and read "+" as a space. */
function fieldsOf(query: string): [key: string, value: string][] | null {
  try {
    return query.split('&').flatMap((piece): [string, string][] => {
      const at = piece.indexOf('=');
      return at < 0 ? [] : [[piece.slice(0, at), decodeURIComponent(piece.slice(at + 1))]];
    });
  } catch {
    return null;
  }
}

export function decodeInvite(value: unknown): GroupInvite | null {
  const text = typeof value === 'string' ? value.trim() : '';
  const fields = text.startsWith(START) && fieldsOf(text.slice(START.length));
  if (!fields) return null;

  const all = (wanted: string) => fields.filter(([key]) => key === wanted).map(([, found]) => found);
  const last = (wanted: string) => all(wanted).pop() ?? '';
  if (!/^[0-9a-f]+$/i.test(last('gid')) || !/^[0-9a-f]{64}$/i.test(last('own'))) return null;
  return {
    v: all('v').map(Number).filter(Boolean).pop() ?? conf.groupTrack.inviteVersion,
    groupId: last('gid'),
    // Events name their author in lower case.
    ownerPubkey: last('own').toLowerCase(),
    name: last('name'),
    exp: Number(last('exp')) || 0,
    rec: last('rec') === '1',
    relays: relaysOrDefault(all('r')),
  };
}

export const isInviteExpired = (invite: GroupInvite, now: number): boolean => hasPassed(invite.exp, now);
