/** `npm run assets:review -- [NAME…]`: draws the named contact sheets, a group's, or all, from the built files. */
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { ROOT, select } from '../groups';
import { openStage } from './browser';
import type { Sheet, Tile } from './sheet';
import type { Stage } from './shot';

const FOLDER = 'screens/art';
const GAP = 4;

function hudMarks(width: number, height: number): string {
  // Draws 16 across through the centre, then steps back 8 and up 8 to draw 16 down.
  const crosshair = `<path d="M${width / 2 - 8} ${height / 2}h16m-8 -8v16"/>`;
  const muzzleMark = `<circle cx="${width / 2}" cy="${(height * 2) / 3}" r="6"/>`;
  return `<g fill="none" stroke="#00ffd0">${crosshair}${muzzleMark}</g>`;
}

function caption(label: string): string {
  // The ampersand must go first, or the one in `&lt;` would be escaped again.
  const text = label.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
  const style =
    'font-family="sans-serif" font-size="12" fill="#fff" stroke="#000" stroke-width="3" paint-order="stroke"';
  return `<text x="5" y="14" ${style}>${text}</text>`;
}

/**
 * A tile either brings its own PNG or is shot on the stage. The marks are an SVG of the picture's
 * exact size, laid over it from the top left corner.
 */
async function drawTile(tile: Tile, stage: Stage) {
  const picture = sharp('png' in tile ? tile.png : Buffer.from(await stage.shoot(tile), 'base64'));
  const { width, height } = await picture.metadata();
  const marks = ('hud' in tile && tile.hud ? hudMarks(width, height) : '') + caption(tile.label ?? '');
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${marks}</svg>`;
  return { input: await picture.composite([{ input: Buffer.from(svg) }]).toBuffer(), width, height };
}

async function drawSheet(sheet: Sheet, stage: Stage): Promise<void> {
  const placed = [];
  let [left, top, right, bottom] = [0, 0, 0, 0];
  for (const [index, tile] of (await sheet.tiles(stage)).entries()) {
    // A new row starts below the lowest edge so far, so tiles of unequal height don't overlap.
    // With two columns and tiles of 100 × 50, 80 × 70 and 60 × 40, the second goes to (104, 0),
    // the third to (0, 74), and the sheet becomes 184 × 114.
    if (index > 0 && index % sheet.columns === 0) [left, top] = [0, bottom + GAP];
    const { input, width, height } = await drawTile(tile, stage);
    placed.push({ input, left, top });
    right = Math.max(right, left + width);
    bottom = Math.max(bottom, top + height);
    left += width + GAP;
  }
  const file = join(FOLDER, `${sheet.name}.png`);
  await sharp({ create: { width: right, height: bottom, channels: 3, background: '#111' } })
    .composite(placed)
    .toFile(join(ROOT, file));
  console.log(`${file}: ${right} × ${bottom}`);
}

const sheets = await select<Sheet>({
  wanted: process.argv.slice(2),
  load: async (group) => (await import(`../${group}/sheets.ts`)).sheets,
  nameOf: ({ name }) => name,
});
mkdirSync(join(ROOT, FOLDER), { recursive: true });
const stage = await openStage();
// Sheets are drawn one at a time on the one shared stage. A failure is logged and sets the exit
// code, but the remaining sheets are still drawn and the browser is still closed.
for (const sheet of sheets) {
  try {
    await drawSheet(sheet, stage);
  } catch (error) {
    console.error(`${sheet.name}:`, error);
    process.exitCode = 1;
  }
}
await stage.close();
