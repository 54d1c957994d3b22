import type { HopupPrefs } from '#/ballistics/hopupStore';
import * as databases from '#/core/db';
import { isRecord, parseJson } from '#/core/json';
import type { Database, SqlValue } from '#/platform/storage/contract';
import { random } from '#/platform/system/random';
import { database, now, write } from './database';
import { type HopMemory, sanitizeHopMemories } from './hopMemories';
import { type Histories, markBaseline, mergeHistories } from './logs';
import { type SightSpec, sanitizeSightSpec } from './sightZeros';

export type MarcadoraStatus = 'active' | 'pending_transfer' | 'archived' | 'transferred_out';

/** Kept whole: a writer lays its own keys over the stored ones and leaves the rest. */
export interface ShotSetup extends Partial<HopupPrefs> {
  /** Muzzle speed with BBs of `bbMassG`. */
  fps?: number;
  bbMassG?: number;
  hopPct?: number;
  /** The chronograph reading that `fps` was derived from. */
  fpsFrom?: { fps: number; massG: number; at: string };
  /** The setup before speeds measured `since` became the reference by themselves. Missing if the player chose it. */
  before?: ShotSetup & { since: string };
}

/** One hand-over in a replica's past. */
export interface ProvenanceEntry {
  from: string;
  to: string;
  at: string;
  fingerprint: string;
}

export interface Marcadora {
  id: string;
  name: string;
  brand: string;
  kind: 'primary' | 'secondary';
  replicaModelKey: string | null;
  /** Paths in the `documents` store. */
  photoUri: string | null;
  invoiceUri: string | null;
  invoiceKind: 'pdf' | 'image' | null;
  /** A calendar day, "YYYY-MM-DD". */
  acquiredOn: string;
  status: MarcadoraStatus;
  setup: ShotSetup;
  buildJson: string | null;
  acousticJson: string | null;
  opticalOffsetFps: number | null;
  opticalRefFps: number | null;
  opticalCalibratedAt: string | null;
  sight: SightSpec | null;
  hopMemories: HopMemory[];
  provenance: ProvenanceEntry[];
  notes: string | null;
  createdAt: string;
  updatedAt: string;
}

/** What the form writes. */
export type MarcadoraDetails = Pick<
  Marcadora,
  'name' | 'brand' | 'kind' | 'replicaModelKey' | 'photoUri' | 'invoiceUri' | 'invoiceKind' | 'notes'
>;

/** What a hand-over carries of the replica itself. */
export type HandedOver = Pick<
  Marcadora,
  | 'id'
  | 'name'
  | 'brand'
  | 'kind'
  | 'replicaModelKey'
  | 'acquiredOn'
  | 'setup'
  | 'buildJson'
  | 'sight'
  | 'hopMemories'
  | 'provenance'
  | 'notes'
>;

/** What an optical chronograph read, and by how much that exceeds the acoustic reading. */
export interface OpticalOffset {
  offsetFps: number;
  refFps: number;
}

/** How the camera sees size: a length L at distance D spans `focalRatio` × L / D of the image width. */
export interface RangefinderCalib {
  focalRatio: number;
  markerMm: number;
  updatedAt: string;
}

type Row = Record<string, SqlValue>;

const textOrNull = (value: SqlValue) => (typeof value === 'string' ? value : null);
const numberOrNull = (value: SqlValue) => (typeof value === 'number' ? value : null);
const records = (value: unknown) => (Array.isArray(value) ? value.filter(isRecord) : []);

function readSight(json: SqlValue): SightSpec | null {
  const sight = parseJson(json);
  return isRecord(sight) ? sanitizeSightSpec({ ...sight, zeros: records(sight.zeros) } as unknown as SightSpec) : null;
}

function toMarcadora(row: Row): Marcadora {
  const setup = parseJson(row.setup_json);
  const invoiceKind = row.invoice_kind;
  return {
    id: String(row.id),
    name: textOrNull(row.name) ?? '',
    brand: textOrNull(row.brand) ?? '',
    kind: row.kind === 'secondary' ? 'secondary' : 'primary',
    replicaModelKey: textOrNull(row.replica_model_key),
    photoUri: textOrNull(row.photo_uri),
    invoiceUri: textOrNull(row.invoice_uri),
    invoiceKind: invoiceKind === 'pdf' || invoiceKind === 'image' ? invoiceKind : null,
    acquiredOn: textOrNull(row.acquired_on) ?? '',
    status: (textOrNull(row.status) ?? 'active') as MarcadoraStatus,
    setup: isRecord(setup) ? setup : {},
    buildJson: textOrNull(row.build_json),
    acousticJson: textOrNull(row.acoustic_json),
    opticalOffsetFps: numberOrNull(row.optical_offset_fps),
    opticalRefFps: numberOrNull(row.optical_ref_fps),
    opticalCalibratedAt: textOrNull(row.optical_calibrated_at),
    sight: readSight(row.sight_json),
    hopMemories: sanitizeHopMemories(parseJson(row.hop_json)),
    provenance: records(parseJson(row.provenance_json)) as unknown as ProvenanceEntry[],
    notes: textOrNull(row.notes),
    createdAt: textOrNull(row.created_at) ?? '',
    updatedAt: textOrNull(row.updated_at) ?? '',
  };
}

