import { countryByCode, countryCodeFromProfile } from '#/account/countries';
import { location } from '#/platform/sensors/location';
import { secureStorage } from '#/platform/storage/secureStorage';
import {
  cachedFix,
  EMERGENCY_NUMBERS,
  emergencyInfo,
  formatCoords,
  pickCountry,
  resolveFix,
  SERVICE_ORDER,
  telUri,
} from './emergencyNumbers';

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
  ['MX', true, { emergency: ['112', '911'] }],
  [null, true, { emergency: ['112', '911'] }],
  ['constructor', true, { emergency: ['112', '911'] }],
])('%s shows its own or the universal numbers', (code, fallback, numbers) => {
  expect(shown(code)).toEqual(numbers);
  expect(emergencyInfo(EMERGENCY_NUMBERS, code).fallback).toBe(fallback);
});

test('every number in the table can be dialled', () => {
  for (const [code, entry] of Object.entries(EMERGENCY_NUMBERS)) {
    expect(countryByCode(code)).toBeDefined();
    const lists = SERVICE_ORDER.flatMap((service) => (entry[service] ? [entry[service]] : []));
    expect(lists.length).toBeGreaterThan(0);
    for (const numbers of lists) {
      expect(numbers.length).toBeGreaterThan(0);
      expect(new Set(numbers).size).toBe(numbers.length);
      expect(numbers.filter((number) => !/^\d{2,7}$/.test(number))).toEqual([]);
    }
  }
});

/** Numbers that the phone networks' own tables lack. Make very sure of one before you add it. */
const KNOWN_OTHERWISE = [
  ...['CI 185', 'DJ 999', 'FJ 910', 'GH 112', 'HN 911', 'KE 911', 'NG 112', 'PE 106', 'PG 112', 'RW 912', 'SZ 933'],
  ...['SZ 977', 'TT 811', 'UG 112', 'ZM 902', 'ZM 905', 'ZM 911', 'ZM 990', 'ZW 911'],
  ...['KM 111', 'KM 112', 'KM 113', 'KM 115', 'KM 117', 'KM 118', 'KM 1717', 'KM 7717012', 'KM 7744019'],
];

test('the phone networks know every number', () => {
  const { PhoneNumberUtil, ShortNumberInfo } = jest.requireActual('google-libphonenumber');
  const [numbers, parser] = [new ShortNumberInfo(), PhoneNumberUtil.getInstance()];
  const unknown = Object.entries(EMERGENCY_NUMBERS).flatMap(([code, entry]) =>
    SERVICE_ORDER.flatMap((service) => entry[service] ?? [])
      .filter(
        (number) =>
          !numbers.isEmergencyNumber(number, code) &&
          !numbers.isValidShortNumberForRegion(parser.parse(number, code), code),
      )
      .map((number) => `${code} ${number}`),
  );
  expect([...new Set(unknown)].sort()).toEqual(KNOWN_OTHERWISE.sort());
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
  const here = { latitude: 48.1, longitude: 2.3, altitude: null, accuracy: null, at: Date.now() - HOUR };
  const found = { lat: 48.1, lon: 2.3, at: here.at };

  beforeEach(async () => {
    await secureStorage.set(KEY, JSON.stringify(home));
    hasPermission.mockResolvedValue(true);
    lastKnown.mockResolvedValue(here);
    countryOf.mockResolvedValue('fr');
  });

  test('the newest position replaces the stored one, coordinates first', async () => {
    const show = jest.fn();
    expect(await resolveFix(show)).toEqual({ ...found, code: 'FR' });
    expect(show).toHaveBeenCalledWith({ ...found, code: 'ES' });
    expect(await secureStorage.get(KEY)).toBe(`{"code":"FR","lat":48.1,"lon":2.3,"at":${here.at}}`);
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

  test('without a network the earlier country stays with the new coordinates', async () => {
    countryOf.mockRejectedValue(new Error('offline'));
    expect(await resolveFix()).toEqual({ ...found, code: 'ES' });
    expect(await cachedFix()).toEqual({ ...found, code: 'ES' });
  });

  test.each(['{', 'null', '5', '{"lat":1,"lon":2}', '{"lat":"1","lon":2,"at":3}'])(
    '%s is no position',
    async (text) => {
      await secureStorage.set(KEY, text);
      expect(await cachedFix()).toBeNull();
    },
  );
});
