import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { KeepAwake } from './contract';

let holds = 0;

export const keepAwake: KeepAwake = {
  hold() {
    const tag = `halvorex-${++holds}`;
    // Both calls fail while the app has no window.
    activateKeepAwakeAsync(tag).catch(() => {});
    return () => void deactivateKeepAwake(tag).catch(() => {});
  },
};
