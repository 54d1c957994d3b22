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

/** Adds a local file to a multipart form. */
export type AppendFile = (
  form: FormData,
  field: string,
  file: { uri: string; name: string; mimeType: string },
) => Promise<void>;

/** What a browser's tab shows while another one has the data. */
export interface OtherTabNotice {
  lang: string;
  text: string;
  takeOver: string;
}

/** Starts the app when it may use the data. */
export type OnlyHere = (start: () => void, notice: () => Promise<OtherTabNotice>) => void;
