import { expect, type Page } from '@playwright/test';
import { toDeg, toRad } from '../src/core/math';
import type { SimState } from '../src/sim/engine/debugHooks';
import { len, sub, type Vec3 } from '../src/sim/engine/vectors';

// Angles are degrees in the field: azimuth to the right of downrange, elevation above the horizon.

/** Without a GPU, the first picture waits for every shader. */
const OPENING_MS = 45_000;

export interface Figures {
  pictures: number;
  drawCalls: number;
  geometries: number;
  textures: number;
  programs: number;
}

export const stage = (page: Page) => page.getByTestId('stage');
export const simState = (page: Page) => page.evaluate<SimState>('__simState()');
/** The pictures drawn since the page was loaded, and what the last one took. */
export const figures = (page: Page) => page.evaluate<Figures>('halvorex.arFigures');

/** Call it before the page loads. All runs as ever but the picture stays black, which spares a software GL most of its work. */
export const skipPixels = (page: Page) =>
  page.addInitScript(`for (const draw of ['drawArrays', 'drawElements', 'drawArraysInstanced', 'drawElementsInstanced']) {
    WebGL2RenderingContext.prototype[draw] = () => {};
  }`);

/** Opens the stage from the home screen, past the notice of the first visit. */
export async function enterStage(page: Page): Promise<void> {
  const isFirstVisit = await page.evaluate<boolean>('!globalThis.__simState');
  await page.getByRole('button', { name: 'SHOOTING SIMULATOR' }).click();
  await page.waitForFunction('globalThis.__simState', null, { timeout: OPENING_MS });
  if (isFirstVisit) await passSimNotice(page);
}

/** It comes within moments of the first opening, unless it was closed on an earlier visit. */
async function passSimNotice(page: Page): Promise<void> {
  if (await page.evaluate('localStorage.getItem("test.simNoticeSeen")')) return;
  await page.getByRole('button', { name: 'UNDERSTOOD' }).click({ timeout: OPENING_MS });
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0, { timeout: OPENING_MS });
  await page.evaluate('localStorage.setItem("test.simNoticeSeen", "yes")');
}

/** Until the field is anchored, so that a shot can be fired. */
export async function rangeReady(page: Page): Promise<void> {
  await page.waitForFunction('globalThis.__simState?.().entry', null, { timeout: OPENING_MS });
}

/** From the home screen to the first-person view, past the marker calibration of a first visit. */
export async function openRange(page: Page): Promise<void> {
  await enterStage(page);
  await rangeReady(page);
  const done = stage(page).getByRole('button', { name: 'DONE' });
  if (await done.isVisible()) await done.click();
}

/** Presses back until the stage has closed. */
export async function closeRange(page: Page): Promise<void> {
  await expect(async () => {
    if (await stage(page).isVisible()) await page.keyboard.press('Escape');
    await expect(stage(page)).toBeHidden({ timeout: 500 });
  }).toPass();
}

/** The kinds of all that the scene holds just now, a model only once it has loaded: "model", "text", "sky"… */
export const shownKinds = (page: Page) =>
  page.evaluate<string[]>(`{
    const kinds = [];
    halvorex.arWorld.root.traverse((object) => object.kind && object.children.length > 0 && kinds.push(object.kind));
    kinds;
  }`);

async function downrangeDeg(page: Page): Promise<number> {
  return toDeg((await simState(page)).entry?.yawRad ?? 0);
}

/** The engine takes the aim only nine times a second. */
async function aimArrives(page: Page, azimuth: number, elevation: number, toleranceDeg: number): Promise<void> {
  const heading = toRad(azimuth + (await downrangeDeg(page)));
  const pitch = toRad(elevation);
  const wanted: Vec3 = [Math.sin(heading) * Math.cos(pitch), Math.sin(pitch), -Math.cos(heading) * Math.cos(pitch)];
  const offDeg = async () => toDeg(len(sub(wanted, (await simState(page)).aim.fwd)));
  await expect.poll(offDeg, { intervals: [50] }).toBeLessThan(toleranceDeg);
}

/** The point nearest to the middle of the screen that no control covers. */
function freeSpot(): { x: number; y: number } {
  for (let away = 0; away < innerHeight / 2; away += 20) {
    for (const y of [innerHeight / 2 - away, innerHeight / 2 + away]) {
      if (document.elementFromPoint(innerWidth / 2, y) instanceof HTMLCanvasElement) return { x: innerWidth / 2, y };
    }
  }
  throw new Error('The HUD leaves nothing of the 3D view to drag');
}

/** Drags the view there with the mouse, to a hundredth of a degree, with or without the scope. */
export async function aimAt(page: Page, azimuth: number, elevation: number): Promise<void> {
  const [pitch, heading] = await page.evaluate<number[]>('halvorex.arWorld.gaze.pose().rotation');
  const degreesPerDp = toDeg(await page.evaluate<number>('halvorex.arWorld.lens.radiansPerDp'));
  const right = azimuth + (await downrangeDeg(page)) + heading;
  const { x, y } = await page.evaluate(freeSpot);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x - right / degreesPerDp, y + (elevation - pitch) / degreesPerDp);
  await page.mouse.up();
  await aimArrives(page, azimuth, elevation, 0.01);
}

/** Gives the browser an orientation sensor, held upright. Call it before the range opens; dragging is off then. */
export async function holdPhone(page: Page) {
  const browser = await page.context().newCDPSession(page);
  const type = 'relative-orientation';
  async function turn(azimuth: number, elevation: number, cant: number): Promise<void> {
    // From lying flat: about the vertical, up about its own X, then about the line of sight. A quaternion halves each.
    const [heading, raise, roll] = [-azimuth, 90 + elevation, -cant].map((degrees) => toRad(degrees) / 2);
    const x = Math.sin(raise) * Math.cos(heading - roll);
    const y = Math.sin(raise) * Math.sin(heading - roll);
    const z = Math.cos(raise) * Math.sin(heading + roll);
    const w = Math.cos(raise) * Math.cos(heading + roll);
    await browser.send('Emulation.setSensorOverrideReadings', { type, reading: { quaternion: { x, y, z, w } } });
  }
  await browser.send('Emulation.setSensorOverrideEnabled', { type, enabled: true });
  await turn(0, 0, 0);
  return {
    turn,
    /** The browser rounds to a tenth of a degree. `cant` tilts the phone's top to the right. */
    async aimAt(azimuth: number, elevation: number, cant = 0): Promise<void> {
      await turn(azimuth, elevation, cant);
      await aimArrives(page, azimuth, elevation, 0.15);
    },
  };
}

/** Presses the trigger on the screen and gives the shot's record. */
export async function fire(page: Page): Promise<NonNullable<SimState['lastShot']>> {
  const before = (await simState(page)).lastShot?.n ?? 0;
  await page.getByTestId('fire').click();
  const shot = await page.waitForFunction(`(({ lastShot }) => lastShot?.n !== ${before} && lastShot)(__simState())`);
  return shot.jsonValue() as Promise<NonNullable<SimState['lastShot']>>;
}
