import { useEffect, useState } from 'react';
import type { Playback } from '#/platform/ar/contract';

/** The end of an animation that was cut short is told a frame or two after the start of the next. */
const LATE_END_MS = 150;

/**
 * Viro's `animation` prop. Viro resumes a paused animation under whatever name it is then given, and starts a running
 * one over at any change of the prop. So after such a resumption the prop changes once more.
 */
export function useAnimationProp(playback?: Playback) {
  const { name, run = true, loop = false, onFinish } = playback ?? {};
  const runs = name !== undefined && run;
  const [native] = useState({ underWay: false, paused: false, name, interruptedAt: 0 });
  const [take, setTake] = useState(0);

  useEffect(() => {
    if (runs && native.paused && name !== native.name) setTake((last) => last + 1);
    native.paused = !runs && native.underWay;
    if (runs || name === undefined) native.name = name;
  }, [native, name, runs]);

  return {
    name,
    run: runs,
    loop,
    interruptible: true,
    take,
    onStart() {
      native.interruptedAt = native.underWay ? Date.now() : 0;
      native.underWay = true;
    },
    onFinish() {
      const isOfTheLast = Date.now() - native.interruptedAt < LATE_END_MS;
      native.interruptedAt = 0;
      if (isOfTheLast) return;
      native.underWay = false;
      if (!loop) onFinish?.();
    },
  };
}
