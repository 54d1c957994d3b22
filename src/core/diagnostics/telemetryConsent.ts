import { runExclusive } from '#/core/exclusive';
import { createStore } from '#/core/store';
import { secureStorage } from '#/platform/storage/secureStorage';
import { resetInstallId } from './installId';
import { setReportEnabled, setSentryEnabled } from './log';

const KEY = 'halvorex.telemetry.consent';

const consent = createStore(false);
let answered = false;

export const getTelemetryConsent = consent.get;
export const useTelemetryConsent = consent.use;

export async function initTelemetryConsent(): Promise<void> {
  const stored = await secureStorage.get(KEY).catch(() => null);
  // The user may have answered while the storage was read.
  if (!answered) consent.set(stored === 'granted');
}

export function setTelemetryConsent(on: boolean): Promise<void> {
  answered = true;
  consent.set(on);
  if (!on) {
    // At once: a report sent before the next render would get a new install id.
    setReportEnabled(false);
    setSentryEnabled(false);
    resetInstallId();
  }
  return runExclusive(KEY, () => secureStorage.set(KEY, on ? 'granted' : 'denied').catch(() => undefined));
}
