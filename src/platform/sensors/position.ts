import type { Position } from './contract';

/**
 * A fix has the same shape on the phone and in a browser. Android knows no heading while the phone stands still, and
 * gives 0 for it, which is north.
 */
export function toPosition({ coords, timestamp }: { coords: Omit<Position, 'at'>; timestamp: number }): Position {
  const { latitude, longitude, altitude, accuracy, heading, speed } = coords;
  return { latitude, longitude, altitude, accuracy, heading: speed ? heading : null, speed, at: timestamp };
}
