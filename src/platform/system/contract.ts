import type { Unsubscribe } from '#/platform/unsubscribe';

export interface Reachability {
  connected: boolean | null;
  internetReachable: boolean | null;
}

export interface Network {
  onChange(listener: (reachability: Reachability) => void): Unsubscribe;
}

export interface AppStateFacility {
  isActive(): boolean;
  /** Called with true when the app comes to the foreground and false when it leaves it. */
  onChange(listener: (active: boolean) => void): Unsubscribe;
}

export interface KeepAwake {
  /** Keeps the screen from timing out until the hold is given up. Where that is refused, nothing happens. */
  hold(): Unsubscribe;
}

export interface DeviceLocale {
  languageCode: string | null;
  languageTag: string;
  regionCode: string | null;
}

export interface Locales {
  /** In the user's order of preference. */
  preferred(): DeviceLocale[];
  colorScheme(): 'light' | 'dark' | null;
}

export interface DeviceFacts {
  os: string;
  osVersion: string | null;
  apiLevel: number | null;
  model: string | null;
  totalMemoryBytes: number | null;
  cpuArchitectures: string[];
}

/** Values set when the app is built (see `app.config.ts`). */
export interface AppConfig {
  version: string | null;
  sdkVersion: string | null;
  apiBaseUrl: string | null;
  sentryDsn: string | null;
  googleWebClientId: string | null;
  build: string | null;
}

/** The promise tells when the listener has done what it can before the app ends. */
export type UncaughtErrorListener = (error: unknown, isFatal: boolean) => Promise<void>;

export interface Random {
  bytes(count: number): Uint8Array;
  uuid(): string;
}
