/*
 * Checks the detectors against pictures whose content is known exactly. Some are plain SVG
 * drawings; others are simulated photos from fixed seeds, so a run repeats the same scene and a
 * setting left out of a case still has a definite value. Each picture becomes upright pixels
 * before detection, which puts the result in the same coordinates as the truth. The first group
 * covers the identity and corners of markers, the second the impacts on a target sheet, including
 * what must not be reported.
 */
import sharp from 'sharp';
import { detectImpactsAuto, detectImpactsRed } from '#/chrono/vision/impacts/detectImpacts';
import { detect } from '#/chrono/vision/markers/detect';
import { CODES } from '#/chrono/vision/markers/dictionary';
import { generate } from '#/chrono/vision/markers/generate';
import { distance } from '#/chrono/vision/pixels/geometry';
import { compareImpacts, EASY, markerPhoto, pixelsOf, RED_HSV, SEARCH, type TargetScene, targetPhoto } from './photos';
import { markerSvg } from './prints';

const png = (id: number, size: number) => Buffer.from(generate(id, size), 'base64');

describe('markers', () => {
  // The rows are the inner four by four cells, with 1 for white; the dark border is added in the
  // expectation.
  test.each([
    [0, ['1011', '0101', '0011', '0010']],
    [7, ['1100', '0100', '1111', '0010']],
  ])('marker %i is drawn as the dictionary has it, out to the edges', async (id, rows) => {
    const { width, height, data } = await pixelsOf(png(id, 700));
    // One spot in each of six cells of about 117 pixels. The first and last are the outermost
    // pixels, so a white margin would fail the test.
    const spots = [0, 175, 290, 410, 525, 699];
    // Reads the red channel of four bytes per pixel. Only pure black and white give 0 and 1; a
    // grey would put a fraction into the string.
    const drawn = spots.map((y) => spots.map((x) => data[4 * (y * width + x)] / 255).join(''));
    expect([width, height, ...drawn]).toEqual([700, 700, '000000', ...rows.map((row) => `0${row}0`), '000000']);
    expect(() => generate(50, 700)).toThrow();
  });

  test('all fifty are read in every turn, from their own top left; a pattern one bit off is not', async () => {
    // Ten to a row, 50 pixels apart: number 52 is centred on (130, 280).
    const place = (i: number) => ({ x: 30 + 50 * (i % 10), y: 30 + 50 * Math.floor(i / 10) });
    // Each of the three extra codes differs from a real one in a single bit, so reading one would
    // mean that errors are being corrected.
    const codes = [...CODES, CODES[7] ^ 1, CODES[7] ^ 0x40, CODES[0] ^ 0x2000];
    const shapes = codes.map((code, i) => {
      const { x, y } = place(i);
      // The quarter turns follow the id, so the list covers all four orientations.
      return `<g transform="rotate(${90 * i} ${x} ${y})">${markerSvg(code, { x, y }, 30)}</g>`;
    });
    const svg = `<svg width="510" height="320"><rect width="510" height="320" fill="#fff"/>${shapes.join('')}</svg>`;
    const { markers } = detect(await pixelsOf(await sharp(Buffer.from(svg)).png().toBuffer()));

    // This also requires the markers in ascending order of id, each exactly once.
    expect(markers.map(({ id }) => id)).toEqual(CODES.map((_, id) => id));
    const clockwise = [
      [-15, -15],
      [15, -15],
      [15, 15],
      [-15, 15],
    ];
    for (const { id, corners } of markers) {
      const offsets = corners.map(({ x, y }) => [Math.round(x - place(id).x), Math.round(y - place(id).y)]);
      // Corners start at the marker's own top left, which moves clockwise with each turn. Marker 5
      // is turned by 450 degrees, so its first corner is at (15, -15), the top right of the
      // picture.
      expect(offsets).toEqual(clockwise.map((_, corner) => clockwise[(corner + id) % 4]));
    }
  });

  test('a letter in a dark square is not the marker that is one white block', async () => {
    const letters = ['M4 3V9M8 3V9M4 6H8', 'M4 3L8 9M8 3L4 9', 'M4 9V3H8V6H4L8 9'];
    // If the 18-unit square is split into six cells of 3, the turned letter covers x from 3 to 9
    // and y from about 6 to 12: a block of two by two cells. Wider strokes fill that block more,
    // which makes the letter harder to tell from solid white.
    const signs = letters.flatMap((letter, row) =>
      [1, 1.3, 1.6, 1.9].map(
        (stroke, column) => `<g transform="translate(${20 + 50 * column} ${20 + 50 * row}) scale(1.4)">
          <rect width="18" height="18"/>
          <path d="${letter}" transform="translate(0 15) rotate(-90)" fill="none" stroke="#fff" stroke-width="${stroke}"/></g>`,
      ),
    );
    const svg = `<svg width="220" height="170"><rect width="220" height="170" fill="#fff"/>${signs.join('')}</svg>`;
    expect(detect(await pixelsOf(await sharp(Buffer.from(svg)).blur(1).png().toBuffer())).markers).toEqual([]);
  });

  test.each([
    ['far and blurred', { sidePx: 19, blurPx: 1.1, tiltDeg: 10 }],
    ['tilted, half in shadow', { sidePx: 40, tiltDeg: 40, shadow: 0.7 }],
    ['near, in glare, with hardly a margin', { sidePx: 200, glare: 0.2, marginMm: 4 }],
  ])('the corners are found to a fraction of a pixel: %s', async (_, scene) => {
    const { jpeg, markers: truth } = await markerPhoto(1, { width: 480, height: 640, ...scene });
    const { markers } = detect(await pixelsOf(jpeg));
    expect(markers.map(({ id }) => id)).toEqual([7]);
    // Corners are compared by index, so a marker read in the wrong turn fails as well, by about a
    // whole side.
    const errors = markers[0].corners.map((corner, i) => distance(corner, truth[0].corners[i]));
    expect(Math.max(...errors)).toBeLessThan(0.4);
  });
});

