import * as logs from './logs';

const at = (day: number) => `2026-01-${String(day).padStart(2, '0')}T10:00:00.000Z`;

test('a chrono session takes its defaults from what is known', async () => {
  const shot = { fps: 330, bbMassG: 0.2 };
  const added = [
    await logs.addChrono('a', { ...shot, measuredAt: at(1), shots: Number.NaN }),
    await logs.addChrono('a', { ...shot, measuredAt: at(3), source: 'acoustic', notes: 'cold' }),
    await logs.addChrono('a', { ...shot, measuredAt: at(2), source: 'acoustic', method: 'acoustic_calibrated' }),
    await logs.addChrono('a', { ...shot, measuredAt: '' }),
  ];
  expect(added.map(({ source, method, shots }) => [source, method, shots])).toEqual([
    ['manual', 'manual', null],
    ['acoustic', 'acoustic_quick', null],
    ['acoustic', 'acoustic_calibrated', null],
    ['manual', 'manual', null],
  ]);
  expect(Date.parse(added[3].measuredAt)).toBeGreaterThan(Date.now() - 60_000);
  expect(await logs.listChrono('a')).toEqual([added[3], added[1], added[2], added[0]]);
});

test('a replica has one baseline at most', async () => {
  const add = (fps: number, isBaseline: boolean) => logs.addChrono('b', { fps, bbMassG: 0.2, isBaseline });
  const [first, second] = [await add(330, true), await add(340, false)];
  const other = await logs.addChrono('c', { fps: 400, bbMassG: 0.2, isBaseline: true });
  expect((await logs.getBaselineChrono('b'))?.id).toBe(first.id);
  await logs.setChronoBaseline('b', second.id);
  expect((await logs.listChrono('b')).filter(({ isBaseline }) => isBaseline)).toMatchObject([{ id: second.id }]);
  await add(350, true);
  expect((await logs.listChrono('b')).filter(({ isBaseline }) => isBaseline)).toMatchObject([{ fps: 350 }]);
  expect((await logs.getBaselineChrono('c'))?.id).toBe(other.id);
  await logs.deleteChrono(other.id);
  expect(await logs.getBaselineChrono('c')).toBeNull();
});

test('every log keeps what it is given', async () => {
  const session = await logs.addPrecision('d', {
    distanceM: 20,
    distanceSource: 'measured',
    impactsDetected: 2,
    groupCm: 3.5,
    mode: 'auto',
    impacts: [{ x: 1, y: -2.5 }],
  });
  const event = await logs.addMaintenance('d', { type: 'swap', part: 'spring', cost: 12.5 });
  const bbTest = await logs.addBbTest('d', { brand: 'Kestrel', massG: 0.28, feeding: 'jams', verdict: 'best' });
  const entry = await logs.addUsage('d', { gameName: 'OP NORTH', roundsEst: 900 });
  expect([
    await logs.listPrecision('d'),
    await logs.listMaintenance('d'),
    await logs.listBbTests('d'),
    await logs.listUsage('d'),
  ]).toEqual([[session], [event], [bbTest], [entry]]);
  expect(session).toMatchObject({ cepCm: null, mpiX: 0, impacts: [{ x: 1, y: -2.5 }], notes: null });
  expect(await logs.historyCounts('d')).toEqual({ chrono: 0, maintenance: 1, bbs: 1, usage: 1, precision: 1 });
});

test('rounds count from the latest maintenance on', async () => {
  for (const [day, roundsEst] of [
    [1, 100],
    [2, 200],
    [3, 400],
    [4, null],
  ] as const) {
    await logs.addUsage('e', { usedAt: at(day), roundsEst });
  }
  expect(await logs.roundsSinceLastMaintenance('e')).toBe(700);
  await logs.addMaintenance('e', { type: 'clean', performedAt: at(2) });
  expect(await logs.roundsSinceLastMaintenance('e')).toBe(400);
  await logs.addMaintenance('e', { type: 'clean', performedAt: at(5) });
  expect(await logs.roundsSinceLastMaintenance('e')).toBe(0);
});
