import { countryCodeFromProfile } from '#/account/countries';
import { location } from '#/platform/sensors/location';
import { secureStorage } from '#/platform/storage/secureStorage';
import { cachedFix, emergencyInfo, formatCoords, pickCountry, resolveFix, telUri } from './emergencyNumbers';
import { EMERGENCY_NUMBERS } from './numbersTable';

jest.mock('#/core/diagnostics/log', () => ({ log: { warn: jest.fn() } }));
jest.mock('#/platform/sensors/location', () => ({
  location: { hasPermission: jest.fn(), lastKnown: jest.fn(), countryOf: jest.fn() },
}));

const shown = (code: string | null) =>
  Object.fromEntries(emergencyInfo(EMERGENCY_NUMBERS, code).rows.map(({ service, numbers }) => [service, numbers]));

test.each([
  ['ES', false, { emergency: ['112'], police: ['091'], medical: ['061'] }],
  ['KE', false, { emergency: ['112', '911', '999'] }],
  ['AR', false, { emergency: ['911'], police: ['101'], medical: ['107'], fire: ['100'] }],
  ['HT', false, { police: ['114'], medical: ['116'], fire: ['115'] }],
  ['CG', false, { emergency: ['112', '911'], police: ['117'], fire: ['118'] }],
  ['PY', true, { emergency: ['112', '911'] }],
  [null, true, { emergency: ['112', '911'] }],
  ['constructor', true, { emergency: ['112', '911'] }],
])('%s shows its own or the universal numbers', (code, fallback, numbers) => {
  expect(shown(code)).toEqual(numbers);
  expect(emergencyInfo(EMERGENCY_NUMBERS, code).fallback).toBe(fallback);
});

test('the own choice beats the position, and the position the profile', () => {
  expect(pickCountry({ manual: 'MX', gps: 'FR', profile: 'ES' })).toEqual({ code: 'MX', source: 'manual' });
  expect(pickCountry({ manual: null, gps: 'FR', profile: 'ES' })).toEqual({ code: 'FR', source: 'gps' });
  expect(pickCountry({ manual: null, gps: null, profile: countryCodeFromProfile(' españa') })).toEqual({
    code: 'ES',
    source: 'profile',
  });
  expect(pickCountry({ manual: null, gps: null, profile: countryCodeFromProfile('') })).toEqual({
    code: null,
    source: null,
  });
});

test('dialled and copied texts', () => {
  expect(telUri('(011) 77-17 *21#')).toBe('tel:0117717*21#');
  expect(formatCoords(40.5, -3.25)).toBe('40.50000, -3.25000');
});

describe('the position', () => {
  const KEY = 'halvorex.emergency.fix';
  const HOUR = 3600_000;
  const { hasPermission, lastKnown, countryOf } = jest.mocked(location);
  const home = { code: 'ES', lat: 40.5, lon: -3.25, at: Date.now() - 11 * HOUR };
  const here = { latitude: 48.1, longitude: 2.3, altitude: null, accuracy: 12.4, at: Date.now() - HOUR };
  const found = { lat: 48.1, lon: 2.3, at: here.at, accuracyM: 12 };

  beforeEach(async () => {
    await secureStorage.set(KEY, JSON.stringify(home));
    hasPermission.mockResolvedValue(true);
    lastKnown.mockResolvedValue(here);
    countryOf.mockResolvedValue('fr');
  });

  test('the newest position replaces the stored one, coordinates first', async () => {
    const show = jest.fn();
    expect(await resolveFix(show)).toEqual({ ...found, code: 'FR' });
    expect(show).toHaveBeenCalledWith({ ...found, code: null });
    expect(await secureStorage.get(KEY)).toBe(`{"code":"FR","lat":48.1,"lon":2.3,"at":${here.at},"accuracyM":12}`);
  });

  test.each([
    ['no permission', () => hasPermission.mockResolvedValue(false)],
    ['no last known position', () => lastKnown.mockResolvedValue(null)],
    ['one of yesterday', () => lastKnown.mockResolvedValue({ ...here, at: Date.now() - 25 * HOUR })],
    ['a failing device', () => lastKnown.mockRejectedValue(new Error('off'))],
  ])('with %s the stored one stays', async (_, arrange) => {
    arrange();
    expect(await resolveFix()).toEqual(home);
    expect(await cachedFix()).toEqual(home);
  });

  test.each([25, -25])('one of %d hours ago names its country only once the user is found near it', async (hours) => {
    const old = { ...home, at: Date.now() - hours * HOUR };
    await secureStorage.set(KEY, JSON.stringify(old));
    lastKnown.mockResolvedValue(null);
    expect([await cachedFix(), await resolveFix()]).toEqual(Array(2).fill({ ...old, code: null }));

    lastKnown.mockResolvedValue({ ...here, latitude: home.lat, longitude: home.lon });
    countryOf.mockRejectedValue(new Error('offline'));
    expect(await resolveFix()).toMatchObject({ code: 'ES' });
  });

  test('without a network the country holds for 20 km around where it was looked up, in however many steps', async () => {
    countryOf.mockRejectedValue(new Error('offline'));
    for (const [km, code] of [
      [12, 'ES'],
      [19.5, 'ES'],
      [20.5, null],
    ] as const) {
      const lat = home.lat + km / 111.2;
      lastKnown.mockResolvedValue({ ...here, latitude: lat, longitude: home.lon });
      expect(await resolveFix()).toMatchObject({ code, lat });
      expect(await cachedFix()).toMatchObject({ code, lat });
    }
  });

  test.each(['{', 'null', '5', '{"lat":1,"lon":2}', '{"lat":"1","lon":2,"at":3}'])(
    '%s is no position',
    async (text) => {
      await secureStorage.set(KEY, text);
      expect(await cachedFix()).toBeNull();
    },
  );
});
