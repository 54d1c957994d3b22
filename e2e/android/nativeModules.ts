import { randomUUID, webcrypto } from 'node:crypto';
import fs from 'node:fs';
import { fileURLToPath } from 'node:url';
import appConfig from '../../app.config';
import type { Database, SqlValue } from '../../src/platform/storage/contract';
import { device } from '../../src/platform/testing/device';
import { secureStorage } from '../../src/platform/testing/secureStorage';
import { sqlite } from '../../src/platform/testing/sqlite';
import { cameraModule } from './camera';
import { asking } from './deviceEvents';
import { deviceMotion } from './gl';
import { hardwareKeys } from './keys';
import { fixAt, locationUpdates, taskManagerModule } from './locationTasks';
import { audioCapture } from './microphone';
import { pushModules } from './push';
import { webSocketModule } from './sockets';
import { AudioPlayer } from './speaker';

// The phone below JavaScript. A package's native module needs no entry here as long as plain answers do for the app: see
// `nativeModules` at the end. Otherwise the run fails where the answer was used, and a better one belongs in these lists.

export interface Surroundings {
  /** The app server. */
  apiUrl: string;
  /** Where groups meet. */
  relayUrl: string;
  /** Where the phone keeps its files: a "file:" address with a slash at the end. */
  storage: string;
  /** What the system's dialogs are answered with. It may change while the app runs. */
  user: { allowsLocation: boolean | 'approximate'; allowsCamera: boolean };
}

/** Null stands for a module that the app is built without. */
type Modules = Record<string, Record<string, unknown> | null>;

interface Animation {
  iterations?: number;
  toValue?: number;
}

export const SCREEN = { width: 360, height: 780, scale: 3, fontScale: 1 };
/** Whoever keeps the screen from timing out just now. */
export const screenHolds = new Set<string>();
export const navigationBar = { hidden: false };
export const gallery: string[] = [];
/** What the app has asked the system to open. */
export const intents: string[] = [];

const NOWHERE = [0, 0, 0, 0, 0, 0];

const reactNativeModules: Modules = {
  AppState: {
    getConstants: () => ({ initialAppState: 'active' }),
    getCurrentAppState: (answer: (state: object) => void) => answer({ app_state: 'active' }),
  },
  DeviceInfo: { getConstants: () => ({ Dimensions: { window: SCREEN, screen: SCREEN } }) },
  ExpoGo: null,
  IntentAndroid: {
    openSettings: async () => void intents.push('the settings'),
    sendIntent: async (action: string) => void intents.push(action),
  },
  NativeAnimatedModule: {
    getValue: (_node: number, answer: (value: number) => void) => answer(0),
    startAnimatingNode(_id: number, _node: number, { iterations, toValue }: Animation, end: (result: object) => void) {
      const endless = iterations === -1;
      if (!endless) setTimeout(end, 0, { finished: true, value: toValue });
    },
  },
  NativeMicrotasksCxx: { queueMicrotask },
  NativeDOMCxx: {
    measure: (_view: object, answer: (...box: number[]) => void) => answer(...NOWHERE),
    measureLayout: (_view: object, _other: object, _failed: unknown, answer: (...box: number[]) => void) =>
      answer(...NOWHERE.slice(2)),
  },
  PlatformConstants: { getConstants: () => ({ Version: device.apiLevel, reactNativeVersion: {} }) },
  ShareModule: { share: async () => ({}) },
  WebSocketModule: webSocketModule,
};

