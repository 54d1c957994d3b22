import { appState } from '#/platform/system/appState';
import type { Location, Position } from './contract';
import { toPosition } from './position';

/** After so long without a report, the last one is given again. */
const SILENCE_MS = 15_000;

let last: Position | null = null;

const permission = async () => (await navigator.permissions.query({ name: 'geolocation' })).state;

const fix = () =>
  new Promise<Position>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      (found) => {
        last = toPosition(found);
        resolve(last);
      },
      reject,
      { timeout: 20_000, maximumAge: 10_000 },
    ),
  );

export const location: Location = {
  // Browsers ask together with the first fix.
  requestPermission: async () =>
    (await permission()) === 'granted' ||
    fix().then(
      () => true,
      async (error: GeolocationPositionError) => error.code !== error.PERMISSION_DENIED,
    ),
  hasPermission: async () => (await permission()) === 'granted',
  // A browser doesn't say.
  isPrecise: async () => true,
  current: fix,
  lastKnown: async () => last,
  async watch({ intervalMs }, listener) {
    // A browser reports when it likes: what comes too soon waits until the interval is over.
    let waiting: Position | null = null;
    let pause: ReturnType<typeof setTimeout> | undefined;
    let silence: ReturnType<typeof setTimeout> | undefined;
    const deliver = () => {
      const position = waiting;
      waiting = null;
      pause = position ? setTimeout(deliver, intervalMs) : undefined;
      if (position) listener(position);
    };
    const take = (place: Position) => {
      clearTimeout(silence);
      // It says nothing while the place stays the same, where a phone goes on reporting. Nor does it while the page is
      // hidden, wherever its player goes.
      silence = setTimeout(() => document.hidden || take({ ...place, heading: null, speed: 0 }), SILENCE_MS);
      waiting = { ...place, at: Date.now() };
      if (pause === undefined) deliver();
    };
    const ask = () =>
      navigator.geolocation.watchPosition(
        (found) => take(toPosition(found)),
        () => clearTimeout(silence),
        { enableHighAccuracy: true },
      );
    let id = ask();
    // Asked anew, it reports at once, also for a player who stands where they stood.
    const unlisten = appState.onChange((active) => {
      if (!active) return;
      navigator.geolocation.clearWatch(id);
      id = ask();
    });
    return () => {
      unlisten();
      navigator.geolocation.clearWatch(id);
      clearTimeout(pause);
      clearTimeout(silence);
    };
  },
  // Turning a position into a country would need an outside service.
  countryOf: async () => null,
};
