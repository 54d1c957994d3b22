import { readingOf, strongestOf, withItsSpeed } from './reading';

test.each([
  [{ fps: 480, bbMassG: 0.28, chronoFps: 350, chronoMassG: 0.25 }, 350, 0.25],
  [{ fps: 480, bbMassG: 0.28 }, 480, 0.28],
  [{ fps: 480, bbMassG: 0.28, chronoMassG: 0.25 }, 480, 0.28],
  [{ fps: 480, bbMassG: 0.28, chronoFps: 350, chronoMassG: -5 }, 350, 0.28],
  [{ chronoFps: 350, bbMassG: 0.28 }, 350, 0.28],
  [{ fps: 480, chronoMassG: 0.25 }, 480, 0.25],
  [{ chronoMassG: 0.25 }, 330, 0.25],
  [{ bbMassG: 0.28 }, 330, 0.2],
  [undefined, 330, 0.2],
])('%j shoots %d fps with %d g', (setup, chronoFps, chronoMassG) => {
  expect(readingOf(setup)).toEqual({ chronoFps, chronoMassG });
});

test.each([
  ['the speed of the last reading', { fps: 352, bbMassG: 0.25 }, 300],
  ['that speed with another BB', { fps: 321, bbMassG: 0.3 }, 274],
  ['a speed that was typed', { fps: 400, bbMassG: 0.32 }, 400],
  ['no speed', {}, undefined],
])('a new chronograph reading finds %s', (_, shot, fps) => {
  const setup = { ...shot, chronoFps: 352.11, chronoMassG: 0.25 };
  expect(withItsSpeed(setup, { ...setup, chronoFps: 300 }).fps).toBe(fps);
  expect(withItsSpeed(setup, { ...setup, eMinJ: 0.3 }).fps).toBe(setup.fps);
});

test.each([
  ['a setup newer than the reading', { fps: 480, bbMassG: 0.28, chronoFps: 350, chronoMassG: 0.25 }, 480, 0.28],
  ['a reading newer than the setup', { fps: 300, bbMassG: 0.28, chronoFps: 350, chronoMassG: 0.25 }, 350, 0.25],
  ['a speed without a BB of its own', { fps: 480, chronoFps: 350, chronoMassG: 0.2 }, 480, 0.2],
  // 279 fps with 0.28 g are above the limit of 330 fps with 0.20 g, by their rounding alone.
  ['a speed that was derived', { fps: 279, bbMassG: 0.28, chronoFps: 330, chronoMassG: 0.2 }, 330, 0.2],
  ['a setup without a reading', { fps: 480, bbMassG: 0.28 }, 480, 0.28],
  ['nothing', {}, 330, 0.2],
])('the power class rests on what has more energy: %s', (_, setup, fps, bbMassG) => {
  expect(strongestOf(setup)).toEqual({ fps, bbMassG });
});
