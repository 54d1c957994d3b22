/** @jest-environment jsdom */
import { press, renderScreen, type } from '#/app/testing/render';
import { create } from '#/equipment/registry/repository';
import { activeMarcadora, refresh, setActive } from '#/equipment/registry/store';
import { ChronoLog } from './ChronoLog';

test('the first speed logged by hand is the one that the tools go by, also for a replica not in use', async () => {
  const { id } = await create();
  await refresh();
  await renderScreen('ChronoLog', ChronoLog, { params: { id } });
  for (const fps of ['470', '300']) {
    await type('FPS', fps);
    await press('SAVE');
  }
  await setActive(id);
  expect(activeMarcadora()?.setup).toMatchObject({ chronoFps: 470, chronoMassG: 0.2 });
});

test('each speed above the one in force takes its place, until the player has starred one', async () => {
  const { id } = await create({ setup: { fps: 330, bbMassG: 0.2 } });
  await refresh();
  await setActive(id);
  await renderScreen('ChronoLog', ChronoLog, { params: { id } });
  for (const [fps, reading] of [
    ['332', undefined],
    ['420', 420],
    ['450', 450],
    ['500', 420],
  ] as const) {
    if (fps === '500') await press('★ 420 fps @ 0.20 g');
    await type('FPS', fps);
    await press('SAVE');
    expect(activeMarcadora()?.setup.chronoFps).toBe(reading);
  }
});

test('a slip that is deleted leaves the speed measured after it, or else the one that was typed, but a starred one stays', async () => {
  const { id } = await create({ setup: { fps: 295, bbMassG: 0.25, chronoFps: 330, chronoMassG: 0.2 } });
  await refresh();
  await setActive(id);
  await renderScreen('ChronoLog', ChronoLog, { params: { id } });
  for (const fps of ['530', '332', '420', '425']) {
    await type('FPS', fps);
    await press('SAVE');
  }
  // The newest stands first.
  for (const [entry, chronoFps, fps] of [
    [0, 530, 474],
    [2, 420, 376],
    [0, 330, 295],
  ]) {
    await press('DEL', entry);
    await press('DEL', entry);
    expect(activeMarcadora()?.setup).toMatchObject({ chronoFps, fps, chronoLock: chronoFps > 330 });
  }

  await press('★ 332 fps @ 0.20 g');
  await press('DEL');
  await press('DEL');
  expect(activeMarcadora()?.setup.chronoFps).toBe(332);
});
