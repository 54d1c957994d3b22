/*
 * Runs the ruleset cache, its refresh and the choice of the country in force against a mocked
 * api.get and the storage from platform/testing. A test publishes what the server has, calls the
 * module and compares the result, the paths asked for or the copy left on the device. Where order
 * matters, later holds an answer back. Storage is emptied before each test, but the module's store
 * and counters live on, so a test that reads the country in force resolves one first.
 */
import { RAU_CATEGORIES } from '#/ballistics/rau';
import { ApiError, api } from '#/core/api';
import { documents } from '#/platform/testing/files';
import { secureStorage } from '#/platform/testing/secureStorage';
import {
  cachedRegulation,
  forgetRegulation,
  hasCachedRegulation,
  hasRegulationDoc,
  type RegulationDoc,
  refreshRegulation,
  regulationCategories,
  resolveRegulation,
} from './regulation';

jest.mock('#/core/diagnostics/log', () => ({ log: { warn: jest.fn() } }));

const get = jest.spyOn(api, 'get');
const asked = () => get.mock.calls.map(([path]) => path);

const ruleset = (title: string, more?: Partial<RegulationDoc>): RegulationDoc => ({
  title,
  updated_at: `stamp of ${title}`,
  body: `# ${title}`,
  categories: [{ key: title, color: 'white', fps020: 350, medM: 5, fireMode: 'semi' }],
  ...more,
});

/**
 * Has no fireMode, so the check of the whole document fails on it; the cast gets it past the
 * compiler.
 */
const MODELESS = { key: 'r1', color: 'white', fps020: 350, medM: 5 } as never;

/** Answers by country and language, as in "AR en"; what isn't there is not published. */
function publish(rulesets: Record<string, RegulationDoc | Error | Promise<RegulationDoc>>) {
  // The reset also drops the recorded calls, so asked() counts from the latest publish.
  get.mockReset();
  get.mockImplementation(async (path) => {
    // "/regulations/AR?meta=1&lang=en" gives "AR" and "en", which are joined to the key "AR en".
    const [, country, lang] = /^\/regulations\/(.+)\?.*lang=(.+)$/.exec(path) ?? [];
    // Awaiting takes a plain ruleset and a promise from later() alike; the latter keeps the
    // request open.
    const found = await rulesets[`${country} ${lang}`];
    if (found instanceof Error) throw found;
    if (!found) throw new ApiError('no_ruleset', 404);
    const { body, ...meta } = found;
    return { regulation: path.includes('meta=1') ? meta : found };
  });
}

/** Lets the test decide when the server answers. */
function later() {
  let answer: (doc: RegulationDoc) => void = () => {};
  const promise = new Promise<RegulationDoc>((resolve) => {
    answer = resolve;
  });
  // A promise runs its executor at once, so answer is already the real resolve here and not the
  // empty placeholder.
  return { promise, answer };
}

