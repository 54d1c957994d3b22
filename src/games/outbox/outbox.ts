/*
 * Stores position fixes in a database table until the server has taken them, and sends them with
 * the token of the user who took them. enqueueFix adds a row and trims the table; drain lists the
 * due rows of the current user; processOne posts each one and then deletes it, delays it or gives
 * it up. The variables of the module keep the table's creation, the running drain and the
 * listeners single. Without a database, a fix is posted once and not kept.
 */
import { readToken } from '#/account/deviceCredentials';
import { getUser, onUserChange } from '#/account/session';
import { api, apiPath } from '#/core/api';
import { conf } from '#/core/conf';
import { available, getDb } from '#/core/db';
import { logError } from '#/core/diagnostics/log';
import { isOnline, onOnlineChange } from '#/core/online';
import type { Database } from '#/platform/storage/contract';
import { appState } from '#/platform/system/appState';

export interface TrackFix {
  lat: number;
  lng: number;
  accuracy?: number;
  heading?: number;
  captured_at: string;
}

interface Row {
  game: string;
  payload: string;
  attempts: number;
}

const { outboxBackoffBaseMs, outboxBackoffMaxMs, outboxMaxAttempts, outboxMaxRows } = conf.network;

// Rows outlive a sign-out. `owner` keeps them for the user who took them, and from whoever signs in next.
const TABLE = `CREATE TABLE IF NOT EXISTS fixes (
  id TEXT PRIMARY KEY, game TEXT NOT NULL, payload TEXT NOT NULL,
  attempts INTEGER NOT NULL DEFAULT 0, next_attempt_at INTEGER NOT NULL DEFAULT 0, last_error TEXT,
  created_at INTEGER NOT NULL, owner TEXT NOT NULL)`;

let tableReady: Promise<void> | null = null;
let draining = false;
let driverInstalled = false;

async function open(): Promise<Database> {
  const db = await getDb('outbox.db');
  // The promise is kept, so calls that overlap share one creation. A failure clears it, and the
  // next call tries again.
  tableReady ??= db.exec(TABLE).catch((error) => {
    tableReady = null;
    throw error;
  });
  await tableReady;
  return db;
}

function currentOwner(): string | null {
  const user = getUser();
  return user && String(user.id);
}

export const postTrack = (game: string, fix: TrackFix, token?: string) =>
  api.post(apiPath`/games/${game}/track`, fix, token);

export async function enqueueFix(game: string, fix: TrackFix): Promise<void> {
  const owner = currentOwner();
  // The owner column takes no null, and a row without an owner would never be picked by drain.
  if (owner === null) return;
  if (!available()) return void (await postTrack(game, fix).catch(() => {}));
  try {
    const now = Date.now();
    // The random part tells apart fixes of the same millisecond; a repeated primary key would make
    // the insert fail.
    const id = `fix_${now}_${Math.floor(Math.random() * 1e9).toString(36)}`;
    const db = await open();
    const row = [id, game, JSON.stringify(fix), now, owner];
    await db.run('INSERT INTO fixes (id, game, payload, created_at, owner) VALUES (?, ?, ?, ?, ?)', row);
    // Skips the newest rows up to the limit and deletes the rest, counted over all owners
    // together. SQLite takes an OFFSET only after a LIMIT, and -1 means no limit.
    await db.run(
      'DELETE FROM fixes WHERE id IN (SELECT id FROM fixes ORDER BY created_at DESC, rowid DESC LIMIT -1 OFFSET ?)',
      [outboxMaxRows],
    );
  } catch (error) {
    logError('outbox.enqueue', error);
  }
  if (isOnline()) void drain();
}

/** Sends what is due of the signed-in user's fixes, the oldest first. */
export async function drain(): Promise<void> {
  const owner = currentOwner();
  if (owner === null || draining || !available()) return;
  // Set before the first await, so no other call can get in between the test and this line.
  draining = true;
  try {
    const token = await readToken();
    // The user can change while the token is being read. Going on would send one user's fixes with
    // another's token.
    if (!token || owner !== currentOwner()) return;
    const db = await open();
    const due = await db.all<{ id: string }>(
      'SELECT id FROM fixes WHERE owner = ? AND next_attempt_at <= ? ORDER BY created_at, rowid',
      [owner, Date.now()],
    );
    // One at a time, to keep the order. The catch sits inside the loop, so a database error on one
    // row does not hold up the rest.
    for (const { id } of due) await processOne(db, id, token).catch((error) => logError('outbox.drain', error));
  } catch (error) {
    logError('outbox.drain', error);
  } finally {
    draining = false;
  }
}

async function processOne(db: Database, id: string, token: string): Promise<void> {
  const row = await db.first<Row>('SELECT game, payload, attempts FROM fixes WHERE id = ?', [id]);
  // enqueueFix can trim the row away between the listing and its turn.
  if (!row) return;
  const remove = () => db.run('DELETE FROM fixes WHERE id = ?', [id]);
  try {
    // Deleted only once the post has succeeded, so a fix whose answer got lost is sent again. A
    // payload that cannot be parsed counts as a failed attempt too.
    await postTrack(row.game, JSON.parse(row.payload), token);
    await remove();
  } catch (error) {
    const attempts = row.attempts + 1;
    if (attempts >= outboxMaxAttempts) {
      await remove();
      return logError('outbox.drop', error, { id, attempts });
    }
    await db.run('UPDATE fixes SET attempts = ?, next_attempt_at = ?, last_error = ? WHERE id = ?', [
      attempts,
      Date.now() + backoffMs(attempts),
      (error instanceof Error && error.message) || String(error),
      id,
    ]);
  }
}

/**
 * Doubles with each failure, stops at the maximum and is then spread by a fifth either way. With a
 * base of 3000 the third failure gives 12000, so the wait lies between 9600 and 14400. The cap
 * comes before the spread, so a wait can exceed the maximum by a fifth.
 */
function backoffMs(failures: number): number {
  const delay = Math.min(outboxBackoffBaseMs * 2 ** (failures - 1), outboxBackoffMaxMs);
  return Math.round(delay * (0.8 + 0.4 * Math.random()));
}

/**
 * Counts the rows of all owners, due or not. A database that fails reads as 0 as well.
 */
export async function pendingCount(): Promise<number> {
  try {
    return (await (await open()).first<{ count: number }>('SELECT COUNT(*) AS count FROM fixes'))?.count ?? 0;
  } catch {
    return 0;
  }
}

export function installDrainDriver(): void {
  // The listeners below are not removed again, so a second call would add another set.
  if (driverInstalled) return;
  driverInstalled = true;
  const drainIf = (wanted: unknown) => void (wanted && drain());
  onOnlineChange(drainIf);
  appState.onChange(drainIf);
  // At the start nobody is signed in yet.
  onUserChange((user) => drainIf(user && isOnline()));
  void drain();
}
