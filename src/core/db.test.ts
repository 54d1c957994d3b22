/*
 * Checks that queued writes stay whole, that a connection is opened once, and that missing SQLite
 * is reported. The module under test remembers its connections and whether SQLite is present, so
 * the tests share that state: `x.db` stays failed after the second one, and the last needs a fresh
 * copy of the module.
 */
import { sqlite } from '#/platform/storage/sqlite';
import { available, getDb } from './db';
import { runExclusive } from './exclusive';

test('writes run one after another, and a failed one stops nobody', async () => {
  const db = await getDb('log.db');
  await db.exec('CREATE TABLE entry (step TEXT)');
  const write = (step: string) =>
    runExclusive('log.db', () =>
      db.transaction(async () => {
        await db.run('INSERT INTO entry VALUES (?)', [`${step} begins`]);
        // Gives the other writes a chance to start in the middle of this transaction; without the
        // queue their rows would mix with these.
        await new Promise((resolve) => setTimeout(resolve, 5));
        if (step === 'b') throw new Error('full');
        await db.run('INSERT INTO entry VALUES (?)', [`${step} ends`]);
      }),
    );
  const outcomes = await Promise.allSettled([write('a'), write('b'), write('c')]);
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled']);
  expect((await db.all<{ step: string }>('SELECT step FROM entry')).map(({ step }) => step)).toEqual([
    'a begins',
    'a ends',
    'c begins',
    'c ends',
  ]);
});

test('a file is opened once, even when that failed', async () => {
  expect(available()).toBe(true);
  const open = jest.spyOn(sqlite, 'open').mockRejectedValue(new Error('locked'));
  await expect(Promise.all([getDb('x.db'), getDb('x.db')])).rejects.toThrow('locked');
  await expect(getDb('x.db')).rejects.toThrow('locked');
  // Three calls share one attempt because the promise itself is stored, rejected or not.
  expect(open).toHaveBeenCalledTimes(1);
});

test('without SQLite the caller is told', async () => {
  await jest.isolateModulesAsync(async () => {
    jest.doMock('#/platform/storage/sqlite', () => ({ sqlite: { isAvailable: () => false } }));
    const db: typeof import('./db') = require('./db');
    expect(db.available()).toBe(false);
    await expect(db.getDb('x.db')).rejects.toThrow('SQLite is unavailable');
  });
});
