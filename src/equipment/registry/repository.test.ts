import { getDb } from '#/core/db';
import type { Database } from '#/platform/storage/contract';
import * as replicas from './repository';

let db: Database;
beforeAll(async () => {
  await replicas.init();
  db = await getDb('halvorex-equipment.db');
});
afterEach(() => jest.restoreAllMocks());

test('a new replica reads back as it was made, on the day of the player', async () => {
  jest.useFakeTimers({ now: new Date('2026-01-01T01:30:00Z') });
  jest.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(180);
  const made = await replicas.create({ name: 'RIFLE', setup: { hopPct: 40, fps: 330 } });
  jest.useRealTimers();
  expect(made).toMatchObject({ acquiredOn: '2025-12-31', createdAt: '2026-01-01T01:30:00.000Z', kind: 'primary' });
  expect(await replicas.get(made.id)).toEqual(made);
  expect(await replicas.get('unknown')).toBeNull();
});

test('update takes the known fields, null among them, and binds what it is given', async () => {
  const { id, updatedAt } = await replicas.create({ name: 'A', notes: 'old' });
  await replicas.update(id, { notes: undefined });
  expect((await replicas.get(id))?.updatedAt).toBe(updatedAt);
  const name = `x', status = 'archived' --`;
  await replicas.update(id, { name, notes: null, kind: 'secondary' });
  expect(await replicas.get(id)).toMatchObject({ name, notes: null, kind: 'secondary', status: 'active' });
  for (const field of ['status', 'name = 1 --', 'constructor']) {
    await expect(replicas.update(id, { [field]: 'x' })).rejects.toThrow("can't be changed");
  }
});

test('a failed write reaches its caller, and the next one still runs', async () => {
  const { id } = await replicas.create({ name: 'A' });
  jest.spyOn(db, 'run').mockRejectedValueOnce(new Error('disk is full'));
  const outcomes = await Promise.allSettled([
    replicas.update(id, { name: 'B' }),
    replicas.update(id, { brand: 'Kestrel' }),
  ]);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'fulfilled']);
  expect(await replicas.get(id)).toMatchObject({ name: 'A', brand: 'Kestrel' });
});

test('changes made at once each see the one before', async () => {
  const { id } = await replicas.create({ setup: { fps: 330 } });
  await Promise.all([
    replicas.setSetup(id, (setup) => ({ ...setup, hopPct: 40 })),
    replicas.setSetup(id, (setup) => ({ ...setup, eMinJ: 0.3 })),
  ]);
  expect((await replicas.get(id))?.setup).toEqual({ fps: 330, hopPct: 40, eMinJ: 0.3 });
  expect(await replicas.setSetup('unknown', {})).toBeNull();
  await replicas.setOpticalOffset(id, { offsetFps: -4, refFps: 326 });
  expect(await replicas.get(id)).toMatchObject({ opticalOffsetFps: -4, opticalCalibratedAt: expect.any(String) });
  await replicas.setOpticalOffset(id, null);
  expect(await replicas.get(id)).toMatchObject({ opticalOffsetFps: null, opticalCalibratedAt: null });
});

test.each([
  [
    { kind: 'Secondary', invoice_kind: 'doc', status: null },
    { kind: 'primary', invoiceKind: null, status: 'active' },
  ],
  [{ status: 'lent' }, { status: 'lent' }],
  [
    { setup_json: '[1]', provenance_json: '{}', sight_json: '{"heightCm":4}', hop_json: '{' },
    { setup: {}, provenance: [], sight: { heightCm: 4, zeros: [] }, hopMemories: [] },
  ],
  [
    { setup_json: '', provenance_json: '[null]', sight_json: '{"zeros":[null,{"distM":25},{"distM":30}]}' },
    { setup: {}, provenance: [], sight: { zeros: [{ distM: 30 }] } },
  ],
])('the row %j reads without spoiling the list', async (row, expected) => {
  const { id } = await replicas.create();
  for (const [column, value] of Object.entries(row)) {
    await db.run(`UPDATE marcadora SET ${column} = ? WHERE id = ?`, [value, id]);
  }
  const replica = await replicas.get(id);
  expect(replica).toMatchObject(expected);
  expect([...(await replicas.list()), ...(await replicas.listArchived())]).toContainEqual(replica);
});

test('the device keeps one plate profile and one camera calibration', async () => {
  expect([await replicas.getDianaJson(), await replicas.getRangefinderCalib()]).toEqual([null, null]);
  for (const json of ['{"a":1}', '{"a":2}']) await replicas.setDianaJson(json);
  for (const focalRatio of [0.8, 0.9]) await replicas.setRangefinderCalib({ focalRatio, markerMm: 24 });
  expect(await replicas.getDianaJson()).toBe('{"a":2}');
  expect(await replicas.getRangefinderCalib()).toMatchObject({ focalRatio: 0.9, markerMm: 24 });
  await replicas.setRangefinderCalib(null);
  expect(await replicas.getRangefinderCalib()).toBeNull();
});