function expoModules({ apiUrl, relayUrl, storage, user }: Surroundings): Modules {
  const granted = async () => ({ granted: true });
  const locationPermission = async () => ({
    granted: Boolean(user.allowsLocation),
    android: { accuracy: { true: 'fine', approximate: 'coarse', false: 'none' }[`${user.allowsLocation}`] },
  });
  const position = async () => fixAt(40.4, -3.7);
  const picture = { uri: `${storage}picked.webp`, name: 'picked.webp', width: 90, height: 90 };
  fs.writeFileSync(fileURLToPath(picture.uri), 'RIFF0000WEBP');
  const pick = async () => ({ assets: [picture] });
  const editing = {
    crop: () => editing,
    resize: () => editing,
    renderAsync: async () => ({ saveAsync: async () => picture }),
  };
  return {
    ...pushModules,
    ExpoGo: null,
    // The export names each packed file by its hash.
    ExpoAsset: { downloadAsync: async (_address: string, hash: string) => `${storage}assets/${hash}` },
    ExpoAudio: { AudioPlayer },
    ExpoCamera: cameraModule(storage, user),
    ExpoCrypto: { getRandomValues: (array: Uint8Array) => webcrypto.getRandomValues(array), randomUUID },
    ExpoDevice: {
      isDevice: true,
      osVersion: device.osVersion,
      modelName: device.model,
      totalMemory: device.totalMemoryBytes,
      supportedCpuArchitectures: device.cpuArchitectures,
    },
    ExpoDocumentPicker: { getDocumentAsync: pick },
    ExpoFetchModule: { NativeRequest, NativeResponse },
    ExpoImageManipulator: { manipulate: () => editing },
    ExpoIntentLauncher: {
      startActivity: async (action: string, { data }: { data?: string }) => void intents.push(`${action} ${data}`),
    },
    ExpoKeepAwake: {
      activate: async (tag: string) => void screenHolds.add(tag),
      deactivate: async (tag: string) => void screenHolds.delete(tag),
    },
    ExpoLocalAuthentication: { hasHardwareAsync: async () => false },
    ExpoLocalization: { getLocales: () => [{ languageTag: 'en-GB', languageCode: 'en', regionCode: 'GB' }] },
    ExpoLocation: {
      getForegroundPermissionsAsync: locationPermission,
      requestForegroundPermissionsAsync: asking(locationPermission),
      getBackgroundPermissionsAsync: locationPermission,
      requestBackgroundPermissionsAsync: asking(locationPermission),
      ...locationUpdates,
      getCurrentPositionAsync: position,
      getLastKnownPositionAsync: position,
      reverseGeocodeAsync: async () => [{ isoCountryCode: 'ES' }],
      watchDeviceHeading: async () => {},
    },
    ExpoMediaLibrary: {
      getPermissionsAsync: granted,
      async saveToLibraryAsync(uri: string) {
        fs.accessSync(fileURLToPath(uri));
        gallery.push(uri);
      },
    },
    ExpoNavigationBar: {
      async setHidden(hidden: boolean) {
        navigationBar.hidden = hidden;
      },
    },
    ExponentConstants: {
      manifest: { ...appConfig, extra: { ...appConfig.extra, apiBaseUrl: apiUrl, relays: relayUrl } },
    },
    ExponentDeviceMotion: deviceMotion,
    ExponentImagePicker: {
      requestCameraPermissionsAsync: granted,
      requestMediaLibraryPermissionsAsync: granted,
      launchCameraAsync: pick,
      launchImageLibraryAsync: pick,
    },
    ExpoPrint: {
      async printToFileAsync({ html }: { html: string }) {
        const uri = `${storage}printed.pdf`;
        fs.writeFileSync(fileURLToPath(uri), html);
        return { uri };
      },
    },
    ExpoSecureStore: {
      getValueWithKeyAsync: secureStorage.get,
      setValueWithKeyAsync: (value: string, key: string) => secureStorage.set(key, value),
      deleteValueWithKeyAsync: secureStorage.remove,
    },
    ExpoSQLite: { NativeDatabase, NativeStatement, defaultDatabaseDirectory: 'SQLite' },
    ExpoTaskManager: taskManagerModule,
    HalvorexAudioCapture: audioCapture(),
    HalvorexHardwareKeys: hardwareKeys,
    FileSystem: {
      FileSystemDirectory,
      FileSystemFile,
      documentDirectory: `${storage}documents/`,
      cacheDirectory: `${storage}cache/`,
      async downloadFileAsync(url: string, file: FileSystemFile) {
        file.write(new Uint8Array(await (await fetch(url)).arrayBuffer()));
        return file.uri;
      },
    },
  };
}

/** The base of every object that lives on the native side. No event ever comes from one. */
export class NativeObject {
  addListener() {
    return { remove() {} };
  }
  removeListener() {}
  removeAllListeners() {}
  release() {}
}

class NativeDatabase extends NativeObject {
  file!: Database;
  constructor(private readonly path: string) {
    super();
  }
  async initAsync() {
    this.file = await sqlite.open(this.path);
  }
  execAsync(sql: string) {
    return this.file.exec(sql);
  }
  async prepareAsync(statement: NativeStatement, sql: string) {
    statement.sql = sql;
  }
}

