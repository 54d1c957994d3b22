/** @jest-environment jsdom */
import { location } from './location';

test('a browser that is silent has not moved, unless its page is hidden', async () => {
  jest.useFakeTimers();
  const watchPosition = jest.fn();
  Object.assign(navigator, { geolocation: { watchPosition, clearWatch() {} } });
  const hidden = jest.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  const latitudes: number[] = [];
  const stop = await location.watch({ intervalMs: 1000, distanceM: 0 }, ({ latitude }) => latitudes.push(latitude));
  const [report] = watchPosition.mock.calls[0];
  report({ coords: { latitude: 40, longitude: 3 }, timestamp: 0 });
  jest.advanceTimersByTime(16_000);
  expect(latitudes).toEqual([40, 40]);
  hidden.mockReturnValue(true);
  jest.advanceTimersByTime(60_000);
  expect(latitudes).toEqual([40, 40]);
  stop();
});
