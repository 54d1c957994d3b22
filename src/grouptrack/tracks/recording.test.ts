/*
 * Runs the recorder and the track store together on a database, under a clock that moves only when
 * a test advances it. The start helper imitates a fresh run of the app: it loads the modules anew,
 * so that nothing they held in memory survives, and it can take over the database of an earlier
 * run. The tests compare what the store gives back with what the recorder tells its listeners,
 * also after a migration or a write has failed.
 */
import { METRES_PER_DEGREE } from '#/core/geo';
import { summarize, type TrackPoint } from './operators';
import type { RecorderStats } from './recorder';

const NOW = 1_800_000_000;

const point = (pubkey: string, sec: number, northM = 0): TrackPoint => ({
  pubkey,
  alias: '',
  isSelf: pubkey === 'me',
  lat: northM / METRES_PER_DEGREE,
  lon: 0,
  t: NOW + sec,
});

/** A new run of the app, on the database of an earlier one or on a new one. */
async function start(earlier?: import('#/platform/storage/contract').Database) {
  // The store keeps its open database in a module variable. Only a fresh module opens again, and
  // with that migrates and purges, so the imports below must come after this.
  jest.resetModules();
  const { sqlite } = await import('#/platform/storage/sqlite');
  const db = earlier ?? (await sqlite.open('tracks'));
  // Makes the store open the very database that the test holds, which lets a test break its
  // methods or pass it on to the next run.
  jest.spyOn(sqlite, 'open').mockResolvedValue(db);
  const store = await import('./trackStore');
  const { TrackRecorder } = await import('./recorder');
  const stored = async () => (await store.pointsFor('g')).map(({ pubkey, t }) => `${pubkey} ${t - NOW}`);
  return { db, store, stored, recorder: new TrackRecorder('g', true) };
}

beforeEach(() => jest.useFakeTimers({ now: NOW * 1000, doNotFake: ['nextTick', 'setImmediate'] }));
afterEach(() => jest.useRealTimers());

test('points come back as they went in, once each, and stay for thirty days', async () => {
  const { db, store } = await start();
  const full = { ...point('me', 5), alias: 'Dana', acc: 4, hdg: 0, spd: 0, alt: -2.5 };
  // The third point has the same group, key and second as the first, so it is ignored and latitude
  // 9 never shows up.
  await store.appendBatch('g', [full, point('wolf', 1), { ...full, lat: 9 }]);
  // One second past the limit and exactly on it: the purge deletes only what is older, so one of
  // the two stays. It runs on opening, hence the second start below.
  await store.appendBatch('old', [point('me', -30 * 86_400 - 1), point('me', -30 * 86_400)]);
  await store.appendBatch('meanwhile', [point('bear', 3)]);
  expect(await store.pointsFor('g')).toStrictEqual([point('wolf', 1), full]);
  await store.deleteRecording('meanwhile');

  const { store: later } = await start(db);
  expect(await later.recordedGroups()).toEqual([
    { groupId: 'g', points: 2, operators: 2, firstT: NOW + 1, lastT: NOW + 5 },
    expect.objectContaining({ groupId: 'old', points: 1 }),
  ]);
  await later.deleteRecording('old');
  expect([await later.hasPoints('old'), await later.hasPoints('g')]).toEqual([false, true]);
});

test('a file whose unique index could not be made is mended in the next run', async () => {
  const { db, store } = await start();
  const { exec } = db;
  // Only the second migration contains this word, so the table is still made and the version stops
  // at 1.
  db.exec = (sql) => (sql.includes('UNIQUE') ? Promise.reject(new Error('disk full')) : exec(sql));
  // Without the unique index both rows of the same second go in. The next run deletes the one with
  // the higher id, so the point at 0 m is left.
  await store.appendBatch('g', [point('me', 0), point('me', 0, 50)]);
  expect(await db.first('PRAGMA user_version')).toEqual({ user_version: 1 });

  db.exec = exec;
  expect(await (await start(db)).store.pointsFor('g')).toEqual([point('me', 0)]);
  expect(await db.first('PRAGMA user_version')).toEqual({ user_version: 2 });
});

