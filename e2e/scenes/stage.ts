/*
 * Shows the simulator when its code cannot be loaded, and then when the browser has no 3D drawing.
 */
import { button } from '../app';
import { enterStage, stage } from '../range';
import type { Scene } from '../scene';

export const scenes: Scene[] = [
  {
    name: 'Stage-without-3D',
    from: 'guest',
    context: { serviceWorkers: 'block' },
    async show(page, { picture }) {
      await page.route('**/Stage-*.js', (route) => route.abort());
      await button(page, 'SHOOTING SIMULATOR').click();
      await stage(page).getByRole('alert').waitFor();
      await picture('not-loaded');
      await page.keyboard.press('Escape');
      // The code must load this time, so that the missing canvas context is the only failure left.
      await page.unrouteAll();
      await page.evaluate('HTMLCanvasElement.prototype.getContext = () => null');
      await enterStage(page);
    },
  },
];
