import { version as reactVersion } from 'react';
import { arEngine } from '#/platform/ar/arEngine';
import { appConfig } from '#/platform/system/appConfig';
import { device } from '#/platform/system/device';

export interface RuntimeInfo {
  arEngine?: string;
  sdk?: string;
  ui?: string;
  os?: string;
  abi?: string;
}

function systemText(osVersion: string | null, apiLevel: number | null): string | undefined {
  const api = apiLevel === null ? null : `API ${apiLevel}`;
  if (osVersion && api) return `${osVersion} (${api})`;
  return osVersion ?? api ?? undefined;
}

export const runtimeInfo = (): RuntimeInfo => ({
  arEngine: arEngine?.version,
  sdk: appConfig.sdkVersion ?? undefined,
  ui: reactVersion,
  os: systemText(device.osVersion, device.apiLevel),
  abi: device.cpuArchitectures[0],
});

/** None without an AR engine, or when it can't tell. */
export async function arSupported(): Promise<boolean | null> {
  try {
    return arEngine ? await arEngine.isSupported() : null;
  } catch {
    return null;
  }
}