test('the recorder thins, counts and writes after 20 s or 25 points', async () => {
  const { recorder, stored } = await start();
  let stats: RecorderStats | undefined;
  // A listener is called on subscribing, so an error that got through would end the test right
  // here.
  recorder.subscribe(() => {
    throw new Error('A listener that fails stops no other');
  });
  recorder.subscribe((told) => {
    stats = told;
  });
  // Compared with the last point kept, 50 m after 7 s comes too soon, and 6 m after 8 s is taken.
  // Then 3 m after 59 s is too little, but after 60 s the time alone is enough. That last step is
  // too short to count as movement, so the distance stays at 6 m.
  const offered = [point('me', 0), point('me', 7, 50), point('me', 8, 6), point('me', 67, 9), point('me', 68, 9)];
  for (const one of offered) recorder.sample(one);
  expect(stats).toEqual({ recording: true, points: 3, selfDistanceM: expect.closeTo(6) });
  // The first sample sets the timer and later ones don't restart it, so the 20 s count from there.
  await jest.advanceTimersByTimeAsync(19_999);
  expect(await stored()).toEqual([]);
  await jest.advanceTimersByTimeAsync(1);
  expect(await stored()).toEqual(['me 0', 'me 8', 'me 68']);

  // The 25th point fills the buffer and starts the write without the timer: 3 + 25 = 28 points.
  for (let peer = 0; peer < 25; peer++) recorder.sample(point(`peer${peer}`, 70));
  await jest.advanceTimersByTimeAsync(0);
  expect(await stored()).toHaveLength(28);
  recorder.setEnabled(false);
  recorder.sample(point('me', 500));
  expect(stats).toMatchObject({ recording: false, points: 28 });
});

test('stopping in the middle of a write that fails loses no point', async () => {
  const { db, recorder, stored } = await start();
  // Only the first write fails.
  jest.spyOn(db, 'transaction').mockRejectedValueOnce(new Error('busy'));
  recorder.sample(point('wolf', 0));
  void recorder.flush();
  // Taken while that write is still running. The failed batch goes back in front of it, and stop
  // waits for the failure before it writes both.
  recorder.sample(point('bear', 0));
  await recorder.stop();
  expect(await stored()).toEqual(['wolf 0', 'bear 0']);
});

test('a seeded recorder goes on from what is stored', async () => {
  const { recorder } = await start();
  const told = jest.fn();
  recorder.subscribe(told);
  // The seed gives 3 points and 30 m, and the empty one after it must not reset them. The wolf
  // hasn't moved in 15 s and is dropped, while the last sample adds one point and 10 m.
  recorder.seedFromStored([point('me', 0), point('wolf', 5), point('me', 10, 30)]);
  recorder.seedFromStored([]);
  recorder.sample(point('wolf', 20));
  recorder.sample(point('me', 20, 40));
  expect(told).toHaveBeenLastCalledWith({ recording: true, points: 4, selfDistanceM: expect.closeTo(40) });
});

test('the distance while a group runs is the one that its recording shows', async () => {
  const { recorder } = await start();
  const earlierKey = { isSelf: true, pubkey: 'me before I left' };
  // Two own tracks under different keys, of 30 m and 20 m. The way between them must not count, so
  // the sum is 50 m.
  const stored = [
    point('me', 100),
    point('me', 110, 30),
    ...[0, 20].map((m) => ({ ...point('', m, m), ...earlierKey })),
  ];
  recorder.seedFromStored(stored);
  expect(recorder.current().selfDistanceM).toBeCloseTo(50);
  // About 197 m/s out and nearly as fast back. The live sum must treat such steps just as the
  // summary of the same points does.
  const jump = [point('me', 120, 2000), point('me', 130, 35)];
  for (const one of jump) recorder.sample(one);
  const shown = summarize([...stored, ...jump]).reduce((sum, { distanceM }) => sum + distanceM, 0);
  expect(recorder.current().selfDistanceM).toBeCloseTo(shown);
});
