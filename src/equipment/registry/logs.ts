import * as v from 'valibot';
import { parseJson } from '#/core/json';
import { sparseRecord } from '#/core/schema';
import type { Database, SqlValue } from '#/platform/storage/contract';
import { random } from '#/platform/system/random';
import { database, now, write } from './database';

interface Entry {
  id: string;
  marcadoraId: string;
}

export interface ChronoSession extends Entry {
  fps: number;
  bbMassG: number;
  shots: number | null;
  meanFps: number | null;
  sdFps: number | null;
  spreadFps: number | null;
  source: 'manual' | 'acoustic';
  /** "acoustic_calibrated" was measured with an optical offset in force. */
  method: 'manual' | 'acoustic_quick' | 'acoustic_calibrated';
  /** The replica's chrono reference, which its setup follows. At most one session of a replica is. */
  isBaseline: boolean;
  measuredAt: string;
  notes: string | null;
}

export interface PrecisionSession extends Entry {
  distanceM: number | null;
  distanceSource: 'typed' | 'measured';
  bbWeightG: number | null;
  shotsDeclared: number | null;
  impactsDetected: number;
  onSheetRate: number | null;
  groupCm: number;
  meanRadiusCm: number;
  cepCm: number | null;
  mpiX: number;
  mpiY: number;
  mpiOffsetCm: number;
  mode: 'tap' | 'red' | 'diff' | 'auto';
  impacts: { x: number; y: number }[];
  measuredAt: string;
  notes: string | null;
}

export interface MaintenanceEvent extends Entry {
  type: string;
  part: string | null;
  cost: number | null;
  photoUri: string | null;
  notes: string | null;
  performedAt: string;
}

export interface BbTest extends Entry {
  brand: string;
  massG: number;
  fps: number | null;
  groupingCm: number | null;
  groupingDistM: number | null;
  feeding: 'ok' | 'jams';
  verdict: 'good' | 'best' | 'avoid';
  notes: string | null;
  testedAt: string;
}

export interface UsageEntry extends Entry {
  gameId: string | null;
  gameName: string | null;
  /** Estimated BBs fired. */
  roundsEst: number | null;
  usedAt: string;
}

/** What a hand-over carries of a replica's past. */
export interface Histories {
  chrono: ChronoSession[];
  maintenance: MaintenanceEvent[];
  bbs: BbTest[];
  usage: UsageEntry[];
}

export interface HistoryCounts {
  chrono: number;
  maintenance: number;
  bbs: number;
  usage: number;
  precision: number;
}

interface Field {
  /** What another player's app may send for it. */
  schema: v.GenericSchema;
  /** Makes the entry's value of a given or a stored one; `entry` holds the fields before this one. */
  read(value: unknown, entry: Record<string, unknown>): unknown;
}

const number = (or: number | null): Field => ({
  schema: v.number(),
  read: (value) => (Number.isFinite(value) ? value : or),
});
const text = (or: string | null): Field => ({
  schema: v.string(),
  read: (value) => (typeof value === 'string' ? value : or),
});
const oneOf = (...options: unknown[]): Field => ({
  schema: v.string(),
  read: (value) => (options.includes(value) ? value : options[0]),
});
const flag: Field = { schema: v.boolean(), read: Boolean };
const list: Field = {
  schema: v.array(v.unknown()),
  read(value) {
    const items = typeof value === 'string' ? parseJson(value) : value;
    return Array.isArray(items) ? items : [];
  },
};

function toSql(value: unknown): SqlValue {
  if (typeof value === 'boolean') return Number(value);
  return Array.isArray(value) ? JSON.stringify(value) : (value as SqlValue);
}

type Given<Log extends Entry> = Partial<Omit<Log, keyof Entry>>;
type New<Log extends Entry, Needed extends keyof Log> = Given<Log> & Pick<Log, Needed>;

// Ids are given on arrival, marks and paths belong to one device: entries that agree in all else are the same.
const LOCAL = { id: '', marcadoraId: '', isBaseline: false, photoUri: null };
const contentOf = (entry: Entry) => JSON.stringify({ ...entry, ...LOCAL });

