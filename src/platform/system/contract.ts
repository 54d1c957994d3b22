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

/** Android stops apps in the background to save battery, unless the user exempts them. */
export interface BatterySaver {
  /** Shows the system's dialog for this app, and tells whether it could. What the user answers stays unknown. */
  askForExemption(): Promise<boolean>;
  /** The system's list of exempted apps. */
  openSettings(): Promise<void>;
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
  /** For new groups; none stands for the public ones. */
  relays: string[];
}

/** The promise tells when the listener has done what it can before the app ends. */
export type UncaughtErrorListener = (error: unknown, isFatal: boolean) => Promise<void>;

export interface Random {
  bytes(count: number): Uint8Array;
  uuid(): string;
}

/** What the server attached to a notification: anything at all. */
export type PushPayload = Record<string, unknown>;

export interface PushChannel {
  id: string;
  name: string;
  /** Drops over the screen, vibrates, and shows whole on the lock screen. */
  urgent: boolean;
}

export interface Push {
  /** The name under which the server knows the service that issues the tokens; "none" in a browser. */
  provider: string;
  /** False in a browser and on an emulator. */
  isAvailable(): boolean;
  setChannel(channel: PushChannel): Promise<void>;
  /** Asks only when the permission is not given yet. */
  requestPermission(): Promise<boolean>;
  token(): Promise<string | null>;
  /** Only while the app is in front. */
  onArrival(listener: (payload: PushPayload) => void): Unsubscribe;
  onTap(listener: (payload: PushPayload) => void): Unsubscribe;
  /** The tap that opened the app. It is given once. */
  takeLaunchTap(): PushPayload | null;
}
