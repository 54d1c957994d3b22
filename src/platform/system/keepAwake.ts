import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { KeepAwake } from './contract';

let holds = 0;
/** Their end failed. The package counts them on, and would let a new window go dark for it. */
const leftOver = new Set<string>();

const end = (tag: string) =>
  deactivateKeepAwake(tag).then(
    () => void leftOver.delete(tag),
    () => void leftOver.add(tag),
  );

export const keepAwake: KeepAwake = {
  hold() {
    const tag = `halvorex-${++holds}`;
    leftOver.forEach(end);
    // Both calls fail while the app has no window.
    activateKeepAwakeAsync(tag).catch(() => {});
    return () => void end(tag);
  },
};
