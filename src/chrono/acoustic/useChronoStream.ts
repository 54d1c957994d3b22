import { useEffect, useState } from 'react';
import { conf } from '#/core/conf';
import { keepAwake } from '#/platform/system/keepAwake';
import { createLiveStream, type LiveControls, type LiveState } from './liveStream';

export interface ChronoStream extends LiveState, LiveControls {
  /** The time that `liveEnv` is drawn over. */
  spanMs: number;
}

/** Redraws with every chunk while it runs. The operations stay the same, and the stream ends with the screen. */
export function useChronoStream(): ChronoStream {
  const [{ state, controls }] = useState(createLiveStream);
  useEffect(() => controls.stop, [controls]);
  const live = state.use();
  // Nobody touches the phone while shooting, and a screen that times out ends the listening.
  useEffect(() => (live.running ? keepAwake.hold() : undefined), [live.running]);
  return { ...live, ...controls, spanMs: conf.chronograph.stream.displaySeconds * 1000 };
}
