import { type Point, radians, times } from '../kit/maths';
import type { ClipInfo, Shot, Stage } from './shot';

/** A picture that needs no stage. */
export interface Picture {
  png: Uint8Array;
  label?: string;
}

export type Tile = Shot | Picture;

export type Inspector = Pick<Stage, 'clipsOf' | 'measure'>;

export interface Sheet {
  name: string;
  columns: number;
  tiles(inspector: Inspector): Tile[] | Promise<Tile[]>;
}

/** One row of a sheet of eight columns: the clip from its first frame to its last. */
export function eightFrames({ name, seconds }: ClipInfo, shot: (pose: { clip: string; seconds: number }) => Shot) {
  return times(8, (frame): Shot => {
    const at = (seconds * frame) / 7;
    return { label: `${name} ${at.toFixed(2)}`, ...shot({ clip: name, seconds: at }) };
  });
}

/** A camera that looks at `look` from +Z at bearing 0, from +X at 90, and from above at a positive elevation. */
export function orbit(look: Point, distance: number, bearing: number, elevation = 0): Pick<Shot, 'eye' | 'look'> {
  const level = distance * Math.cos(radians(elevation));
  const eye: Point = [
    look[0] + level * Math.sin(radians(bearing)),
    look[1] + distance * Math.sin(radians(elevation)),
    look[2] + level * Math.cos(radians(bearing)),
  ];
  return { eye, look };
}
