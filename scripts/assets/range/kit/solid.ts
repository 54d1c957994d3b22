/** Solids that can be joined and cut, the stock of everything hard. */
import loadManifold, { type CrossSection as Outline, type Manifold as Solid } from 'manifold-3d';
import { type Point, times } from './maths';

const library = await loadManifold();
library.setup();

export const { Manifold, CrossSection } = library;
export type { Outline, Solid };

/** A side view, as [z, y] points. */
export type Profile = [z: number, y: number][];

/** The convex hull of a side view, `width` thick along X, with bevelled edges. */
export function slab(profile: Profile, width: number, bevel = 0): Solid {
  const inset = bevel ? CrossSection.hull([profile]).offset(-bevel, 'Miter', 4).toPolygons().flat() : [];
  const onBothSides = (points: Profile, x: number) =>
    points.flatMap(([z, y]): [number, number, number][] => [
      [x, y, z],
      [-x, y, z],
    ]);
  return Manifold.hull([...onBothSides(profile, width / 2 - bevel), ...onBothSides(inset, width / 2)]);
}

export function block(centre: Point, [width, height, depth]: Point, bevel = 0): Solid {
  const corners: Profile = [
    [-depth / 2, -height / 2],
    [depth / 2, -height / 2],
    [depth / 2, height / 2],
    [-depth / 2, height / 2],
  ];
  return slab(corners, width, bevel).translate(...centre);
}

/** A cylinder or cone along Z at height `y`, with a flat side on top. */
export function tube(y: number, fromZ: number, toZ: number, radius: number, sides = 8, endRadius = radius): Solid {
  return Manifold.cylinder(toZ - fromZ, radius, endRadius, sides)
    .rotate([0, 0, 180 / sides])
    .translate([0, y, fromZ]);
}

/** Ribs, slots, teeth: `count` solids as one. */
export const row = (count: number, make: (index: number) => Solid): Solid => Manifold.union(times(count, make));
