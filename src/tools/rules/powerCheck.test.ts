/*
 * Checks the figures and words of a power check against the built-in categories, and the range
 * estimate for the same shots. The expected distances and limits are written out, so a change to
 * the built-in table shows up here.
 */
import { RAU_CATEGORIES, type RauCategory } from '#/ballistics/rau';
import { reach } from '#/tools/calculators/reach';
import { categoryTexts, checkPower, medText, overLimitText } from './powerCheck';

/**
 * A negative speed would still give a positive energy once squared, NaN fails any comparison, and
 * 1e200 squared overflows to Infinity.
 */
const SHOTLESS = [
  [0.2, 0],
  [0.2, -330],
  [0, 330],
  [-0.2, 330],
  [Number.NaN, 330],
  [0.2, 1e200],
];

test('without a shot there is neither a class nor a range', () => {
  for (const [massG, fps] of SHOTLESS)
    expect([checkPower(massG, fps, RAU_CATEGORIES), reach(massG, fps)]).toEqual([null, null]);
});

test.each([
  [330, 'r1'],
  [331, 'r2'],
  [601, undefined],
])('%i fps are class %s, where there are classes', (fps, key) => {
  expect(checkPower(0.2, fps, RAU_CATEGORIES)?.category?.key).toBe(key);
  // Without categories the check itself still exists: had checkPower returned null, this would be
  // undefined and fail.
  expect(checkPower(0.2, fps, null)?.category).toBeNull();
});

test('a replica over every limit is told the limit in force', () => {
  expect(overLimitText('en', RAU_CATEGORIES)).toBe('> 600 fps @0.20g · not fit for play');
  // The first four categories end at 500, which takes the place of the 600 in the translated text.
  expect(overLimitText('en', RAU_CATEGORIES.slice(0, 4))).toBe('> 500 fps @0.20g · not fit for play');
});

test('minimum distances stand in the units of the player', () => {
  expect(RAU_CATEGORIES.map((category) => medText(category, 'metric'))).toEqual(['0/8', '10', '15', '20', '30']);
  expect(RAU_CATEGORIES.map((category) => medText(category, 'imperial'))).toEqual(['0/9', '11', '16', '22', '33']);
});

test("a country's own category shows the country's words", () => {
  // The cast lets in a colour and a mode that the type may not know. Without a translation they
  // appear in capitals, and the role stays empty.
  const own = { key: 'x', color: 'blue', fps020: 300, medM: 5, fireMode: 'burst' } as unknown as RauCategory;
  expect(categoryTexts('en', own)).toEqual({ code: 'X', color: 'BLUE', role: '', fireMode: 'BURST' });
  expect(categoryTexts('en', RAU_CATEGORIES[4])).toEqual({
    code: 'R5',
    color: 'BLACK',
    role: 'SNIPER',
    fireMode: 'BOLT',
  });
});

// Both shots carry about 1.01 J: 0.20 g at 100.6 m/s and 0.25 g at 90.0 m/s.
test('with the same energy a heavier BB carries its energy further', () => {
  const light = reach(0.2, 330);
  const heavy = reach(0.25, 295.2);
  expect(light?.recommendedG).toEqual([0.25, 0.28]);
  expect(heavy?.recommendedG).toEqual([0.25, 0.28]);
  expect(heavy?.effectiveM).toBeGreaterThan(light?.effectiveM ?? 0);
  expect(light?.fallM).toBeGreaterThan(light?.effectiveM ?? 0);
});
