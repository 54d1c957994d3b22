import { startHttpServer } from '#/core/testing/httpServer';
import type { Database } from '#/platform/storage/contract';
import { secureStorage } from '#/platform/testing/secureStorage';
import { sqlite } from '#/platform/testing/sqlite';
import type { ExportPayload } from './payload';

const ACTIVE = 'halvorex.equipment.activeId';
const PENDING = 'halvorex.equipment.pendingTransfers';
const ID = '6f0c2a52-6f5e-4b8e-9f5c-0d5f3f1f7a10';
const ZERO = { elevClicks: 0, windageClicks: 0 };
const TRANSFERS = '/v1/me/equipment/transfers';

type Server = Awaited<ReturnType<typeof startHttpServer>>;
let server: Server;
let answers: Record<string, { status: number; body?: object }>;
const logError = jest.fn();

interface App {
  store: typeof import('./store');
  replicas: typeof import('./repository');
  logs: typeof import('./logs');
  transfers: typeof import('./transfers');
  hopup: typeof import('#/ballistics/hopupStore');
  state(): import('./store').EquipmentState;
}

/** Starts the app anew on the same device. */
async function start(): Promise<App> {
  jest.resetModules();
  jest.doMock('react', () => ({ useSyncExternalStore: (_: unknown, get: () => unknown) => get() }));
  jest.doMock('#/platform/storage/sqlite', () => ({ sqlite }));
  jest.doMock('#/platform/storage/secureStorage', () => ({ secureStorage }));
  jest.doMock('#/platform/system/appConfig', () => ({ appConfig: { apiBaseUrl: `${server.url}/v1` } }));
  jest.doMock('#/core/diagnostics/log', () => ({ logError }));
  const store: App['store'] = require('./store');
  const state = store.useEquipment;
  while (!state().loaded) await new Promise((resolve) => setTimeout(resolve, 1));
  await new Promise((resolve) => setTimeout(resolve, 5));
  return {
    store,
    replicas: require('./repository'),
    logs: require('./logs'),
    transfers: require('./transfers'),
    hopup: require('#/ballistics/hopupStore'),
    state,
  };
}

/** Makes the next statement that contains `part` fail, as on a full device. */
async function failNext(part: string): Promise<void> {
  const { getDb }: typeof import('#/core/db') = require('#/core/db');
  const db: Database = await getDb('halvorex-equipment.db');
  const { run } = db;
  db.run = async (sql, params) => {
    if (!sql.includes(part)) return run(sql, params);
    db.run = run;
    throw new Error('database or disk is full');
  };
}

const payload = (fields: Partial<ExportPayload['marcadora']> = {}, chrono: object[] = []): object => ({
  version: 1,
  from_callsign: 'VESPER',
  marcadora: { id: ID, name: 'Störk', brand: '', kind: 'primary', setup: { fps: 400 }, ...fields },
  histories: { chrono, usage: [{ id: 'x', roundsEst: 300, usedAt: '2026-01-02T10:00:00.000Z' }] },
});
const session = (fps: number, isBaseline = false) => ({
  fps,
  bbMassG: 0.2,
  isBaseline,
  measuredAt: `2026-01-01T10:00:00.${fps}Z`,
});

/** Runs `job` just before the next list of replicas is read from the device. */
function beforeNextList(job: () => Promise<unknown>): void {
  const { open } = sqlite;
  sqlite.open = async (name) => {
    sqlite.open = open;
    const db = await open(name);
    const { all } = db;
    db.all = async (sql, params) => {
      if (sql.includes('FROM marcadora')) {
        db.all = all;
        await job();
      }
      return all(sql, params);
    };
    return db;
  };
}

beforeAll(async () => {
  server = await startHttpServer(({ method, url }) => {
    const answer = answers[`${method} ${url}`];
    return answer ? { status: answer.status, body: JSON.stringify(answer.body ?? {}) } : { status: 500 };
  });
});
beforeEach(() => {
  sqlite.clear();
  secureStorage.clear();
  answers = {};
  logError.mockClear();
});
afterAll(() => server.close());

test('a replica that the user makes while the app starts leaves the first one active', async () => {
  beforeNextList(() => (require('./repository') as App['replicas']).create({ name: 'EARLY' }));
  const { activeId, list } = (await start()).state();
  expect(list.map(({ name }) => name)).toEqual(['EARLY', '']);
  expect(activeId).toBe(list[1].id);
});