class NativeStatement extends NativeObject {
  sql = '';
  private rows: object[] = [];
  async runAsync({ file }: NativeDatabase, values: Record<string, SqlValue>, blobs: Record<string, SqlValue>) {
    this.rows = await file.all<object>(this.sql, Object.values({ ...values, ...blobs }));
    const written = await file.first<object>('SELECT changes() AS changes, last_insert_rowid() AS lastInsertRowId');
    return { ...written, firstRowValues: Object.values(this.rows[0] ?? {}) };
  }
  async getColumnNamesAsync() {
    return Object.keys(this.rows[0] ?? {});
  }
  /** The rows after the first. */
  async getAllAsync() {
    return this.rows.slice(1).map(Object.values);
  }
  async stepAsync() {
    return null;
  }
  async finalizeAsync() {}
}

class FileSystemEntry extends NativeObject {
  constructor(public uri: string) {
    super();
  }
  get path() {
    return fileURLToPath(this.uri);
  }
  get stats() {
    return fs.statSync(this.path, { throwIfNoEntry: false });
  }
  validatePath() {}
  delete() {
    fs.rmSync(this.path, { recursive: true });
  }
}

class FileSystemDirectory extends FileSystemEntry {
  get exists() {
    return this.stats?.isDirectory() ?? false;
  }
  create() {
    fs.mkdirSync(this.path, { recursive: true });
  }
  listAsRecords() {
    const entries = fs.readdirSync(this.path, { withFileTypes: true });
    return entries.map((entry) => ({ isDirectory: entry.isDirectory(), uri: `${this.uri}/${entry.name}` }));
  }
}

class FileSystemFile extends FileSystemEntry {
  get exists() {
    return this.stats?.isFile() ?? false;
  }
  get size() {
    return this.stats?.size ?? null;
  }
  write(content: string | Uint8Array, options?: { append?: boolean }) {
    fs.writeFileSync(this.path, content, { flag: options?.append ? 'a' : 'w' });
  }
  async text() {
    return fs.readFileSync(this.path, 'utf8');
  }
  async bytes() {
    return new Uint8Array(fs.readFileSync(this.path));
  }
  async copy(to: FileSystemFile) {
    fs.copyFileSync(this.path, to.path);
  }
  async move(to: FileSystemFile) {
    fs.renameSync(this.path, to.path);
    this.uri = to.uri;
  }
}

class NativeResponse extends NativeObject {
  answer!: Response;
  status = -1;
  _rawHeaders: [string, string][] = [];
  text() {
    return this.answer.text();
  }
  arrayBuffer() {
    return this.answer.arrayBuffer();
  }
}

class NativeRequest extends NativeObject {
  private readonly abort = new AbortController();
  constructor(private readonly response: NativeResponse) {
    super();
  }
  async start(url: string, { method, headers }: RequestInit, body: RequestInit['body']) {
    const answer = await fetch(url, { method, headers, body, signal: this.abort.signal });
    Object.assign(this.response, { answer, status: answer.status, _rawHeaders: [...answer.headers] });
  }
  cancel() {
    this.abort.abort();
  }
}

/** `known`, with an answer to every other name too. */
export function answering(known: object, other: (name: string) => unknown): object {
  return new Proxy(known, {
    get: (target, name) =>
      // An object with a `then` would pass for a promise.
      name in target || typeof name === 'symbol' || name === 'then' ? Reflect.get(target, name) : other(name),
  });
}

/**
 * Looks up a module by its name. Modules and functions that the lists above don't have answer with next to nothing, but
 * the run fails where the app would wait for their answer for ever.
 */
export function nativeModules(surroundings: Surroundings) {
  const finder = (modules: Modules, complete: (known: object, module: string) => object) => {
    const found = new Map<string, object | null>();
    return (name: string) => {
      if (!found.has(name)) found.set(name, modules[name] === null ? null : complete(modules[name] ?? {}, name));
      return found.get(name);
    };
  };
  return {
    reactNative: finder(reactNativeModules, (known, module) =>
      answering({ getConstants: () => ({}), ...known }, (name) => (...given: unknown[]) => {
        if (given.some((one) => typeof one === 'function')) throw new Error(`${module}.${name} has no stand-in`);
      }),
    ),
    expo: finder(expoModules(surroundings), (known) =>
      answering(Object.assign(new NativeObject(), known), (name) => {
        // Expo's names tell classes and promises from constants.
        if (/^[A-Z][a-z]/.test(name)) return NativeObject;
        return name.endsWith('Async') ? async () => ({}) : undefined;
      }),
    ),
  };
}
