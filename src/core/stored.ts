import * as v from 'valibot';
import type { SecureStorage } from '#/platform/storage/contract';
import { secureStorage } from '#/platform/storage/secureStorage';
import { runExclusive } from './exclusive';
import { parseJson } from './json';
import { createStore, type Store } from './store';

/** How a value stands in the storage. A text of null is no entry at all. */
export interface Form<Value> {
  /** Gives the default for null and for a text that makes no sense. */
  parse(text: string | null): Value;
  format(value: Value): string | null;
}

export const asText: Form<string | null> = { parse: (text) => text || null, format: (value) => value };

export const asFlag: Form<boolean> = { parse: (text) => text === '1', format: (on) => (on ? '1' : null) };

export const asOneOf = <const Option extends string, const Fallback extends Option | null>(
  options: readonly Option[],
  fallback: Fallback,
): Form<Option | Fallback> => ({
  parse: (text) => options.find((option) => option === text) ?? fallback,
  format: (value) => value,
});

export function asJson<Value>(schema: v.GenericSchema<unknown, Value>, fallback: NoInfer<Value>): Form<Value>;
export function asJson<Value>(schema: v.GenericSchema<unknown, Value>, fallback: null): Form<Value | null>;
export function asJson(schema: v.GenericSchema, fallback: unknown): Form<unknown> {
  return {
    parse(text) {
      const result = v.safeParse(schema, parseJson(text));
      return result.success ? result.output : fallback;
    },
    format: (value) => (value === null ? null : JSON.stringify(value)),
  };
}

/** All calls for one key take turns, so a slow write can't undo a later one, nor a read miss an earlier one. */
export interface Stored<Value> {
  readonly fallback: Value;
  read(): Promise<Value>;
  /** `stillWanted` is asked when the write's turn has come. */
  write(value: Value, stillWanted?: () => boolean): Promise<void>;
  /** Reads and writes in one turn, and gives the new value. `change` leaves its argument as it is. */
  update(change: (current: Value) => Value): Promise<Value>;
}

function keptIn<Value>(storage: SecureStorage, key: string, form: Form<Value>): Stored<Value> {
  const inTurn = <Result>(job: () => Promise<Result>) => runExclusive(`stored ${key}`, job);
  const put = (text: string | null) => (text === null ? storage.remove(key) : storage.set(key, text));

  return {
    fallback: form.parse(null),
    read: () => inTurn(async () => form.parse(await storage.get(key))),
    write: (value, stillWanted = () => true) =>
      inTurn(async () => {
        if (stillWanted()) await put(form.format(value));
      }),
    update: (change) =>
      inTurn(async () => {
        const before = await storage.get(key);
        const value = change(form.parse(before));
        const after = form.format(value);
        if (after !== before) await put(after);
        return value;
      }),
  };
}

const forgivingStorage: SecureStorage = {
  get: (key) => secureStorage.get(key).catch(() => null),
  set: (key, text) => secureStorage.set(key, text).catch(() => {}),
  remove: (key) => secureStorage.remove(key).catch(() => {}),
};

/** For what may be lost: a failed read counts as no entry, and a failed write goes unnoticed. */
export const stored = <Value>(key: string, form: Form<Value>) => keptIn(forgivingStorage, key, form);

/** For what must not be lost: a failed read or write rejects, and `update` writes over nothing that it couldn't read. */
export const storedStrictly = <Value>(key: string, form: Form<Value>) => keptIn(secureStorage, key, form);

type Change<Value> = (current: Value) => Value;

export interface StoredStore<Value> extends Omit<Store<Value>, 'set' | 'patch'> {
  /** Waits for the first read, before which the store holds the default. After a rejection the next call tries again. */
  load(): Promise<void>;
  /** In force at once, whatever becomes of the write. */
  set(next: Value | Change<Value>): Promise<void>;
  patch(fields: Partial<Value>): Promise<void>;
}

/** A stored value that screens follow. What is changed before the first read ends is laid over what that read finds. */
export function createStoredStore<Value>(device: Stored<Value>): StoredStore<Value> {
  const memory = createStore(device.fallback);
  let early: Change<Value>[] | null = [];
  let loading: Promise<void> | null = null;

  function load(): Promise<void> {
    loading ??= device.read().then(
      (found) => {
        const changes = early ?? [];
        early = null;
        memory.set(changes.reduce((value: Value, change) => change(value), found));
      },
      (error) => {
        loading = null;
        throw error;
      },
    );
    return loading;
  }

  async function set(next: Value | Change<Value>): Promise<void> {
    const change = typeof next === 'function' ? (next as Change<Value>) : () => next;
    early?.push(change);
    memory.set(change);
    if (early) await load();
    await device.write(memory.get());
  }

  // Whoever waits for the value calls `load`, and hears of a failure there.
  load().catch(() => {});
  return { ...memory, load, set, patch: (fields) => set((current) => ({ ...current, ...fields })) };
}
