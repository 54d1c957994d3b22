import { addColumn, getDb, type Migration, runMigrations } from '#/core/db';
import { runExclusive } from '#/core/exclusive';
import type { Database } from '#/platform/storage/contract';

const FILE = 'halvorex-equipment.db';

const steps: Migration[] = [
  (db) =>
    db.exec(`PRAGMA journal_mode = WAL;
      CREATE TABLE IF NOT EXISTS marcadora (
        id TEXT PRIMARY KEY, name TEXT, brand TEXT, kind TEXT, replica_model_key TEXT, photo_uri TEXT,
        acquired_on TEXT, status TEXT, setup_json TEXT, build_json TEXT, provenance_json TEXT, notes TEXT,
        created_at TEXT, updated_at TEXT);`),
  (db) =>
    db.exec(`CREATE TABLE IF NOT EXISTS chrono_session (
        id TEXT PRIMARY KEY, marcadora_id TEXT, fps REAL, bb_mass_g REAL, shots INTEGER, mean_fps REAL, sd_fps REAL,
        spread_fps REAL, source TEXT, is_baseline INTEGER, measured_at TEXT, notes TEXT);
      CREATE INDEX IF NOT EXISTS idx_chrono_marcadora ON chrono_session (marcadora_id, measured_at);
      CREATE TABLE IF NOT EXISTS maintenance_event (
        id TEXT PRIMARY KEY, marcadora_id TEXT, type TEXT, part TEXT, cost REAL, photo_uri TEXT, notes TEXT,
        performed_at TEXT);
      CREATE INDEX IF NOT EXISTS idx_maint_marcadora ON maintenance_event (marcadora_id, performed_at);
      CREATE TABLE IF NOT EXISTS bb_test (
        id TEXT PRIMARY KEY, marcadora_id TEXT, brand TEXT, mass_g REAL, fps REAL, grouping_cm REAL,
        grouping_dist_m REAL, feeding TEXT, verdict TEXT, notes TEXT, tested_at TEXT);
      CREATE INDEX IF NOT EXISTS idx_bb_marcadora ON bb_test (marcadora_id, tested_at);
      CREATE TABLE IF NOT EXISTS usage_log (
        id TEXT PRIMARY KEY, marcadora_id TEXT, game_id TEXT, game_name TEXT, rounds_est INTEGER, used_at TEXT);
      CREATE INDEX IF NOT EXISTS idx_usage_marcadora ON usage_log (marcadora_id, used_at);`),
  async (db) => {
    await addColumn(db, 'marcadora', 'invoice_uri', 'TEXT');
    await addColumn(db, 'marcadora', 'invoice_kind', 'TEXT');
  },
  async (db) => {
    await addColumn(db, 'marcadora', 'acoustic_json', 'TEXT');
    await addColumn(db, 'chrono_session', 'method', 'TEXT');
  },
  (db) => db.exec('CREATE TABLE IF NOT EXISTS diana_profile (id TEXT PRIMARY KEY, json TEXT, updated_at TEXT)'),
  async (db) => {
    await addColumn(db, 'marcadora', 'optical_offset_fps', 'REAL');
    await addColumn(db, 'marcadora', 'optical_ref_fps', 'REAL');
    await addColumn(db, 'marcadora', 'optical_calibrated_at', 'TEXT');
    await db.exec(`CREATE TABLE IF NOT EXISTS rangefinder_calib (
      id TEXT PRIMARY KEY, focal_ratio REAL, marker_mm REAL, updated_at TEXT)`);
  },
  (db) =>
    db.exec(`CREATE TABLE IF NOT EXISTS precision_session (
        id TEXT PRIMARY KEY, marcadora_id TEXT, distance_m REAL, distance_source TEXT, bb_weight_g REAL,
        shots_declared INTEGER, impacts_detected INTEGER, on_sheet_rate REAL, group_cm REAL, mean_radius_cm REAL,
        cep_cm REAL, mpi_x REAL, mpi_y REAL, mpi_offset_cm REAL, mode TEXT, impacts_json TEXT, measured_at TEXT,
        notes TEXT);
      CREATE INDEX IF NOT EXISTS idx_precision_marcadora ON precision_session (marcadora_id, measured_at);`),
  (db) => addColumn(db, 'marcadora', 'sight_json', 'TEXT'),
  (db) => addColumn(db, 'marcadora', 'hop_json', 'TEXT'),
];

export const migrate = (db: Database) => runMigrations(db, steps);

let opened: Promise<Database> | undefined;

/** For reading. A file that could not be opened or migrated stays shut until the app restarts. */
export function database(): Promise<Database> {
  opened ??= getDb(FILE).then(async (db) => {
    await migrate(db);
    // Replicas claimed from the server that still have to be written. Nothing here lasts, so it has no version.
    await db.exec('CREATE TABLE IF NOT EXISTS claimed_transfer (id TEXT PRIMARY KEY, receiver TEXT, answer_json TEXT)');
    return db;
  });
  return opened;
}

/** Writes run one after another, in the order asked for. */
export async function write<Result>(job: (db: Database) => Promise<Result>): Promise<Result> {
  const db = await database();
  return runExclusive(FILE, () => job(db));
}

export const now = () => new Date().toISOString();
