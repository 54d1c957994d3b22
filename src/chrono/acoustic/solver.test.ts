import { conf } from '#/core/conf';
import { readDelay } from './measuring';
import { deltaWindow, isDistanceAllowed, isPlausibleReading, isValidDelta, measureShot } from './solver';
import { flagOutliers, sessionStats } from './statistics';

const setup = { d: 10, offsetXm: 0, tempC: 20, massG: 0.2, diameterMm: 6, humidity: 50, altitudeM: 0 };

test.each([
  [0.12, 0.2, 411.0, 1.57, true],
  [0.0979, 0.25, 529.0, 3.25, true],
  [0.0979, 0.3, 519.8, 3.765, false],
])('%s s with %s g is %s fps', (deltaTs, massG, fps, joules, plausible) => {
  const shot = measureShot({ ...setup, deltaTs, massG });
  expect(shot).toMatchObject({ fps: expect.closeTo(fps, 0), joules: expect.closeTo(joules, 2) });
  expect(isPlausibleReading(shot.fps, shot.joules)).toBe(plausible);
});

test('a delay that no flight gives ends at a limit of the search', () => {
  expect(measureShot({ ...setup, deltaTs: 0 })).toMatchObject({ v0Mps: expect.closeTo(300), vAvgMps: Number.NaN });
  expect(measureShot({ ...setup, deltaTs: Number.NaN }).v0Mps).toBeCloseTo(30);
});

test('the window includes its ends, and a negative or unreadable phone offset counts as 0', () => {
  const window = deltaWindow(10, 0, 20);
  expect(window).toEqual({ minS: expect.closeTo(0.0838012, 6), maxS: expect.closeTo(0.2478432, 6) });
  const delays = [window.minS - 1e-6, window.minS, window.maxS, window.maxS + 1e-6];
  expect(delays.map((delay) => isValidDelta(delay, 10, 0, 20))).toEqual([false, true, true, false]);
  expect([deltaWindow(10, -1, 20), deltaWindow(10, Number.NaN, 20)]).toEqual([window, window]);
  expect(window.minS - deltaWindow(10, 1, 20).minS).toBeCloseTo(0.002767, 5);
  expect([4.99, 5, 20, 20.01, Number.NaN].map(isDistanceAllowed)).toEqual([false, true, true, false, false]);
});

test('the fine offset shortens the delay, and the optical offset moves the speed and with it the energy', () => {
  const reading = readDelay(122, { ...setup, shotOffsetMs: 2, opticalOffsetFps: -12.4 });
  expect(reading).toEqual({ dtMs: 120, fps: expect.closeTo(398.6, 0), joules: expect.closeTo(1.476) });
  expect([readDelay(80, setup), readDelay(247, setup)]).toEqual([null, null]);
});

test('a mass typed ten times too small gives no reading, though the fastest BB of that mass has little energy', () => {
  expect(readDelay(120, { ...setup, massG: 0.02 })).toBeNull();
});

test('statistics leave out what is no number', () => {
  expect(sessionStats([298, Number.NaN, 302])).toEqual({ n: 2, meanFps: 300, sdFps: 2, spreadFps: 4 });
  expect(sessionStats([])).toEqual({ n: 0, meanFps: Number.NaN, sdFps: Number.NaN, spreadFps: Number.NaN });
});

test.each([
  [[300, 301, 302, 303, 304, 400], [300, 301, 302, 303, 304], 302],
  [[300, 305, 400, 405, 500], [300, 305], 302.5],
  [[600, 640, 560, 610, 590, 700], [600, 610, 590], 605],
  [[300, 500, Number.NaN, 700, 900], [300, 500, 700, 900], Number.NaN],
])('the cluster of %j', (values, kept, center) => {
  const flags = flagOutliers(values, conf.chronograph.outlier);
  expect({ kept: values.filter((_, i) => flags.keep[i]), center: flags.center }).toEqual({ kept, center });
});
