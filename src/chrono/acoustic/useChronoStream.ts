import { useEffect, useState } from 'react';
import { conf } from '#/core/conf';
import { createLiveStream, type LiveControls, type LiveState } from './liveStream';

export interface ChronoStream extends LiveState, LiveControls {
  /** The time that `liveEnv` is drawn over. */
  spanMs: number;
}

/** Redraws with every chunk while it runs. The operations stay the same, and the stream ends with the screen. */
export function useChronoStream(): ChronoStream {
  const [{ state, controls }] = useState(createLiveStream);
  useEffect(() => controls.stop, [controls]);
  return { ...state.use(), ...controls, spanMs: conf.chronograph.stream.displaySeconds * 1000 };
}
