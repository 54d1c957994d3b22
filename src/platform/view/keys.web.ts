import type { KeyboardEvent } from 'react';
import type { OnKeys } from './contract';

export const onKeys: OnKeys = (actions) => ({
  onKeyDown(event: KeyboardEvent) {
    // Alt with an arrow is the browser's way back.
    if (!Object.hasOwn(actions, event.key) || event.altKey || event.ctrlKey || event.metaKey) return;
    // Or the page would scroll as well.
    event.preventDefault();
    // Held down, an arrow goes on stepping; another key would flip a switch back and forth or empty the magazine.
    if (!event.repeat || event.key.startsWith('Arrow')) actions[event.key]();
  },
});
