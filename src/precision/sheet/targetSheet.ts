/*
 * Draws the target as an SVG the size of an A4 page and shares it as a PDF. The marker images are
 * fetched first, and without a full set nothing is built. The settings are in centimetres from the
 * target's centre with y up, while the page uses millimetres with y down, so rings and markers are
 * converted as they are written. Marker places come from the same settings that the photo vision
 * uses, which keeps the sheet and the measurements in step.
 */
import { a4Page, type ExportResult, escapeMarkup, pngUri, sharePdf } from '#/chrono/rangefinder/sheets';
import { conf } from '#/core/conf';
import { generateTargetMarkers, type TargetMarkerImage } from '#/precision/targetVision';

// Every figure of the drawing is in millimetres from the page's top left corner.

const { markerIds, markerCentersCm, markerSizeCm, ringsCm, outerRadiusCm, bullRadiusCm } = conf.precision;

const MM_PER_CM = 10;
const PAGE = { width: 210, height: 297 };
const CENTRE = { x: PAGE.width / 2, y: PAGE.height / 2 };
/** The arms leave the centre open, so that a hole there is still seen. */
const CROSS = { from: 3, to: 12 };
/** To check the print's scale with a ruler. */
const SCALE_BAR = { length: 50, y: 276.5, tick: 2.5 };

/**
 * Text on the sheet goes through this escape, so a note with angle brackets or ampersands prints
 * as typed.
 */
const caption = (text: string, y: number, size: number, weight = 'normal') =>
  `<text x="${CENTRE.x}" y="${y}" text-anchor="middle" font-family="sans-serif" font-size="${size}" font-weight="${weight}">${escapeMarkup(text)}</text>`;

const ring = (radiusCm: number, stroke: number) =>
  `<circle cx="${CENTRE.x}" cy="${CENTRE.y}" r="${radiusCm * MM_PER_CM}" fill="none" stroke="#000" stroke-width="${stroke}"/>`;

const line = (x1: number, y1: number, x2: number, y2: number) =>
  `<line x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" stroke="#000" stroke-width="0.4"/>`;

/**
 * With the centre at x = 105, the left arm runs from 93 to 102 and the right one from 108 to 117.
 */
function cross(): string[] {
  const { x, y } = CENTRE;
  const { from, to } = CROSS;
  return [
    line(x - to, y, x - from, y),
    line(x + from, y, x + to, y),
    line(x, y - to, x, y - from),
    line(x, y + from, x, y + to),
    `<circle cx="${x}" cy="${y}" r="0.5"/>`,
  ];
}

/**
 * `place` is the position in the list, not the id, so the images have to come in the order of
 * `markerCentersCm`. Half a side is taken off because an SVG image is placed by its top left
 * corner, while the settings give the marker's centre.
 */
function marker({ png }: TargetMarkerImage, place: number): string {
  const [xCm, yCm] = markerCentersCm[place];
  const side = markerSizeCm * MM_PER_CM;
  const left = CENTRE.x + xCm * MM_PER_CM - side / 2;
  const top = CENTRE.y - yCm * MM_PER_CM - side / 2;
  return `<image x="${left}" y="${top}" width="${side}" height="${side}" preserveAspectRatio="none" href="${pngUri(png)}"/>`;
}

/**
 * The bar runs from x = 80 to 130, and its ticks rise from it, towards the caption.
 */
function scaleBar(): string[] {
  const { length, y, tick } = SCALE_BAR;
  const left = CENTRE.x - length / 2;
  const right = left + length;
  return [
    line(left, y, right, y),
    line(left, y, left, y - tick),
    line(right, y, right, y - tick),
    caption(`${length} mm`, y - 4, 3),
  ];
}

/** @param markerImages in the order of their ids */
export function buildSvg(markerImages: TargetMarkerImage[], note: string): string {
  const { width, height } = PAGE;
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}mm" height="${height}mm" viewBox="0 0 ${width} ${height}">`,
    `<rect width="${width}" height="${height}" fill="#fff"/>`,
    caption('Halvorex · PRECISION TARGET', 9, 4, 'bold'),
    ...ringsCm.map((radiusCm) => ring(radiusCm, 0.2)),
    ring(outerRadiusCm, 0.3),
    ring(bullRadiusCm, 1.9),
    ...cross(),
    ...markerImages.map(marker),
    ...scaleBar(),
    caption(note, 291, 3),
    '</svg>',
  ].join('\n');
}

/**
 * As an inline element the drawing would leave a gap for the text line below it, and it already
 * fills the page's whole height.
 */
export const pageHtml = (drawing: string): string => a4Page(0, 'svg { display: block }', drawing);

export async function shareTargetPdf(note: string, dialogTitle: string): Promise<ExportResult> {
  const markerImages = await generateTargetMarkers();
  // This catches a failed generation too: null has no length, and undefined never equals a number.
  if (markerImages?.length !== markerIds.length) return { ok: false, reason: 'unavailable' };
  return sharePdf({ html: pageHtml(buildSvg(markerImages, note)), name: 'halvorex-target', title: dialogTitle });
}
