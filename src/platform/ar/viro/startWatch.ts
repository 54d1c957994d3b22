import { useEffectEvent, useLayoutEffect } from 'react';
import { NothingToTrack, startMark } from '#/platform/ar/arCoreStart';
import { appState } from '#/platform/system/appState';
import type { Session } from './session';

const START_MS = 10_000;

/**
 * Viro only logs that ARCore did not start, and until it tracks, its poses don't follow the phone. The wait begins
 * anew after a system dialog, such as ARCore's own install.
 */
export function useStartWatch(session: Session, onUnavailable: (error: unknown) => void): void {
  const giveUp = useEffectEvent(() =>
    onUnavailable(session.hasPose ? new NothingToTrack('ARCore did not track') : new Error('ARCore gave no pose')),
  );
  // A layout effect, so that the mark is written before the native view is made.
  useLayoutEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    function wait(inFront: boolean): void {
      clearTimeout(timer);
      if (inFront) {
        startMark.set();
        timer = setTimeout(giveUp, START_MS);
      } else {
        startMark.clear();
      }
    }
    wait(appState.isActive());
    const stopListening = appState.onChange(wait);
    function end(): void {
      session.onTracks = undefined;
      stopListening();
      wait(false);
    }
    session.onTracks = end;
    return end;
  }, [session]);
}