function logTable<Log extends Entry>(
  table: string,
  dateField: keyof Given<Log> & string,
  fields: { [Name in keyof Given<Log>]-?: Field },
) {
  const columns = Object.entries<Field>(fields).map(([name, field]) => {
    const snake = name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
    return { name, field, column: field === list ? `${snake}_json` : snake };
  });
  const names = ['id', 'marcadora_id', ...columns.map(({ column }) => column)];
  const insertion = `INSERT INTO ${table} (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`;
  const dateColumn = columns.find(({ name }) => name === dateField)?.column;
  const selection = `SELECT * FROM ${table} WHERE marcadora_id = ? ORDER BY ${dateColumn} DESC, rowid DESC`;

  function entryOf(id: unknown, marcadoraId: unknown, valueIn: (column: (typeof columns)[number]) => unknown): Log {
    const entry: Record<string, unknown> = { id, marcadoraId };
    for (const column of columns) entry[column.name] = column.field.read(valueIn(column), entry);
    return entry as unknown as Log;
  }

  async function read(db: Database, marcadoraId: string): Promise<Log[]> {
    const rows = await db.all<Record<string, SqlValue>>(selection, [marcadoraId]);
    return rows.map((row) => entryOf(row.id, row.marcadora_id, ({ column }) => row[column]));
  }

  function create(marcadoraId: string, given: Given<Log>): Log {
    const dated = { ...given, [dateField]: given[dateField] || now() } as Record<string, unknown>;
    return entryOf(random.uuid(), marcadoraId, ({ name }) => dated[name]);
  }

  async function insert(db: Database, entry: Log): Promise<Log> {
    await db.run(insertion, Object.values(entry).map(toSql));
    return entry;
  }

  return {
    create,
    insert,
    list: async (marcadoraId: string) => read(await database(), marcadoraId),
    add: (marcadoraId: string, given: Given<Log>) => write((db) => insert(db, create(marcadoraId, given))),
    remove: (id: string) => write(async (db) => void (await db.run(`DELETE FROM ${table} WHERE id = ?`, [id]))),

    async count(marcadoraId: string): Promise<number> {
      const sql = `SELECT COUNT(*) AS count FROM ${table} WHERE marcadora_id = ?`;
      return (await (await database()).first<{ count: number }>(sql, [marcadoraId]))?.count ?? 0;
    },

    /** Adds what the replica doesn't have yet. Gives every received entry as the device now holds it. */
    async merge(db: Database, marcadoraId: string, received: Given<Log>[]): Promise<Log[]> {
      const known = new Map((await read(db, marcadoraId)).map((entry) => [contentOf(entry), entry]));
      const merged: Log[] = [];
      for (const given of received) {
        const entry = create(marcadoraId, given);
        merged.push(known.get(contentOf(entry)) ?? (await insert(db, entry)));
      }
      return merged;
    },

    /** An entry in which every value that is there is of the right kind. */
    schema: sparseRecord(Object.fromEntries(columns.map(({ name, field }) => [name, field.schema]))),
  };
}

const chrono = logTable<ChronoSession>('chrono_session', 'measuredAt', {
  fps: number(0),
  bbMassG: number(0),
  shots: number(null),
  meanFps: number(null),
  sdFps: number(null),
  spreadFps: number(null),
  source: oneOf('manual', 'acoustic'),
  method: {
    schema: v.string(),
    read(value, { source }) {
      if (value === 'manual' || value === 'acoustic_quick' || value === 'acoustic_calibrated') return value;
      return source === 'acoustic' ? 'acoustic_quick' : 'manual';
    },
  },
  isBaseline: flag,
  measuredAt: text(''),
  notes: text(null),
});

const precision = logTable<PrecisionSession>('precision_session', 'measuredAt', {
  distanceM: number(null),
  distanceSource: oneOf('typed', 'measured'),
  bbWeightG: number(null),
  shotsDeclared: number(null),
  impactsDetected: number(0),
  onSheetRate: number(null),
  groupCm: number(0),
  meanRadiusCm: number(0),
  cepCm: number(null),
  mpiX: number(0),
  mpiY: number(0),
  mpiOffsetCm: number(0),
  mode: oneOf('tap', 'red', 'diff', 'auto'),
  impacts: list,
  measuredAt: text(''),
  notes: text(null),
});

const maintenance = logTable<MaintenanceEvent>('maintenance_event', 'performedAt', {
  type: text(''),
  part: text(null),
  cost: number(null),
  photoUri: text(null),
  notes: text(null),
  performedAt: text(''),
});

const bbs = logTable<BbTest>('bb_test', 'testedAt', {
  brand: text(''),
  massG: number(0),
  fps: number(null),
  groupingCm: number(null),
  groupingDistM: number(null),
  feeding: oneOf('ok', 'jams'),
  verdict: text('good'),
  notes: text(null),
  testedAt: text(''),
});

const usage = logTable<UsageEntry>('usage_log', 'usedAt', {
  gameId: text(null),
  gameName: text(null),
  roundsEst: number(null),
  usedAt: text(''),
});

