import { appConfig } from './appConfig';
import { type ErrorReportingClient, sentryClient, sentryOptions } from './sentryClient';

/** Null when the client cannot be loaded. */
export async function loadErrorReporting(): Promise<ErrorReportingClient | null> {
  // Half the size of the phone's package, which is built on this one.
  const sentry = await import('@sentry/browser').catch(() => null);
  if (!sentry) return null;
  return sentryClient(sentry, (dsn) =>
    sentry.init({
      ...sentryOptions,
      dsn,
      // Without a release the package drops the sessions.
      release: appConfig.version ?? 'unknown',
      // No others: errors come through the log bus.
      defaultIntegrations: [sentry.browserSessionIntegration()],
    }),
  );
}
