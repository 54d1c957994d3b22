/*
 * Puts small zip archives through installation, restart, update and removal, and looks at what
 * ends up in the store, the model map and the documents folder. Only the download is replaced by
 * default: `install` writes the given bytes where the app expects the archive, and the app's own
 * code does the rest. Single tests also replace the clock, the file moves or a file size to force
 * a failure. The tests share module state and storage, so each begins by emptying both.
 */
import { strToU8, zipSync } from 'fflate';
import { api } from '#/core/api';
import { cache, documents } from '#/platform/storage/files';
import { fetchPackCatalog, hasUpdate } from './catalog';
import { installPack, uninstallPack } from './install';
import { bootLoadPacks, installedPacks } from './installed';
import { packModelResolve, packModels, packModelUriForDist } from './packModels';

const model = { key: 'guard', glb: 'models/guard.glb', sha1: 'x' };

function archive(version: string, changes: object = {}, files: Record<string, Uint8Array> = {}) {
  const manifest = {
    manifest_version: 1,
    app: 'halvorex-content-pack',
    id: 'yard',
    name: 'Yard',
    version,
    category: 'scenarios',
    models: [model],
    sounds: [],
    levels: [{ id: 'yard-1', type: 'soldier' }],
    ...changes,
  };
  // The model's content is the version string, so reading the file back tells which version's
  // files are in place. `files` comes last and can replace either entry.
  return zipSync({ 'manifest.json': strToU8(JSON.stringify(manifest)), [model.glb]: strToU8(version), ...files });
}

const FAR = strToU8('far');
function splitAtLastFile(bytes: Uint8Array): [Uint8Array, Uint8Array] {
  // These four bytes open each file's header in a zip. The list at the archive's end has another
  // signature, so it goes with the second part.
  const at = Buffer.from(bytes).lastIndexOf('PK\x03\x04');
  return [bytes.slice(0, at), bytes.slice(at)];
}
/** Its place is filled with another byte, as by a damaged download. */
function withoutLastFile(bytes: Uint8Array): Uint8Array {
  const [before, from] = splitAtLastFile(bytes);
  // One byte is swapped for one, so all offsets still hold and the list still names the file. Only
  // its header can't be found any more.
  return Buffer.concat([before, Buffer.from([0]), from.slice(1)]);
}

function install(bytes: Uint8Array, id = 'yard') {
  // Each call queues one download, so installs started together each find their own.
  jest.spyOn(cache, 'download').mockImplementationOnce((_, path) => cache.writeBytes(path, bytes));
  return installPack(id);
}

async function restart() {
  // The model map lives only in memory. Loading then fills it, and the store, from the index
  // alone.
  packModels.clear();
  await bootLoadPacks();
}

async function expectInstalled(version: string) {
  expect(installedPacks().map((pack) => pack.version)).toEqual([version]);
  expect(packModelResolve('guard')?.uri).toMatch(/^memory:packs\/yard\/models\/guard\.glb#/);
  expect(await documents.readText('packs/yard/models/guard.glb')).toBe(version);
  // The index's draft may stay behind when its own move fails. A leftover staging or aside folder
  // is not excused.
  expect((await documents.list('packs')).filter((name) => name !== 'index.json.tmp').sort()).toEqual([
    'index.json',
    'yard',
  ]);
}

// Packing the bomb takes seconds on a busy machine.
jest.setTimeout(60_000);

beforeEach(async () => {
  // Spies go first, so that the cleaning below works with the real storage and clock.
  jest.restoreAllMocks();
  await documents.remove('packs');
  await restart();
});

test('a pack is installed, outlives a restart, is updated and removed', async () => {
  await install(archive('1.9', {}, { 'old.txt': strToU8('old') }));
  await restart();
  await expectInstalled('1.9');
  // Versions are compared part by part as numbers: 1.10 beats 1.9, while 1.9.0 counts as equal.
  expect(['1.10', '1.9.0', '1.9a', '1'].map((version) => hasUpdate({ id: 'yard', name: '', version }))).toEqual([
    true,
    false,
    false,
    false,
  ]);

  const oldUri = packModelResolve('guard')?.uri;
  // The install time ends the model's address as a fragment. Without a later clock both installs
  // could fall in the same millisecond and share one address.
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000);
  // Listed farthest first on purpose: registration has to sort them, as the last one within reach
  // is picked. At 49 metres that is the file from 20, at 50 the one from 50.
  const lods = [50, 20].map((from) => ({ from, glb: `${from}.glb` }));
  await install(archive('1.10', { models: [{ ...model, lods }] }, { '20.glb': FAR, '50.glb': FAR }));
  await expectInstalled('1.10');
  expect(await documents.exists('packs/yard/old.txt')).toBe(false);
  const guard = packModelResolve('guard');
  expect(guard?.uri).not.toBe(oldUri);
  const files = [10, 20, 49, 50].map((metres) => guard && packModelUriForDist(guard, metres).match(/\w+\.glb/)?.[0]);
  expect(files).toEqual(['guard.glb', '20.glb', '20.glb', '50.glb']);

  await uninstallPack('yard');
  expect(packModelResolve('guard')).toBeUndefined();
  await restart();
  expect([installedPacks(), await documents.list('packs')]).toEqual([[], ['index.json']]);
});

