/** Joins a group of 150: four relays each send everybody's latest event at once. */
import './hermesGaps';
import type { Event } from 'nostr-tools/pure';
import { buildLocationEvent, type LocationReport, parseLocationEvent } from '#/grouptrack/protocol/events';
import { deriveRoster } from '#/grouptrack/protocol/roster';
import { memberMarkers } from '#/grouptrack/session/snapshot';
import { VerifyQueue } from '#/grouptrack/session/verifyQueue';
import { nowSec } from '#/grouptrack/tracks/time';
import { reportTimes, timeOf } from './timing';

const MEMBERS = 150;
const RELAYS = 4;
const GROUP = { groupId: 'c0ffee', expiresAt: 0, role: 'member' } as const;

/**
 * Each member gets 32 bytes of its own number plus one, so the senders differ. A byte wraps after
 * 255, so member 256 would get the same bytes as member 0.
 */
function eventOf(member: number): Event {
  const payload = { lat: 40.4 + member / 1e5, lon: -3.7, acc: 5, t: nowSec() };
  return buildLocationEvent(new Uint8Array(32).fill(member + 1), { ...GROUP, alias: `Player ${member}`, payload });
}

async function main(): Promise<void> {
  const messages = Array.from({ length: MEMBERS }, (_, member) => JSON.stringify(eventOf(member)));
  const reports: LocationReport[] = [];
  const turns: number[] = [];
  const start = performance.now();
  let last = start;
  // A turn lasts from the end of the previous event to the end of parsing this one, so it includes
  // what the queue did in between. Reading the clock again leaves out the bookkeeping.
  const onEvent = (event: Event) => {
    reports.push(parseLocationEvent(event, GROUP.groupId) as LocationReport);
    turns.push(performance.now() - last);
    last = performance.now();
  };

  const queue = new VerifyQueue({ onEvent }, new Set());
  // Parsed anew for each relay, so that the four copies are separate objects and parsing counts as
  // taking in.
  for (let relay = 0; relay < RELAYS; relay++) for (const message of messages) queue.add(JSON.parse(message));
  // Also starts the first turn, which would otherwise include the whole intake.
  last = performance.now();
  reportTimes(`taking in ${MEMBERS * RELAYS} events`, [last - start]);
  await queue.idle();
  reportTimes(`a turn, of ${turns.length}`, turns);
  // By now `last` is the moment the final event was handled.
  reportTimes('until all are on the map', [last - start]);
  reportTimes('the roster', [timeOf(() => memberMarkers(deriveRoster(reports, null, '', nowSec())))]);
}

void main();
