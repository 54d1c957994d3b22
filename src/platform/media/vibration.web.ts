import type { Vibration } from './contract';

export const vibration: Vibration = {
  // A browser's pattern begins with the buzz, the contract's with the pause.
  vibrate: (pattern) => void navigator.vibrate?.(Array.isArray(pattern) ? pattern.slice(1) : pattern),
  cancel: () => void navigator.vibrate?.(0),
};
