import { addColumn, available, getDb, runMigrations } from '#/core/db';
import { runExclusive } from '#/core/exclusive';
import { parseJson } from '#/core/json';
import { nowSec } from '#/grouptrack/tracks/time';
import type { Database, SqlValue } from '#/platform/storage/contract';

const FILE = 'halvorex-grouptrack.db';

/** A group that this phone created or joined. Times are epoch seconds; the secret key is in secure storage. */
export interface GroupSessionRow {
  group_id: string;
  role: 'owner' | 'member';
  name: string | null;
  alias: string | null;
  owner_pubkey: string;
  my_pubkey: string;
  relays: string[];
  created_at: number;
  expires_at: number;
  status: 'active' | 'ended';
  last_active_at: number;
  recording: boolean;
}

type StoredRow = Omit<GroupSessionRow, 'relays' | 'recording'> & { relays: string; recording: number };

export const migrate = (db: Database) =>
  runMigrations(db, [
    () =>
      db.exec(`PRAGMA journal_mode = WAL;
        CREATE TABLE IF NOT EXISTS group_session (
          group_id TEXT PRIMARY KEY, role TEXT NOT NULL, name TEXT, alias TEXT, owner_pubkey TEXT NOT NULL,
          my_pubkey TEXT NOT NULL, relays TEXT NOT NULL, created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL,
          status TEXT NOT NULL, last_active_at INTEGER NOT NULL);
        CREATE INDEX IF NOT EXISTS idx_group_session_created ON group_session (created_at DESC);`),
    () => addColumn(db, 'group_session', 'recording', 'INTEGER NOT NULL DEFAULT 0'),
  ]);

let opened: Promise<Database> | undefined;

function database(): Promise<Database> {
  opened ??= getDb(FILE).then(async (db) => {
    await migrate(db);
    return db;
  });
  return opened;
}

async function write(sql: string, params: SqlValue[]): Promise<void> {
  if (!available()) return;
  const db = await database();
  await runExclusive(FILE, () => db.run(sql, params));
}

function fromStored(row: StoredRow): GroupSessionRow {
  const relays = parseJson(row.relays);
  return {
    ...row,
    relays: Array.isArray(relays) ? relays.filter((relay) => typeof relay === 'string') : [],
    recording: row.recording === 1,
  };
}

async function newestFirst(condition: string, params: SqlValue[] = []): Promise<GroupSessionRow[]> {
  if (!available()) return [];
  const db = await database();
  const sql = `SELECT * FROM group_session ${condition} ORDER BY created_at DESC`;
  return (await db.all<StoredRow>(sql, params)).map(fromStored);
}

/** Replaces the row of the same group. */
export const record = (row: GroupSessionRow) =>
  write(
    `INSERT OR REPLACE INTO group_session (group_id, role, name, alias, owner_pubkey, my_pubkey, relays, created_at,
      expires_at, status, last_active_at, recording) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    [
      row.group_id,
      row.role,
      row.name,
      row.alias,
      row.owner_pubkey,
      row.my_pubkey,
      JSON.stringify(row.relays),
      row.created_at,
      row.expires_at,
      row.status,
      row.last_active_at,
      Number(row.recording),
    ],
  );

export const setRecording = (groupId: string, on: boolean) =>
  write('UPDATE group_session SET recording = ? WHERE group_id = ?', [Number(on), groupId]);

export const markEnded = (groupId: string) =>
  write("UPDATE group_session SET status = 'ended', last_active_at = ? WHERE group_id = ?", [nowSec(), groupId]);

export const remove = (groupId: string) => write('DELETE FROM group_session WHERE group_id = ?', [groupId]);

/** Gives the ids of the groups that it deleted. */
export async function clearEnded(): Promise<string[]> {
  if (!available()) return [];
  const db = await database();
  return runExclusive(FILE, async () => {
    const ended = await db.all<{ group_id: string }>("SELECT group_id FROM group_session WHERE status = 'ended'");
    await db.run("DELETE FROM group_session WHERE status = 'ended'");
    return ended.map((row) => row.group_id);
  });
}

export const list = () => newestFirst('');

export const activeResumable = async (now: number): Promise<GroupSessionRow | null> =>
  (await newestFirst("WHERE status = 'active' AND expires_at > ?", [now]))[0] ?? null;

export const get = async (groupId: string): Promise<GroupSessionRow | null> =>
  (await newestFirst('WHERE group_id = ?', [groupId]))[0] ?? null;
