import type { SightSpec, SightZero } from '#/equipment/registry/sightZeros';
import { readScope, scopeTexts, withScope } from './scope';

const zeros = [{ distM: 30, elevClicks: 3 } as SightZero];
const sight: SightSpec = { heightCm: 4, unit: 'mrad', clickValue: 0.1, zeros };

test('a new scope starts from the sight height of the setup', () => {
  expect(scopeTexts(null, { sightCm: 4.5 })).toEqual({ height: '4.5', unit: 'mrad', click: '0.1' });
  expect(scopeTexts(null, {}).height).toBe('3');
});

test.each([
  [{ height: '5,5' }, zeros],
  [{ click: '0.10' }, zeros],
  [{ click: '0.05' }, []],
  [{ unit: 'moa' as const }, []],
])('saving %j keeps the zeros unless they counted in another scale', (typed, kept) => {
  const scope = readScope({ ...scopeTexts(sight, {}), ...typed });
  expect(withScope(sight, scope)).toEqual({ ...scope, zeros: kept });
});
