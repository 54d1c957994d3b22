import { METRES_PER_DEGREE } from '#/core/geo';
import { analyseRecording } from './analysis';
import { heatSpots, mapStops, mapTracks } from './layers';
import { fmtClock, fmtMovingTime } from './timeTexts';

const START = new Date(2026, 4, 1, 7, 5).getTime() / 1000;

const point = (pubkey: string, sec: number, northM = 0, eastM = 0) => ({
  pubkey,
  alias: '',
  isSelf: pubkey === 'me',
  lat: northM / METRES_PER_DEGREE,
  lon: eastM / METRES_PER_DEGREE,
  t: START + sec,
});

test('colours go by position, and the own track has its own', () => {
  const colors = (keys: string[]) =>
    analyseRecording(keys.map((key) => point(key, 0))).operators.map(({ color }) => color);
  expect(colors(['a', 'me', 'b'])).toEqual(['#8ef0b0', '#5ab0ff', '#ff5a5a']);
  expect(colors([...'abcdefghij']).slice(7)).toEqual(['#f06ba3', 'hsl(16, 70%, 62%)', 'hsl(63, 70%, 62%)']);
});

test('a longer stop has a larger ring and more heat, up to a limit', () => {
  const key = '3fa9c2d1ffff';
  const { operators } = analyseRecording([point(key, 0), point(key, 120), point(key, 200, 90), point(key, 920, 90)]);
  expect(mapStops(operators)).toMatchObject([
    { rank: 1, label: '2:00', tip: '3fa9c2d1 · 2:00 · 07:05–07:07' },
    { rank: 8 },
  ]);
  expect(heatSpots(operators)).toMatchObject([{ radiusM: 30, intensity: expect.closeTo(0.12) }, { intensity: 0.28 }]);
});

test('legs run from red to blue on the scale of the fastest who is shown', () => {
  const path = [point('me', 0), point('me', 10, 40), point('me', 30, 40, 40), point('me', 130, 80, 40)];
  const [{ segColors }] = mapTracks(analyseRecording(path).operators, {}, true);
  expect(segColors).toEqual([210, 60, 12].map((hue) => `hsl(${hue}, 85%, 55%)`));
});

test('durations', () => {
  expect([-1, 75.9, 3725].map(fmtClock)).toEqual(['0:00', '1:15', '1:02:05']);
  expect([0, 45, 125, 3725].map(fmtMovingTime)).toEqual(['0s', '45s', '2m 5s', '1h 2m']);
});
