import type { ComponentType } from 'react';
import type * as Screens from '#/games/screens';
import { lazyScreen } from '#/ui/page/lazyScreen';

/** One of the screens that need the server. They all come with the first of them. */
export const serverScreen = (name: keyof typeof Screens) =>
  lazyScreen(async () => (await import('#/games/screens'))[name] as ComponentType);