test('the first run makes a replica of the settings in use, and later changes land on it', async () => {
  await secureStorage.set('halvorex.hopup.setup', '{"sightCm":3}');
  let app = await start();
  const [first] = app.state().list;
  expect(first).toMatchObject({ name: '', kind: 'primary', setup: { sightCm: 3 }, status: 'active' });
  expect(await secureStorage.get(ACTIVE)).toBe(first.id);

  app.hopup.updateHopupConfig({ diameterMm: 5.95 });
  app.hopup.updateHopupConfig({ eMinJ: 0.3 });
  await app.store.refresh();
  expect(app.store.activeMarcadora()?.setup).toMatchObject({ sightCm: 3, diameterMm: 5.95, eMinJ: 0.3 });
  expect(await secureStorage.get('halvorex.hopup.setup')).toBe('{"sightCm":3}');

  app = await start();
  expect(app.state().list).toHaveLength(1);
  expect(app.store.activeMarcadora()?.setup).toMatchObject({ diameterMm: 5.95, eMinJ: 0.3 });
});

test('the active replica is remembered until it leaves the list', async () => {
  let app = await start();
  const [seed] = app.state().list;
  const rifle = await app.replicas.create({ name: 'RIFLE' });
  await app.store.refresh();
  expect(app.state()).toMatchObject({ activeId: seed.id, list: [{ name: 'RIFLE' }, { id: seed.id }] });
  await app.store.setActive(rifle.id);
  await app.store.setActive('unknown');
  app = await start();
  expect(app.state().activeId).toBe(rifle.id);

  await app.replicas.setStatus(rifle.id, 'archived');
  await app.store.refresh();
  expect(app.state().activeId).toBe(seed.id);
  await app.replicas.setStatus(seed.id, 'archived');
  app = await start();
  expect(app.state()).toMatchObject({ available: true, activeId: null, list: [] });
  expect(await secureStorage.get(ACTIVE)).toBeNull();
  expect(await app.replicas.listArchived()).toHaveLength(2);
});

test('the chrono reference governs the setup of the active replica', async () => {
  const app = await start();
  const { id } = app.state().list[0];
  await app.logs.addChrono(id, { ...session(345, true) });
  await app.store.refresh();
  expect(app.store.activeMarcadora()?.setup).toMatchObject({ chronoLock: true, chronoFps: 345, chronoMassG: 0.2 });

  app.hopup.updateHopupConfig({ chronoLock: false });
  await app.store.refresh();
  expect(app.store.activeMarcadora()?.setup.chronoLock).toBe(false);
});

test('a reading typed in the lab takes the place of the reference, unless it could not be stored', async () => {
  const app = await start();
  const { id } = app.state().list[0];
  await app.logs.addChrono(id, { ...session(345, true) });
  await app.store.refresh();
  await failNext('UPDATE marcadora');
  await expect(app.hopup.updateHopupConfig({ chronoFps: 400 })).rejects.toThrow('full');
  expect(await app.logs.getBaselineChrono(id)).toMatchObject({ fps: 345 });

  app.hopup.updateHopupConfig({ chronoFps: 400 });
  app.hopup.updateHopupConfig({ chronoLock: false });
  await app.store.refresh();
  expect(app.store.activeMarcadora()?.setup).toMatchObject({ chronoLock: false, chronoFps: 400 });
});

