import { appState } from './appState';
import type { KeepAwake } from './contract';

export const keepAwake: KeepAwake = {
  hold() {
    // Missing without HTTPS, and refused on a low battery.
    const ask = () => navigator.wakeLock?.request('screen').catch(() => null);
    let asking = ask();
    // The browser ends the hold when the page is hidden.
    const unlisten = appState.onChange((active) => {
      if (active) asking = ask();
    });
    return () => {
      unlisten();
      void asking?.then((lock) => lock?.release());
    };
  },
};
