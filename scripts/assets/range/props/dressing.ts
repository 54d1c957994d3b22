/** Materials and small things that several props share. Each thing stands on the origin. */
import { Color } from 'three';
import { type Point, smooth, times, vec } from '../kit/maths';
import type { Mesh, Paint } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { noise, random } from '../kit/random';
import { beam, box, lathe, lattice, painted, placed, repeated, SIDES, toned } from './shapes';

export const CONCRETE = new Color('#9ba3b8');
export const TIMBER = new Color('#7d6556');
export const PLANK = new Color('#ab9279');
export const GLASS = new Color('#6f9fc0');

/** Rain streaks, and dirt that climbs `dirtHeight` metres from the ground. */
export function weathered(colour: Color, dirtHeight = 0.9, dirt = PALETTE.earth): Paint {
  return ({ x, y, z }) => {
    const streaked = toned(colour, 1 + 0.2 * noise(x * 2.7, y * 0.6, z * 2.7));
    return mix(streaked, dirt, 0.6 * smooth(dirtHeight, 0, y));
  };
}

/** No two boards or bags are quite the same colour. */
export const varied = (colour: Color, next: () => number, spread = 0.2) => toned(colour, 1 + spread * (2 * next() - 1));

const BAG = { length: 0.62, height: 0.27, depth: 0.42, course: 0.21 };

/** Lies along X. */
function sandbag(colour: Color): Mesh {
  const sides = 6;
  // biome-ignore format: place along the bag, girth there
  const sections = [[-0.52, 0], [-0.45, 0.86], [0, 1], [0.45, 0.86], [0.52, 0]];
  const rings = sections.map(([along, girth]) =>
    times(sides + 1, (side) => {
      const angle = ((side % sides) / sides) * 2 * Math.PI;
      const [up, out] = [Math.sin(angle), -Math.cos(angle)];
      const position = vec(along * BAG.length, (0.5 + 0.575 * up * girth) * BAG.height, (out * girth * BAG.depth) / 2);
      return painted(
        position,
        vec(along ** 3 * 8, up * girth, out * girth).normalize(),
        toned(colour, 0.85 + 0.2 * up),
      );
    }),
  );
  return lattice(rings);
}

/** A breastwork along X, each course half a bag shorter at both ends than the one below. */
export function sandbags(count: number, courses: number, seed: number): Mesh {
  const next = random(seed);
  return repeated(courses, (course) =>
    repeated(count - course, (i) => {
      const at: Point = [
        (i - (count - course - 1) / 2) * BAG.length * 0.94,
        course * BAG.course,
        (next() - 0.5) * 0.06,
      ];
      return placed(sandbag(mix(PALETTE.sand, PALETTE.khaki, next())), at, (next() - 0.5) * 14);
    }),
  );
}

export function drum(colour: Color): Mesh {
  const band = mix(colour, PALETTE.chalk, 0.7);
  // biome-ignore format: an outline
  return lathe([
    [0.3, 0, colour], [0.3, 0.3, colour], [0.3, 0.58, band], [0.3, 0.9, colour],
    [0.27, 0.9, band], [0.27, 0.86, PALETTE.charcoal], [0, 0.86, colour],
  ], 10);
}

export function crate(size: number, colour = PLANK): Mesh {
  const half = size / 2;
  const batten = toned(colour, 0.42);
  const thickness = size * 0.13;
  const face = [
    ...box([half - thickness / 2, half, half - thickness / 2], [thickness, size, thickness], batten),
    ...beam(
      [-half * 0.8, thickness, half - 0.03],
      [half * 0.8, size - thickness, half - 0.03],
      0.04,
      thickness,
      batten,
    ),
  ];
  return [
    ...box([0, half, 0], [size - 0.06, size - 0.04, size - 0.06], colour),
    ...repeated(4, (side) => placed(face, [0, 0, 0], side * 90)),
    ...SIDES.flatMap((end) =>
      box([0, half + end * (half - thickness / 2), 0], [size - 0.02, thickness * 0.9, size - 0.02], toned(colour, 0.8)),
    ),
  ];
}

/** Leans back by `lean` metres at its top. */
export function ladder(height: number, lean: number, colour: Color): Mesh {
  const rungs = Math.floor(height / 0.36);
  const at = (x: number, share: number): Point => [x, share * height, -share * lean];
  return [
    ...SIDES.flatMap((side) => beam(at(side * 0.3, 0.002), at(side * 0.3, 1), 0.07, 0.09, colour)),
    ...repeated(rungs - 1, (i) => beam(at(-0.3, (i + 1) / rungs), at(0.3, (i + 1) / rungs), 0.05, 0.05, colour)),
  ];
}

/** Shines along +Z, from its centre. */
export function lamp(radius: number, housing = PALETTE.charcoal): Mesh {
  // biome-ignore format: an outline
  const body = lathe([
    [0, -radius, housing], [radius, -radius * 0.5, housing], [radius, radius * 0.6, housing],
    [radius * 0.8, radius * 0.6, PALETTE.rock], [0, radius * 0.8, mix(PALETTE.lens, PALETTE.chalk, 0.6)],
  ], 8);
  return placed(body, [0, 0, 0], 0, 90);
}
