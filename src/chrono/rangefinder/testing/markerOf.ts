import type { Marker } from '#/chrono/vision/contract';

/** A marker seen square-on, `side` pixels wide. */
export const markerOf = (id: number, side: number): Marker => ({
  id,
  corners: [
    { x: 0, y: 0 },
    { x: side, y: 0 },
    { x: side, y: side },
    { x: 0, y: side },
  ],
});
