import type { Unsubscribe } from '#/platform/unsubscribe';

export interface Heading {
  isAvailable(): Promise<boolean>;
  /**
   * Degrees clockwise from north: from the magnetic one unless `trueNorth` is set. The promise resolves to null when
   * there is no compass, and to "denied" when it is behind the location permission, which the user refused.
   */
  watch(listener: (headingDeg: number, trueNorth?: boolean) => void): Promise<Unsubscribe | 'denied' | null>;
}

export interface Acceleration {
  x: number;
  y: number;
  z: number;
}

export interface Accelerometer {
  /** In units of g, gravity included: lying flat on its back the phone reads z = 1. */
  watch(intervalMs: number, listener: (acceleration: Acceleration) => void): Promise<Unsubscribe | null>;
}

export interface Position {
  latitude: number;
  longitude: number;
  altitude: number | null;
  accuracy: number | null;
  /** Degrees clockwise from north, and metres a second. Some devices give a negative number for "unknown". */
  heading?: number | null;
  speed?: number | null;
  /** Epoch milliseconds. */
  at: number;
}

export interface Location {
  /** Asks for the foreground permission when it is not settled yet. */
  requestPermission(): Promise<boolean>;
  hasPermission(): Promise<boolean>;
  /** False when the user allows only an approximate place, which may be kilometres off. */
  isPrecise(): Promise<boolean>;
  current(): Promise<Position | null>;
  lastKnown(): Promise<Position | null>;
  /** At high accuracy while the app is in front, no more often than `intervalMs` and, on a phone, `distanceM` apart. */
  watch(pace: { intervalMs: number; distanceM: number }, listener: (position: Position) => void): Promise<Unsubscribe>;
  /** Two capital letters, or null. */
  countryOf(position: Position): Promise<string | null>;
}

export interface HardwareKeyEvent {
  /** Android's code of the key. */
  keyCode: number;
  /** 0 for the press, more for the repeats of a held key. */
  repeat: number;
}

/** While enabled, the keys with the given codes are reported and lose their usual effect. */
export interface HardwareKeys {
  setCodes(codes: number[]): void;
  setEnabled(enabled: boolean): void;
  addListener(event: 'onHardwareKey', listener: (event: HardwareKeyEvent) => void): { remove(): void };
}

/**
 * How the screen lies in the room, in radians: `alpha` about the vertical, then `beta` about the device's own X, then
 * `gamma` about its own Y. With all at zero it lies flat on its back. The picture on it is turned by `screen`.
 */
export interface Angles {
  alpha: number;
  beta: number;
  gamma: number;
  screen: number;
}

export interface Attitude {
  /** Without the sensors the listener is never called. */
  watch(listener: (angles: Angles) => void): Unsubscribe;
}

export interface LocationDelivery {
  /** Since the last delivery, the oldest first. */
  positions: Position[];
  error?: Error;
}

export interface BackgroundRequest {
  /** The least time between two deliveries. */
  intervalMs: number;
  /** Shown for as long as the task runs. */
  notification: { title: string; body: string; color: string };
}

/** Positions for a named task, also while the screen is off. A browser has none to give. */
export interface BackgroundLocation {
  isAvailable: boolean;
  hasPermission(): Promise<boolean>;
  /** Needs the foreground permission first. */
  requestPermission(): Promise<boolean>;
  /** Call it while the app's code loads: the system may start the app for the task alone. */
  defineTask(name: string, body: (delivery: LocationDelivery) => Promise<void>): void;
  /**
   * Rejects unless the app is in front. Gives false while the phone's location is switched off: the task runs, but must
   * be started again to get positions once the location is on.
   */
  start(name: string, request: BackgroundRequest): Promise<boolean>;
  stop(name: string): Promise<void>;
  isRunning(name: string): Promise<boolean>;
}
