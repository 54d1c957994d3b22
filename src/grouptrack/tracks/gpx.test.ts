/*
 * Checks the GPX text, the file name and the results of an export, with the platform's share call
 * mocked. The document is compared as one whole string, so a change of element order or white
 * space fails it too.
 */
import { share } from '#/platform/sharing/share';
import { buildGpx, gpxFilename } from './gpx';
import { shareGpx } from './shareGpx';

jest.mock('#/platform/sharing/share', () => ({ share: { file: jest.fn() } }));

const T = Date.parse('2024-05-01T10:20:30Z') / 1000;
/**
 * The alias holds the five signs that need an entity, then a NUL, half of a surrogate pair and
 * U+FFFF, which must vanish. The wolf is a complete pair and must stay.
 */
const me = { pubkey: 'ab'.repeat(32), alias: `<"W&'>\u0000\ud83d\uffff🐺`, isSelf: true };
const nameless = { pubkey: '3fa9c2d1ffff', alias: '', isSelf: false };
const place = { lat: 40.4168, lon: -3.70379, t: T };

test('the document, to the letter', () => {
  // The tiny longitude and the huge altitude are numbers that JavaScript prints with an exponent.
  // Speed and course of 0 must still be written, the accuracy is not exported, and the track
  // without points leaves no trace.
  const tracks = [
    { ...me, points: [{ ...me, ...place, lon: -4.5e-7, acc: 3, alt: 1.2e21, spd: 0, hdg: 0 }] },
    { ...nameless, alias: 'never heard', points: [] },
    { ...nameless, points: [{ ...nameless, ...place }] },
  ];
  const time = '<time>2024-05-01T10:20:30.000Z</time>';
  expect(buildGpx(tracks, '')).toBe(
    [
      '<?xml version="1.0" encoding="UTF-8"?>\n',
      '<gpx version="1.1" creator="Halvorex" xmlns="http://www.topografix.com/GPX/1/1">',
      '<metadata><name>Group GPS</name></metadata>',
      '<trk><name>&lt;&quot;W&amp;&apos;&gt;🐺 (me)</name><trkseg>',
      `<trkpt lat="40.4168" lon="-0.00000045"><ele>1200000000000000000000</ele>${time}`,
      '<extensions><speed>0</speed><course>0</course></extensions></trkpt></trkseg></trk>',
      `<trk><name>3fa9c2d1</name><trkseg><trkpt lat="40.4168" lon="-3.70379">${time}</trkpt></trkseg></trk></gpx>\n`,
    ].join(''),
  );
});

// Cyrillic letters all turn into one hyphen, which is trimmed, so the fallback steps in. The long
// name is cut to 32 characters.
test.each([
  ['Night Op #3', 'Night-Op-3'],
  ['Волки', 'group'],
  ['../Equipo Ñandú', 'Equipo-and'],
  ['Alpha Bravo Charlie Delta Echo Foxtrot', 'Alpha-Bravo-Charlie-Delta-Echo-F'],
  ['  --Team_Rojo--  ', 'Team_Rojo'],
])('the file of "%s"', (name, slug) => {
  expect(gpxFilename(name, T)).toBe(`halvorex-track-${slug}-2024-05-01_10-20-30`);
});

test('an export tells why nothing was shared', async () => {
  // The mock rejects from the start, so the reason 'empty' below also shows that an empty export
  // ends before it shares.
  jest.mocked(share.file).mockRejectedValue(new Error('No activity'));
  expect(await shareGpx([], 'Op', T, 'Export')).toEqual({ ok: false, reason: 'empty' });
  expect(await shareGpx([{ ...me, ...place }], 'Op', T, 'Export')).toEqual({ ok: false, reason: 'error' });
});
