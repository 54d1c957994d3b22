/*
 * Filters log events by severity and dotted area, scrubs them and passes them to the sinks. The
 * level methods all lead to `emit`, which runs the benign check, then the level threshold, then
 * builds the event, and last updates the recent list and calls the sinks. Actions first go into a
 * bounded trail and then take the same path; errors and warnings carry a copy of that trail.
 * Listeners and sinks are guarded one by one, so a throw in one leaves the others to run.
 */
import { withoutSecrets } from './scrub';

export const LEVELS = ['error', 'warn', 'info', 'debug', 'trace'] as const;
export type Level = (typeof LEVELS)[number];
/**
 * A lower rank is graver. An event passes when its rank is at most the threshold: with info (2),
 * warn (1) passes and debug (3) does not.
 */
export const LEVEL_RANK: Readonly<Record<Level, number>> = { error: 0, warn: 1, info: 2, debug: 3, trace: 4 };

export type LogContext = object;

export interface Breadcrumb {
  type: string;
  message?: string;
  context?: LogContext;
  at: string;
}

export interface LogEvent {
  level: Level;
  /** Dotted lower-case name of the area and the step, such as "outbox.drain". */
  type: string;
  message?: string;
  stack?: string;
  context?: LogContext;
  breadcrumbs?: Breadcrumb[];
  at: string;
}

export interface LogSink {
  name: string;
  /** Must not block: a sink that sends does so later. */
  write(event: LogEvent): void;
  setEnabled?(on: boolean): void;
  flush?(): Promise<void>;
}

export interface LogBusOptions {
  sinks: LogSink[];
  now: () => number;
  /** True drops the event before anything else. */
  benign?: (event: { level: Level; type: string; err: unknown }) => boolean;
  onRecent?: (recent: readonly LogEvent[]) => void;
  onTrail?: (trail: readonly Breadcrumb[]) => void;
  config: { minLevel: Level; types?: Readonly<Record<string, Level>>; recent?: number; breadcrumbs?: number };
}

/** Decides by level and area which events pass, and hands those to the sinks. Never throws to who logs. */
export class LogBus {
  private minRank: number;
  /** Longest prefix first, so that the first match is the closest. */
  private prefixes: { prefix: string; rank: number }[] = [];
  private readonly recent: LogEvent[] = [];
  private readonly crumbs: Breadcrumb[] = [];
  private readonly counts = { emitted: 0, suppressed: 0, dropped: 0 };
  private readonly byLevel: Record<Level, number> = { error: 0, warn: 0, info: 0, debug: 0, trace: 0 };
  private debugging = false;

  constructor(private readonly options: LogBusOptions) {
    const { minLevel, types = {} } = options.config;
    this.minRank = LEVEL_RANK[minLevel];
    for (const [prefix, level] of Object.entries(types)) this.setLevel(prefix, level);
  }

  thresholdRank(type: string): number {
    // The added dot keeps areas apart: `sim` covers `sim` and `sim.fire` but not `simulator`.
    const match = this.prefixes.find(({ prefix }) => type === prefix || type.startsWith(`${prefix}.`));
    return match ? match.rank : this.minRank;
  }

  iso(): string {
    return new Date(this.options.now()).toISOString();
  }

  emit(level: Level, type: string, err?: unknown, context?: LogContext): void {
    // Gets the raw `err`, before any scrubbing. A benign event counts as dropped and not as
    // suppressed, whatever its level.
    if (this.options.benign?.({ level, type, err })) {
      this.counts.dropped += 1;
      return;
    }
    if (LEVEL_RANK[level] > this.thresholdRank(type)) {
      this.counts.suppressed += 1;
      if (this.debugging) this.trace_('suppress', level, type);
      return;
    }
    const event: LogEvent = { level, type, ...describe(err), context: readable(context), at: this.iso() };
    // A copy, because the trail goes on changing in place after the event is handed out. Info and
    // lower levels go without.
    if (LEVEL_RANK[level] <= LEVEL_RANK.warn && this.crumbs.length > 0) event.breadcrumbs = this.trail();
    this.counts.emitted += 1;
    this.byLevel[level] += 1;
    keep(this.recent, event, this.options.config.recent ?? 100);
    // Hands over the live list: a listener that holds on to it sees it change with later events.
    quietly(() => this.options.onRecent?.(this.recent));
    for (const sink of this.options.sinks) quietly(() => sink.write(event));
    if (this.debugging) this.trace_('emit', level, type, event.message);
  }

