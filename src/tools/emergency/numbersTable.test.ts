import { countryByCode } from '#/account/countries';
import ituList from './ituList.json';
import { EMERGENCY_NUMBERS, type NumbersTable, SERVICE_ORDER, type Service } from './numbersTable';

const NOT_IN_LIST = { HK: {}, ID: {}, MX: {}, PH: {}, TW: {}, VN: {} };

/** The ITU's list E.129, as exported. */
const ITU: NumbersTable = { ...ituList, ...NOT_IN_LIST };

/** What the ITU doesn't list for that service. Make very sure of a number before you add it. */
const FROM_OTHER_SOURCES: Record<Service, string> = {
  emergency: `AR 911, BI 112, BS 911, BZ 911, CO 112, CY 199, CZ 112, DM 911, FM 911, HK 999, HN 911, ID 112, IE 999,
    IN 112, LC 999, LR 911, MD 112, MK 112, MX 911, MY 112, OM 9999, PH 911, RU 112, SB 999, SR 115, TO 911, TR 112,
    TZ 112, UG 999, UG 112, VE 911, VU 112, WS 911`,
  police: `AF 119, DJ 17, FJ 917, GA 1730, ID 110, LK 118, MG 117, MZ 119, PG 000, RU 102, TD 17, TW 110, VA 113,
    VN 113, ZW 995`,
  medical: `AO 112, BO 118, DJ 18, DZ 14, GT 122, GT 123, HR 194, ID 118, IN 108, LK 1990, LT 03, MA 15, MC 15, MZ 117,
    PK 115, RU 103, RW 912, SA 997, SV 132, TH 1669, TW 119, UY 105, VA 118, VN 115, ZW 999`,
  fire: `BY 112, CO 119, DZ 14, FJ 910, GT 122, HR 193, ID 113, LT 01, MA 15, MZ 198, PK 1122, RU 101, SA 998,
    SO 555, TD 18, TN 198, TW 119, UY 104, VA 115, VN 114, ZA 10177, ZW 993`,
};

/** Entries of 2012 that no other source bears out. */
const LEFT_OUT = 'BO emergency, CY medical, KG emergency, OM police, OM medical, OM fire, PE emergency, VU police';

const listed = (text: string) => text.split(/,\s+/);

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

test("the countries, their services and their dates are the ITU's", () => {
  expect(Object.keys(EMERGENCY_NUMBERS)).toEqual(Object.keys(ITU).sort());
  const missing = Object.entries(ITU).flatMap(([code, entry]) =>
    SERVICE_ORDER.filter((service) => entry[service]?.length && !EMERGENCY_NUMBERS[code][service]).map(
      (service) => `${code} ${service}`,
    ),
  );
  expect(missing).toEqual(listed(LEFT_OUT));
  // Russia's entry there is empty.
  expect(Object.keys(ITU).filter((code) => EMERGENCY_NUMBERS[code].updated !== ITU[code].updated)).toEqual(['RU']);
});

/** A general number may stand for any service, and a number that serves several is a general one. */
function isBorneOut(code: string, service: Service, number: string): boolean {
  const services = SERVICE_ORDER.filter((one) => ITU[code][one]?.includes(number));
  if (services.includes(service)) return true;
  return service === 'emergency' ? services.length > 1 : !!EMERGENCY_NUMBERS[code].emergency?.includes(number);
}

test.each(SERVICE_ORDER)('every %s number has a source', (service) => {
  const others = Object.entries(EMERGENCY_NUMBERS).flatMap(([code, entry]) =>
    (entry[service] ?? []).filter((number) => !isBorneOut(code, service, number)).map((number) => `${code} ${number}`),
  );
  expect(others).toEqual(listed(FROM_OTHER_SOURCES[service]));
});

test('the phone networks know what the ITU lacks', () => {
  const { PhoneNumberUtil, ShortNumberInfo } = jest.requireActual('google-libphonenumber');
  const [numbers, parser] = [new ShortNumberInfo(), PhoneNumberUtil.getInstance()];
  const unknown = Object.values(FROM_OTHER_SOURCES)
    .flatMap(listed)
    .filter((entry) => {
      const [code, number] = entry.split(' ');
      if (SERVICE_ORDER.some((service) => ITU[code][service]?.includes(number))) return false;
      return (
        !numbers.isEmergencyNumber(number, code) &&
        !numbers.isValidShortNumberForRegion(parser.parse(number, code), code)
      );
    });
  // Each of these was looked up by hand.
  expect(unknown).toEqual(['HN 911', 'RW 912', 'FJ 910']);
});
