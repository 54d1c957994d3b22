import Constants from 'expo-constants';
import type { AppConfig } from './contract';

const config = Constants.expoConfig;
const setting = (name: string): string | null => config?.extra?.[name] || null;

/** In a browser a bare path is an address at the page's own site. Invites need it in full. */
function besideThePage(address: string): string {
  const origin = globalThis.location?.origin;
  return origin && address.startsWith('/') ? origin.replace(/^http/, 'ws') + address : address;
}

export const appConfig: AppConfig = {
  version: config?.version ?? null,
  sdkVersion: config?.sdkVersion ?? null,
  apiBaseUrl: setting('apiBaseUrl'),
  sentryDsn: setting('sentryDsn'),
  googleWebClientId: setting('googleWebClientId'),
  build: setting('build'),
  relays:
    setting('relays')
      ?.split(/[\s,]+/)
      .map(besideThePage) ?? [],
};