async function find(where: string, params: SqlValue[] = []): Promise<Marcadora[]> {
  const rows = await (await database()).all<Row>(`SELECT * FROM marcadora WHERE ${where}`, params);
  return rows.map(toMarcadora);
}

export const available = databases.available;
export const init = async (): Promise<void> => void (await database());

/** In any status. */
export async function count(): Promise<number> {
  return (await (await database()).first<{ count: number }>('SELECT COUNT(*) AS count FROM marcadora'))?.count ?? 0;
}

// Every replica is in one of the two lists, whatever its row says.
const IN_USE = `COALESCE(status, 'active') IN ('active', 'pending_transfer')`;

/** The replicas in use, newest first. */
export const list = () => find(`${IN_USE} ORDER BY created_at DESC, rowid DESC`);

/** Those that left, the latest first. */
export const listArchived = () => find(`NOT ${IN_USE} ORDER BY updated_at DESC, rowid DESC`);

/** In any status. */
export const get = async (id: string): Promise<Marcadora | null> => (await find('id = ?', [id]))[0] ?? null;

function localDay(): string {
  const time = new Date();
  return new Date(time.getTime() - time.getTimezoneOffset() * 60_000).toISOString().slice(0, 10);
}

export async function create(given: Partial<MarcadoraDetails & Pick<Marcadora, 'setup'>> = {}): Promise<Marcadora> {
  const createdAt = now();
  const replica: Marcadora = {
    id: random.uuid(),
    name: given.name ?? '',
    brand: given.brand ?? '',
    kind: given.kind ?? 'primary',
    replicaModelKey: given.replicaModelKey ?? null,
    photoUri: given.photoUri ?? null,
    invoiceUri: given.invoiceUri ?? null,
    invoiceKind: given.invoiceKind ?? null,
    acquiredOn: localDay(),
    status: 'active',
    setup: given.setup ?? {},
    buildJson: null,
    acousticJson: null,
    opticalOffsetFps: null,
    opticalRefFps: null,
    opticalCalibratedAt: null,
    sight: null,
    hopMemories: [],
    provenance: [],
    notes: given.notes ?? null,
    createdAt,
    updatedAt: createdAt,
  };
  await write((db) =>
    insert(db, {
      id: replica.id,
      name: replica.name,
      brand: replica.brand,
      kind: replica.kind,
      replica_model_key: replica.replicaModelKey,
      photo_uri: replica.photoUri,
      invoice_uri: replica.invoiceUri,
      invoice_kind: replica.invoiceKind,
      acquired_on: replica.acquiredOn,
      status: replica.status,
      setup_json: JSON.stringify(replica.setup),
      provenance_json: '[]',
      notes: replica.notes,
      created_at: createdAt,
      updated_at: createdAt,
    }),
  );
  return replica;
}

/** `row` has its column names from this file alone. A row of the same id keeps the columns that aren't given. */
async function insert(db: Database, row: Row): Promise<void> {
  const columns = Object.keys(row);
  const changes = columns.map((column) => `${column} = excluded.${column}`);
  await db.run(
    `INSERT INTO marcadora (${columns.join(', ')}) VALUES (${columns.map(() => '?').join(', ')})
      ON CONFLICT (id) DO UPDATE SET ${changes.join(', ')}`,
    Object.values(row),
  );
}

async function change(db: Database, id: string, columns: Row): Promise<void> {
  const changes = Object.keys(columns).map((column) => `${column} = ?`);
  const values = [...Object.values(columns), now(), id];
  await db.run(`UPDATE marcadora SET ${changes.join(', ')}, updated_at = ? WHERE id = ?`, values);
}

const COLUMNS: Record<keyof MarcadoraDetails, string> = {
  name: 'name',
  brand: 'brand',
  kind: 'kind',
  replicaModelKey: 'replica_model_key',
  photoUri: 'photo_uri',
  invoiceUri: 'invoice_uri',
  invoiceKind: 'invoice_kind',
  notes: 'notes',
};

