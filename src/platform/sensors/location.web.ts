import { appState } from '#/platform/system/appState';
import type { Location, Position } from './contract';
import { toPosition } from './position';

/** After so long without a report the browser is asked anew. */
const SILENCE_MS = 15_000;
/** A browser that has found nothing for so long may still look for satellites. Asked anew, it would begin from nothing. */
const SEARCH_MS = 45_000;
/** A rougher place is the network's, given while the satellites are still looked for. */
const ROUGH_M = 100;
/** Asked again without a pause, a browser may only repeat what it found before. */
const PAUSE_MS = 1000;
/** Until then a group's last position tells more than the browser's answer to a single question, which is less exact. */
const RECENT_MS = 60_000;

let last: Position | null = null;

/** A clock that was put back would make an old place look recent. */
const isLastWithin = (ms: number) => last !== null && Math.abs(Date.now() - last.at) < ms;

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
  // Safari may say "prompt" even to a page that it has told the position. It asks its player only once a visit.
  hasPermission: async () =>
    (last !== null && navigator.vendor.startsWith('Apple')) || (await permission()) === 'granted',
  // A browser doesn't say.
  isPrecise: async () => true,
  current: fix,
  // A page hears of no position that others asked for, so it asks itself. Whoever has allowed it is not prompted again.
  lastKnown: async () => (isLastWithin(RECENT_MS) ? last : fix().catch(() => last)),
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
    let id = 0;
    const askAnewLater = () => {
      clearTimeout(silence);
      const isFound = isLastWithin(SEARCH_MS) && (last?.accuracy ?? 0) < ROUGH_M;
      silence = setTimeout(() => document.hidden || askAnew(), isFound ? SILENCE_MS : SEARCH_MS);
    };
    const take = (found: GeolocationPosition) => {
      last = toPosition(found);
      askAnewLater();
      waiting = last;
      if (pause === undefined) deliver();
    };
    // A browser that found no place may not look again by itself. A player who refuses is left in peace.
    const miss = ({ code, PERMISSION_DENIED }: GeolocationPositionError) =>
      code === PERMISSION_DENIED ? clearTimeout(silence) : askAnewLater();
    const ask = () => {
      id = navigator.geolocation.watchPosition(take, miss, { enableHighAccuracy: true });
    };
    // A browser says nothing while the place stays the same, and just as little without satellites. Asked anew, it finds a
    // player who stands still again, and one whose place it doesn't know not at all.
    const askAnew = () => {
      navigator.geolocation.clearWatch(id);
      clearTimeout(silence);
      silence = setTimeout(ask, PAUSE_MS);
    };
    ask();
    const unlisten = appState.onChange((active) => active && askAnew());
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