test('a slip that is deleted leaves what was in force before it, on another phone and after a restart, too', async () => {
  let app = await start();
  const typed = { fps: 320, bbMassG: 0.2, chronoFps: 330, chronoMassG: 0.2, chronoLock: false };
  const { id } = await app.replicas.create({ setup: typed });
  await app.store.refresh();
  await app.store.setActive(id);
  for (const fps of [350, 450, 530]) await app.store.logSpeed(id, { fps, bbMassG: 0.2 });
  await app.logs.addChrono(id, { fps: 600, bbMassG: 0.2, source: 'acoustic', notes: 'DEMO' });
  const sent = JSON.parse(JSON.stringify(await app.transfers.buildExportPayload(id, 'OTTER')));
  sqlite.clear();
  app = await start();
  await app.store.importTransfer(sent, 'OTTER', 'f00d');
  app = await start();
  await app.store.setActive(id);

  const { shotOf, strongestOf }: typeof import('./reading') = require('./reading');
  for (const [deleted, ...left] of [
    [530, 450, 450],
    [450, 350, 350],
    [350, 330, 320],
  ]) {
    const slip = (await app.logs.listChrono(id)).find(({ fps }) => fps === deleted);
    await app.store.deleteSpeed(id, slip?.id ?? '');
    const { setup = {} } = app.store.activeMarcadora() ?? {};
    expect([strongestOf(setup), shotOf(setup)]).toEqual(left.map((fps) => ({ fps, bbMassG: 0.2 })));
  }
  expect(app.store.activeMarcadora()?.setup).toEqual(typed);

  await app.store.logSpeed(id, { fps: 450, bbMassG: 0.2 });
  await app.store.typeSetup(id, (setup) => ({ ...setup, bbMassG: 0.8 }));
  await app.store.deleteSpeed(id, (await app.logs.listChrono(id))[0].id);
  expect(app.store.activeMarcadora()?.setup).toEqual({ ...typed, fps: 160, bbMassG: 0.8 });
});

test('a reading that is typed again as it was leaves the reference', async () => {
  const { state, logs, store, hopup } = await start();
  const { id } = state().list[0];
  await logs.addChrono(id, session(345, true));
  await store.refresh();
  await hopup.updateHopupConfig({ chronoFps: 345 });
  expect(await logs.getBaselineChrono(id)).toMatchObject({ fps: 345 });
});

test('what is changed in the tools before the replicas are there goes to the active one, and nothing else does', async () => {
  let app = await start();
  const { id } = app.state().list[0];
  const derived = { fps: 295, bbMassG: 0.25, chronoFps: 330, chronoMassG: 0.2 };
  await app.replicas.setSetup(id, { ...derived, sightCm: 4, diameterMm: 5.95 });
  await app.logs.addChrono(id, session(330, true));
  beforeNextList(async () => {
    const { updateHopupConfig }: App['hopup'] = require('#/ballistics/hopupStore');
    await updateHopupConfig({ chronoLock: true });
    await updateHopupConfig({ chronoFps: 350 });
    await updateHopupConfig({ sightCm: 3 });
  });
  app = await start();
  const setup = { chronoLock: true, chronoFps: 350, chronoMassG: 0.2, sightCm: 3, diameterMm: 5.95 };
  expect(app.hopup.useHopupConfig()).toMatchObject(setup);
  expect((await app.replicas.get(id))?.setup).toEqual({ ...setup, fps: 313, bbMassG: 0.25 });
  expect(await app.logs.getBaselineChrono(id)).toBeNull();
});

test('without a replica the tools have the figures of the device, and the next replica keeps its own', async () => {
  let app = await start();
  const [{ id }] = app.state().list;
  await app.hopup.updateHopupConfig({ chronoFps: 480 });
  await app.replicas.setStatus(id, 'archived');
  await app.store.refresh();
  expect(app.hopup.useHopupConfig().chronoFps).toBe(330);
  await app.hopup.updateHopupConfig({ chronoFps: 350 });
  await app.store.refresh();
  expect(app.hopup.useHopupConfig().chronoFps).toBe(350);
  app = await start();
  expect(app.hopup.useHopupConfig().chronoFps).toBe(350);

  const next = await app.replicas.create();
  await app.store.refresh();
  await app.hopup.updateHopupConfig({ chronoFps: 400 });
  app = await start();
  expect(app.state().activeId).toBe(next.id);
  expect(app.hopup.useHopupConfig().chronoFps).toBe(400);
});

