import { ApiError } from '#/core/api';
import { LEVEL_RANK, type Level, type LogContext, type LogEvent, type LogSink } from './logBus';

/** Newest kept. One flush posts them all in one request, which has to arrive within the request's time-out. */
const MAX_QUEUED = 100;

export interface DeviceSnapshot {
  os: string;
  os_version?: string;
  model?: string;
  total_memory_mb?: number;
}

/** As it goes over the wire. */
export interface ErrorReport {
  level: Level;
  tag: string;
  message?: string;
  stack?: string;
  context?: LogContext;
  platform: string;
  app_version?: string;
  device: DeviceSnapshot;
  occurred_at: string;
}

export function consoleSink({ enabled = true, minLevel = 'trace' as Level } = {}): LogSink {
  let on = enabled;
  return {
    name: 'console',
    setEnabled: (wanted) => {
      on = wanted;
    },
    write: ({ level, type, message, context }) => {
      if (!on || LEVEL_RANK[level] > LEVEL_RANK[minLevel]) return;
      const print = level === 'error' ? console.error : level === 'warn' ? console.warn : console.log;
      print(`[log:${level}] ${type} — ${message ?? ''}`, context ?? '');
    },
  };
}

interface BackendSinkOptions {
  post: (reports: ErrorReport[]) => Promise<unknown>;
  snapshot: () => DeviceSnapshot;
  appVersion?: string;
  /** Events that ship whatever their level. */
  shipAlways: (event: LogEvent) => boolean;
  minLevel?: Level;
}

/** Collects from the start and posts while enabled. What could not be posted goes out with the next flush. */
export function backendSink({ post, snapshot, appVersion, shipAlways, minLevel = 'warn' }: BackendSinkOptions) {
  let enabled = false;
  let queue: LogEvent[] = [];
  let underWay: Promise<unknown> = Promise.resolve();

  const send = async (batch: LogEvent[], device: DeviceSnapshot): Promise<void> => {
    try {
      await post(batch.map((event) => toReport(event, device, appVersion)));
    } catch (error) {
      if (!isRefusal(error)) {
        queue = [...batch, ...queue].slice(-MAX_QUEUED);
      } else if (batch.length > 1) {
        // One report that the server never takes must not hold up the others.
        const middle = Math.ceil(batch.length / 2);
        await send(batch.slice(0, middle), device);
        await send(batch.slice(middle), device);
      }
    }
  };

  /** Waits for earlier posts too: `write` has already started the one that a crash wants to see through. */
  const flush = async (): Promise<void> => {
    if (enabled && queue.length > 0) {
      const batch = queue;
      queue = [];
      const sent = send(batch, snapshot());
      underWay = underWay.then(() => sent);
    }
    await underWay;
  };

  return {
    name: 'backend',
    setEnabled: (on: boolean) => {
      enabled = on;
      if (on) flush();
    },
    write: (event: LogEvent) => {
      if (LEVEL_RANK[event.level] > LEVEL_RANK[minLevel] && !shipAlways(event)) return;
      queue = [...queue, event].slice(-MAX_QUEUED);
      flush();
    },
    flush,
  } satisfies LogSink;
}

function toReport(event: LogEvent, device: DeviceSnapshot, appVersion?: string): ErrorReport {
  const { level, type, message, stack, context, breadcrumbs, at } = event;
  return {
    level,
    tag: type,
    message,
    stack,
    context: breadcrumbs ? { ...context, breadcrumbs } : context,
    platform: device.os,
    app_version: appVersion,
    device,
    occurred_at: at,
  };
}

const isRefusal = (error: unknown) => error instanceof ApiError && [400, 413, 422].includes(error.status);

type Forwarder = (event: LogEvent) => void;

export function sentrySink() {
  let enabled = false;
  let forward: Forwarder | null = null;
  let flushService: LogSink['flush'];
  return {
    name: 'sentry',
    setEnabled: (on: boolean) => {
      enabled = on;
    },
    setForwarder: (forwarder: Forwarder | null, flush?: LogSink['flush']) => {
      forward = forwarder;
      flushService = flush;
    },
    write: (event: LogEvent) => {
      if (enabled) forward?.(event);
    },
    flush: async () => flushService?.(),
  } satisfies LogSink & { setForwarder(forwarder: Forwarder | null, flush?: LogSink['flush']): void };
}