/** Null clears a field; one that is left out stays. */
export async function update(id: string, patch: Partial<MarcadoraDetails>): Promise<void> {
  const given = Object.entries(patch).filter(([, value]) => value !== undefined);
  const unknown = given.find(([field]) => !Object.hasOwn(COLUMNS, field));
  if (unknown) throw new Error(`A replica's ${unknown[0]} can't be changed here`);
  if (!given.length) return;
  const columns = given.map(([field, value]) => [COLUMNS[field as keyof MarcadoraDetails], value]);
  await write((db) => change(db, id, Object.fromEntries(columns)));
}

/** With `from`, only a replica in that status changes. Gives whether one did. */
export const setStatus = (id: string, status: MarcadoraStatus, from?: MarcadoraStatus): Promise<boolean> =>
  write(async (db) => {
    const replica = await get(id);
    if (!replica || (from && replica.status !== from)) return false;
    await change(db, id, { status });
    return true;
  });

export const setAcousticJson = (id: string, json: string | null) =>
  write((db) => change(db, id, { acoustic_json: json }));

export const setOpticalOffset = (id: string, offset: OpticalOffset | null) =>
  write((db) =>
    change(db, id, {
      optical_offset_fps: offset?.offsetFps ?? null,
      optical_ref_fps: offset?.refFps ?? null,
      optical_calibrated_at: offset && now(),
    }),
  );

/** A value, or what to make of the stored one: a change made meanwhile is then not lost. */
type Next<Value> = Value | ((stored: Value) => Value);

const setter =
  <Field extends 'setup' | 'sight' | 'hopMemories'>(field: Field, column: string) =>
  (id: string, next: Next<Marcadora[Field]>): Promise<Marcadora[Field] | null> =>
    write(async (db) => {
      const replica = await get(id);
      if (!replica) return null;
      const value = typeof next === 'function' ? next(replica[field]) : next;
      const isEmpty = value === null || (Array.isArray(value) && !value.length);
      await change(db, id, { [column]: isEmpty ? null : JSON.stringify(value) });
      return value;
    });

// Each gives what is stored now, or null when there is no such replica.
export const setSetup = setter('setup', 'setup_json');
export const setSight = setter('sight', 'sight_json');
export const setHopMemories = setter('hopMemories', 'hop_json');

/**
 * Writes a replica received from another player, all or nothing. One that comes back keeps what a hand-over doesn't
 * carry: photo, invoice, learned sound and optical offset. `settle` runs inside the same transaction.
 */
export const importMarcadora = (
  replica: HandedOver,
  histories: Partial<Histories>,
  settle?: (db: Database) => Promise<void>,
) =>
  write((db) =>
    db.transaction(async () => {
      const hopMemories = sanitizeHopMemories(replica.hopMemories);
      const time = now();
      await insert(db, {
        id: replica.id,
        name: replica.name,
        brand: replica.brand,
        kind: replica.kind,
        replica_model_key: replica.replicaModelKey,
        acquired_on: replica.acquiredOn,
        status: 'active',
        setup_json: JSON.stringify(replica.setup),
        build_json: replica.buildJson,
        sight_json: replica.sight && JSON.stringify(replica.sight),
        hop_json: hopMemories.length ? JSON.stringify(hopMemories) : null,
        provenance_json: JSON.stringify(replica.provenance),
        notes: replica.notes,
        created_at: time,
        updated_at: time,
      });
      // Else the reference from before the hand-over would take the place of the reading that comes with the replica.
      if (replica.setup.chronoFps) await markBaseline(db, replica.id, '');
      await mergeHistories(db, replica.id, histories);
      await settle?.(db);
    }),
  );

export async function getDianaJson(): Promise<string | null> {
  const row = await (await database()).first<Row>(`SELECT json FROM diana_profile WHERE id = 'active'`);
  return textOrNull(row?.json ?? null);
}

export const setDianaJson = (json: string) =>
  write(async (db) => {
    await db.run(`INSERT OR REPLACE INTO diana_profile (id, json, updated_at) VALUES ('active', ?, ?)`, [json, now()]);
  });

export async function getRangefinderCalib(): Promise<RangefinderCalib | null> {
  const row = await (await database()).first<Row>(`SELECT * FROM rangefinder_calib WHERE id = 'active'`);
  if (typeof row?.focal_ratio !== 'number') return null;
  return {
    focalRatio: row.focal_ratio,
    markerMm: numberOrNull(row.marker_mm) ?? 0,
    updatedAt: textOrNull(row.updated_at) ?? '',
  };
}

export const setRangefinderCalib = (calib: { focalRatio: number; markerMm: number } | null) =>
  write(async (db) => {
    if (!calib) return void (await db.run('DELETE FROM rangefinder_calib'));
    const sql = `INSERT OR REPLACE INTO rangefinder_calib (id, focal_ratio, marker_mm, updated_at)
      VALUES ('active', ?, ?, ?)`;
    await db.run(sql, [calib.focalRatio, calib.markerMm, now()]);
  });
