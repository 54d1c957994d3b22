import { shotOf, strongestOf } from '#/equipment/registry/reading';
import type { ShotSetup } from '#/equipment/registry/repository';
import { derivedFps, readSetup, setupTexts, withTyped } from './shotSetup';

function saved(opened: ShotSetup, typed: Partial<ReturnType<typeof setupTexts>> = {}, stored = opened): ShotSetup {
  const texts = setupTexts(opened);
  return withTyped(stored, readSetup({ ...texts, ...typed }), readSetup(texts), undefined);
}

test('a chronograph reading stands in for a missing speed and mass', () => {
  const stored = { chronoFps: 330, chronoMassG: 0.2, chronoLock: true };
  expect(saved(stored)).toEqual({ ...stored, fps: 330, bbMassG: 0.2, diameterMm: 6 });
  // At the same energy.
  expect(saved({ ...stored, bbMassG: 0.3 })).toMatchObject({ fps: 269, bbMassG: 0.3 });
});

test('what is typed is stored, what is cleared stays, the hop-up keeps to its scale', () => {
  const stored = { fps: 400, bbMassG: 0.25, eMinJ: 0.3, diameterMm: 5.95, fpsFrom: { fps: 330, massG: 0.2, at: '' } };
  expect(saved(stored, { bbMassG: '0,28', eMinJ: '', hopPct: '150' })).toEqual({
    fps: 400,
    bbMassG: 0.28,
    eMinJ: 0.3,
    diameterMm: 5.95,
    hopPct: 100,
  });
  expect(saved(stored, { hopPct: '-5' }).hopPct).toBe(0);
});

test('a chronograph reading without a BB is one of the BB that the player named', () => {
  const setup = saved({ fps: 380, bbMassG: 0.25 }, { chronoFps: '450' });
  expect(strongestOf(setup)).toEqual({ fps: 450, bbMassG: 0.25 });
  expect(shotOf(saved({ bbMassG: 0.25 }, { chronoFps: '450' }))).toEqual({ fps: 450, bbMassG: 0.25 });
});

test('a speed that is typed ends the derivation from a reading that says otherwise', () => {
  const stored = { fps: 295, bbMassG: 0.25, chronoFps: 330, chronoMassG: 0.2, chronoLock: true };
  expect(saved(stored, { fps: '400' }).chronoLock).toBe(false);
  expect(saved(stored, { fps: '269', bbMassG: '0.3' }).chronoLock).toBe(true);
  expect(saved(stored, { hopPct: '40' }).chronoLock).toBe(true);
  const measured = { ...stored, before: { since: '' } };
  expect(strongestOf(saved(measured, { fps: '280' }))).toEqual({ fps: 280, bbMassG: 0.25 });
  expect(saved(measured, { fps: '280', chronoFps: '340' }).chronoFps).toBe(340);
  // Measured while the form was open.
  expect(saved(stored, { bbMassG: '0.28' }, { ...measured, fps: undefined, chronoFps: 450 }).chronoFps).toBe(450);
});

test('what the hop-up lab changed while the form was open stays, unless it is typed over', () => {
  const opened = { fps: 400, bbMassG: 0.2, eMinJ: 0.25, chronoFps: 330, chronoMassG: 0.2 };
  const stored = { ...opened, eMinJ: 0.3, chronoFps: 345, diameterMm: 5.95 };
  expect(saved(opened, { chronoFps: '350' }, stored)).toEqual({ ...stored, chronoFps: 350 });
});

test.each([
  ['330', '0.20', '0.25', 295],
  ['330', '0', '0.25', Number.NaN],
  ['', '0.20', '0.25', Number.NaN],
])('%s fps with %s g gives a BB of %s g %s fps', (chronoFps, chronoMassG, bbMassG, fps) => {
  expect(derivedFps(readSetup({ ...setupTexts({}), chronoFps, chronoMassG, bbMassG }))).toBe(fps);
});
