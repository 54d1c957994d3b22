/**
 * What each device facility offers. `NAME.ts` (Android) and `NAME.web.ts` (browser) implement the same contract,
 * so neither can drift from the other.
 */

export type Unsubscribe = () => void;

export interface SecureStorage {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}

export type SqlValue = string | number | null | Uint8Array;

export interface Database {
  /** Runs one or more statements without parameters. */
  exec(sql: string): Promise<void>;
  run(sql: string, params?: SqlValue[]): Promise<{ changes: number; lastInsertRowId: number }>;
  all<Row>(sql: string, params?: SqlValue[]): Promise<Row[]>;
  first<Row>(sql: string, params?: SqlValue[]): Promise<Row | null>;
  /** Commits when `job` resolves, rolls back when it rejects. Callers keep other writers out (`runExclusive`). */
  transaction<Result>(job: () => Promise<Result>): Promise<Result>;
}

export interface Sqlite {
  isAvailable(): boolean;
  open(fileName: string): Promise<Database>;
}

/** Files in a folder of the app's own. Every path is relative, with "/" between folders; folders are made as needed. */
export interface FileStore {
  readText(path: string): Promise<string>;
  writeText(path: string, text: string): Promise<void>;
  appendText(path: string, text: string): Promise<void>;
  readBytes(path: string): Promise<Uint8Array>;
  writeBytes(path: string, bytes: Uint8Array): Promise<void>;
  exists(path: string): Promise<boolean>;
  size(path: string): Promise<number>;
  /** Names of the files and folders directly inside `folder`; empty when there is none. */
  list(folder: string): Promise<string[]>;
  move(from: string, to: string): Promise<void>;
  /** Removes a file or a whole folder; a missing one is no failure. */
  remove(path: string): Promise<void>;
  /** Copies a picked file or photo (a `uri` as the pickers give it) into the folder. */
  importFrom(uri: string, path: string): Promise<void>;
  download(url: string, path: string, options?: DownloadOptions): Promise<void>;
  /** An address that an image, a player or a viewer can load now. Never store it: it dies with the run. */
  url(path: string): Promise<string>;
}

export interface DownloadOptions {
  headers?: Record<string, string>;
  onProgress?: (fraction: number) => void;
}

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

export interface AlertButton {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

/** Shows the system's alert. Without buttons it has one, "OK". */
export type ShowAlert = (title: string, message?: string, buttons?: AlertButton[]) => void;

export interface SharedFile {
  /** Where the file lies: a path in the store named by `from`. */
  path: string;
  from: 'documents' | 'cache';
  name: string;
  mimeType: string;
  /** Heads the share sheet. */
  title?: string;
}

export interface Share {
  /** False when the user dismissed the sheet. */
  text(message: string): Promise<boolean>;
  file(file: SharedFile): Promise<boolean>;
}

export interface Clipboard {
  copy(text: string): Promise<void>;
}

export interface Links {
  /** Opens "https:", "tel:", "mailto:" and "geo:" addresses in the app that owns them. */
  open(url: string): Promise<void>;
  openAppSettings(): Promise<void>;
}

export interface Orientation {
  lockPortrait(): Promise<void>;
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

export interface Random {
  bytes(count: number): Uint8Array;
  uuid(): string;
}

export interface Vibration {
  /** One duration, or a pattern of pause, buzz, pause, buzz… in milliseconds. */
  vibrate(pattern: number | number[]): void;
  cancel(): void;
}

export interface Biometrics {
  /** Hardware present and a fingerprint (or face) enrolled. */
  isAvailable(): Promise<boolean>;
  /** True only when the user was confirmed. The system offers the screen lock as a fallback. */
  authenticate(prompt: { message: string; cancelLabel: string }): Promise<boolean>;
}

export interface GoogleAccount {
  isAvailable(): boolean;
  /** The ID token of the chosen account, or null when the user gave up. */
  signIn(): Promise<string | null>;
  signOut(): Promise<void>;
}

export interface PickedImage {
  uri: string;
  width: number;
  height: number;
}

export interface ImagePick {
  source: 'camera' | 'library';
  /** Crop to the centred square. */
  square?: boolean;
  /** Scale down to this width in pixels. */
  maxWidth?: number;
  format: 'webp' | 'jpeg';
  /** 0 to 1 */
  quality: number;
}

export interface Images {
  /** The picked picture, null when the user gave up, "denied" without permission. */
  pick(options: ImagePick): Promise<PickedImage | null | 'denied'>;
  /** A WebP copy of that width in pixels, the height in proportion: its `uri`. */
  resize(uri: string, options: { width: number; quality: number }): Promise<string>;
}

export interface PickedDocument {
  uri: string;
  name: string;
  mimeType: string | null;
}

export interface Documents {
  pick(mimeTypes: string[]): Promise<PickedDocument | null>;
}

export interface Heading {
  isAvailable(): Promise<boolean>;
  /**
   * Degrees clockwise from north: from the magnetic one unless `trueNorth` is set. The promise resolves to null when
   * there is no compass or no permission.
   */
  watch(listener: (headingDeg: number, trueNorth?: boolean) => void): Promise<Unsubscribe | null>;
}

export interface Acceleration {
  x: number;
  y: number;
  z: number;
}

export interface Accelerometer {
  /** In units of g, gravity included: lying flat on its back the phone reads z = 1. */
  watch(intervalMs: number, listener: (acceleration: Acceleration) => void): Promise<Unsubscribe | null>;
}

export interface Position {
  latitude: number;
  longitude: number;
  altitude: number | null;
  accuracy: number | null;
  /** Epoch milliseconds. */
  at: number;
}

export interface Location {
  /** Asks for the foreground permission when it is not settled yet. */
  requestPermission(): Promise<boolean>;
  hasPermission(): Promise<boolean>;
  current(): Promise<Position | null>;
  lastKnown(): Promise<Position | null>;
  /** Two capital letters, or null. */
  countryOf(position: Position): Promise<string | null>;
}

export interface Sound {
  play(): void;
  pause(): void;
  stop(): void;
  /** Called when the sound has played to its end. */
  onEnd(listener: () => void): Unsubscribe;
  release(): void;
}

export interface Sounds {
  /** `url` as a file store or the bundler gives it. */
  load(url: string): Promise<Sound | null>;
}

export interface ArEngine {
  name: string;
  version: string;
  isSupported(): Promise<boolean>;
}

/** Adds a local file to a multipart form. */
export type AppendFile = (
  form: FormData,
  field: string,
  file: { uri: string; name: string; mimeType: string },
) => Promise<void>;
