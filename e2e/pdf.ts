import { PDFiumLibrary } from '@hyzyla/pdfium';
import type { Page } from '@playwright/test';
import sharp from 'sharp';

export const PX_PER_MM = 10;
const MM_PER_POINT = 25.4 / 72;

/** In millimetres from the paper's top left corner. */
export type Box = [left: number, top: number, right: number, bottom: number];

/** Prints the document that the app last sent to the print dialog, and lays its first page out to be measured. */
export async function printout(app: Page, title: string) {
  const html = await app.locator(`iframe[title="${title}"]`).getAttribute('srcdoc');
  const printer = await app.context().newPage();
  await printer.setContent(html ?? '');
  const pdf = await printer.pdf({ preferCSSPageSize: true });
  await printer.close();

  const library = await PDFiumLibrary.init();
  const document = await library.loadDocument(pdf);
  const pageCount = document.getPageCount();
  const page = document.getPage(0);
  const text = page.getText();
  const { originalWidth, originalHeight } = page.getOriginalSize();
  const paperMm = [originalWidth, originalHeight].map((points) => points * MM_PER_POINT);
  // Given a scale, the renderer first rounds the page down to whole points.
  const [width, height] = paperMm.map((mm) => Math.round(mm * PX_PER_MM));
  const { data } = await page.render({ width, height, colorSpace: 'Gray' });
  document.destroy();
  library.destroy();

  /** The smallest box round all that is printed within `area`. */
  function inkIn(area: Box): Box {
    const [fromX, fromY, toX, toY] = area.map((mm) => Math.round(mm * PX_PER_MM));
    let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
    for (let y = fromY; y < Math.min(toY, height); y++) {
      for (let x = fromX; x < Math.min(toX, width); x++) {
        if (data[y * width + x] >= 128) continue;
        left = Math.min(left, x);
        top = Math.min(top, y);
        right = Math.max(right, x + 1);
        bottom = Math.max(bottom, y + 1);
      }
    }
    return [left, top, right, bottom].map((px) => px / PX_PER_MM) as Box;
  }

  return {
    pageCount,
    text,
    paperMm: paperMm.map(Math.round),
    inkIn,
    jpeg: await sharp(data, { raw: { width, height, channels: 1 } })
      .jpeg()
      .toBuffer(),
  };
}
