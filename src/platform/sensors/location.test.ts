/** @jest-environment jsdom */
import { location } from './location';

test('Safari, which says "prompt" for ever, has the permission once it has told the position', async () => {
  const getCurrentPosition = (report: (place: object) => void) => report({ coords: {}, timestamp: 0 });
  const permissions = { query: async () => ({ state: 'prompt' }) };
  Object.assign(navigator, { geolocation: { getCurrentPosition }, permissions });
  expect(await location.hasPermission()).toBe(false);
  await location.current();
  expect(await location.hasPermission()).toBe(true);
});

test("the last known position is where the browser finds the player now, or a running group's", async () => {
  const found = (latitude: number) => ({ coords: { latitude, longitude: 3 }, timestamp: Date.now() });
  const geolocation = {
    getCurrentPosition: (report: (place: object) => void) => report(found(40)),
    watchPosition: (report: (place: object) => void) => report(found(41)),
    clearWatch() {},
  };
  Object.assign(navigator, { geolocation });
  expect((await location.lastKnown())?.latitude).toBe(40);
  const stop = await location.watch({ intervalMs: 1000, distanceM: 0 }, () => {});
  expect((await location.lastKnown())?.latitude).toBe(41);
  stop();
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 3_600_000);
  expect((await location.lastKnown())?.latitude).toBe(40);
  clock.mockRestore();
});

test('a silent browser is asked anew while its page shows, and a position that it repeats stays as old as it is', async () => {
  jest.useFakeTimers();
  const start = Date.now();
  let foundAt = () => Date.now();
  const watchPosition = (report: (found: object) => void) =>
    report({ coords: { latitude: 40, longitude: 3 }, timestamp: foundAt() });
  Object.assign(navigator, { geolocation: { watchPosition, clearWatch() {} } });
  const show = (hidden: boolean) => {
    jest.spyOn(document, 'hidden', 'get').mockReturnValue(hidden);
    jest.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible');
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const seconds: number[] = [];
  const stop = await location.watch({ intervalMs: 100, distanceM: 0 }, ({ at }) => seconds.push((at - start) / 1000));
  jest.advanceTimersByTime(20_000);
  show(true);
  jest.advanceTimersByTime(60_000);
  expect(seconds).toEqual([0, 16]);
  show(false);
  jest.advanceTimersByTime(1000);
  // The satellites are lost.
  foundAt = () => start + 81_000;
  jest.advanceTimersByTime(32_000);
  expect(seconds).toEqual([0, 16, 81, 81, 81]);
  stop();
});

test('a browser that missed a player once is soon asked again, later more rarely, and after a refusal no more', async () => {
  jest.useFakeTimers();
  const errors = { PERMISSION_DENIED: 1, POSITION_UNAVAILABLE: 2 };
  let code = errors.POSITION_UNAVAILABLE;
  const watchPosition = jest
    .fn((_: (found: object) => void, fail: (error: object) => void) => fail({ ...errors, code }))
    .mockImplementationOnce((report) => report({ coords: { latitude: 40, longitude: 3 }, timestamp: Date.now() }));
  Object.assign(navigator, { geolocation: { watchPosition, clearWatch() {} } });
  const stop = await location.watch({ intervalMs: 100, distanceM: 0 }, () => {});
  jest.advanceTimersByTime(35_000);
  expect(watchPosition).toHaveBeenCalledTimes(3);
  jest.advanceTimersByTime(115_000);
  expect(watchPosition).toHaveBeenCalledTimes(6);
  code = errors.PERMISSION_DENIED;
  jest.advanceTimersByTime(200_000);
  expect(watchPosition).toHaveBeenCalledTimes(7);
  stop();
});

test.each([
  ['an old', 3_600_000, 5],
  ['a rough', 0, 1500],
])('a browser that begins with %s place has the time to find the satellites', async (_, age, accuracy) => {
  jest.useFakeTimers();
  const found = (latitude: number, timestamp: number) => ({ coords: { latitude, longitude: 3, accuracy }, timestamp });
  let search: ReturnType<typeof setTimeout>;
  const watchPosition = (report: (place: object) => void) => {
    report(found(40, Date.now() - age));
    search = setTimeout(() => report(found(41, Date.now())), 30_000);
  };
  Object.assign(navigator, { geolocation: { watchPosition, clearWatch: () => clearTimeout(search) } });
  const latitudes: number[] = [];
  const stop = await location.watch({ intervalMs: 100, distanceM: 0 }, ({ latitude }) => latitudes.push(latitude));
  jest.advanceTimersByTime(31_000);
  expect(latitudes).toContain(41);
  stop();
});
