import { appConfig } from '#/platform/system/appConfig';

export function appVersion(): string {
  return appConfig.version || '0.0.0';
}

export function isUpdateRequired(minVersion: string | null | undefined): boolean {
  if (!minVersion) return false;
  const own = numbers(appVersion());
  const least = numbers(minVersion);
  const differing = [0, 1, 2].find((part) => own[part] !== least[part]);
  return differing !== undefined && own[differing] < least[differing];
}

function numbers(version: string): number[] {
  const parts = version.split('.');
  return [0, 1, 2].map((part) => Number.parseInt(parts[part], 10) || 0);
}

export const shownVersion = `v${appConfig.version ?? '0.1.0'}`;
