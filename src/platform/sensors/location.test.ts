/** @jest-environment jsdom */
import { location } from './location';

test('a browser that is silent has not moved, unless its page is hidden, and is asked anew when it shows', async () => {
  jest.useFakeTimers();
  const place = { coords: { latitude: 40, longitude: 3 }, timestamp: 0 };
  const watchPosition = jest.fn((report) => report(place));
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
  stop();
});
