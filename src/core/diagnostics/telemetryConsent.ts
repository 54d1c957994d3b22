import { createStoredStore, type Form, stored } from '#/core/stored';
import { resetInstallId } from './installId';
import { setReportEnabled, setSentryEnabled } from './log';

const asAnswer: Form<boolean> = { parse: (text) => text === 'granted', format: (on) => (on ? 'granted' : 'denied') };
const consent = createStoredStore(stored('halvorex.telemetry.consent', asAnswer));

export const getTelemetryConsent = consent.get;
export const useTelemetryConsent = consent.use;
export const initTelemetryConsent = consent.load;

export function setTelemetryConsent(on: boolean): Promise<void> {
  const written = consent.set(on);
  if (!on) {
    // At once: a report sent before the next render would get a new install id.
    setReportEnabled(false);
    setSentryEnabled(false);
    resetInstallId();
  }
  return written;
}
