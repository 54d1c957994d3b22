import { AbstractRelay, type Subscription } from 'nostr-tools/abstract-relay';
import type { Filter } from 'nostr-tools/filter';
import { type Event, validateEvent } from 'nostr-tools/pure';
import { expiryOf, hasPassed } from '#/grouptrack/protocol/events';
import { nowSec } from '#/grouptrack/tracks/time';
import type { Unsubscribe } from '#/platform/unsubscribe';

const REOPEN_MS = 2000;
/** For a connection to open, the stored events to come and an event to be answered, over one bar of signal. */
const PATIENCE_MS = 6000;

interface Listener {
  onUnverified(event: Event): void;
  /** The last chance to act on what was heard: by closing the link, or by publishing something else. */
  beforeSending(): void;
}

interface Listening extends Listener {
  filter: Filter;
  open?: { subscription: Subscription; storedHeard: Promise<void> };
}

/** The library would throw at a binary frame. */
class TextRelay extends AbstractRelay {
  override _onmessage(message: MessageEvent): void {
    if (typeof message.data === 'string') super._onmessage(message);
  }
}

/**
 * The connection to one relay. As long as somebody listens, it is opened again whenever it closes. It hears the relay
 * out before it sends, as the group may have ended for this phone while it had no signal.
 */
export class RelayLink {
  private relay: AbstractRelay | null = null;
  private readonly listenings = new Set<Listening>();
  /** The latest own event of each kind. A relay that comes back may have missed or forgotten it. */
  private readonly published = new Map<number, Event>();
  private wasLost = false;
  private closed = false;
  private timer: ReturnType<typeof setTimeout> | null = null;

  constructor(readonly url: string) {}

  subscribe(filter: Filter, listener: Listener): Unsubscribe {
    const listening: Listening = { ...listener, filter };
    this.listenings.add(listening);
    void this.open();
    return () => {
      this.listenings.delete(listening);
      listening.open?.subscription.close();
    };
  }

  /** Whether the relay accepted the event. Connects at once if need be: in the background no timer would. */
  async publish(event: Event): Promise<boolean> {
    this.published.set(event.kind, event);
    const relay = await this.open();
    if (!relay?.connected || this.published.get(event.kind) !== event) return false;
    try {
      await relay.publish(event);
      return true;
    } catch (error) {
      // A connection that the signal took along stays open for minutes, and only its silence tells.
      if ((error as Error).message === 'publish timed out') relay.close();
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
      await Promise.all([...this.listenings].map(({ open }) => open?.storedHeard));
      for (const listening of this.listenings) listening.beforeSending();
      if (!relay.connected) return null;
      if (this.wasLost) this.sendAgain(relay);
      return relay;
    } catch {
      this.reopenSoon();
      return null;
    }
  }

  private sendAgain(relay: AbstractRelay): void {
    this.wasLost = false;
    for (const event of this.published.values()) {
      if (!hasPassed(expiryOf(event), nowSec())) void relay.send(JSON.stringify(['EVENT', event]));
    }
  }

  private newRelay(): AbstractRelay {
    // Only the shape is checked here. Signatures wait in a queue.
    const relay = new TextRelay(this.url, { verifyEvent: validateEvent as AbstractRelay['verifyEvent'] });
    relay.publishTimeout = PATIENCE_MS;
    relay.onnotice = () => {};
    relay.onclose = () => {
      if (this.relay !== relay) return;
      this.relay = null;
      this.wasLost = true;
    };
    return relay;
  }

  private listen(relay: AbstractRelay, listening: Listening): Listening['open'] {
    const subscription = relay.subscribe([listening.filter], {
      onevent: listening.onUnverified,
      eoseTimeout: PATIENCE_MS,
      onclose: () => {
        subscription.receivedEose();
        listening.open = undefined;
        this.reopenSoon();
      },
    });
    const storedHeard = new Promise<void>((resolve) => {
      subscription.oneose = resolve;
    });
    return { subscription, storedHeard };
  }

  private reopenSoon(): void {
    if (this.listenings.size === 0) return;
    this.timer ??= setTimeout(() => {
      this.timer = null;
      void this.open();
    }, REOPEN_MS);
  }
}