describe('impacts', () => {
  // The focal length is 1.05 × 750 = 787.5 pixels, so at 300 mm a millimetre on the paper takes
  // 2.625 pixels. The pixel positions in the tests below depend on this scale.
  const SMALL = { ...EASY, width: 750, height: 1000, distanceM: 0.3 };
  const onThickRing = { x: -2.4, y: 0.6 };
  const pair = (apart: number) => [
    { x: 4, y: 3 },
    { x: 4 + apart, y: 3 },
  ];
  // In centimetres, y up. Holes are at least 5.5 mm wide before their rims are roughened, so a
  // pair 0.45 apart overlaps.
  const group = (apart: number) => [onThickRing, { x: 0.1, y: 0 }, { x: 1, y: -7.9 }, ...pair(apart)];

  test.each<[string, TargetScene]>([
    ['dark holes, on the print and touching', { impacts: group(0.45), backing: 'dark' }],
    ['light holes in shadow, upside down', { impacts: group(0.6), backing: 'light', shadow: 0.7, rollDeg: 180 }],
    ['curled paper from the side', { impacts: group(1), curlMm: 6, tiltDeg: 30, tiltAxisDeg: 90, distanceM: 0.33 }],
    ['three markers', { impacts: group(1), hiddenMarkers: [2] }],
    ['an unshot sheet', { impacts: [], shadow: 0.7 }],
    ['an unshot sheet at dusk', { impacts: [], marks: 'ring', warmth: 1, exposure: 0.5, noise: 6 }],
    ['red dots in the evening sun', { impacts: group(0.75), marks: 'dot', warmth: 1 }],
    ['pen rings that cross', { impacts: group(0.9), marks: 'ring' }],
  ])('%s', async (_, scene) => {
    const { jpeg, impacts: truth } = await targetPhoto(5, { ...SMALL, ...scene });
    const photo = await pixelsOf(jpeg);
    const { rectOk, impacts } = scene.marks
      ? detectImpactsRed(photo, SEARCH, RED_HSV)
      : detectImpactsAuto(photo, SEARCH);
    // What remains besides the errors is the missed and phantom points, so a failure prints where
    // they are.
    const { errors, ...wrong } = compareImpacts(truth, impacts);
    expect({ rectOk, ...wrong }).toEqual({ rectOk: true, missed: [], phantoms: [] });
    // Pairing accepts up to 3 mm, so this is the stricter limit. The 0 covers sheets without
    // impacts.
    expect(Math.max(0, ...errors)).toBeLessThan(0.6);
  });

  test('creases across the thick ring are no holes', async () => {
    const { jpeg } = await targetPhoto(5, { ...SMALL, impacts: [], blurPx: 1.3 });
    // At 2.625 pixels per millimetre the creases lie about 19 mm above and 18 mm below the middle.
    const svg = `<svg width="750" height="1000"><path d="M0 450H750M0 548H750" stroke="#000" stroke-width="6" opacity="0.35"/></svg>`;
    const input = await sharp(Buffer.from(svg)).blur(1.3).toBuffer();
    const photo = await pixelsOf(await sharp(jpeg).composite([{ input }]).toBuffer());
    expect(detectImpactsAuto(photo, SEARCH)).toEqual({ rectOk: true, impacts: [] });
  });

  test('a pen ring round the very centre is not taken for a printed one', async () => {
    const { jpeg } = await targetPhoto(5, { ...SMALL, impacts: [] });
    const ring = '<circle cx="377" cy="500" r="20" fill="none" stroke="#c22" stroke-width="4"/>';
    const input = Buffer.from(
      `<svg width="750" height="1000">${ring}<circle cx="377" cy="500" r="8" fill="#222"/></svg>`,
    );
    const photo = await pixelsOf(await sharp(jpeg).composite([{ input }]).jpeg({ quality: 60 }).toBuffer());
    const { impacts } = detectImpactsRed(photo, SEARCH, RED_HSV);
    expect(impacts).toHaveLength(1);
    // The ring is centred 2 pixels right of the middle: 2 / 2.625 is 0.76 mm, or 0.076 cm. The
    // tolerance is less than one pixel, so an answer at the printed centre would fail.
    expect(distance(impacts[0], { x: 0.076, y: 0 })).toBeLessThan(0.03);
  });

  test('holes without ink are no red marks, and neither is anything beyond the outer ring', async () => {
    const photo = await pixelsOf(
      (
        await targetPhoto(6, {
          ...SMALL,
          impacts: [
            { x: 3, y: 3 },
            { x: 9.3, y: 0 },
          ],
        })
      ).jpeg,
    );
    expect(detectImpactsRed(photo, SEARCH, RED_HSV)).toEqual({ rectOk: true, impacts: [] });
    // The hole at (3, 3) is the one that counts. The other is 9.3 cm out, beyond the outer ring.
    expect(detectImpactsAuto(photo, SEARCH).impacts).toHaveLength(1);
  });

  test('two markers, or markers in the wrong places, are no sheet', async () => {
    // No impacts are given, so both sheets carry twelve random holes; the empty results below mean
    // that holes go unreported without a valid sheet.
    const half = await pixelsOf((await targetPhoto(7, { ...SMALL, hiddenMarkers: [2, 3] })).jpeg);
    const whole = await pixelsOf((await targetPhoto(7, SMALL)).jpeg);
    // The swapped ids pair each marker with another one's corners, while all four are still
    // visible.
    const results = [detectImpactsAuto(half, SEARCH), detectImpactsAuto(whole, { ...SEARCH, ids: [1, 0, 3, 2] })];
    expect(results).toEqual(Array(2).fill({ rectOk: false, impacts: [] }));
  });
});
