import type { Filter } from 'nostr-tools/filter';
import type { Event } from 'nostr-tools/pure';
import { logError } from '#/core/diagnostics/log';
import { usableRelays } from '#/grouptrack/protocol/relays';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { RelayLink } from './relayLink';
import { type Receiver, VerifyQueue } from './verifyQueue';

/** Several relays as one. */
export class RelayPool {
  readonly urls: string[];
  private readonly links: RelayLink[];
  private readonly verifiedIds = new Set<string>();
  private readonly queues = new Set<VerifyQueue>();

  constructor(urls: readonly string[]) {
    this.urls = [...new Set(usableRelays(urls))];
    this.links = this.urls.map((url) => new RelayLink(url));
  }

  /** `onEvent` gets verified events only, each once however many relays send it. */
  subscribe(filter: Filter, onEvent: (event: Event) => void, thrift: Omit<Receiver, 'onEvent'> = {}): Unsubscribe {
    const deliver = (event: Event) => {
      try {
        onEvent(event);
      } catch (error) {
        logError('grouptrack.pool.onevent', error);
      }
    };
    const queue = new VerifyQueue({ ...thrift, onEvent: deliver }, this.verifiedIds);
    this.queues.add(queue);
    const closers = this.links.map((link) =>
      link.subscribe(filter, {
        onUnverified: (event) => queue.add(event, link.url),
        beforeSending: () => queue.hurryControl(link.url),
      }),
    );
    return () => {
      for (const close of closers) close();
      queue.clear();
      this.queues.delete(queue);
    };
  }

  /** Whether at least one relay accepted the event, once all have had their say. */
  async publish(event: Event): Promise<boolean> {
    return (await Promise.all(this.links.map((link) => link.publish(event)))).includes(true);
  }

  /** Verifies and delivers what has been waiting. */
  async catchUp(): Promise<void> {
    for (const queue of this.queues) queue.resume();
    await Promise.all([...this.queues].map((queue) => queue.idle()));
  }

  close(): void {
    for (const queue of this.queues) queue.clear();
    for (const link of this.links) link.close();
  }
}
