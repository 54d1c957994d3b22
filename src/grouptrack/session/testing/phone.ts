import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import type { Position } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import { appState } from '#/platform/system/appState';

/** Gives the browser's facilities, which tests run on, the ways of a phone on which all is permitted. */
export function actAsPhone() {
  const stateListeners = new Set<(active: boolean) => void>();
  const watchers = new Set<(position: Position) => void>();
  const joining = <Listener>(set: Set<Listener>, listener: Listener) => {
    set.add(listener);
    return () => void set.delete(listener);
  };
  let inFront = true;
  let taskRuns = false;

  jest.spyOn(appState, 'isActive').mockImplementation(() => inFront);
  jest.spyOn(appState, 'onChange').mockImplementation((listener) => joining(stateListeners, listener));
  jest.spyOn(location, 'watch').mockImplementation(async (_pace, listener) => joining(watchers, listener));
  for (const facility of [location, backgroundLocation]) {
    jest.spyOn(facility, 'hasPermission').mockResolvedValue(true);
    jest.spyOn(facility, 'requestPermission').mockResolvedValue(true);
  }
  jest.replaceProperty(backgroundLocation, 'isAvailable', true);
  jest.spyOn(backgroundLocation, 'isRunning').mockImplementation(async () => taskRuns);
  jest.spyOn(backgroundLocation, 'start').mockImplementation(async () => {
    taskRuns = true;
    return true;
  });
  jest.spyOn(backgroundLocation, 'stop').mockImplementation(async () => {
    taskRuns = false;
  });

  return {
    taskRuns: () => taskRuns,
    isWatched: () => watchers.size > 0,
    moveTo(position: Position) {
      for (const watcher of watchers) watcher(position);
    },
    setInFront(active: boolean) {
      inFront = active;
      for (const listener of stateListeners) listener(active);
    },
  };
}
