import { type Event, verifyEvent } from 'nostr-tools/pure';
import { KIND_CONTROL } from '#/grouptrack/protocol/events';

/** Some minutes of the largest group. */
const MOST_WAITING = 1000;

/** What one relay has sent, oldest first. */
interface Lane {
  controls: Event[];
  others: Event[];
}

export interface Receiver {
  /** Asked of an event that is not verified yet, as it arrives and again before its turn. It saves work, no more. */
  wants?(event: Event): boolean;
  /** While true, only control events get a turn. Call `resume` afterwards. */
  isResting?(): boolean;
  onEvent(event: Event): void;
}

/**
 * A signature takes a phone tens of milliseconds, and a relay sends a whole group's at once. So one event is verified
 * in each turn of the event loop: control events first, then the newest, which makes its author's older ones needless.
 * The relays take turns, so that one which floods the phone delays only itself.
 */
export class VerifyQueue {
  private readonly lanes = new Map<string, Lane>();
  private timer: ReturnType<typeof setTimeout> | null = null;
  private whenIdle: (() => void)[] = [];

  constructor(
    private readonly receiver: Receiver,
    /** Only a verified id counts as seen, or a forgery could shut out the event whose id it took. */
    private readonly verifiedIds: Set<string>,
  ) {}

  add(event: Event, relayUrl = ''): void {
    if (!this.isWorthVerifying(event)) return;
    const lane = this.lanes.get(relayUrl) ?? { controls: [], others: [] };
    this.lanes.set(relayUrl, lane);
    const waiting = event.kind === KIND_CONTROL ? lane.controls : lane.others;
    if (waiting.push(event) > MOST_WAITING) waiting.shift();
    this.resume();
  }

  /** Gives that relay's newest control event its turn at once. */
  hurryControl(relayUrl: string): void {
    const event = this.takeNewest(this.lanes.get(relayUrl)?.controls ?? []);
    if (event) this.verify(event);
  }

  resume(): void {
    this.timer ??= setTimeout(() => this.turn(), 0);
  }

  /** Resolves when nothing is left that may have a turn. */
  idle(): Promise<void> {
    return new Promise((resolve) => (this.timer === null ? resolve() : this.whenIdle.push(resolve)));
  }

  clear(): void {
    this.lanes.clear();
  }

  private isWorthVerifying(event: Event): boolean {
    return !this.verifiedIds.has(event.id) && (this.receiver.wants?.(event) ?? true);
  }

  private takeNewest(waiting: Event[]): Event | undefined {
    for (;;) {
      const event = waiting.pop();
      if (!event || this.isWorthVerifying(event)) return event;
    }
  }

  private next(): Event | undefined {
    const resting = this.receiver.isResting?.();
    for (const [relayUrl, lane] of this.lanes) {
      const event = this.takeNewest(lane.controls) ?? (resting ? undefined : this.takeNewest(lane.others));
      if (!event) continue;
      // To the back of the line.
      this.lanes.delete(relayUrl);
      this.lanes.set(relayUrl, lane);
      return event;
    }
    return undefined;
  }

  private turn(): void {
    this.timer = null;
    const event = this.next();
    if (!event) {
      for (const resolve of this.whenIdle.splice(0)) resolve();
      return;
    }
    this.resume();
    this.verify(event);
  }

  private verify(event: Event): void {
    // The library notes the verdict on the event, so the parsers' own check costs nothing.
    if (!verifyEvent(event)) return;
    this.verifiedIds.add(event.id);
    this.receiver.onEvent(event);
  }
}