test('the lab derives from the figures of the active replica, and makes no reading of them', async () => {
  const app = await start();
  const reading = () => [app.hopup.useHopupConfig().chronoFps, app.hopup.useHopupConfig().chronoMassG];
  const [blank] = app.state().list;
  const dmr = await app.replicas.create({ setup: { fps: 480, bbMassG: 0.28 } });
  await app.store.refresh();
  await app.store.setActive(dmr.id);
  await app.hopup.updateHopupConfig({ chronoLock: true });
  expect(reading()).toEqual([480, 0.28]);

  await app.replicas.setSetup(dmr.id, (setup) => ({ ...setup, fps: 450 }));
  await app.store.refresh();
  expect(reading()).toEqual([450, 0.28]);

  await app.hopup.updateHopupConfig({ chronoFps: 440 });
  await app.store.refresh();
  expect(reading()).toEqual([440, 0.28]);
  await app.store.setActive(blank.id);
  expect(reading()).toEqual([330, 0.2]);

  await app.hopup.updateHopupConfig({ chronoMassG: 0.25 });
  await app.store.refresh();
  expect(reading()).toEqual([330, 0.25]);
  await app.replicas.setSetup(blank.id, (setup) => ({ ...setup, fps: 480, bbMassG: 0.2 }));
  await app.store.refresh();
  expect(reading()).toEqual([480, 0.2]);

  await app.replicas.setSetup(blank.id, () => ({ fps: 330, bbMassG: 0.28 }));
  await app.store.refresh();
  await app.hopup.updateHopupConfig({ chronoMassG: 0.2 });
  await app.store.refresh();
  expect(reading()).toEqual([330, 0.2]);
});

test('hop memories saved at the same moment all stay', async () => {
  const app = await start();
  const memory = { bbMassG: 0.25, hopPct: 40, fps: 330, savedAt: '2026-01-01T10:00:00.000Z' };
  await Promise.all([30, 40, 50].map((distM) => app.store.saveHopMemory({ ...memory, distM })));
  await app.store.deleteHopMemory(0.25, 40);
  expect(app.store.activeMarcadora()?.hopMemories.map(({ distM }) => distM)).toEqual([30, 50]);
  await app.store.refresh();
  expect(app.store.activeMarcadora()?.hopMemories).toHaveLength(2);
});

test('a registry that does not open says so and leaves the settings on the device', async () => {
  const open = jest.spyOn(sqlite, 'open').mockRejectedValue(new Error('locked'));
  const app = await start();
  open.mockRestore();
  expect(app.state()).toMatchObject({ loaded: true, available: false, list: [] });
  expect(logError).toHaveBeenCalledWith('equipment.boot', expect.any(Error));
  await expect(app.replicas.create({ name: 'LOST' })).rejects.toThrow('locked');
  // The server would give the replica away for nothing.
  await expect(app.transfers.claimTransfer('CODE', '')).rejects.toThrow('locked');
  expect(server.received.some(({ url }) => url?.includes('CODE'))).toBe(false);
});

describe('a claimed replica', () => {
  const claim = `POST ${TRANSFERS}/K7QP/claim`;
  const claimed = { status: 200, body: { payload: payload({}, [session(330, true)]), fingerprint: 'f00d' } };

  async function accept({ transfers, store }: App): Promise<string> {
    const answer = await transfers.claimTransfer('K7QP', 'OTTER');
    if (answer.status !== 'claimed') throw new Error(answer.status);
    return store.importTransfer(answer.payload, 'OTTER', answer.fingerprint);
  }

  test('arrives whole, with one more owner in its past', async () => {
    const app = await start();
    answers[claim] = claimed;
    expect(await accept(app)).toBe(ID);
    expect(app.store.marcadoraById(ID)).toMatchObject({
      name: 'Störk',
      status: 'active',
      setup: { fps: 400 },
      hopMemories: [],
      sight: null,
      provenance: [{ from: 'VESPER', to: 'OTTER', fingerprint: 'f00d' }],
    });
    expect(await app.logs.historyCounts(ID)).toEqual({ chrono: 1, maintenance: 0, bbs: 0, usage: 1, precision: 0 });
    for (const answer of [claimed, { status: 410 }]) {
      answers[claim] = answer;
      expect(await app.transfers.claimTransfer('K7QP', 'OTTER')).toEqual({ status: 'gone' });
    }
  });

  test('is not claimed by the device that gave out the code', async () => {
    const app = await start();
    const { id } = app.state().list[0];
    await app.store.markPendingTransfer(id, 'K7QP', '');
    server.received.length = 0;
    expect(await app.transfers.claimTransfer('K7QP', 'OTTER')).toEqual({ status: 'own', marcadoraId: id });
    expect(server.received).toHaveLength(0);
  });

  test.each(['INSERT INTO usage_log', 'INSERT OR REPLACE INTO claimed_transfer'])(
    'that could not be written (%s) is written later, without asking the server again',
    async (statement) => {
      const app = await start();
      answers[claim] = claimed;
      await failNext(statement);
      if (statement.includes('usage_log')) await expect(accept(app)).rejects.toThrow('full');
      else await app.transfers.claimTransfer('K7QP', 'OTTER');
      expect(await app.replicas.get(ID)).toBeNull();
      expect(await app.logs.historyCounts(ID)).toMatchObject({ chrono: 0, usage: 0 });

      answers[claim] = { status: 410 };
      await accept(app);
      expect(await app.logs.historyCounts(ID)).toMatchObject({ chrono: 1, usage: 1 });
      expect(JSON.stringify(logError.mock.calls)).not.toMatch(/K7QP|Störk/);
    },
  );

  test.each([
    ['can never pass is dropped', payload({ name: 7 as never }), 0],
    ['a later version of the app may read is kept', { ...payload(), version: 2 }, 1],
  ])('that %s', async (_, odd, kept) => {
    const registry = () => (require('./database') as typeof import('./database')).database();
    const claims = async () => (await registry()).all('SELECT id FROM claimed_transfer');
    answers[claim] = { status: 200, body: { payload: odd, fingerprint: 'f00d' } };
    await expect(accept(await start())).rejects.toThrow('known form');
    expect(await claims()).toHaveLength(kept);

    const sql = `INSERT OR REPLACE INTO claimed_transfer (id, receiver, answer_json) VALUES ('K7QP', '', ?)`;
    await (await registry()).run(sql, [JSON.stringify(answers[claim].body)]);
    await start();
    expect(await claims()).toHaveLength(kept);
  });

  test('is there after a restart when the app died before writing it', async () => {
    const dying = await start();
    answers[claim] = claimed;
    await dying.transfers.claimTransfer('K7QP', 'OTTER');

    let app = await start();
    expect(app.store.marcadoraById(ID)?.provenance).toMatchObject([{ to: 'OTTER' }]);
    await app.replicas.update(ID, { name: 'MINE' });
    app = await start();
    expect(app.store.marcadoraById(ID)?.name).toBe('MINE');
  });
});

