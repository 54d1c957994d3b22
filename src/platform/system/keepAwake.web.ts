import type { KeepAwake } from './contract';

/** A browser ends the hold by itself when the page is hidden. */
export const keepAwake: KeepAwake = {
  hold() {
    // Missing without HTTPS, and refused on a low battery.
    const asking = navigator.wakeLock?.request('screen').catch(() => null);
    return () => void asking?.then((lock) => lock?.release());
  },
};
