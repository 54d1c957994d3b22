/*
 * Keeps the recorded points of all groups in one SQLite file and reads them back by group. The
 * first read or write opens the file, brings its schema up to date and deletes points past their
 * retention; later calls share that database. Writes also pass through runExclusive under the
 * file's name, and reads don't. Where no database is available, reads give an empty list and
 * writes do nothing.
 */
import { conf } from '#/core/conf';
import { available, getDb, runMigrations } from '#/core/db';
import { logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import type { Database } from '#/platform/storage/contract';
import type { TrackPoint } from './operators';
import { COLUMNS, type PointRow, pointOf } from './pointRow';
import { nowSec } from './time';

const FILE = 'halvorex-grouptrack-track.db';

export interface RecordingSummary {
  groupId: string;
  points: number;
  operators: number;
  firstT: number;
  lastT: number;
}

const CREATE_TABLE = `
  PRAGMA journal_mode = WAL;
  CREATE TABLE IF NOT EXISTS track_point (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    group_id TEXT NOT NULL,
    pubkey TEXT NOT NULL,
    alias TEXT,
    is_self INTEGER NOT NULL DEFAULT 0,
    lat REAL NOT NULL,
    lon REAL NOT NULL,
    acc REAL,
    hdg REAL,
    spd REAL,
    alt REAL,
    t INTEGER NOT NULL
  );
  CREATE INDEX IF NOT EXISTS idx_track_point_group ON track_point (group_id, pubkey, t);
  CREATE INDEX IF NOT EXISTS idx_track_point_t ON track_point (t);`;

/**
 * The DELETE has to come first, as a unique index can't be made over duplicates. Of the points
 * with the same group, key and second, the one stored first stays.
 */
const ONE_POINT_A_SECOND = `
  DELETE FROM track_point WHERE id NOT IN (SELECT MIN(id) FROM track_point GROUP BY group_id, pubkey, t);
  CREATE UNIQUE INDEX IF NOT EXISTS idx_track_point_uniq ON track_point (group_id, pubkey, t);`;

async function prepare(): Promise<Database> {
  const db = await getDb(FILE);
  const steps = [() => db.exec(CREATE_TABLE), () => db.exec(ONE_POINT_A_SECOND)];
  // Nothing works without the table, so a failure here makes the opening fail. The steps after it
  // are only logged.
  await runMigrations(db, steps.slice(0, 1));
  // Recording works without the unique index, and the next run tries again.
  await runMigrations(db, steps).catch((error) => logError('grouptrack.track.migrate_v2', error));
  // Runs once per opening and over all groups. A point exactly at the limit stays, and a long
  // recording can lose just its beginning.
  await db
    .run('DELETE FROM track_point WHERE t < ?', [nowSec() - conf.groupTrack.record.retentionDays * 86_400])
    .catch((error) => logError('grouptrack.track.purge', error));
  return db;
}

/**
 * Holds the promise and not the database, so that calls which arrive during the opening wait for
 * the same one instead of preparing twice.
 */
let opening: Promise<Database> | undefined;

function open(): Promise<Database> {
  opening ??= runExclusive(FILE, prepare);
  return opening;
}

async function read<Result>(sql: string, params?: string[]): Promise<Result[]> {
  return available() ? (await open()).all<Result>(sql, params) : [];
}

async function write(job: (db: Database) => Promise<unknown>): Promise<void> {
  if (!available()) return;
  const db = await open();
  await runExclusive(FILE, () => job(db));
}

function insert(db: Database, groupId: string, point: TrackPoint) {
  const { pubkey, alias, isSelf, lat, lon, acc, hdg, spd, alt, t } = point;
  // Must match COLUMNS in order, with the group in front: eleven values for eleven placeholders.
  // Readings that are undefined are bound as NULL below, while a speed or course of 0 stays 0.
  const values = [groupId, pubkey, alias, Number(isSelf), lat, lon, acc, hdg, spd, alt, t];
  return db.run(
    `INSERT OR IGNORE INTO track_point (group_id, ${COLUMNS}) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    values.map((value) => value ?? null),
  );
}

/** All or nothing. A point that is stored already is skipped: the feed and the background task may both have seen it. */
export async function appendBatch(groupId: string, points: readonly TrackPoint[]): Promise<void> {
  // An empty batch doesn't even open the database.
  if (points.length === 0) return;
  await write((db) =>
    db.transaction(async () => {
      // One after the other inside the transaction: if one insert fails, the error leaves the
      // callback and the whole batch is undone, so the recorder can offer it again.
      for (const point of points) await insert(db, groupId, point);
    }),
  );
}

// Along the index of time, which is nearly the order in the file. By the group's index, a large recording would be read
// from the disk once for each operator, and then be sorted.
const POINTS_OF_GROUP = `
  SELECT ${COLUMNS} FROM track_point INDEXED BY idx_track_point_t
  WHERE group_id = ?1
    AND t >= (SELECT MIN(t) FROM track_point WHERE group_id = ?1)
    AND t <= (SELECT MAX(t) FROM track_point WHERE group_id = ?1)
  ORDER BY t`;

/** In rising time. */
export async function pointsFor(groupId: string): Promise<TrackPoint[]> {
  // A single parameter is enough, because the query refers to it as ?1 in all three places. For an
  // unknown group MIN and MAX are NULL, no row matches and the list is empty.
  return (await read<PointRow>(POINTS_OF_GROUP, [groupId])).map(pointOf);
}

/** The one with the latest point first. */
export const recordedGroups = () =>
  read<RecordingSummary>(`
    SELECT group_id AS groupId, COUNT(*) AS points, COUNT(DISTINCT pubkey) AS operators, MIN(t) AS firstT, MAX(t) AS lastT
    FROM track_point GROUP BY group_id ORDER BY lastT DESC`);

/**
 * LIMIT 1 stops at the first row, so a large recording costs no more than a small one.
 */
export const hasPoints = async (groupId: string) =>
  (await read('SELECT 1 FROM track_point WHERE group_id = ? LIMIT 1', [groupId])).length > 0;

export const deleteRecording = (groupId: string) =>
  write((db) => db.run('DELETE FROM track_point WHERE group_id = ?', [groupId]));
