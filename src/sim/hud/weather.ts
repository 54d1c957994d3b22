import * as v from 'valibot';
import { ApiError, api } from '#/core/api';
import { log } from '#/core/diagnostics/log';
import { orNull, within } from '#/core/schema';
import { createStore } from '#/core/store';
import { location } from '#/platform/sensors/location';

/** More than there is on Earth counts as missing: it would blow a BB out of every figure. */
const upTo = (most: number) => orNull(within(most));

const reportSchema = v.object({
  temperature_c: upTo(100),
  /** `from_deg` is the compass bearing that it blows from. */
  wind: v.nullish(v.object({ speed_kmh: upTo(500), from_deg: upTo(360) }), { speed_kmh: null, from_deg: null }),
  /** The server's reading is not current. */
  stale: v.nullish(v.boolean(), false),
});

export type WeatherReport = v.InferOutput<typeof reportSchema>;

export interface WeatherState {
  phase: 'idle' | 'locating' | 'loading' | 'ready' | 'error';
  /** The last answer. It stays through later lookups that fail. */
  data: WeatherReport | null;
  error?: 'permission' | 'fetch';
}

export const weatherStore = createStore<WeatherState>({ phase: 'idle', data: null });
export const useWeather = weatherStore.use;

export async function fetchWeatherAt(latitude: number, longitude: number): Promise<WeatherReport> {
  const result = v.safeParse(reportSchema, await api.get(`/weather?lat=${latitude}&lon=${longitude}`));
  if (!result.success) throw new ApiError('err_network', 0, 'The answer is no weather report');
  return result.output;
}

/** The weather where the device is, or null. Without `prompt` it never asks for the location permission. */
export async function loadDeviceWeather({ prompt = true } = {}): Promise<WeatherReport | null> {
  weatherStore.patch({ phase: 'locating', error: undefined });
  try {
    const granted = await (prompt ? location.requestPermission() : location.hasPermission());
    if (!granted) {
      weatherStore.patch(prompt ? { phase: 'error', error: 'permission' } : { phase: 'idle', error: undefined });
      return null;
    }
    const position = await location.current();
    if (!position) throw new Error('The device has no position');
    weatherStore.patch({ phase: 'loading' });
    const data = await fetchWeatherAt(position.latitude, position.longitude);
    weatherStore.set({ phase: 'ready', data });
    return data;
  } catch (error) {
    log.warn('weather.load', error);
    weatherStore.patch({ phase: 'error', error: 'fetch' });
    return null;
  }
}

export function windFromWeather(report: WeatherReport | null): { windFromDeg: number; speedMps: number } | null {
  if (!report) return null;
  const { speed_kmh, from_deg } = report.wind;
  return speed_kmh === null || from_deg === null ? null : { windFromDeg: from_deg, speedMps: speed_kmh / 3.6 };
}