/**
 * Gives the pending steps, such as reading the device's copy, time to run until a held-back answer
 * stops them.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 5));

beforeEach(() => {
  secureStorage.clear();
  documents.clear();
});

test('downloads a ruleset once for each edition', async () => {
  const meta = '/regulations/AR?meta=1&lang=en';
  const full = '/regulations/AR?lang=en';
  publish({ 'AR en': ruleset('first') });
  expect(await refreshRegulation(' ar ', 'en')).toEqual(ruleset('first'));
  expect(await refreshRegulation('AR', 'en')).toEqual(ruleset('first'));
  // The first refresh finds no copy and asks for stamp and text; the second finds the same stamp
  // and stops there.
  expect(asked()).toEqual([meta, full, meta]);

  // The index still lists the country, but an entry without its file counts as no copy, so the
  // text is fetched again although the stamp is unchanged.
  await documents.remove('regulation-AR.md');
  expect(await hasCachedRegulation('AR')).toBe(false);
  await refreshRegulation('AR', 'en');
  expect(asked().slice(3)).toEqual([meta, full]);
  expect(await hasCachedRegulation('AR')).toBe(true);

  publish({ 'AR en': ruleset('second') });
  await refreshRegulation('AR', 'en');
  expect(asked()).toEqual([meta, full]);
  expect(await cachedRegulation('AR')).toEqual(ruleset('second'));
});

test.each([null, undefined, '', 'A', 'ARG', '..', 'A/', '/A'])('asks nobody about the country %j', async (code) => {
  publish({});
  // Watching the storage as well shows that a bad code is turned away before the index is read,
  // not merely before the request.
  const read = jest.spyOn(secureStorage, 'get');
  expect([await cachedRegulation(code), await refreshRegulation(code, 'en')]).toEqual([null, null]);
  await forgetRegulation(code ?? '');
  expect(get).not.toHaveBeenCalled();
  expect(read).not.toHaveBeenCalled();
  read.mockRestore();
});

// The last column tells whether the old copy survives. A 404 removes it; other failures are logged
// and leave it, including a new edition that fails the check, since nothing is written before
// that.
test.each([
  ['is withdrawn', new ApiError('no_ruleset', 404), false],
  ['cannot be asked for', new ApiError('err_network', 0), true],
  ['comes without a text', { ...ruleset('broken'), body: undefined } as unknown as RegulationDoc, true],
  ['is endless', ruleset('broken', { body: 'x'.repeat(300_001) }), true],
  ['has a title that is no text', ruleset('broken', { title: {} as never }), true],
  ['has a category without a fire mode', ruleset('broken', { categories: [MODELESS] }), true],
])('a ruleset that %s', async (_, answer, stays) => {
  // The second country shows that removing one ruleset leaves the others in the index.
  publish({ 'AR en': ruleset('old'), 'ES en': ruleset('other') });
  await refreshRegulation('AR', 'en');
  await refreshRegulation('ES', 'en');
  publish({ 'AR en': answer });
  expect(await refreshRegulation('AR', 'en')).toBeNull();
  expect(await cachedRegulation('AR')).toEqual(stays ? ruleset('old') : null);
  expect(await cachedRegulation('ES')).toEqual(ruleset('other'));
});

test('a damaged copy on the device counts as none, and the same edition is fetched again', async () => {
  // The stored entry bears the stamp that the server will name. As the copy fails its check, there
  // is no stamp to compare and the full text is requested.
  const { body, ...entry } = ruleset('first', { categories: [MODELESS] });
  await documents.writeText('regulation-ES.md', body);
  await secureStorage.set('halvorex.regulation.index', JSON.stringify({ ES: entry }));
  expect(await cachedRegulation('ES')).toBeNull();
  publish({ 'ES en': ruleset('first') });
  expect(await refreshRegulation('ES', 'en')).toEqual(ruleset('first'));
});

test('downloads that overlap keep each country, and of one country the edition asked for last', async () => {
  const german = later();
  publish({ 'AR en': ruleset('AR'), 'ES en': ruleset('ES'), 'DE de': german.promise, 'DE en': ruleset('DE') });
  // Takes its request number before the English one but is answered after it. Its caller still
  // gets the German text, while keep refuses to store it over the later request.
  const first = refreshRegulation('DE', 'de');
  await Promise.all(['AR', 'ES', 'DE'].map((code) => refreshRegulation(code, 'en')));
  german.answer(ruleset('DE auf Deutsch'));
  expect(await first).toEqual(ruleset('DE auf Deutsch'));
  expect(await Promise.all(['AR', 'ES', 'DE'].map(cachedRegulation))).toEqual(
    ['AR', 'ES', 'DE'].map((c) => ruleset(c)),
  );
});

test('the last resolved country is the one in force', async () => {
  const slow = later();
  publish({ 'ES en': slow.promise, 'DE en': ruleset('DE') });
  const spain = resolveRegulation('Spain', 'en');
  await resolveRegulation('Alemania', 'en');
  // Spain's answer comes when a newer resolution has begun, so its show does nothing.
  slow.answer(ruleset('ES'));
  await spain;
  expect(regulationCategories()).toEqual(ruleset('DE').categories);
});

test('the copy on the device is in force until the server answers, and without an answer', async () => {
  const edition = later();
  publish({ 'ES en': ruleset('old') });
  await resolveRegulation('Spain', 'en');
  // Clears the country in force but not the device, so the next resolution of Spain has to start
  // from the stored copy.
  await resolveRegulation(null, 'en');
  expect([regulationCategories(), hasRegulationDoc()]).toEqual([null, false]);

  publish({ 'ES en': edition.promise });
  const resolving = resolveRegulation('Spain', 'en');
  await settled();
  expect(regulationCategories()).toEqual(ruleset('old').categories);
  edition.answer(ruleset('new'));
  await resolving;
  expect(regulationCategories()).toEqual(ruleset('new').categories);

  // The refresh gives null, and resolveRegulation reads the device's copy once more instead of
  // clearing the rules.
  publish({ 'ES en': new ApiError('err_network', 0) });
  await resolveRegulation('Spain', 'en');
  expect(regulationCategories()).toEqual(ruleset('new').categories);
});

// An empty list counts like a missing one. Argentina then falls back on the built-in table, while
// other countries get null, even with a ruleset in force.
test.each([
  ['Argentina', {}, RAU_CATEGORIES],
  ['Argentina', { 'AR en': ruleset('AR', { categories: [] }) }, RAU_CATEGORIES],
  ['Germany', { 'DE en': ruleset('DE', { categories: undefined }) }, null],
  ['Atlantis', {}, null],
])('%s without categories of its own', async (country, rulesets, categories) => {
  publish(rulesets);
  await resolveRegulation(country, 'en');
  expect(regulationCategories()).toEqual(categories);
});
