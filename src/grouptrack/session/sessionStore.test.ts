import { getDb } from '#/core/db';
import { activeResumable, clearEnded, get, list, markEnded, record } from './sessionStore';

test('a file of version 1 is brought up to date, and the newest unexpired session is the one to resume', async () => {
  const db = await getDb('halvorex-grouptrack.db');
  await db.exec(`CREATE TABLE group_session (
      group_id TEXT PRIMARY KEY, role TEXT, name TEXT, alias TEXT, owner_pubkey TEXT, my_pubkey TEXT, relays TEXT,
      created_at INTEGER, expires_at INTEGER, status TEXT, last_active_at INTEGER);
    INSERT INTO group_session VALUES ('old', 'owner', NULL, NULL, 'o', 'o', '{broken', 1, 200, 'active', 1);
    PRAGMA user_version = 1;`);
  const [old] = await list();
  expect(old).toMatchObject({ relays: [], recording: false });

  const newer = { ...old, group_id: 'new', created_at: 2, expires_at: 100, relays: ['wss://a'], recording: true };
  await record(newer);
  expect([await activeResumable(99), await activeResumable(100)]).toEqual([newer, old]);

  await markEnded('new');
  expect(await activeResumable(99)).toEqual(old);
  await record(newer);
  expect(await clearEnded()).toEqual([]);
  await markEnded('old');
  expect([await clearEnded(), await get('old')]).toEqual([['old'], null]);
});