test('a replica that comes back keeps one history, one baseline and what did not travel', async () => {
  const app = await start();
  const { id } = await app.replicas.create({ name: 'RIFLE', photoUri: 'equipment/a.webp', invoiceKind: 'pdf' });
  const old = await app.logs.addChrono(id, session(330, true));
  await app.logs.addMaintenance(id, { type: 'swap', part: 'spring', photoUri: 'equipment/b.webp' });
  await app.logs.addPrecision(id, { groupCm: 4 });
  await app.replicas.setAcousticJson(id, '{}');
  const sent = JSON.parse(JSON.stringify(await app.transfers.buildExportPayload(id, 'OTTER')));
  await app.store.markPendingTransfer(id, 'OLD', '2026-01-03T10:00:00.000Z');

  sent.marcadora.name = 'BACK';
  sent.histories.chrono = [session(360, true), { ...sent.histories.chrono[0], isBaseline: false }];
  for (const _ of [1, 2]) await app.store.importTransfer(sent, 'OTTER', 'f00d');

  expect(await app.logs.historyCounts(id)).toEqual({ chrono: 2, maintenance: 1, bbs: 0, usage: 0, precision: 1 });
  const sessions = await app.logs.listChrono(id);
  expect(sessions.map(({ fps, isBaseline }) => [fps, isBaseline])).toEqual([
    [360, true],
    [330, false],
  ]);
  expect(sessions[1].id).toBe(old.id);
  expect(await app.logs.listMaintenance(id)).toMatchObject([{ photoUri: 'equipment/b.webp' }]);
  expect(app.store.marcadoraById(id)).toMatchObject({
    name: 'BACK',
    photoUri: 'equipment/a.webp',
    invoiceKind: 'pdf',
    acousticJson: '{}',
  });

  // The old code says nothing about the replica that is here now.
  expect(await app.transfers.listPending()).toEqual([]);
  expect(app.store.marcadoraById(id)?.status).toBe('active');

  sent.histories.chrono = [];
  await app.store.importTransfer(sent, 'OTTER', 'f00d');
  expect((await app.logs.getBaselineChrono(id))?.fps).toBe(360);
});

