import { logError } from '#/core/diagnostics/log';
import type { PrintJob } from '#/platform/sharing/contract';

// What the printed sheets have in common: the rangefinder's marker and the marksmanship target.

export type ExportResult = { ok: true } | { ok: false; reason: 'unavailable' | 'denied' | 'error' };

/** Safe as text and in a quoted attribute, in HTML and in SVG. */
export const escapeMarkup = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

export const pngUri = (base64: string) => `data:image/png;base64,${base64}`;

/** A document for A4 paper. Its pictures keep hard edges, which is what a marker is measured by. */
export const a4Page = (marginMm: number, style: string, body: string) => `<!DOCTYPE html>
<html><head><meta charset="utf-8"><style>
@page { size: A4; margin: ${marginMm}mm }
html, body { margin: 0; padding: 0; image-rendering: pixelated }
${style}
</style></head><body>${body}</body></html>`;

export async function sharePdf(job: PrintJob): Promise<ExportResult> {
  try {
    // What two screens import outright goes into the first load.
    const { print } = await import('#/platform/sharing/print');
    return (await print.a4(job)) ? { ok: true } : { ok: false, reason: 'unavailable' };
  } catch (error) {
    logError('sheet.print', error);
    return { ok: false, reason: 'error' };
  }
}
