import { speedTrend } from './chronoTrend';

const at020 = (fps: number) => ({ fps, bbMassG: 0.2 });

test('sessions with different BBs compare at equal energy, the oldest first', () => {
  const trend = speedTrend([{ fps: 300, bbMassG: 0.25 }, at020(0), at020(300), at020(320)]);
  expect(trend?.min).toBe(300);
  expect(trend?.max).toBeCloseTo(335.41, 2);
  expect(trend?.points.map(([x]) => x)).toEqual([6, 130, 254]);
  expect(trend?.points.map(([, y]) => Math.round(y))).toEqual([29, 58, 6]);
});

test('equal speeds lie on the base line; one speed is no trend', () => {
  expect(speedTrend([at020(330), at020(330)])?.points).toEqual([
    [6, 58],
    [254, 58],
  ]);
  expect(speedTrend([at020(330), { fps: 330, bbMassG: 0 }])).toBeNull();
});
