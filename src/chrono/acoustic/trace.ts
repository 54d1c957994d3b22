/*
 * Keeps a short history of chronograph events on the global object and passes each one to an
 * optional sink. `trace` does both, while the raw samples of an onset go to the sink alone. A
 * reset replaces the record, so the reset event itself gets number 1.
 */
import type { AcousticOnset } from './tape';

/** `k` names the kind of event. */
export type ChronoEvent = { k: string } & Record<string, unknown>;
type Sink = (event: ChronoEvent) => void;

interface TraceRecord {
  events: (ChronoEvent & { n: number })[];
  seq: number;
  startedAt: string;
  logPath: string | null;
}

const KEPT_EVENTS = 60;

/** For a debugging console. */
const debug = globalThis as { __chrono?: TraceRecord };
const emptyRecord = (startedAt: string): TraceRecord => ({ events: [], seq: 0, startedAt, logPath: null });

let sink: Sink | null = null;

export function setChronoSink(next: Sink | null): void {
  sink = next;
}

export function traceRecord(): TraceRecord {
  debug.__chrono ??= emptyRecord('');
  return debug.__chrono;
}

export const rounded = (value: number, decimals: number): number => Number(value.toFixed(decimals));

function toSink(event: ChronoEvent): void {
  // What the sink throws ends here, so `trace` still goes on to record the event.
  try {
    sink?.(event);
  } catch {}
}

export function trace(event: ChronoEvent): void {
  toSink(event);
  const record = traceRecord();
  record.events.push({ n: ++record.seq, ...event });
  // One push per call makes one shift enough. `seq` runs on regardless: after 61 events the oldest
  // one kept has `n` 2.
  if (record.events.length > KEPT_EVENTS) record.events.shift();
}

export const chronoMark = (fields: Record<string, unknown>): void => trace({ k: 'mark', ...fields });

/** Begins a run, and with it a log file. */
export function chronoReset(label: string): void {
  debug.__chrono = emptyRecord(label);
  trace({ k: 'reset', label });
}

export function traceOnset({ tMs, peak, raw, rawRateHz }: AcousticOnset, mode: 'shot' | 'ignored' | 'impact'): void {
  const head = { tMs: Math.round(tMs), peak: rounded(peak, 4), mode };
  trace({ k: 'onset', ...head, rawLen: raw.length });
  toSink({ k: 'onset-raw', ...head, rawRateHz, raw });
}
