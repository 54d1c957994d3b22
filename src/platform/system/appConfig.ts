import Constants from 'expo-constants';
import type { AppConfig } from './contract';

const config = Constants.expoConfig;
const setting = (name: string): string | null => config?.extra?.[name] || null;

export const appConfig: AppConfig = {
  version: config?.version ?? null,
  sdkVersion: config?.sdkVersion ?? null,
  apiBaseUrl: setting('apiBaseUrl'),
  sentryDsn: setting('sentryDsn'),
  googleWebClientId: setting('googleWebClientId'),
  build: setting('build'),
};
