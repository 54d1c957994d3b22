import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { gallery } from '#/platform/sharing/gallery';
import { documents } from '#/platform/storage/files';
import { a4Page, type ExportResult, escapeMarkup, pngUri, sharePdf } from './sheets';

export const MARKER_FILE = `halvorex-chrono-aruco-${conf.chronograph.rangefinder.markerId}`;

const PAGE_MARGIN_MM = 16;

function markerPage(png: string, sideMm: number, label: string): string {
  const style = `main { width: ${sideMm}mm; margin: 0 auto }
img { display: block; width: ${sideMm}mm; height: ${sideMm}mm }
p { margin: 6mm 0 0; font: 3.5mm sans-serif; color: #000; text-align: center }`;
  return a4Page(PAGE_MARGIN_MM, style, `<main><img src="${pngUri(png)}"><p>${escapeMarkup(label)}</p></main>`);
}

export const shareMarkerPdf = (png: string, sideMm: number, label: string, title: string): Promise<ExportResult> =>
  sharePdf({ html: markerPage(png, sideMm, label), name: MARKER_FILE, title });

export async function saveMarkerToGallery(png: string, baseName: string): Promise<ExportResult> {
  try {
    if (!(await gallery.requestPermission())) return { ok: false, reason: 'denied' };
    const path = `${baseName}.png`;
    const bytes = Uint8Array.from(atob(png), (char) => char.charCodeAt(0));
    await documents.writeBytes(path, bytes);
    return (await gallery.savePng(path)) ? { ok: true } : { ok: false, reason: 'error' };
  } catch (error) {
    logError('chrono.marker.save', error);
    return { ok: false, reason: 'error' };
  }
}
