import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { findChromium, LOOPBACK_ONLY } from '../scripts/chromium';
import { button, expect, test } from './app';
import { holdPhone, rangeReady, shownKinds, skipPixels, stage } from './range';
import {
  cameraSwitch,
  control,
  dismissHelp,
  enterStudio,
  FAKE_CAMERA,
  forceFloor,
  longPress,
  modelsLoaded,
  openTestFigure,
  showPicker,
  startFilming,
  watchNotes,
} from './viewer';

test.describe.configure({ timeout: 180_000 });
test.use({
  actionTimeout: 30_000,
  launchOptions: { executablePath: findChromium(), args: [...LOOPBACK_ONLY, ...FAKE_CAMERA] },
});

const SLOW = { timeout: 30_000 };

interface Shown {
  scale: number;
  turn: number;
  /** In the world. */
  z: number;
}

/** The subject is the last model in the scene. Null while it is hidden. */
const subject = (page: Page) =>
  page.evaluate<Shown | null>(`{
    let found = null;
    halvorex.arWorld.root.traverseVisible((object) => object.kind === 'model' && object.children.length && (found = object));
    found && {
      scale: found.scale.x,
      turn: Math.round((found.rotation.y * 180) / Math.PI),
      z: found.getWorldPosition(found.position.clone()).z,
    };
  }`);

/** Plays a clip to its end, and tells whether that took time and whether its last picture holds the camera's green. */
async function play(base64: string) {
  const video = Object.assign(document.createElement('video'), { muted: true });
  video.src = URL.createObjectURL(new Blob([Uint8Array.from(atob(base64), (char) => char.charCodeAt(0))]));
  await Promise.all([video.play(), new Promise((resolve) => video.addEventListener('ended', resolve))]);
  const picture = new OffscreenCanvas(1, 1).getContext('2d') as OffscreenCanvasRenderingContext2D;
  picture.drawImage(video, 0, 0, 1, 1);
  const [red, green] = picture.getImageData(0, 0, 1, 1).data;
  return { lasts: video.currentTime > 0, showsCamera: green > red + 30 };
}

test.describe('without pixels', () => {
  test.beforeEach(({ page }) => skipPixels(page));

  test('without the camera the studio works, a refusal can be left, and the range opens afterwards', async ({
    app,
  }) => {
    await app.context().grantPermissions([]);
    await openTestFigure(app);
    await dismissHelp(app);
    await control(app, 'GRANT CAMERA').click();
    await expect(stage(app).getByText('CAMERA PERMISSION REQUIRED')).toBeVisible();
    await control(app, 'SALIR').click();
    await expect(stage(app)).toBeHidden();

    await openTestFigure(app);
    await enterStudio(app);
    const fingers = await app.context().newCDPSession(app);
    async function slide(...moves: number[][]) {
      for (const [step, xs] of moves.entries()) {
        const touchPoints = xs.map((x, id) => ({ x, y: 300, id }));
        await fingers.send('Input.dispatchTouchEvent', { type: step ? 'touchMove' : 'touchStart', touchPoints });
      }
      await fingers.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    }
    await slide([60], [100], [160]);
    await expect.poll(() => subject(app)).toMatchObject({ turn: 30, z: expect.closeTo(-2.5) });
    await slide([100, 160], [80, 180], [55, 205]);
    await expect.poll(async () => (await subject(app))?.scale).toBeGreaterThan(130);

    await app.reload();
    await app.waitForFunction('window.halvorex?.openArTest');
    await openTestFigure(app);
    await modelsLoaded(app, 2);
    await expect(cameraSwitch(app)).not.toBeChecked();
    await app.keyboard.press('Escape');
    await expect(stage(app)).toBeHidden();
    await button(app, 'SHOOTING SIMULATOR').click();
    await rangeReady(app);
    await expect.poll(() => shownKinds(app), SLOW).toContain('sky');
  });

  test('a model of the catalogue tells its story, and a creature comes out of the portal', async ({ app, stand }) => {
    await app.context().grantPermissions(['camera']);
    stand.unplug();
    await showPicker(app);
    await expect(app.getByText('NO SE PUDO CARGAR EL CATÁLOGO')).toBeVisible(SLOW);
    stand.plugIn();
    await button(app, 'REINTENTAR').click();
    await button(app, /DEPOT GUARD/).click();
    await dismissHelp(app);
    await forceFloor(app);
    await control(app, 'MATERIALIZAR').click();
    const notes = await watchNotes(app);
    await control(app, 'HISTORIA').click();
    await control(app, 'SEGUIR').click();
    await expect(control(app, 'HISTORIA')).toBeVisible(SLOW);
    expect(await notes()).toEqual([
      'Bienvenido al depósito.',
      'Tocá la pantalla cuando estés listo.',
      'Cargador lleno. Empieza la ronda.',
    ]);
    await control(app, 'SALIR').click();

    await button(app, /FLYING EYE/).click();
    await control(app, '◈ PORTAL').click();
    await forceFloor(app);
    await modelsLoaded(app, 1);
    await control(app, '◈ REVELAR').click();
    // The wormhole's model is scaled to fit the creature, whose own is scaled by its nodes.
    await expect.poll(() => subject(app), SLOW).toMatchObject({ scale: 1, z: expect.closeTo(-2.5, 0) });
    await modelsLoaded(app, 1);
    await control(app, '↺ REINICIAR').click();
    await expect.poll(async () => (await subject(app))?.scale, SLOW).toBeLessThan(1);
  });
});

test('the figure stands on the tapped floor, comes back as it was left, and is filmed', async ({ app }) => {
  await app.context().grantPermissions(['camera', 'microphone', 'accelerometer', 'gyroscope']);
  const phone = await holdPhone(app);
  await openTestFigure(app);
  await dismissHelp(app);
  await phone.turn(0, -25, 0);
  await expect.poll(() => app.evaluate('halvorex.arWorld.gaze.pose().rotation[0]'), SLOW).toBeCloseTo(-25, 0);
  await app.touchscreen.tap(180, 390);
  await modelsLoaded(app, 1);
  expect(await subject(app)).toBeNull();
  await control(app, 'MATERIALIZAR').click();
  await control(app, 'TAMAÑO +').click();
  await control(app, 'GIRAR').click();
  // 1.4 m below the eye and 25° down.
  await expect.poll(() => subject(app)).toEqual({ scale: 93, turn: 15, z: expect.closeTo(-3, 0) });

  await control(app, 'SALIR').click();
  await openTestFigure(app);
  await forceFloor(app);
  await control(app, 'MATERIALIZAR').click();
  await expect.poll(() => subject(app)).toMatchObject({ scale: 93, turn: 15 });

  await startFilming(app);
  const pictures = await app.evaluate<number>('halvorex.arFigures.pictures');
  await app.waitForFunction(`halvorex.arFigures.pictures > ${pictures + 5}`);
  const notes = await watchNotes(app);
  const download = app.waitForEvent('download', { timeout: 60_000 });
  await longPress(control(app, 'PAUSAR'), () => expect.poll(notes, SLOW).toEqual(['COMPARTIDO']));
  const clip = readFileSync(await (await download).path(), 'base64');
  expect(await app.evaluate(play, clip)).toEqual({ lasts: true, showsCamera: true });
});
