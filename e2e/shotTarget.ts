import type { Page } from '@playwright/test';
import sharp from 'sharp';
import { button } from './app';
import { previewRuns } from './camera';

/** Centimetres from the bull, y up. */
export type Spot = readonly [x: number, y: number];

/** From the home screen. */
export async function openTool(page: Page): Promise<void> {
  await button(page, 'MARKSMANSHIP').click();
  await button(page, 'START').waitFor();
}

/** The drawing that the app prints, from its marksmanship screen. */
export async function printTarget(page: Page): Promise<string> {
  await button(page, 'DOWNLOAD / SHARE TARGET').click();
  const html = await page.getByTitle('Precision Target').getAttribute('srcdoc');
  return html?.match(/<svg.*<\/svg>/s)?.[0] ?? '';
}

interface Shoot {
  holes?: readonly Spot[];
  /** Ringed with a red pen. */
  ringed?: readonly Spot[];
  distanceM?: number;
  /** The phone lies on its side. */
  turned?: boolean;
}

const FOCAL_PX = 2000;

/** The printed `sheet` hanging askew on a board, as a camera of three megapixels sees it. */
export function photoOf(sheet: string, { holes = [], ringed = [], distanceM = 0.4, turned = false }: Shoot = {}) {
  const [width, height] = turned ? [2000, 1500] : [1500, 2000];
  const circles = (spots: readonly Spot[], look: string) =>
    spots.map(([x, y]) => `<circle cx="${10 * x}" cy="${-10 * y}" ${look}/>`).join('');
  const scene = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <rect width="100%" height="100%" fill="#7a6a52"/>
    <g transform="translate(${width / 2} ${height / 2}) rotate(7) scale(${FOCAL_PX / distanceM / 1000})">
      <g transform="translate(-105 -148.5)">${sheet.replace(/^<svg[^>]*>|<\/svg>$/g, '')}</g>
      ${circles(holes, 'r="3" fill="#2a251e"')}
      ${circles(ringed, 'r="5" fill="none" stroke="#d01818" stroke-width="1.2"')}
    </g>
  </svg>`;
  return sharp(Buffer.from(scene)).linear(0.8, 20).blur(0.7).jpeg({ quality: 85 }).toBuffer();
}

/** Presses a button of the open camera modal, once there is something to photograph. */
export async function capture(page: Page, name: string): Promise<void> {
  await previewRuns(page);
  await page.getByRole('dialog').getByRole('button', { name, exact: true }).click();
}

/** Where a spot of the target lies on the screen. */
export async function onScreen(page: Page, [x, y]: Spot): Promise<[number, number]> {
  const target = page.getByTestId('target');
  await target.hover({ trial: true });
  const box = await target.locator('svg').boundingBox();
  if (!box) throw new Error('No target is on show');
  return [box.x + box.width * (0.5 + x / 18), box.y + box.height * (0.5 - y / 18)];
}
