import { type ErrorReportingClient, sentryClient, sentryOptions } from './sentryClient';

/** Null when the client cannot be loaded. */
export async function loadErrorReporting(): Promise<ErrorReportingClient | null> {
  const sentry = await import('@sentry/react-native').catch(() => null);
  if (!sentry) return null;
  return sentryClient(sentry, (dsn) =>
    sentry.init({
      ...sentryOptions,
      dsn,
      enableAutoSessionTracking: true,
      enableAutoPerformanceTracing: false,
      // Uncaught errors come through the log bus, once.
      integrations: (defaults) => defaults.filter(({ name }) => name !== 'ReactNativeErrorHandlers'),
    }),
  );
}
