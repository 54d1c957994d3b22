import type { Attitude } from './contract';

const mockListeners = new Set<(reading: object) => void>();
const mockMotion = { running: false };
const mockOnReturn = new Set<(active: boolean) => void>();

jest.mock('expo-sensors', () => ({
  DeviceMotion: {
    setUpdateInterval() {},
    addListener(listener: (reading: object) => void) {
      mockListeners.add(listener);
      mockMotion.running = true;
      return {
        remove() {
          mockListeners.delete(listener);
          mockMotion.running = mockListeners.size > 0;
        },
      };
    },
  },
}));
jest.mock('#/platform/system/appState', () => ({
  appState: { onChange: (listener: (active: boolean) => void) => mockOnReturn.add(listener) },
}));

// With its ending, or the browser's would be taken.
const { attitude } = jest.requireActual<{ attitude: Attitude }>('./attitude.ts');

function report(timestamp: number, alpha: number, beta = 1.5): void {
  for (const listener of mockListeners) listener({ rotation: { timestamp, alpha, beta, gamma: 0 }, orientation: -90 });
}

function returnToApp(): void {
  mockMotion.running = true;
  for (const listener of mockOnReturn) listener(true);
  jest.runAllTimers();
}

test("the phone passes on neither the last visit's heading nor the noise of standing exactly upright", () => {
  const readings: number[][] = [];
  const stop = attitude.watch(({ alpha, screen }) => readings.push([alpha, screen]));
  report(10, 3);
  report(10, 3);
  report(70, 1);
  report(71, 2.5, Math.PI / 2);
  report(72, 2.5, Number.NaN);
  report(73, 1.1, Math.PI / 2 - 0.001);
  stop();
  expect(readings).toEqual([1, 1.1].map((alpha) => [alpha, -Math.PI / 2]));
});

test("after a return to the app the phone's sensors run on only for a watcher", () => {
  jest.useFakeTimers();
  const stop = attitude.watch(() => {});
  returnToApp();
  expect(mockMotion.running).toBe(true);
  stop();
  returnToApp();
  expect(mockMotion.running).toBe(false);
});
