import * as v from 'valibot';
import { secureStorage } from '#/platform/testing/secureStorage';
import { asFlag, asJson, asOneOf, asText, createStoredStore, type Form, stored, storedStrictly } from './stored';

const KEY = 'halvorex.test';
const DEFAULTS = { volume: 5, muted: false };
const asSound = asJson(v.object({ volume: v.number(), muted: v.optional(v.boolean(), false) }), DEFAULTS);
const louder = (sound: typeof DEFAULTS) => ({ ...sound, volume: sound.volume + 1 });

const onDevice = () => secureStorage.get(KEY);
const failOnce = (call: 'get' | 'set' | 'remove') =>
  jest.spyOn(secureStorage, call).mockRejectedValueOnce(new Error('locked'));

/** The next write reaches the device only after everything that doesn't wait for it. */
function slowNextWrite() {
  const { set } = secureStorage;
  jest.spyOn(secureStorage, 'set').mockImplementationOnce(async (key, text) => {
    await new Promise((resolve) => setTimeout(resolve, 0));
    await set(key, text);
  });
}

afterEach(() => {
  jest.restoreAllMocks();
  secureStorage.clear();
});

test.each<[Form<unknown>, unknown, string | null]>([
  [asText, 'a', 'a'],
  [asText, null, null],
  [asFlag, true, '1'],
  [asFlag, false, null],
  [asOneOf(['a', 'b'], 'a'), 'b', 'b'],
  [asSound, { volume: 1, muted: true }, '{"volume":1,"muted":true}'],
  [asJson(v.number(), null), null, null],
])('form %#: %j is kept as %j and comes back', async (form, value, text) => {
  await secureStorage.set(KEY, 'older');
  await stored(KEY, form).write(value);
  expect([await onDevice(), await stored(KEY, form).read()]).toEqual([text, value]);
});

test.each<[Form<unknown>, string, unknown]>([
  [asText, '', null],
  [asFlag, '0', false],
  [asOneOf(['a', 'b'], 'a'), 'c', 'a'],
  [asSound, '{broken', DEFAULTS],
  [asSound, '{"volume":"1"}', DEFAULTS],
  [asSound, '{"volume":1}', { volume: 1, muted: false }],
])('form %#: the text %j reads as %j', async (form, text, value) => {
  await secureStorage.set(KEY, text);
  expect(await storedStrictly(KEY, form).read()).toEqual(value);
});

test('calls for one key take turns, whoever makes them', async () => {
  slowNextWrite();
  void stored(KEY, asText).write('token');
  const between = stored(KEY, asText).read();
  await storedStrictly(KEY, asText).write(null);
  expect([await between, await stored(KEY, asText).read()]).toEqual(['token', null]);
});

test('a write that is no longer wanted when its turn comes is dropped', async () => {
  const token = stored(KEY, asText);
  let wanted = true;
  const write = token.write('token', () => wanted);
  wanted = false;
  await write;
  expect(await onDevice()).toBeNull();
});

test('no update is lost, and one that changes nothing writes nothing', async () => {
  const sound = storedStrictly(KEY, asSound);
  slowNextWrite();
  expect(await Promise.all([sound.update(louder), sound.update(louder)])).toMatchObject([{ volume: 6 }, { volume: 7 }]);
  failOnce('set');
  expect(await sound.update((same) => same)).toEqual({ volume: 7, muted: false });
});

test('what may be lost bears every failure', async () => {
  const name = stored(KEY, asText);
  await name.write('kept');
  for (const call of ['get', 'set', 'remove'] as const) failOnce(call);
  await name.write('lost');
  await name.write(null);
  expect([await name.read(), await name.read()]).toEqual([null, 'kept']);
});

test('what must not be lost reports every failure, and is not written over unread', async () => {
  const name = storedStrictly(KEY, asText);
  await name.write('kept');
  for (const call of ['get', 'get', 'set', 'remove'] as const) failOnce(call);
  for (const call of [name.read, () => name.update(() => 'new'), () => name.write('new'), () => name.write(null)]) {
    await expect(call()).rejects.toThrow('locked');
  }
  expect(await name.read()).toBe('kept');
});

describe('a store', () => {
  beforeEach(() => secureStorage.set(KEY, '{"volume":9,"muted":false}'));

  test('reads by itself, only once, and holds the default until then', async () => {
    const sound = createStoredStore(stored(KEY, asSound));
    const listener = jest.fn();
    sound.subscribe(listener);
    expect(sound.get()).toEqual(DEFAULTS);
    await new Promise<void>((resolve) => sound.subscribe(resolve));
    await sound.load();
    expect([sound.get().volume, listener.mock.calls.length]).toEqual([9, 1]);
  });

  test('lays early changes over what the first read finds', async () => {
    const sound = createStoredStore(stored(KEY, asSound));
    const writes = [sound.patch({ muted: true }), sound.set(louder)];
    expect(sound.get()).toEqual({ volume: 6, muted: true });
    await Promise.all(writes);
    expect([sound.get(), await onDevice()]).toEqual([{ volume: 10, muted: true }, '{"volume":10,"muted":true}']);
  });

  test('keeps a change through a failed read or write, and stores it with the next', async () => {
    const sound = createStoredStore(storedStrictly(KEY, asSound));
    failOnce('get');
    await expect(sound.patch({ muted: true })).rejects.toThrow('locked');
    failOnce('set');
    await expect(sound.set(louder)).rejects.toThrow('locked');
    expect([sound.get(), await onDevice()]).toEqual([{ volume: 10, muted: true }, '{"volume":9,"muted":false}']);
    await sound.set(louder);
    expect(await onDevice()).toBe('{"volume":11,"muted":true}');
  });
});
