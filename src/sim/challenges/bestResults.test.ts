import type { SecureStorage } from '#/platform/storage/contract';
import type { AttemptResult } from './attemptStore';

const KEY = 'halvorex.sim.challenges';
const OLD = { bestStars: 3, bestHits: 3, bestScore: 900, completed: false };
const PASS = { stars: 2, hits: 7, score: 850, passed: true } as AttemptResult;
const BOTH = { bestStars: 3, bestHits: 7, bestScore: 900, completed: true };

const settle = () => new Promise((done) => setTimeout(done));

/** A start of the app with this text stored, whose first reads fail. */
async function start(text: string, failingReads = 0) {
  jest.resetModules();
  const storage: SecureStorage = require('#/platform/storage/secureStorage').secureStorage;
  await storage.set(KEY, text);
  const read = storage.get;
  for (let n = 0; n < failingReads; n++) jest.spyOn(storage, 'get').mockRejectedValueOnce(new Error('locked'));
  const best: typeof import('./bestResults') = require('./bestResults');
  return { ...best, storedText: () => read(KEY) };
}

test.each([
  ['before the first read has ended', 0],
  ['after a failed read', 1],
])('a finish %s loses no stored result', async (_, failingReads) => {
  const app = await start(JSON.stringify({ a: OLD, b: OLD }), failingReads);
  app.recordResult('a', PASS);
  await settle();
  expect(JSON.parse((await app.storedText()) ?? '')).toEqual({ a: BOTH, b: OLD });
  expect(Object.fromEntries(app.challengePrefsStore.get())).toEqual({ a: BOTH, b: OLD });
});

test('nothing is written over what cannot be read, and the result goes with the next one', async () => {
  const text = JSON.stringify({ a: OLD });
  const app = await start(text, 2);
  app.recordResult('a', PASS);
  await settle();
  expect(await app.storedText()).toBe(text);
  app.recordResult('__proto__', PASS);
  await settle();

  const restarted = await start((await app.storedText()) ?? '');
  await settle();
  const prefs = restarted.challengePrefsStore.get();
  expect(['a', '__proto__', 'constructor'].map((id) => restarted.bestOf(prefs, id).bestScore)).toEqual([900, 850, 0]);
});

test("a pack's level keeps what it had while its id did not name the pack, and nobody else's", async () => {
  const app = await start(JSON.stringify({ own: OLD, 'lvl-100': OLD }));
  await settle();
  const starsOf = (...ids: string[]) => ids.map((id) => app.bestOf(app.challengePrefsStore.get(), id).bestStars);
  const total = () => app.allBests(app.challengePrefsStore.get()).length;
  expect([starsOf('yard/own', 'yard/lvl-100', 'lvl-100'), total()]).toEqual([[3, 0, 3], 2]);

  app.recordResult('yard/own', PASS);
  app.recordResult('yard/lvl-100', PASS);
  await settle();
  expect([starsOf('yard/own', 'yard/lvl-100', 'lvl-100'), total()]).toEqual([[3, 2, 3], 3]);
  expect(JSON.parse((await app.storedText()) ?? '')).toMatchObject({ own: OLD, 'yard/own': BOTH });
});

test.each([
  ['{', []],
  ['[1, 2]', []],
  [JSON.stringify({ a: { ...OLD, bestStars: '3' }, b: OLD, c: null }), ['b']],
])('of %s only the sound entries are read', async (text, ids) => {
  const app = await start(text);
  expect([...(await app.loadChallengePrefs()).keys()]).toEqual(ids);
});
