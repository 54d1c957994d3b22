/** @jest-environment jsdom */
import { field, press, renderScreen, shownText, type } from '#/app/testing/render';
import { addChrono } from '#/equipment/registry/logs';
import { create, get } from '#/equipment/registry/repository';
import { refresh, setActive } from '#/equipment/registry/store';
import { MarcadoraSetup } from './MarcadoraSetup';

async function open(setup: object): Promise<string> {
  const { id } = await create({ setup });
  await refresh();
  await renderScreen('MarcadoraSetup', MarcadoraSetup, { params: { id } });
  return id;
}

test('a derived speed goes with the BB and the reading, until another one is typed', async () => {
  const fpsFrom = { fps: 416, massG: 0.2, at: '2026-01-01T10:00:00.000Z' };
  const setup = { fps: 372, bbMassG: 0.25, chronoFps: 416, chronoMassG: 0.2, fpsFrom };
  const id = await open(setup);
  // A field that is empty keeps what is stored, and so does the speed.
  for (const [massG, fps] of [
    ['', '372'],
    ['0.', '372'],
    ['0.3', '340'],
  ]) {
    await type('BB MASS', massG);
    expect([field('BB MASS').value, field('FPS').value]).toEqual([massG, fps]);
  }
  expect(shownText()).toContain('1.61 J');
  await type('CHRONO', '450');
  expect(field('FPS').value).toBe('367');
  expect(shownText()).toContain('derived from 450 fps @ 0.20 g');
  await press('SAVE SETUP');
  expect((await get(id))?.setup).toMatchObject({ fps: 367, bbMassG: 0.3, fpsFrom: { fps: 450, massG: 0.2 } });

  await open(setup);
  await type('FPS', '400');
  await type('BB MASS', '0.3');
  expect(field('FPS').value).toBe('400');
  await press('DERIVE VELOCITY FROM CHRONO');
  await type('BB MASS', '0.25');
  expect(field('FPS').value).toBe('372');
});

test('a reading that is typed takes the place of the reference', async () => {
  const { id } = await create();
  await addChrono(id, { fps: 350, bbMassG: 0.25, isBaseline: true });
  await refresh();
  await setActive(id);
  await renderScreen('MarcadoraSetup', MarcadoraSetup, { params: { id } });
  await type('CHRONO', '450');
  await press('SAVE SETUP');
  expect((await get(id))?.setup).toMatchObject({ fps: 450, chronoFps: 450 });
});
