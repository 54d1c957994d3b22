import { readingOf } from './reading';

test.each([
  [{ fps: 480, bbMassG: 0.28, chronoFps: 350, chronoMassG: 0.25 }, 350, 0.25],
  [{ fps: 480, bbMassG: 0.28 }, 480, 0.28],
  [{ fps: 480, bbMassG: 0.28, chronoMassG: 0.25 }, 480, 0.28],
  [{ fps: 480, bbMassG: 0.28, chronoFps: 350, chronoMassG: -5 }, 480, 0.28],
  [{ chronoFps: 350, bbMassG: 0.28 }, 350, 0.28],
  [{ fps: 480, chronoMassG: 0.25 }, 480, 0.25],
  [{ chronoMassG: 0.25 }, 330, 0.25],
  [{ bbMassG: 0.28 }, 330, 0.2],
  [undefined, 330, 0.2],
])('%j shoots %d fps with %d g', (setup, chronoFps, chronoMassG) => {
  expect(readingOf(setup)).toEqual({ chronoFps, chronoMassG });
});
