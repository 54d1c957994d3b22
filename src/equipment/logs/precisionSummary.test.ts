import { compareBbs, summarize } from './precisionSummary';

const session = (
  groupCm: number,
  measuredAt: string,
  bbWeightG: number | null = null,
  onSheetRate: number | null = null,
) => ({
  groupCm,
  meanRadiusCm: groupCm / 2,
  measuredAt,
  bbWeightG,
  onSheetRate,
});

test('the best group is the smallest, of equal ones the first', () => {
  expect(summarize([session(4, 'a'), session(3, 'b'), session(3, 'c')])).toEqual({
    sessions: 3,
    avgGroupCm: 10 / 3,
    bestGroupCm: 3,
    bestAt: 'b',
    avgMeanRadiusCm: 5 / 3,
  });
  expect(summarize([])).toEqual({ sessions: 0, avgGroupCm: 0, bestGroupCm: 0, bestAt: null, avgMeanRadiusCm: 0 });
});

test('BBs are compared by their average group, sessions without one among themselves', () => {
  const sessions = [session(4, 'a', 0.25, 0.5), session(2, 'b'), session(6, 'c', 0.25), session(5, 'd', 0.3, 1)];
  expect(compareBbs(sessions)).toEqual([
    { bbWeightG: null, sessions: 1, avgGroupCm: 2, bestGroupCm: 2, avgMeanRadiusCm: 1, avgOnSheet: null },
    { bbWeightG: 0.25, sessions: 2, avgGroupCm: 5, bestGroupCm: 4, avgMeanRadiusCm: 2.5, avgOnSheet: 0.5 },
    { bbWeightG: 0.3, sessions: 1, avgGroupCm: 5, bestGroupCm: 5, avgMeanRadiusCm: 2.5, avgOnSheet: 1 },
  ]);
});
