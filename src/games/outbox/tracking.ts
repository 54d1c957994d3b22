import { trackingParams } from '#/account/serverConfig';
import type { Position } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { enqueueFix, type TrackFix } from './outbox';

/** From the beginning of a start until the stop. `stop` is there once the watch runs. */
interface Watch {
  stop?: Unsubscribe;
}

let current: Watch | null = null;

const toFix = ({ latitude, longitude, accuracy, heading, at }: Position): TrackFix => ({
  lat: latitude,
  lng: longitude,
  accuracy: accuracy ?? undefined,
  heading: heading ?? undefined,
  captured_at: new Date(at).toISOString(),
});

/** False when the permission is refused, or the start was stopped. A watch that runs already keeps its own game. */
export async function startTracking(game: string, onPosition?: (lat: number, lng: number) => void): Promise<boolean> {
  if (current) return true;
  const mine: Watch = {};
  current = mine;
  try {
    if (!(await location.requestPermission()) || current !== mine) return false;
    const stop = await location.watch(trackingParams(), (position) => {
      if (current !== mine) return;
      onPosition?.(position.latitude, position.longitude);
      void enqueueFix(game, toFix(position));
    });
    if (current === mine) mine.stop = stop;
    else stop();
    return current === mine;
  } finally {
    if (current === mine && !mine.stop) current = null;
  }
}

export async function stopTracking(): Promise<void> {
  const stop = current?.stop;
  current = null;
  stop?.();
}

export const isTracking = (): boolean => Boolean(current?.stop);
