/** What the three weapons are put together from. On a weapon +Z is forward, +Y up and +X its left side. */
import { type Color, Matrix4 } from 'three';
import type { Point } from '../kit/maths';
import { hard, type Mesh, moved } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { type Solid, tube } from '../kit/solid';

export const finePart = (solid: Solid, colour: Color, edge = 0.9) => hard(solid, colour, { edge, maxEdge: 0.045 });

export const coarsePart = (solid: Solid, colour: Color, edge = 0.9) => hard(solid, colour, { edge });

/** A pin, screw or dial that stands out to the left from `at`. */
export function knob(at: Point, radius: number, length: number, colour: Color): Mesh {
  return moved(
    hard(tube(0, 0, length, radius, 10), colour),
    new Matrix4().makeRotationY(Math.PI / 2).setPosition(...at),
  );
}

/** Coated glass, glowing brighter towards its top. */
export function glass(solid: Solid): Mesh {
  const { min, max } = solid.boundingBox();
  return hard(solid, ({ y }) => mix(PALETTE.signal, PALETTE.lens, (y - min[1]) / (max[1] - min[1])), { edge: 0 });
}
