import type { HardwareKeyEvent, HardwareKeys } from './contract';

const ANDROID_CODES: Record<string, number> = {
  Select: 23,
  AudioVolumeUp: 24,
  AudioVolumeDown: 25,
  Enter: 66,
  HeadsetHook: 79,
  // A headset's button reaches a page under this name.
  MediaPlayPause: 79,
};

const listeners = new Set<(event: HardwareKeyEvent) => void>();
let wanted: number[] = [];

function takeKey(event: KeyboardEvent): void {
  const keyCode = ANDROID_CODES[event.key];
  const isTyping = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement;
  if (!wanted.includes(keyCode) || isTyping) return;
  // Or Enter would also press the button that has the focus. The space bar still does.
  event.preventDefault();
  event.stopPropagation();
  for (const listener of listeners) listener({ keyCode, repeat: Number(event.repeat) });
}

export const HalvorexHardwareKeys: HardwareKeys | null = {
  setCodes(codes) {
    wanted = codes;
  },
  setEnabled(enabled) {
    if (enabled) addEventListener('keydown', takeKey, true);
    else removeEventListener('keydown', takeKey, true);
  },
  addListener(_event, listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
};
