/*
 * Leads the figure viewer through its studio, the filmed story and the portal. The last two use a
 * simulated camera, granted through shared scene settings. The floor is forced and the models
 * awaited before each reveal, since neither would be ready at a fixed time.
 */
import type { Page } from '@playwright/test';
import { button } from '../app';
import type { Scene } from '../scene';
import {
  control,
  dismissHelp,
  enterStudio,
  FAKE_CAMERA,
  forceFloor,
  modelsLoaded,
  openTestFigure,
  showPicker,
  startFilming,
} from '../viewer';

/**
 * `satisfies` checks the fields against Scene but keeps their exact types, so the object can be
 * spread into a scene.
 */
const withCamera = {
  from: 'guest',
  chromiumFlags: FAKE_CAMERA,
  context: { permissions: ['camera', 'microphone'] },
} satisfies Partial<Scene>;

/**
 * Drags upwards by 170 pixels with the button held, which tilts the view down towards the floor.
 */
async function lookDown(page: Page): Promise<void> {
  await page.mouse.move(120, 500);
  await page.mouse.down();
  await page.mouse.move(120, 330);
  await page.mouse.up();
}

export const scenes: Scene[] = [
  {
    name: 'Viewer-studio',
    from: 'guest',
    async show(page, { picture }) {
      await openTestFigure(page);
      await button(page, 'ENTENDIDO').waitFor();
      await picture('help');
      await dismissHelp(page);
      await picture('no-camera');
      await enterStudio(page);
      await control(page, 'PAUSAR').click();
    },
  },
  {
    name: 'Viewer-story',
    ...withCamera,
    async show(page, { picture }) {
      await showPicker(page);
      await button(page, /DEPOT GUARD/).waitFor();
      await picture('picker');
      await button(page, /DEPOT GUARD/).click();
      await dismissHelp(page);
      await lookDown(page);
      await forceFloor(page);
      await modelsLoaded(page, 1);
      await picture('prism');
      await control(page, 'MATERIALIZAR').click();
      await picture('revealed');
      await page.setViewportSize({ width: 320, height: 568 });
      await picture('small');
      // Restores the size that the runner gives each page, so the main picture matches the others.
      await page.setViewportSize({ width: 360, height: 780 });
      await startFilming(page);
      await control(page, 'HISTORIA').click();
      await control(page, 'PARAR').waitFor();
    },
  },
  {
    name: 'Viewer-portal',
    ...withCamera,
    async show(page, { picture }) {
      await showPicker(page);
      await button(page, /FLYING EYE/).click();
      await dismissHelp(page);
      await lookDown(page);
      await control(page, '◈ PORTAL').click();
      await picture('floor');
      await forceFloor(page);
      await modelsLoaded(page, 1);
      await picture('open');
      await control(page, '◈ REVELAR').click();
      // One model was already loaded, so waiting for 1 alone would pass at once. Seeing 2 first
      // proves that the reveal has begun, and the return to 1 that it has ended.
      await modelsLoaded(page, 2);
      await modelsLoaded(page, 1);
    },
  },
];
