import type { AppConfig } from '#/platform/system/contract';

export const appConfig: AppConfig = {
  version: '1.0.0',
  sdkVersion: null,
  apiBaseUrl: 'http://127.0.0.1:9/v1',
  sentryDsn: null,
  googleWebClientId: null,
  build: null,
  relays: ['ws://127.0.0.1:9'],
};
