export interface ReportDetails {
  tags: Record<string, string>;
  extra: Record<string, unknown>;
}

export interface ErrorReportingClient {
  start(dsn: string): void;
  captureError(error: { message: string; stack?: string }, details: ReportDetails): void;
  captureMessage(text: string, level: 'info' | 'debug', details: ReportDetails): void;
  /** Resolves when what was captured would outlive the app. */
  flush(): Promise<void>;
  close(): Promise<void>;
}

/** What the packages for the phone and for the browser have in common. */
interface SentryPackage {
  captureException(error: Error, details: ReportDetails): string;
  captureMessage(text: string, details: ReportDetails & { level: 'info' | 'debug' }): string;
  flush(): PromiseLike<unknown>;
  close(): PromiseLike<unknown>;
}

export const sentryOptions = {
  tracesSampleRate: 0,
  // The log bus brings its own trail. The package would record every request's address, positions included.
  maxBreadcrumbs: 0,
  // Deep enough for the context of an entry in that trail.
  normalizeDepth: 6,
};

export function sentryClient(sentry: SentryPackage, start: (dsn: string) => void): ErrorReportingClient {
  return {
    start,
    captureError: ({ message, stack }, details) => {
      const error = new Error(message);
      if (stack) error.stack = stack;
      sentry.captureException(error, details);
    },
    captureMessage: (text, level, details) => {
      sentry.captureMessage(text, { ...details, level });
    },
    flush: async () => {
      await sentry.flush();
    },
    close: async () => {
      await sentry.close();
    },
  };
}
