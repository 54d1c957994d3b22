import { appConfig } from '#/platform/system/appConfig';

export function appVersion(): string {
  return appConfig.version || '0.0.0';
}

/** Dotted numbers, each read from its leading digits: 1.10 is greater than 1.9, and 1.0 is 1. */
export function versionGt(a: string, b: string): boolean {
  const [left, right] = [a, b].map((version) => version.split('.').map((part) => Number.parseInt(part, 10) || 0));
  for (let part = 0; part < Math.max(left.length, right.length); part++) {
    const lead = (left[part] ?? 0) - (right[part] ?? 0);
    if (lead !== 0) return lead > 0;
  }
  return false;
}

const threeParts = (version: string) => version.split('.', 3).join('.');

export const isUpdateRequired = (minVersion: string | null | undefined): boolean =>
  !!minVersion && versionGt(threeParts(minVersion), threeParts(appVersion()));

export const shownVersion = `v${appConfig.version ?? '0.1.0'}`;
