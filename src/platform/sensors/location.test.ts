/** @jest-environment jsdom */
import { location } from './location';

test("the last known position is where the browser finds the player now, or a running group's", async () => {
  const found = (latitude: number) => ({ coords: { latitude, longitude: 3 }, timestamp: 0 });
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
});

test('a silent browser is asked anew while its page shows, and where it finds no place the last one is not repeated', async () => {
  jest.useFakeTimers();
  const place = { coords: { latitude: 40, longitude: 3 }, timestamp: 0 };
  let hasSatellites = true;
  const watchPosition = (report: (found: object) => void) => void (hasSatellites && report(place));
  Object.assign(navigator, { geolocation: { watchPosition, clearWatch() {} } });
  const show = (hidden: boolean) => {
    jest.spyOn(document, 'hidden', 'get').mockReturnValue(hidden);
    jest.spyOn(document, 'visibilityState', 'get').mockReturnValue(hidden ? 'hidden' : 'visible');
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const latitudes: number[] = [];
  const stop = await location.watch({ intervalMs: 1000, distanceM: 0 }, ({ latitude }) => latitudes.push(latitude));
  jest.advanceTimersByTime(16_000);
  expect(latitudes).toEqual([40, 40]);
  show(true);
  jest.advanceTimersByTime(60_000);
  expect(latitudes).toEqual([40, 40]);
  show(false);
  expect(latitudes).toEqual([40, 40, 40]);
  hasSatellites = false;
  jest.advanceTimersByTime(60_000);
  expect(latitudes).toEqual([40, 40, 40]);
  stop();
});
