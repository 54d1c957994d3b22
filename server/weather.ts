import type { Accounts } from './account/accounts';
import type { Routes } from './http/app';
import { HttpError } from './http/error';

const HOUR_MS = 3_600_000;

function degrees(query: URLSearchParams, name: string, limit: number): number {
  const value = Number(query.get(name)?.trim() || Number.NaN);
  if (Math.abs(value) <= limit) return value;
  throw new HttpError(422, `invalid_${name}`, `${name} must be a number from -${limit} to ${limit}.`);
}

/** Made up: warmer toward the equator and in the afternoon, with a breeze that swells and veers from hour to hour. */
function sampleWeather(lat: number, lon: number, hour: number) {
  const afternoon = Math.cos(((hour + lon / 15 - 15) * Math.PI) / 12);
  return {
    temperature_c: Math.round(28 - 0.35 * Math.abs(lat) + 5 * afternoon),
    wind: {
      speed_kmh: Math.round(12 + 8 * Math.sin(hour / 5 + lat + lon)),
      from_deg: Math.round(180 + 179 * Math.sin(hour / 17 + lat - lon)),
    },
    stale: false,
  };
}

export const weatherRoutes = (accounts: Accounts, clock: () => number): Routes => ({
  'GET /weather': accounts.member((_account, { query }) => ({
    json: sampleWeather(degrees(query, 'lat', 90), degrees(query, 'lon', 180), Math.floor(clock() / HOUR_MS)),
  })),
});
