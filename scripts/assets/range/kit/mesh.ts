import { MeshoptSimplifier } from 'meshoptimizer';
import { type Color, Matrix4, type Vector3 } from 'three';
import type { Field } from './field';
import { type Point, times, vec } from './maths';
import { Manifold, type Solid } from './solid';

await MeshoptSimplifier.ready;

export type Weight = [bone: string, share: number];

export interface Vertex {
  position: Vector3;
  normal: Vector3;
  colour: Color;
  /** Counts only in a model's `shadow` and `glows`. */
  alpha?: number;
  /** Strongest first, four at most. */
  weights?: Weight[];
}

/** Three vertices for each triangle, so meshes join by concatenation. */
export type Mesh = Vertex[];

export type Paint = Color | ((position: Vector3, normal: Vector3) => Color);

export type Bounds = readonly [min: Point, max: Point];

export const triangles = <T>(corners: T[]): T[][] => times(corners.length / 3, (i) => corners.slice(i * 3, i * 3 + 3));

const faceNormal = ([a, b, c]: Vector3[]) => b.clone().sub(a).cross(c.clone().sub(a)).normalize();

export const colourAt = (paint: Paint, position: Vector3, normal: Vector3) =>
  (typeof paint === 'function' ? paint(position, normal) : paint).clone();

function gradient(field: Field, { x, y, z }: Vector3, step: number): Vector3 {
  return vec(
    field(x + step, y, z) - field(x - step, y, z),
    field(x, y + step, z) - field(x, y - step, z),
    field(x, y, z + step) - field(x, y, z - step),
  ).normalize();
}

/** A soft shape: the field is meshed in fine cells, reduced to `triangleCount`, and gives the normals itself. */
export function soft(field: Field, [min, max]: Bounds, triangleCount: number, paint: Paint, cell = 0.008): Mesh {
  const solid = Manifold.levelSet(([x, y, z]) => -field(x, y, z), { min: [...min], max: [...max] }, cell);
  const { vertProperties, triVerts } = solid.getMesh();
  solid.delete();
  const wanted = Math.min(triangleCount * 3, triVerts.length);
  const [kept] = MeshoptSimplifier.simplify(triVerts, vertProperties, 3, wanted, 1);
  return Array.from(kept, (index) => {
    const position = vec().fromArray(vertProperties, index * 3);
    const normal = gradient(field, position, cell * 0.8);
    return { position, normal, colour: colourAt(paint, position, normal) };
  });
}

export interface HardOptions {
  /** How much lighter the faces are that lean towards ±X, as the bevels of a `slab` do. */
  edge?: number;
  /** Splits longer edges, to give paint and occlusion more vertices to hold on to. */
  maxEdge?: number;
}

/** A hard shape: flat normals, and bevels painted lighter so that edges read under any light. */
export function hard(solid: Solid, paint: Paint, { edge = 0.5, maxEdge }: HardOptions = {}): Mesh {
  const { vertProperties, triVerts, numProp } = (maxEdge ? solid.refineToLength(maxEdge) : solid).getMesh();
  const points = Array.from(triVerts, (index) => vec().fromArray(vertProperties, index * numProp));
  return triangles(points).flatMap((corners) => {
    const normal = faceNormal(corners);
    if (normal.lengthSq() < 0.5) return [];
    const isBevel = Math.abs(normal.x) > 0.4 && Math.abs(normal.x) < 0.9;
    return corners.map((position) => ({
      position,
      normal,
      colour: colourAt(paint, position, normal).multiplyScalar(isBevel ? 1 + edge : 1),
    }));
  });
}

/** One flat triangle, its corners anticlockwise from the front. */
export function facet(corners: Vector3[], colours: Color[]): Mesh {
  const normal = faceNormal(corners);
  return corners.map((position, i) => ({ position, normal, colour: colours[i].clone() }));
}

/** A sheet of quads. Its front is the side from which `u` runs to the right and `v` upwards, both from 0 to 1. */
export function lattice(columns: number, rows: number, at: (u: number, v: number) => Vertex): Mesh {
  const corner = (column: number, row: number) => at(column / columns, row / rows);
  const quad = (x: number, y: number) => [
    corner(x, y),
    corner(x + 1, y),
    corner(x + 1, y + 1),
    corner(x, y),
    corner(x + 1, y + 1),
    corner(x, y + 1),
  ];
  return times(columns, (x) => times(rows, (y) => quad(x, y))).flat(2);
}

export function moved(mesh: Mesh, matrix: Matrix4): Mesh {
  const copy = mesh.map((vertex) => ({
    ...vertex,
    position: vertex.position.clone().applyMatrix4(matrix),
    normal: vertex.normal.clone().transformDirection(matrix),
    colour: vertex.colour.clone(),
  }));
  return matrix.determinant() < 0 ? copy.reverse() : copy;
}

/** The mirror image, left for right. */
export const flipped = (mesh: Mesh) => moved(mesh, new Matrix4().makeScale(-1, 1, 1));

/** Drops the triangles that `cover` hides. */
export function dropInside(mesh: Mesh, cover: Field): Mesh {
  const shows = ({ position: { x, y, z } }: Vertex) => cover(x, y, z) > -0.008;
  return triangles(mesh)
    .filter((corners) => corners.some(shows))
    .flat();
}
