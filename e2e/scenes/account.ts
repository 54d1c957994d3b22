import { button, openRoute } from '../app';
import type { Scene } from '../scene';

export const scenes: Scene[] = [
  {
    name: 'ProfileComplete-countries',
    async show(page) {
      await openRoute(page, 'ProfileComplete');
      await button(page, /^COUNTRY:/).click();
    },
  },
];
