/** @jest-environment jsdom */
import type { AttemptResult } from '#/sim/challenges/attemptStore';
import { level, packOf } from '#/sim/challenges/testing/levels';
import { packDetail, packEntries } from './packEntries';
import { accuracyPct, countdownAt, firstUnstarred, isRecordScore, offersNext, starTally } from './progress';
import { distanceText, levelNumber, scoreText, waveText } from './texts';

/**
 * The cast hides missing fields from the compiler: a field that a test leaves out is undefined
 * when the tested function reads it.
 */
const result = (fields: Partial<AttemptResult>) => fields as AttemptResult;
const best = (bestStars: number, bestScore = 0) => ({ bestStars, bestScore, bestHits: 0, completed: bestStars > 0 });

// Only the keys written in a row are compared. Seconds round up, so 10.2 s reads 11 and is still
// amber, while exactly 10 s is already danger. Time that has run out stays at 0, and a total of 0
// gives a share of 0.
test.each([
  [60_000, 60_000, { seconds: 60, tone: 'green', share: 1 }],
  [10_200, 60_000, { seconds: 11, tone: 'amber', opacity: 1 }],
  [10_000, 20_000, { seconds: 10, tone: 'danger', opacity: expect.closeTo(0.6, 2) }],
  [-5, 60_000, { seconds: 0, tone: 'danger', opacity: 1, share: 0 }],
  [30_000, 0, { tone: 'amber', share: 0 }],
])('the countdown with %i ms left of %i', (leftMs, totalMs, shown) => {
  // Serves as the present moment. The end is this plus leftMs, so the time left is the row's own
  // figure.
  const pulseAtItsFaintest = 723;
  expect(countdownAt(pulseAtItsFaintest, pulseAtItsFaintest + leftMs, totalMs, 10)).toMatchObject(shown);
});

// Earned is 3 + 0 + 1 = 4 of 3 × 3 = 9. A level that was played but has no star counts as
// unstarred.
test('a list counts its stars and points at the first level without one', () => {
  const levels = [level(1), level(2), level(3)];
  const prefs = new Map([
    [level(1).id, best(3)],
    [level(2).id, best(0)],
    [level(3).id, best(1)],
  ]);
  expect(starTally(prefs, levels)).toMatchObject({ earned: 4, possible: 9, starred: 2 });
  expect(firstUnstarred(prefs, levels)).toBe(level(2));
  // Map.set changes prefs in place, so this check has to follow the two that need level 2 without
  // a star.
  expect(firstUnstarred(prefs.set(level(2).id, best(1)), levels)).toBeUndefined();
});

test('a level is told by its place in its tier, its capped distance, and the limits that its attempt has', () => {
  // An id that is in no tier's list is found at -1, and -1 + 1 reads "00".
  expect([level(4), level(206), { ...level(1), id: 'own' }].map(levelNumber)).toEqual(['03', '01', '00']);
  // Both 45 and 60 are cut to 40, and equal ends collapse into one figure.
  expect([level(1), { ...level(1), distMin: 45, distMax: 60 }].map(distanceText)).toEqual(['5–12 m', '40 m']);
  expect([1, 7, 19, 33, 100].map((order) => waveText(level(order)))).toEqual([
    '',
    '15·∞·300s',
    '20·∞·150s',
    '25·96·72s',
    '50·180·80s',
  ]);
});

test('what a result says and offers', () => {
  // A score that equals the stored best counts as a record, but 0 does not, even against a best of
  // 0.
  const isRecord = (score: number, bestScore: number) =>
    isRecordScore(new Map([[level(1).id, best(1, bestScore)]]), level(1), result({ score }));
  expect([isRecord(900, 900), isRecord(899, 900), isRecord(0, 0)]).toEqual([true, false, false]);
  expect([12, 0, 36].map((shotsUsed) => accuracyPct(result({ shotsOnTarget: 12, shotsUsed })))).toEqual([100, 0, 33]);
  expect([999, 12345, 1234567, 4321.5].map(scoreText)).toEqual(['999', '12,345', '1,234,567', '4,321.5']);
  expect([214, 215].map((order) => offersNext(level(order), result({ passed: true })))).toEqual([true, false]);
});

test('installed packs come first and keep their own name and version', () => {
  // The offered name differs from the installed one, so the output shows which of the two won for
  // "b". 300 bytes round to 0 KB and are lifted to 1, and a size of 0 is left out like an absent
  // one.
  const offer = (id: string, size?: number) => ({ id, name: `New ${id}`, version: '2', size });
  const entries = packEntries([packOf('b')], [offer('a', 1048576), offer('b'), offer('__proto__', 300), offer('d', 0)]);
  expect(entries.map((entry) => `${entry.name}: ${packDetail('en', entry)}`)).toEqual([
    'b: 0 scenarios · v1',
    'New a: Available · 1.0 MB',
    'New __proto__: Available · 1 KB',
    'New d: Available',
  ]);
});