  /**
   * Prints straight to the console. Going through `emit` while debugging is on would call this
   * method again for its own line, without end.
   */
  trace_(what: string, level: Level, type: string, message = ''): void {
    quietly(() => console.log(`[log] ${what} ${level} ${type}`, message));
  }

  error(type: string, err?: unknown, context?: LogContext): void {
    this.emit('error', type, err, context);
  }

  warn(type: string, err?: unknown, context?: LogContext): void {
    this.emit('warn', type, err, context);
  }

  info(type: string, err?: unknown, context?: LogContext): void {
    this.emit('info', type, err, context);
  }

  debug(type: string, err?: unknown, context?: LogContext): void {
    this.emit('debug', type, err, context);
  }

  trace(type: string, err?: unknown, context?: LogContext): void {
    this.emit('trace', type, err, context);
  }

  /** Something the user did. It stays in the trail even when no sink ever gets the event. */
  action(type: string, message?: string, context?: LogContext, level: Level = 'info'): void {
    const crumb = { type, ...describe(message), context: readable(context), at: this.iso() };
    // Kept before `emit` runs, so an action logged as warn or error is itself the last of its
    // event's breadcrumbs.
    keep(this.crumbs, crumb, this.options.config.breadcrumbs ?? 50);
    quietly(() => this.options.onTrail?.(this.crumbs));
    this.emit(level, type, message, context);
  }

  setMinLevel(level: Level): void {
    this.minRank = LEVEL_RANK[level];
  }

  setLevel(prefix: string, level: Level): void {
    // Removes the old entry first, so that a prefix occurs once and the new level replaces the
    // former one.
    this.clearLevel(prefix);
    this.prefixes.push({ prefix, rank: LEVEL_RANK[level] });
    this.prefixes.sort((a, b) => b.prefix.length - a.prefix.length);
  }

  clearLevel(prefix: string): void {
    // Exact match only: clearing `sim` leaves `sim.telemetry` in force.
    this.prefixes = this.prefixes.filter((threshold) => threshold.prefix !== prefix);
  }

  setSinkEnabled(name: string, on: boolean): void {
    this.options.sinks.find((sink) => sink.name === name)?.setEnabled?.(on);
  }

  setDebug(on: boolean): void {
    this.debugging = on;
  }

  async flush(): Promise<void> {
    // One after another: a flush starts when the one before it has settled, and a rejection does
    // not end the loop.
    for (const sink of this.options.sinks) {
      try {
        await sink.flush?.();
      } catch {}
    }
  }

  recentEvents(): LogEvent[] {
    return [...this.recent];
  }

  trail(): Breadcrumb[] {
    return [...this.crumbs];
  }

  stats() {
    return {
      ...this.counts,
      breadcrumbs: this.crumbs.length,
      recent: this.recent.length,
      byLevel: { ...this.byLevel },
      sinks: this.options.sinks.map((sink) => sink.name),
    };
  }
}

function describe(err: unknown): { message?: string; stack?: string } {
  if (err == null) return {};
  // Has to come before the general case: message and stack of an Error are not enumerable, so JSON
  // would give just `{}`.
  if (err instanceof Error) return withoutSecrets({ message: err.message, stack: err.stack });
  if (typeof err === 'string') return { message: withoutSecrets(err) };
  try {
    // Scrubbed while still an object, since secrets are found by key at any depth. A cyclic value
    // throws here and is logged as `[object Object]`.
    return { message: JSON.stringify(withoutSecrets(err)) };
  } catch {
    return { message: String(err) };
  }
}

/** A context that JSON cannot carry is left out: it would hold up every report queued with it. */
function readable(context?: LogContext): LogContext | undefined {
  try {
    // The JSON round trip also detaches the context, so what the caller changes afterwards does
    // not reach the event.
    return context && withoutSecrets(context);
  } catch {
    return undefined;
  }
}

function keep<Item>(list: Item[], item: Item, most: number): void {
  list.push(item);
  // One in, at most one out: the list stays within `most`, and the oldest item goes first.
  if (list.length > most) list.shift();
}

function quietly(job: () => void): void {
  try {
    job();
  } catch {}
}
