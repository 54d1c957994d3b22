/*
 * Sets up the app's shared log and decides where its events go: to the backend as batches of
 * reports and to an error-reporting service as single events. The two are switched on separately.
 * The service's sink exists from the start but can pass events on only after `setSentryEnabled`
 * has loaded and started a client and given it a forwarder.
 */
import { api, getAuthToken, isNetworkError } from '#/core/api';
import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { appConfig } from '#/platform/system/appConfig';
import { device } from '#/platform/system/device';
import { loadErrorReporting } from '#/platform/system/errorReporting';
import type { ErrorReportingClient } from '#/platform/system/sentryClient';
import { onUncaughtError } from '#/platform/system/uncaughtErrors';
import { getInstallId } from './installId';
import { LogBus, type LogContext, type LogEvent } from './logBus';
import { withoutPersonalData } from './scrub';
import { backendSink, consoleSink, type DeviceSnapshot, type ErrorReport, sentrySink } from './sinks';

const errorService = sentrySink();

export const log = new LogBus({
  now: Date.now,
  config: conf.log,
  // Being offline is no fault of the app.
  benign: ({ err }) => isNetworkError(err),
  sinks: [
    consoleSink({ enabled: false }),
    backendSink({
      post: postReports,
      snapshot: deviceSnapshot,
      appVersion: appConfig.version ?? undefined,
      // Compares whole segments: `sim.telemetry.session` splits into three, one of them
      // `telemetry`, and matches, while `sim.telemetryLate` would not.
      shipAlways: ({ type }) => type.split('.').includes('telemetry'),
    }),
    errorService,
  ],
});

export function logError(type: string, err?: unknown, context?: LogContext): void {
  log.error(type, err, context);
}

/** For a `catch` that has nothing to do but log. */
export const logAs = (type: string) => (error: unknown) => logError(type, error);

async function postReports(reports: ErrorReport[]): Promise<void> {
  const errors = withoutPersonalData(reports);
  // The token is looked up when posting, not when logging, so a report from before the sign-in can
  // still go to the account's address.
  if (getAuthToken()) await api.post('/me/errors', { errors });
  else await api.post('/telemetry/reports', { install_id: await getInstallId(), errors });
}

function deviceSnapshot(): DeviceSnapshot {
  const { os, osVersion, apiLevel, model, totalMemoryBytes } = device;
  return {
    os,
    os_version: apiLevel === null ? (osVersion ?? undefined) : String(apiLevel),
    model: model ?? undefined,
    total_memory_mb: totalMemoryBytes === null ? undefined : Math.round(totalMemoryBytes / 1048576),
  };
}

export function setReportEnabled(on: boolean): void {
  log.setSinkEnabled('backend', on);
}

/**
 * The latest wish, set at once and outside the queue, so that a switch still waiting for its
 * client can see that it was overtaken.
 */
let sentryWanted = false;
/**
 * What is really in place. It changes only at the end of a queued switch, so a failed start leaves
 * it false and the next attempt is not skipped.
 */
let sentryRuns = false;

/** Switches run one after another. One that was overtaken while the client loaded changes nothing. */
export function setSentryEnabled(on: boolean): Promise<void> {
  sentryWanted = on;
  log.setSinkEnabled('sentry', on);
  return runExclusive('sentry', async () => {
    const dsn = appConfig.sentryDsn;
    if (on === sentryRuns || !dsn) return;
    const client = await loadErrorReporting();
    if (!client || on !== sentryWanted) return;
    if (on) {
      try {
        client.start(dsn);
      } catch (error) {
        logError('sentry.init', error);
        return;
      }
      errorService.setForwarder((event) => forward(client, event), client.flush);
    } else {
      // Comes before closing, so that no event is handed to a client that is shutting down.
      errorService.setForwarder(null);
      await client.close().catch(() => undefined);
    }
    sentryRuns = on;
  });
}

function forward(client: ErrorReportingClient, { level, type, message, stack, context, breadcrumbs }: LogEvent): void {
  const details = { tags: { 'log.type': type }, extra: withoutPersonalData({ ...context, breadcrumbs }) };
  // Warnings go out as errors too. Without a message the type stands in, so `logError('x')`
  // arrives as `x`.
  if (level === 'error' || level === 'warn') client.captureError({ message: message ?? type, stack }, details);
  else client.captureMessage(`${type}: ${message ?? ''}`, level === 'info' ? 'info' : 'debug', details);
}

let handlerInstalled = false;

export function installGlobalErrorHandler(): void {
  if (handlerInstalled) return;
  handlerInstalled = true;
  onUncaughtError((error, isFatal) => {
    logError('js.uncaught', error, { isFatal });
    return log.flush();
  });
}
