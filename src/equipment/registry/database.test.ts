import type { Database } from '#/platform/storage/contract';
import { sqlite } from '#/platform/storage/sqlite';
import { migrate } from './database';

const LATEST = 9;
const TABLES = ['marcadora', 'chrono_session', 'maintenance_event', 'bb_test', 'usage_log'];
const versionOf = async (db: Database) =>
  (await db.first<{ user_version: number }>('PRAGMA user_version'))?.user_version;
const schemaOf = (db: Database) =>
  db.all('SELECT m.type, m.name, c.name AS column, c.type AS kind FROM sqlite_master m, pragma_table_xinfo(m.name) c');

/** Fails like a phone that dies: from the given write on, nothing is written any more. */
function dyingAt(db: Database, write: number): Database {
  let writes = 0;
  return {
    ...db,
    exec: (sql) => (writes++ < write ? db.exec(sql) : Promise.reject(new Error('power lost'))),
  };
}

test('a new file gets every table, and a current one is left alone', async () => {
  const db = await sqlite.open('new.db');
  await migrate(db);
  const columns = await db.all<{ name: string }>('PRAGMA table_info(marcadora)');
  expect(columns.map(({ name }) => name).join(' ')).toBe(
    'id name brand kind replica_model_key photo_uri acquired_on status setup_json build_json provenance_json notes ' +
      'created_at updated_at invoice_uri invoice_kind acoustic_json optical_offset_fps optical_ref_fps ' +
      'optical_calibrated_at sight_json hop_json',
  );
  expect(await versionOf(db)).toBe(LATEST);
  await migrate(dyingAt(db, 0));

  await db.exec('PRAGMA user_version = 12');
  await migrate(dyingAt(db, 0));
  expect(await versionOf(db)).toBe(12);
});

test('an update cut short anywhere loses no row, and the next start ends it', async () => {
  const whole = await sqlite.open('whole.db');
  await migrate(whole);
  const seenVersions = new Set<number | undefined>();

  for (let write = 1; ; write++) {
    const db = await sqlite.open(`cut-${write}.db`);
    const cut = await migrate(dyingAt(db, write)).then(
      () => false,
      () => true,
    );
    if (!cut) break;
    seenVersions.add(await versionOf(db));
    const present = (await db.all<{ name: string }>('SELECT name FROM sqlite_master')).map(({ name }) => name);
    const filled = TABLES.filter((table) => present.includes(table));
    for (const table of filled) await db.run(`INSERT INTO ${table} (id) VALUES (?)`, [`${table} of write ${write}`]);

    await migrate(db);
    expect(await versionOf(db)).toBe(LATEST);
    expect(await schemaOf(db)).toEqual(await schemaOf(whole));
    for (const table of filled) {
      expect(await db.all(`SELECT id FROM ${table}`)).toEqual([{ id: `${table} of write ${write}` }]);
    }
  }
  expect([...seenVersions]).toEqual([...Array(LATEST).keys()]);
});
