/*
 * Builds a table of GET routes below `/samples/`, one for each drawing and each model. The
 * drawings are kept as SVG text and turned into PNG, while the models are read from the assets
 * folder. Both are passed on as functions, so nothing is drawn or read until a request comes in,
 * and then anew each time.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Routes } from '../http/app';

const svg = (width: number, height: number, shapes: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${shapes}</svg>`;

const PICTURES = {
  'quarry-north.png': svg(
    56,
    56,
    `<path d="M0 0h56v56H0z" fill="#1d3524"/><circle cx="41" cy="15" r="6" fill="#d9a441"/>
    <path d="M0 56V21h11v8h9v8h9v8h12v-9h8v-7h7v27z" fill="#b6a67e"/><path d="m5.5 7 5 14H.5z" fill="#57a86a"/>`,
  ),
  'goggles.png': svg(
    160,
    100,
    `<rect x="6" y="40" width="148" height="15" rx="4" fill="#54603c"/>
    <path d="M42 26h76q18 0 18 22t-20 26H98q-6 0-10-9t-8-9-8 9-10 9H44q-20-4-20-26t18-22z" fill="#7fb2c4" stroke="#3a423a" stroke-width="7"/>
    <path d="m42 58 16-22m-4 24 12-17" stroke="#fff" stroke-opacity=".6" stroke-width="3" stroke-linecap="round"/>`,
  ),
};

const MODELS = ['carbine.glb', 'rifle.glb', 'pistol.glb'];

/**
 * Gives a pair of route and handler, as `Object.fromEntries` needs it. Clients may keep the bytes
 * for 300 seconds, so a changed picture can take five minutes to show.
 */
const served = (name: string, type: string, read: () => Promise<Buffer>) => [
  `GET /samples/${name}`,
  async () => ({ file: { bytes: await read(), type, headers: { 'Cache-Control': 'public, max-age=300' } } }),
];

/** A phone's image view takes no SVG. */
async function png(drawing: string): Promise<Buffer> {
  // Loaded late: the native module keeps a test's process from ending.
  const { Resvg } = await import('@resvg/resvg-js');
  // The height follows from the drawing's proportions: 56 by 56 becomes 480 by 480, and 160 by 100
  // becomes 480 by 300. No drawing contains text, so the system's fonts can stay unloaded.
  return new Resvg(drawing, { fitTo: { mode: 'width', value: 480 }, font: { loadSystemFonts: false } })
    .render()
    .asPng();
}

/** The pictures and models that the sample fields and rental units name. */
export const gameFiles: Routes = Object.fromEntries([
  ...Object.entries(PICTURES).map(([name, drawing]) => served(name, 'image/png', () => png(drawing))),
  ...MODELS.map((name) =>
    served(name, 'model/gltf-binary', () => readFile(join(__dirname, '../../assets/rentals', name))),
  ),
]);
