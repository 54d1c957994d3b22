import { setupSummary } from './labels';

test.each([
  [{ fps: 330, bbMassG: 0.25, hopPct: 40 }, '330 fps · 0.25 g · hop 40% · 1.26 J'],
  [{ fps: 330, chronoFps: 300, bbMassG: 0.25, chronoMassG: 0.2 }, '330 fps · 0.25 g · 1.26 J'],
  [{ chronoFps: 330, bbMassG: 0.3, chronoMassG: 0.2 }, '269 fps · 0.30 g · 1.01 J'],
  [{ chronoFps: 330 }, '330 fps · —'],
  [{ chronoFps: 330, hopPct: 0 }, '330 fps · — · hop 0%'],
  [{ bbMassG: 0.25, hopPct: 40 }, null],
])('%j reads %s', (setup, summary) => {
  expect(setupSummary(setup)).toBe(summary);
});
