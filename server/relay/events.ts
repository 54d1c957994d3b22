/*
 * Keeps relay events in a Map with one entry per address, the key that addressOf makes. upsert
 * replaces a held event when the new one counts as later; find filters, sorts newest first and
 * cuts to the limit.
 */
import { type Event, EventRepository, EventUtils, type Filter } from '@nostr-relay/common';

/**
 * An event without a d tag has its own id in the key, so it replaces no other event.
 */
const addressOf = (event: Event) => `${event.kind} ${event.pubkey} ${EventUtils.extractDTagValue(event) ?? event.id}`;

/** Of two events of the same second, the one with the lower id counts. */
const replaces = (event: Event, held: Event) =>
  event.created_at === held.created_at ? event.id < held.id : event.created_at > held.created_at;

function matches(event: Event, filter: Filter): boolean {
  const groups = filter['#d'];
  const expiry = EventUtils.extractExpirationTimestamp(event);
  // Expired events stay in the map and are left out here; the expiry is in seconds, Date.now() in
  // milliseconds.
  if (expiry && expiry * 1000 <= Date.now()) return false;
  return (
    EventUtils.isMatchingFilter(event, filter) && (groups?.includes(EventUtils.extractDTagValue(event) ?? '') ?? true)
  );
}

/** The latest event of each author, kind and group, in memory. */
export class LatestEvents extends EventRepository {
  private readonly events = new Map<string, Event>();

  isSearchSupported = () => false;

  upsert(event: Event) {
    const held = this.events.get(addressOf(event));
    const isDuplicate = held !== undefined && !replaces(event, held);
    if (!isDuplicate) this.events.set(addressOf(event), event);
    return { isDuplicate };
  }

  find(filter: Filter): Event[] {
    const found = [...this.events.values()].filter((event) => matches(event, filter));
    // Without a limit, slice gets undefined and keeps them all.
    return found.sort((a, b) => b.created_at - a.created_at).slice(0, filter.limit);
  }

  async destroy(): Promise<void> {
    this.events.clear();
  }
}
