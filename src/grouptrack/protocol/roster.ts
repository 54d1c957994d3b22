import { conf } from '#/core/conf';
import { recordedTime } from '#/grouptrack/tracks/time';
import type { ControlState, LocationReport, Role } from './events';
import type { LocationPayload } from './payload';

export interface GroupRosterEntry {
  pubkey: string;
  alias: string;
  role: Role;
  pos: LocationPayload | null;
  /** Of the position: a phone that has lost its satellites goes on sending the last one. */
  ageSec: number;
  stale: boolean;
}

// Android makes a new collator for each `localeCompare`.
let collator: Intl.Collator | undefined;

function ownerThenByAlias(a: GroupRosterEntry, b: GroupRosterEntry): number {
  if (a.role !== b.role) return a.role === 'owner' ? -1 : 1;
  collator ??= new Intl.Collator();
  return collator.compare(a.alias, b.alias);
}

/** Who is in the group now, by each one's latest report. The key decides who the owner is, not what a report claims. */
export function deriveRoster(
  reports: Iterable<LocationReport>,
  control: Pick<ControlState, 'kicked'> | null,
  ownerPubkey: string,
  now: number,
  { staleSec, dropSec }: { staleSec: number; dropSec: number } = conf.groupTrack,
): GroupRosterEntry[] {
  const latest = new Map<string, LocationReport>();
  for (const report of reports) {
    const held = latest.get(report.pubkey);
    if (!held || report.createdAt > held.createdAt) latest.set(report.pubkey, report);
  }

  const removed = new Set(control?.kicked);
  const roster: GroupRosterEntry[] = [];
  for (const { pubkey, alias, pos, bye, createdAt, heardAt } of latest.values()) {
    if (bye || removed.has(pubkey) || now - Math.min(createdAt, heardAt) > dropSec) continue;
    const ageSec = Math.max(0, now - Math.min(recordedTime(pos?.t, createdAt), heardAt));
    const role = pubkey === ownerPubkey ? 'owner' : 'member';
    roster.push({ pubkey, alias, role, pos, ageSec, stale: ageSec > staleSec });
  }
  return roster.sort(ownerThenByAlias);
}