test('a replica that comes back has the reading of its last owner, not the reference from before', async () => {
  const app = await start();
  const [{ id }] = app.state().list;
  await app.logs.addChrono(id, session(330, true));
  await app.store.refresh();
  const sent = JSON.parse(JSON.stringify(await app.transfers.buildExportPayload(id, 'OTTER')));
  sent.marcadora.setup.chronoFps = 470;
  sent.histories.chrono[0].isBaseline = false;
  await app.store.importTransfer(sent, 'OTTER', 'f00d');
  expect(app.hopup.useHopupConfig().chronoFps).toBe(470);
});

test('a speed or mass that is not above 0 stays behind, and the replica arrives', async () => {
  const app = await start();
  const setup = { fps: 400, bbMassG: -5, chronoFps: 0, hopPct: 0, before: { fps: -5, since: '' } };
  const chrono = [{ ...session(330, true), bbMassG: -5 }, { isBaseline: true }, session(340)];
  const bbs = [{ massG: 0 }, { massG: 0.25, fps: -1 }];
  await app.store.importTransfer({ ...payload({ setup }), histories: { chrono, bbs } }, '', 'f00d');
  await app.store.setActive(ID);
  expect(app.store.activeMarcadora()?.setup).toEqual({ fps: 400, hopPct: 0, before: { since: '' } });
  expect(await app.logs.listChrono(ID)).toMatchObject([{ fps: 340, isBaseline: false }]);
  expect(await app.logs.listBbTests(ID)).toMatchObject([{ massG: 0.25, fps: null }]);
});

test('codes that cannot be read are not written over, and their replicas stay as they are', async () => {
  const app = await start();
  const [out] = app.state().list;
  const other = await app.replicas.create();
  await app.store.markPendingTransfer(out.id, 'OUT', '');
  const get = jest.spyOn(secureStorage, 'get').mockRejectedValue(new Error('locked'));
  const outcomes = await Promise.allSettled([
    app.store.markPendingTransfer(other.id, 'NEW', ''),
    app.store.cancelPendingTransfer(out.id),
    app.store.importTransfer(payload(), '', 'f00d'),
    app.store.reconcilePendingTransfers(),
  ]);
  get.mockRestore();
  expect(await app.transfers.listPending()).toMatchObject([{ marcadoraId: out.id, code: 'OUT' }]);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'fulfilled', 'fulfilled']);
  expect((await app.replicas.get(out.id))?.status).toBe('pending_transfer');
  expect((await app.replicas.get(other.id))?.status).toBe('active');
});

test('a received text is no longer than one that a player can type', async () => {
  const app = await start();
  await app.store.importTransfer(payload({ notes: `Bought in Kassel.${' '.repeat(1e6)}` }), '', 'f00d');
  expect(app.store.marcadoraById(ID)?.notes).toMatch(/^Bought in Kassel. {1,20000}$/);
});

test.each([
  ['another version', { version: 2 }],
  ['no replica', { marcadora: null }],
  ['an id that is no UUID', payload({ id: '../../x' })],
  ['a name that is no text', payload({ name: 7 as never })],
  ['an unknown kind', payload({ kind: 'tank' as never })],
  ['a setup with a text for a number', payload({ setup: { fps: '400' as never } })],
  ['a text for the speed before', payload({ setup: { before: { fps: '400', since: '' } as never } })],
  ['a sight without a scale', payload({ sight: { heightCm: 4, zeros: [] } as never })],
  ['a zero without clicks', payload({ sight: { heightCm: 4, unit: 'moa', clickValue: 1, zeros: [{}] } as never })],
  ['owners that are no list', payload({ provenance: {} as never })],
  ['a session with a text for a speed', payload({}, [{ fps: '330' }])],
  ['histories that are no lists', { histories: { usage: 'all' } }],
  ['endless hop memories', payload({ hopMemories: Array(101).fill({}) })],
  ['endless owners', payload({ provenance: Array(1001).fill({}) })],
  ['endless zeros', payload({ sight: { heightCm: 4, unit: 'moa', clickValue: 1, zeros: Array(101).fill(ZERO) } })],
  ['an endless list of its own in the setup', payload({ setup: { more: Array(66_000).fill(0) } as never })],
  ['an endless history', { histories: { usage: Array(20_001).fill({}) } }],
])('a payload with %s neither leaves nor arrives', async (_, fields) => {
  const app = await start();
  const odd = { ...payload(), ...fields };
  await expect(app.transfers.createTransfer(odd as ExportPayload, 'f00d')).rejects.toThrow('known form');
  await expect(app.store.importTransfer(odd, '', 'f00d')).rejects.toThrow('known form');
  expect(await app.replicas.count()).toBe(1);
});

