import * as ExpoLocation from 'expo-location';
import { defineTask } from 'expo-task-manager';
import { push } from '#/platform/system/push';
import type { BackgroundLocation } from './contract';
import { toPosition } from './position';

/** Left alone the receiver is asked every two seconds. At one fix a delivery, a late one would double the wait. */
const FIXES_PER_DELIVERY = 3;

export const backgroundLocation: BackgroundLocation = {
  isAvailable: true,
  hasPermission: async () => (await ExpoLocation.getBackgroundPermissionsAsync()).granted,
  async requestPermission() {
    if (!(await ExpoLocation.requestBackgroundPermissionsAsync()).granted) return false;
    // From Android 13 on the notice that the position is shared shows only with this one. Sharing works without it.
    await push.requestPermission().catch(() => {});
    return true;
  },
  defineTask: (name, body) =>
    defineTask<{ locations?: ExpoLocation.LocationObject[] } | null>(name, ({ data, error }) =>
      body({ error: error ? new Error(error.message) : undefined, positions: data?.locations?.map(toPosition) ?? [] }),
    ),
  async start(name, { intervalMs, notification }) {
    await ExpoLocation.startLocationUpdatesAsync(name, {
      accuracy: ExpoLocation.Accuracy.High,
      timeInterval: Math.round(intervalMs / FIXES_PER_DELIVERY),
      deferredUpdatesInterval: intervalMs,
      distanceInterval: 0,
      pausesUpdatesAutomatically: false,
      showsBackgroundLocationIndicator: true,
      foregroundService: {
        notificationTitle: notification.title,
        notificationBody: notification.body,
        notificationColor: notification.color,
      },
    });
    // Without it the package has asked for no positions, and it does not ask later.
    return ExpoLocation.hasServicesEnabledAsync();
  },
  stop: (name) => ExpoLocation.stopLocationUpdatesAsync(name),
  isRunning: (name) => ExpoLocation.hasStartedLocationUpdatesAsync(name),
};
