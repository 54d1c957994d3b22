import { mpsFromFps } from './physics';
import { classifyRau, classifyRauIn, RAU_CATEGORIES } from './rau';

test.each([
  [0.2, 330, 'r1'],
  [0.25, 300, 'r2'],
  [0.2, 600, 'r5'],
  [0.2, 601, undefined],
  [0, 330, undefined],
  [0.2, Number.NaN, undefined],
])('%d g at %d fps is in category %s', (massG, fps, key) => {
  expect(classifyRau(massG, mpsFromFps(fps))?.key).toBe(key);
});

test('the order of the categories decides', () => {
  expect(classifyRauIn([...RAU_CATEGORIES].reverse(), 0.2, 100)?.key).toBe('r5');
});