test.each([
  [{ status: 200, body: { status: 'claimed' } }, 'transferred_out', true],
  [{ status: 200, body: { status: 'expired' } }, 'active', true],
  [{ status: 404 }, 'active', true],
  [{ status: 200, body: { status: 'pending' } }, 'pending_transfer', false],
  [{ status: 503 }, 'pending_transfer', false],
])('the server answers %j for a code that is out: the replica is %s', async (answer, status, changed) => {
  const app = await start();
  const { id } = app.state().list[0];
  await app.store.markPendingTransfer(id, 'A/B', '2026-01-03T10:00:00.000Z');
  expect(await app.transfers.listPending()).toEqual([
    { marcadoraId: id, code: 'A/B', expiresAt: '2026-01-03T10:00:00.000Z' },
  ]);
  expect(app.store.marcadoraById(id)?.status).toBe('pending_transfer');
  answers[`GET ${TRANSFERS}/A%2FB`] = answer;
  expect(await app.store.reconcilePendingTransfers()).toBe(changed);
  expect((await app.replicas.get(id))?.status).toBe(status);
  expect(await app.transfers.listPending()).toHaveLength(changed ? 0 : 1);
});

test('a replica is only offered under a code that can be read', async () => {
  const { transfers } = await start();
  const offer = (body: object) => {
    answers[`POST ${TRANSFERS}`] = { status: 200, body };
    return transfers.createTransfer(payload() as ExportPayload, 'f00d');
  };
  await expect(offer({ code: {} })).rejects.toThrow();
  expect(await offer({ code: 'K7QP', expires_at: 7 })).toEqual({ code: 'K7QP', expires_at: '' });
});

test('a code cancelled and renewed while the server was asked about it stays out', async () => {
  const app = await start();
  const { id } = app.state().list[0];
  await app.store.markPendingTransfer(id, 'OLD', '');
  answers[`GET ${TRANSFERS}/OLD`] = { status: 200, body: { status: 'expired' } };
  const settling = app.store.reconcilePendingTransfers();
  await app.store.cancelPendingTransfer(id);
  await app.store.markPendingTransfer(id, 'NEW', '');
  expect(await settling).toBe(false);
  expect(JSON.parse((await secureStorage.get(PENDING)) ?? '')).toEqual({ [id]: { code: 'NEW', expiresAt: '' } });
  expect((await app.replicas.get(id))?.status).toBe('pending_transfer');
});

test('the fingerprint is that of the compact text', async () => {
  const app = await start();
  const { id } = await app.replicas.create({ name: 'Störk «M4»', setup: { fps: 331.5, bbMassG: 0.2 } });
  const sent = await app.transfers.buildExportPayload(id, 'OTTER');
  if (!sent) throw new Error('nothing to send');
  const { createHash } = require('node:crypto');
  expect(app.transfers.fingerprint(sent)).toBe(createHash('sha256').update(JSON.stringify(sent)).digest('hex'));
  expect(JSON.stringify(sent)).toBe(
    `{"version":1,"from_callsign":"OTTER","marcadora":{"id":"${id}","name":"Störk «M4»","brand":"","kind":"primary",` +
      `"replicaModelKey":null,"acquiredOn":"${sent.marcadora.acquiredOn}","setup":{"fps":331.5,"bbMassG":0.2},` +
      '"buildJson":null,"sight":null,"hopMemories":[],"provenance":[],"notes":null},' +
      '"histories":{"chrono":[],"maintenance":[],"bbs":[],"usage":[]}}',
  );
  expect(await app.transfers.buildExportPayload('unknown', '')).toBeNull();
});

test('a new replica has the default settings, not those of the one before', async () => {
  const { store, replicas, hopup } = await start();
  await hopup.updateHopupConfig({ diameterMm: 8, sightCm: 9, eMinJ: 0.6, chronoLock: true });
  const { id } = await replicas.create({ name: 'B' });
  await store.refresh();
  await store.setActive(id);
  await hopup.updateHopupConfig({ shotHeightM: 1.6 });
  expect((await replicas.get(id))?.setup).toMatchObject({
    shotHeightM: 1.6,
    diameterMm: 6,
    sightCm: 2.5,
    eMinJ: 0.25,
    chronoLock: false,
  });
});
