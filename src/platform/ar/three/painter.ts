import { InstancedMesh, WebGLRenderer } from 'three';
import type { Canvas } from '#/platform/ar/contract';
import { attitude } from '#/platform/sensors/attitude';
import { exposeToDriver } from '#/platform/system/testDriver';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { releaseMaterials } from './materials';
import type { World } from './world';

/** After a longer pause, such as a time in the background, things go on from where they were. */
const LONGEST_FRAME_MS = 250;
/** Without a GPU, more pictures than this would leave the processor no time for the controls. */
const SOFTWARE_PICTURE_MS = 60;

/** For tests and measurements. */
const figures = { pictures: 0, drawCalls: 0, geometries: 0, textures: 0, programs: 0 };

function rendererOn({ gl, element, shallowDepth }: Canvas): WebGLRenderer {
  // Spread evenly, 16 bits could not tell a mark from its plate at 25 m.
  return new WebGLRenderer({ canvas: element, context: gl, logarithmicDepthBuffer: shallowDepth });
}

function paint(world: World, renderer: WebGLRenderer, { element, pixelRatio, awaitTurn, present }: Canvas): void {
  const width = Math.round(world.lens.width * pixelRatio);
  const height = Math.round(world.lens.height * pixelRatio);
  if (element.width !== width || element.height !== height) renderer.setSize(width, height, false);
  world.prepare();
  awaitTurn();
  renderer.setClearAlpha(world.backdrop.behindSurface ? 0 : 1);
  renderer.render(world.scene, world.lens.camera);
  present();
  const { render, memory, programs } = renderer.info;
  figures.pictures++;
  Object.assign(figures, memory, { drawCalls: render.calls, programs: programs?.length });
}

/** Runs the world's frames and sensors, and draws whenever something has changed. Stopping frees the GPU of all. */
export function startPainting(world: World, canvas: Canvas, onError: (error: unknown) => void): Unsubscribe {
  const renderer = rendererOn(canvas);
  const pictureMs = canvas.software ? SOFTWARE_PICTURE_MS : 0;
  const stopSensing = attitude.watch((angles) => world.gaze.sense(angles));
  let lastFrame: number | undefined;
  let lastPicture = Number.NEGATIVE_INFINITY;

  function frame(now: number): void {
    request = requestAnimationFrame(frame);
    world.advance(Math.min(now - (lastFrame ?? now), LONGEST_FRAME_MS));
    lastFrame = now;
    if (!world.stale || now - lastPicture < pictureMs) return;
    lastPicture = now;
    try {
      paint(world, renderer, canvas);
    } catch (error) {
      // A driver that refuses something must cost the range, not the app.
      onError(error);
    }
  }

  let request = requestAnimationFrame(frame);
  world.stale = true;
  exposeToDriver({ arFigures: figures, arWorld: world });
  return () => {
    cancelAnimationFrame(request);
    stopSensing();
    // The renderer lets go of geometries and textures by itself. These would keep it alive.
    world.scene.traverse((object) => object instanceof InstancedMesh && object.dispose());
    releaseMaterials();
    renderer.dispose();
  };
}
