import { type Event, verifyEvent } from 'nostr-tools/pure';
import { KIND_CONTROL } from '#/grouptrack/protocol/events';

/** Some minutes of the largest group, from four relays. */
const MOST_WAITING = 4000;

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
 */
export class VerifyQueue {
  private controls: Event[] = [];
  private others: Event[] = [];
  private timer: ReturnType<typeof setTimeout> | null = null;
  private whenIdle: (() => void)[] = [];

  constructor(
    private readonly receiver: Receiver,
    /** Only a verified id counts as seen, or a forgery could shut out the event whose id it took. */
    private readonly verifiedIds: Set<string>,
  ) {}

  add(event: Event): void {
    if (!this.isWorthVerifying(event)) return;
    const waiting = event.kind === KIND_CONTROL ? this.controls : this.others;
    if (waiting.push(event) > MOST_WAITING) waiting.shift();
    this.resume();
  }

  resume(): void {
    this.timer ??= setTimeout(() => this.turn(), 0);
  }

  /** Resolves when nothing is left that may have a turn. */
  idle(): Promise<void> {
    return new Promise((resolve) => (this.timer === null ? resolve() : this.whenIdle.push(resolve)));
  }

  clear(): void {
    this.controls = [];
    this.others = [];
  }

  private isWorthVerifying(event: Event): boolean {
    return !this.verifiedIds.has(event.id) && (this.receiver.wants?.(event) ?? true);
  }

  private next(): Event | undefined {
    for (;;) {
      const event = this.controls.pop() ?? (this.receiver.isResting?.() ? undefined : this.others.pop());
      if (!event || this.isWorthVerifying(event)) return event;
    }
  }

  private turn(): void {
    this.timer = null;
    const event = this.next();
    if (!event) {
      for (const resolve of this.whenIdle.splice(0)) resolve();
      return;
    }
    this.resume();
    // The library notes the verdict on the event, so the parsers' own check costs nothing.
    if (!verifyEvent(event)) return;
    this.verifiedIds.add(event.id);
    this.receiver.onEvent(event);
  }
}