// Each case fails before the switch to the new folder, so the old files are never moved. The sizes
// sit just over the limits: 501 levels against 500, 3 MiB of manifest against 2, 130 MiB of zeros
// against 128. The random bytes don't compress, so a cut at 5000 surely loses the list at the end.
test.each<[string, () => Uint8Array]>([
  ['no levels', () => archive('2', { levels: [] })],
  ['a model outside the pack', () => archive('2', { models: [{ ...model, glb: '../other/a.glb' }] })],
  ['a far model outside the pack', () => archive('2', { models: [{ ...model, lods: [{ from: 9, glb: '/a' }] }] })],
  ['far models that are no list', () => archive('2', { models: [{ ...model, lods: 3 }] })],
  ['a manifest that would slow every start', () => archive('2', { sounds: ['x'.repeat(3 * 1024 * 1024)] })],
  ['more levels than a list can show', () => archive('2', { levels: Array(501).fill({ id: 'a', type: 'wave' }) })],
  ['a model that it lacks', () => archive('2', { models: [model, { ...model, glb: 'b.glb' }] })],
  ['a far model that it lacks', () => archive('2', { models: [{ ...model, lods: [{ from: 9, glb: 'b.glb' }] }] })],
  ['its end cut off between two files', () => splitAtLastFile(archive('2', {}, { last: FAR }))[0]],
  ['a file that it lists and lacks', () => withoutLastFile(archive('2', {}, { last: FAR }))],
  ['a web page for an archive', () => strToU8('<html>Sign in to the hotspot</html>')],
  ['half an archive', () => archive('2', {}, { big: crypto.getRandomValues(new Uint8Array(9000)) }).slice(0, 5000)],
  ['countless files', () => archive('2', {}, Object.fromEntries(Array(2001).fill(strToU8('x')).entries()))],
  ['a bomb', () => archive('2', {}, { zeros: new Uint8Array(130 * 1024 * 1024) })],
])('an update with %s keeps the old version', async (_, broken) => {
  await install(archive('1'));
  await expect(install(broken())).rejects.toThrow();
  await expectInstalled('1');
});

test('an archive too large for the memory is not read', async () => {
  // 2 ** 30 is 1 GiB, eight times the limit. The size has to be asked before the bytes are read,
  // and the download is removed even so.
  jest.spyOn(cache, 'size').mockResolvedValue(2 ** 30);
  const read = jest.spyOn(cache, 'readBytes');
  await expect(install(archive('1'))).rejects.toThrow('too large');
  expect([read.mock.calls, await cache.exists('yard.pack.zip')]).toEqual([[], false]);
});

// An update makes five moves: the old manifest and model go aside, the new ones come in, and the
// index's draft takes its place.
test.each([1, 2, 3, 4, 5])(
  'a disk that fails, or an app that dies, at move %i of an update loses nothing',
  async (nth) => {
    await install(archive('1'));
    const move = documents.move;
    // With one failed move the install itself brings the old files back. When every later move
    // fails too, that repair fails as well, and the next start has to do it from the folder set
    // aside.
    for (const staysDown of [false, true]) {
      let moves = 0;
      const failing = jest.spyOn(documents, 'move').mockImplementation(async (from, to) => {
        moves += 1;
        if (moves === nth || (staysDown && moves > nth)) throw new Error('disk');
        await move(from, to);
      });
      await expect(install(archive('2'))).rejects.toThrow('disk');
      failing.mockRestore();
      if (staysDown) await restart();
      await expectInstalled('1');
    }
  },
);

test('nothing is written outside the pack', async () => {
  // Such files are skipped without a write but still count as unpacked, so the archive passes as
  // complete.
  const strays = ['../x', '/x', 'a/../../x', '..\\x', 'C:/x'].map((path) => [path, strToU8('x')]);
  const writes = jest.spyOn(documents, 'writeBytes');
  await install(archive('1', {}, Object.fromEntries(strays)));
  expect(writes.mock.calls.map(([path]) => path)).toEqual([
    'packs/yard.tmp/manifest.json',
    'packs/yard.tmp/models/guard.glb',
  ]);

  // The last two are plain names, but they would collide with the index and with the staging
  // folder of `yard`.
  for (const id of ['', '.', '..', 'a/b', 'a\\b', 'index.json', 'yard.tmp']) {
    await expect(installPack(id)).rejects.toThrow('bad id');
    await expect(uninstallPack(id)).rejects.toThrow('bad id');
  }
  await expectInstalled('1');
});

test('installs at the same time all reach the index, and a damaged entry costs only itself', async () => {
  // The second `yard` replaces the first and joins the end of the list, hence the order below.
  // `__proto__` would get lost as a key of a plain object.
  const ids = ['yard', '__proto__', 'yard'];
  await Promise.all(ids.map((id) => install(archive('1'), id)));
  const index = JSON.parse(await documents.readText('packs/index.json'));
  // Two entries that can't be used are put in front of the good ones. Loading must drop just
  // these.
  await documents.writeText('packs/index.json', JSON.stringify([{ ...index[0], id: '..' }, null, ...index]));
  await restart();
  expect(installedPacks().map(({ id }) => id)).toEqual(['__proto__', 'yard']);
});

test('a removal waits for the install that is under way', async () => {
  // Both jobs run under the same pack's name, so the removal, asked for second, finds a finished
  // install to remove.
  await Promise.all([install(archive('1')), uninstallPack('yard')]);
  expect([installedPacks(), await documents.list('packs')]).toEqual([[], ['index.json']]);
});

test('the catalogue holds only what can be listed', async () => {
  const yard = { id: 'yard', name: 'Yard', version: '1' };
  jest
    .spyOn(api, 'get')
    .mockResolvedValueOnce({ packs: [null, { id: 3 }, { ...yard, size: 'big' }] })
    .mockResolvedValueOnce(null);
  // A wrong `id` drops the entry, a wrong `size` only the size. An empty answer gives an empty
  // list.
  expect([await fetchPackCatalog(), await fetchPackCatalog()]).toEqual([[yard], []]);
});
