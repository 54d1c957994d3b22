import { AbstractRelay, type Subscription } from 'nostr-tools/abstract-relay';
import type { Filter } from 'nostr-tools/filter';
import { type Event, validateEvent } from 'nostr-tools/pure';
import type { Unsubscribe } from '#/platform/unsubscribe';

const REOPEN_MS = 2000;
/** For a connection to open, and for an event to be answered, over one bar of signal. */
const PATIENCE_MS = 6000;

interface Listening {
  filter: Filter;
  onUnverified(event: Event): void;
  open?: Subscription;
}

/** The connection to one relay. As long as somebody listens, it is opened again whenever it closes. */
export class RelayLink {
  private relay: AbstractRelay | null = null;
  private readonly listenings = new Set<Listening>();
  /** The latest own event of each kind. A relay that comes back may have missed or forgotten it. */
  private readonly published = new Map<number, Event>();
  private wasLost = false;
  private closed = false;
  private timer: ReturnType<typeof setTimeout> | null = null;

  constructor(private readonly url: string) {}

  subscribe(filter: Filter, onUnverified: (event: Event) => void): Unsubscribe {
    const listening: Listening = { filter, onUnverified };
    this.listenings.add(listening);
    void this.open();
    return () => {
      this.listenings.delete(listening);
      listening.open?.close();
    };
  }

  /** Whether the relay accepted the event. Connects at once if need be: in the background no timer would. */
  async publish(event: Event): Promise<boolean> {
    const opening = this.open();
    this.published.set(event.kind, event);
    const relay = await opening;
    try {
      await relay?.publish(event);
      return relay !== null;
    } catch (error) {
      // A connection that the signal took along stays open for minutes, and only its silence tells.
      if ((error as Error).message === 'publish timed out') relay?.close();
      return false;
    }
  }

  close(): void {
    this.closed = true;
    this.listenings.clear();
    if (this.timer !== null) clearTimeout(this.timer);
    // One that is still connecting is closed when that ends: cut short, the library would leave its callers waiting.
    if (this.relay?.connected) this.relay.close();
  }

  /** Gives the connected relay, with every subscription open, or null. */
  private async open(): Promise<AbstractRelay | null> {
    if (this.closed) return null;
    try {
      this.relay ??= this.newRelay();
      const { relay } = this;
      await relay.connect({ timeout: PATIENCE_MS });
      if (this.closed) relay.close();
      if (!relay.connected) return null;
      for (const listening of this.listenings) listening.open ??= this.listen(relay, listening);
      if (this.wasLost) for (const event of this.published.values()) void relay.send(JSON.stringify(['EVENT', event]));
      this.wasLost = false;
      return relay;
    } catch {
      this.reopenSoon();
      return null;
    }
  }

  private newRelay(): AbstractRelay {
    // Only the shape is checked here. Signatures wait in a queue.
    const relay = new AbstractRelay(this.url, { verifyEvent: validateEvent as AbstractRelay['verifyEvent'] });
    relay.publishTimeout = PATIENCE_MS;
    relay.onnotice = () => {};
    relay.onclose = () => {
      if (this.relay !== relay) return;
      this.relay = null;
      this.wasLost = true;
    };
    return relay;
  }

  private listen(relay: AbstractRelay, listening: Listening): Subscription {
    const subscription = relay.subscribe([listening.filter], {
      onevent: listening.onUnverified,
      onclose: () => {
        listening.open = undefined;
        this.reopenSoon();
      },
    });
    // Nothing here waits for the end of the stored events, so the library needs no timer for it.
    subscription.receivedEose();
    return subscription;
  }

  private reopenSoon(): void {
    if (this.listenings.size === 0) return;
    this.timer ??= setTimeout(() => {
      this.timer = null;
      void this.open();
    }, REOPEN_MS);
  }
}
