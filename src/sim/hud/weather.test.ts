import { ApiError, api } from '#/core/api';
import { location } from '#/platform/sensors/location';
import { loadDeviceWeather, weatherStore, windFromWeather } from './weather';

const BREEZE = { temperature_c: 21, wind: { speed_kmh: 18, from_deg: 270 }, stale: false };

beforeEach(() => {
  jest.restoreAllMocks();
  weatherStore.set({ phase: 'idle', data: null });
  jest.spyOn(location, 'requestPermission').mockResolvedValue(true);
  jest
    .spyOn(location, 'current')
    .mockResolvedValue({ latitude: 40.41678, longitude: -3.7, altitude: null, accuracy: null, at: 0 });
});

test('a lookup goes through its phases, and its answer outlasts those that fail', async () => {
  const get = jest.spyOn(api, 'get').mockResolvedValueOnce(BREEZE);
  const phases: string[] = [];
  const stop = weatherStore.subscribe(() => phases.push(weatherStore.get().phase));
  expect(await loadDeviceWeather()).toEqual(BREEZE);
  stop();
  expect(phases).toEqual(['locating', 'loading', 'ready']);
  expect(get).toHaveBeenCalledWith('/weather?lat=40.41678&lon=-3.7');

  get.mockRejectedValueOnce(new ApiError('err_network', 0)).mockResolvedValueOnce(null);
  expect([await loadDeviceWeather(), await loadDeviceWeather()]).toEqual([null, null]);
  expect(weatherStore.get()).toEqual({ phase: 'error', error: 'fetch', data: BREEZE });
});

test('a missing permission is an error only when the player was asked', async () => {
  const ask = jest.spyOn(location, 'requestPermission').mockResolvedValue(false);
  jest.spyOn(location, 'hasPermission').mockResolvedValue(false);
  await loadDeviceWeather();
  expect(weatherStore.get()).toMatchObject({ phase: 'error', error: 'permission' });
  await loadDeviceWeather({ prompt: false });
  expect(weatherStore.get()).toEqual({ phase: 'idle', data: null });
  expect(ask).toHaveBeenCalledTimes(1);
});

test.each([
  [BREEZE.wind, { windFromDeg: 270, speedMps: 5 }],
  [
    { speed_kmh: 0, from_deg: 0 },
    { windFromDeg: 0, speedMps: 0 },
  ],
  [{ speed_kmh: 18, from_deg: null }, null],
  [{ speed_kmh: 1e308, from_deg: 270 }, null],
  [undefined, null],
])('the wind of the answer %j', async (wind, pair) => {
  jest.spyOn(api, 'get').mockResolvedValue({ temperature_c: 21, wind });
  const report = await loadDeviceWeather();
  expect([report?.temperature_c, windFromWeather(report)]).toEqual([21, pair]);
});
