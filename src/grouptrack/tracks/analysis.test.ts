import { bearingDeg, between, haversineM, METRES_PER_DEGREE } from '#/core/geo';
import { detectEncounters } from './encounters';
import { fmtDist, fmtKmh } from './format';
import { groupByOperator, summarize, type TrackPoint } from './operators';
import { interpAt, simplifyTrack } from './paths';
import { activityFromStops, detectStopsAll } from './stops';
import { recordedTime } from './time';

type Step = [t: number, northM: number, eastM?: number];

const walk = (alias: string, ...steps: Step[]): TrackPoint[] =>
  steps.map(([t, northM, eastM = 0]) => ({
    pubkey: alias,
    alias,
    isSelf: alias === 'me',
    lat: northM / METRES_PER_DEGREE,
    lon: eastM / METRES_PER_DEGREE,
    t,
  }));

test('operators come self first, then by their latest alias, with one point a second in time order', () => {
  const [renamed] = walk('Ant', [9, 0]);
  const tracks = groupByOperator([
    { ...renamed, alias: 'Zed' },
    ...walk('Ant', [5, 1], [5, 0]),
    ...walk('bear', [1, 0]),
    ...walk('me', [1, 0]),
  ]);
  expect(tracks.map(({ alias }) => alias)).toEqual(['me', 'bear', 'Zed']);
  expect(tracks[2].points).toMatchObject([{ t: 5, lat: 0 }, { t: 9 }]);
});

test('jitter and jumps count for nothing but the extent, and a window keeps who has no point in it', () => {
  const points = [...walk('me', [0, 0], [10, 3], [20, 23], [21, 70], [31, 80]), ...walk('late', [99, 0])];
  expect(summarize(points)[0]).toMatchObject({
    distanceM: expect.closeTo(30),
    movingSec: 20,
    durationSec: 31,
    maxSpeedMps: expect.closeTo(2),
    avgSpeedMps: expect.closeTo(1.5),
    bbox: { minLat: 0, maxLat: 80 / METRES_PER_DEGREE },
  });
  expect(summarize(points, { fromT: 21, toT: 31 })).toMatchObject([
    { pointCount: 2, distanceM: expect.closeTo(10) },
    { pointCount: 0, firstT: 0, bbox: null },
  ]);
});

test('a stop lasts 120 s within 15 m of its first point, and moves fill the time between stops', () => {
  const steps: Step[] = [
    [0, 0],
    [119, 1],
    [130, 100],
    [250, 114],
    [260, 116],
    [400, 116],
    [410, 300],
  ];
  const stops = detectStopsAll(walk('me', ...steps));
  expect(stops).toMatchObject([
    { fromT: 130, toT: 250, pointCount: 2, lat: expect.closeTo(107 / METRES_PER_DEGREE, 9) },
    { fromT: 260, durationSec: 140 },
  ]);
  const timeline = (fromT: number, toT: number) =>
    activityFromStops(fromT, toT, stops).map((part) => `${part.state} ${part.toT}`);
  expect(timeline(0, 410)).toEqual(['move 130', 'stop 250', 'move 260', 'stop 400', 'move 410']);
  expect(timeline(130, 400)).toEqual(['stop 250', 'move 260', 'stop 400']);
});

test('simplifying keeps corners and the far end of a way that doubles back', () => {
  const path = walk('me', [0, 0], [1, 50, 4], [2, 100], [3, 100, 80], [4, 100, 40], [5, 100, 20]);
  expect(simplifyTrack(path, 5).map(({ t }) => t)).toEqual([0, 2, 3, 5]);
  expect(simplifyTrack(path, 0)).toEqual(path);
  // At 60° north, a degree eastward is half as long.
  const farNorth = path.slice(0, 3).map((point) => ({ ...point, lat: point.lat + 60, lon: point.lon * 2 }));
  expect([3.9, 4.1].map((tolerance) => simplifyTrack(farNorth, tolerance).length)).toEqual([3, 2]);
});

test('a position is known only within its track', () => {
  const path = walk('me', [10, 0], [20, 100], [40, 0]);
  const north = [9, 10, 15, 30, 40, 41].map((t) => interpAt(path, t)).map((at) => at && at.lat * METRES_PER_DEGREE);
  expect(north).toEqual([null, 0, expect.closeTo(50), expect.closeTo(50), 0, null]);
});

test.each([
  ['15 s together', walk('b', [85, 19], [200, 19]), 1],
  ['14 s together', walk('b', [86, 19], [200, 19]), 0],
  ['too far apart', walk('b', [0, 15, 15], [100, 15, 15]), 0],
  ['one after the other', walk('b', [100, 0], [200, 0]), 0],
  ['twice', walk('b', [0, 0], [20, 0], [50, 90], [80, 0], [100, 0]), 2],
])('encounters: %s', (_, other, count) => {
  expect(detectEncounters([...walk('me', [0, 0], [100, 0]), ...other])).toHaveLength(count);
});

test('far from the equator, the quick search finds the encounters that measuring every instant does', () => {
  const circling = (alias: string, everySec: number, turnSec: number) =>
    walk(
      alias,
      ...Array.from({ length: 400 }, (_, step): Step => {
        const t = 3 + step * everySec;
        return [t, 7_700_000 + 18 * Math.sin(t / turnSec), 90 * Math.cos(t / turnSec)];
      }),
    );
  const [a, b] = [circling('a', 8, 41), circling('b', 14, 97)];
  const times = [...new Set([...a, ...b].map(({ t }) => t))].sort((x, y) => x - y);
  const runs: { t: number; metres: number; lon: number }[][] = [[]];
  for (const t of times) {
    const [atA, atB] = [interpAt(a, t), interpAt(b, t)];
    if (!atA || !atB || haversineM(atA, atB) > 20) runs.push([]);
    else runs.at(-1)?.push({ t, metres: haversineM(atA, atB), lon: between(atA, atB, 0.5).lon });
  }
  const expected = runs
    .filter((run) => run.length > 0 && run[run.length - 1].t - run[0].t >= 15)
    .map((run) => {
      const { metres, lon } = run.reduce((best, one) => (one.metres < best.metres ? one : best));
      return { a: 'a', b: 'b', fromT: run[0].t, toT: run[run.length - 1].t, minDistM: metres, lon };
    });
  expect(expected.length).toBeGreaterThan(5);
  expect(detectEncounters([...a, ...b])).toMatchObject(expected);
});

test('bearings and texts', () => {
  const places = walk('me', [0, 9], [0, 0, 9], [0, 0, -9]);
  expect(places.map((to) => bearingDeg({ lat: 0, lon: 0 }, to))).toEqual([0, 90, 270]);
  expect([999.4, 999.5, 1000, 1125].map(fmtDist)).toEqual(['999 m', '1000 m', '1.00 km', '1.13 km']);
  expect(fmtKmh(10)).toBe('36.0 km/h');
});

test("a peer's unusable time gives way to the event's", () => {
  const now = 1_800_000_000;
  expect(recordedTime(now - 30.5, now)).toBe(now - 31);
  expect(recordedTime(now + 20, now)).toBe(now + 20);
  for (const unusable of [undefined, `${now}`, Number.NaN, 0, now + 3600, now * 1000])
    expect(recordedTime(unusable, now)).toBe(now);
});
