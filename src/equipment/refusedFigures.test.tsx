/** @jest-environment jsdom */
import { button, field, press, renderScreen, settle, type } from '#/app/testing/render';
import { BbTests } from './logs/BbTests';
import { ChronoLog } from './logs/ChronoLog';
import { UsageLog } from './logs/UsageLog';
import { listChrono, listUsage } from './registry/logs';
import { create } from './registry/repository';
import { refresh } from './registry/store';
import { MarcadoraSetup } from './setup/MarcadoraSetup';

const isMarked = (label: string) => field(label).getAttribute('aria-invalid') === 'true';
const isOff = (name: string) => button(name).getAttribute('aria-disabled') === 'true';

test.each([
  ['MarcadoraSetup', MarcadoraSetup, ['FPS', 'BB MASS', 'CHRONO', 'CHRONO BB'], 'SAVE SETUP'],
  ['ChronoLog', ChronoLog, ['FPS', 'BB MASS'], 'SAVE'],
  ['BbTests', BbTests, ['FPS', 'BB MASS'], 'SAVE'],
] as const)(
  '%s marks a speed or mass that is not above 0, and does not save it',
  async (route, Screen, labels, save) => {
    const { id } = await create();
    await refresh();
    await renderScreen(route, Screen, { params: { id } });
    if (route === 'BbTests') {
      await press('Log a BB test');
      await type('BRAND', 'Nordwind');
    }
    for (const label of labels) await type(label, '1');
    for (const label of labels) {
      for (const text of ['-5', '0', '0,2']) {
        await type(label, text);
        const refused = text !== '0,2';
        expect([labels.filter(isMarked), isOff(save)]).toEqual([refused ? [label] : [], refused]);
      }
    }

    // On the way to 0.25.
    await settle(() => field('BB MASS').focus());
    await type('BB MASS', '0.');
    expect([isMarked('BB MASS'), isOff(save)]).toEqual([false, true]);
  },
);

test.each([
  ['UsageLog', UsageLog, 'GAME', 'ROUNDS (est.)', async (id: string) => (await listUsage(id))[0].roundsEst],
  ['ChronoLog', ChronoLog, 'FPS', 'SHOTS', async (id: string) => (await listChrono(id))[0].shots],
] as const)(
  '%s reads a count with its separators, and refuses one below 0',
  async (route, Screen, needed, count, saved) => {
    const { id } = await create();
    await renderScreen(route, Screen, { params: { id } });
    await type(needed, '330');
    await type(count, '-300');
    expect([isMarked(count), isOff('SAVE')]).toEqual([true, true]);
    await type(count, '12.500');
    await press('SAVE');
    expect(await saved(id)).toBe(12_500);
  },
);
