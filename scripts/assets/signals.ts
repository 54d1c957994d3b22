/** Draws the pictures of the hand signals and of the formations that they call for. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium';
import { formationPictures } from './signals/formations';
import { type Picture, signalPictures } from './signals/poses';

const FOLDER = 'assets/signals';
const WIDTH = 640;
const HEIGHT = 480;

/**
 * The height follows from the frame's width at 4:3, so a frame 400 wide shows 300 units down.
 */
const toSvg = ({ frame: [x, y, width], svg }: Picture) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="${x} ${y} ${width} ${(width * HEIGHT) / WIDTH}">${svg}</svg>`;

async function main() {
  mkdirSync(FOLDER, { recursive: true });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage();
  for (const [name, picture] of [...signalPictures(), ...formationPictures()]) {
    // The function runs inside the browser page, where nothing of this module is in reach: the SVG
    // goes in as an argument, and the picture comes back as a data URL.
    const url = await page.evaluate(async (svg) => {
      const image = new Image();
      image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
      // Without this wait the canvas could be sized and drawn before the image has loaded, and
      // come out empty.
      await image.decode();
      const canvas = document.createElement('canvas');
      canvas.width = image.width;
      canvas.height = image.height;
      canvas.getContext('2d')?.drawImage(image, 0, 0);
      return canvas.toDataURL('image/webp', 0.85);
    }, toSvg(picture));
    writeFileSync(`${FOLDER}/${name}.webp`, Buffer.from(url.slice(url.indexOf(',') + 1), 'base64'));
  }
  await browser.close();
}

main();
