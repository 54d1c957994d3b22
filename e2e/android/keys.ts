import type { HardwareKeyEvent, HardwareKeys } from '../../src/platform/sensors/contract';

const listeners = new Set<(event: HardwareKeyEvent) => void>();
let codes: number[] = [];
let enabled = false;

/** Stands in for `modules/hardware-keys`. */
export const hardwareKeys = {
  setCodes(wanted) {
    codes = wanted;
  },
  setEnabled(on) {
    enabled = on;
  },
  addListener(_event, listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
} satisfies HardwareKeys;

/** False when the app left the key to the system. */
export function pressKey(keyCode: number): boolean {
  if (!enabled || !codes.includes(keyCode)) return false;
  for (const listener of listeners) listener({ keyCode, repeat: 0 });
  return true;
}