export const listChrono = chrono.list;
export const deleteChrono = chrono.remove;
export const listPrecision = precision.list;
export const deletePrecision = precision.remove;
export const listMaintenance = maintenance.list;
export const deleteMaintenance = maintenance.remove;
export const listBbTests = bbs.list;
export const deleteBbTest = bbs.remove;
export const listUsage = usage.list;
export const deleteUsage = usage.remove;

// Newest first; a field left out takes its default, a date left out is now.
export const addPrecision: (id: string, session: New<PrecisionSession, 'groupCm'>) => Promise<PrecisionSession> =
  precision.add;
export const addMaintenance: (id: string, event: New<MaintenanceEvent, 'type'>) => Promise<MaintenanceEvent> =
  maintenance.add;
export const addBbTest: (id: string, test: New<BbTest, 'massG'>) => Promise<BbTest> = bbs.add;
export const addUsage: (id: string, entry: Given<UsageEntry>) => Promise<UsageEntry> = usage.add;

export const addChrono = (id: string, session: New<ChronoSession, 'fps' | 'bbMassG'>): Promise<ChronoSession> =>
  write((db) =>
    db.transaction(async () => {
      const added = await chrono.insert(db, chrono.create(id, session));
      if (added.isBaseline) await markBaseline(db, id, added.id);
      return added;
    }),
  );

export const setChronoBaseline = (id: string, sessionId: string) => write((db) => markBaseline(db, id, sessionId));

export const clearChronoBaseline = (id: string) => write((db) => markBaseline(db, id, ''));

export async function getBaselineChrono(id: string): Promise<ChronoSession | null> {
  return (await listChrono(id)).find(({ isBaseline }) => isBaseline) ?? null;
}

/** Belongs inside a write. An empty `sessionId` leaves the replica without a baseline. */
export async function markBaseline(db: Database, id: string, sessionId: string): Promise<void> {
  await db.run('UPDATE chrono_session SET is_baseline = (id = ?) WHERE marcadora_id = ?', [sessionId, id]);
}

export async function historyCounts(id: string): Promise<HistoryCounts> {
  const logs = { chrono, maintenance, bbs, usage, precision };
  const counts = Object.entries(logs).map(async ([name, log]) => [name, await log.count(id)]);
  return Object.fromEntries(await Promise.all(counts));
}

export async function roundsSinceLastMaintenance(id: string): Promise<number> {
  const sql = `SELECT SUM(rounds_est) AS rounds FROM usage_log WHERE marcadora_id = ? AND used_at >
    (SELECT COALESCE(MAX(performed_at), '') FROM maintenance_event WHERE marcadora_id = ?)`;
  return (await (await database()).first<{ rounds: number | null }>(sql, [id, id]))?.rounds ?? 0;
}

const carried = { chrono, maintenance, bbs, usage };

export async function readHistories(id: string): Promise<Histories> {
  const lists = await Promise.all([listChrono(id), listMaintenance(id), listBbTests(id), listUsage(id)]);
  return { chrono: lists[0], maintenance: lists[1], bbs: lists[2], usage: lists[3] };
}

/** More than a player writes in a lifetime; writing them would block the registry for minutes. */
const MOST_ENTRIES = 20_000;

const entriesOf = (log: { schema: v.GenericSchema }) => v.pipe(v.array(log.schema), v.maxLength(MOST_ENTRIES));

export const HistoriesSchema = sparseRecord(
  Object.fromEntries(Object.entries(carried).map(([name, log]) => [name, entriesOf(log)])),
);

/**
 * Belongs inside the transaction that writes the replica. A received baseline takes over from the device's own. A speed
 * or mass that is not above 0 stays out.
 */
export async function mergeHistories(db: Database, id: string, received: Partial<Histories>): Promise<void> {
  const sessions = (received.chrono ?? []).filter(({ fps, bbMassG }) => fps > 0 && bbMassG > 0);
  const merged = await chrono.merge(db, id, sessions);
  const baseline = merged[sessions.findIndex(({ isBaseline }) => isBaseline)];
  if (baseline) await markBaseline(db, id, baseline.id);
  // Another phone's path to a photo means nothing here.
  const events = (received.maintenance ?? []).map((event) => ({ ...event, photoUri: null }));
  await maintenance.merge(db, id, events);
  const tests = (received.bbs ?? [])
    .filter(({ massG }) => massG > 0)
    .map((test) => ({ ...test, fps: test.fps && test.fps > 0 ? test.fps : null }));
  await bbs.merge(db, id, tests);
  await usage.merge(db, id, received.usage ?? []);
}
