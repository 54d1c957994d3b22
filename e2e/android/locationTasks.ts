import { deviceEvents } from './deviceEvents';

const TASK_EVENT = 'TaskManager.executeTask';

/** The tasks that get positions in the background, by name. */
export const locationTasks = new Set<string>();
let onFinished = () => {};

/** Android's fix of a phone that lies still: what it does not know is 0. */
export const fixAt = (latitude: number, longitude: number) => ({
  coords: { latitude, longitude, altitude: 0, accuracy: 12, altitudeAccuracy: 0, heading: 0, speed: 0 },
  timestamp: Date.now(),
  mocked: false,
});

/** The part of the location module that serves tasks. */
export const locationUpdates = {
  startLocationUpdatesAsync: async (name: string) => void locationTasks.add(name),
  stopLocationUpdatesAsync: async (name: string) => void locationTasks.delete(name),
  hasStartedLocationUpdatesAsync: async (name: string) => locationTasks.has(name),
  hasServicesEnabledAsync: async () => true,
};

export const taskManagerModule = { EVENT_NAME: TASK_EVENT, notifyTaskFinishedAsync: async () => onFinished() };

/** Puts the app into the background, and brings it back when its task has dealt with the position. */
export async function deliverInPocket(latitude: number, longitude: number): Promise<void> {
  const [taskName] = locationTasks;
  deviceEvents.emit('appStateDidChange', { app_state: 'background' });
  await new Promise<void>((resolve) => {
    onFinished = resolve;
    const data = { locations: [fixAt(latitude, longitude)] };
    deviceEvents.emit(TASK_EVENT, { data, error: null, executionInfo: { eventId: '1', taskName } });
  });
  deviceEvents.emit('appStateDidChange', { app_state: 'active' });
}
