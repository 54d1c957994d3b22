import type { Color } from 'three';
import type { Field } from './field';
import { type Mesh, triangles, type Vertex } from './mesh';
import { mix, PALETTE } from './palette';
import { noise } from './random';

function vertexBetween(from: Vertex, to: Vertex, share: number): Vertex {
  return {
    ...from,
    position: from.position.clone().lerp(to.position, share),
    normal: from.normal.clone().lerp(to.normal, share).normalize(),
    colour: mix(from.colour, to.colour, share),
  };
}

const fan = (polygon: Vertex[]): Mesh => polygon.slice(2).flatMap((vertex, i) => [polygon[0], polygon[i + 1], vertex]);

function split(corners: Vertex[], field: Field): { inside: Mesh; outside: Mesh } {
  const distances = corners.map(({ position: { x, y, z } }) => field(x, y, z));
  const inside: Vertex[] = [];
  const outside: Vertex[] = [];
  corners.forEach((corner, i) => {
    const next = (i + 1) % 3;
    const isInside = distances[i] < 0;
    (isInside ? inside : outside).push(corner);
    if (isInside === distances[next] < 0) return;
    // Always from the inner end, so that both triangles of an edge get the very same point.
    const [inner, outer] = isInside ? [i, next] : [next, i];
    const cut = vertexBetween(corners[inner], corners[outer], distances[inner] / (distances[inner] - distances[outer]));
    inside.push(cut);
    outside.push(cut);
  });
  return { inside: fan(inside), outside: fan(outside) };
}

/** Paints where the field is negative, cutting triangles along its border: crisp marks without a texture. */
export function stencil(mesh: Mesh, field: Field, colour: Color): Mesh {
  return triangles(mesh).flatMap((corners) => {
    const { inside, outside } = split(corners, field);
    return [...inside.map((vertex) => ({ ...vertex, colour: colour.clone() })), ...outside];
  });
}

/** Two layers of blotches, about `frequency` to the metre. */
export function camouflage(mesh: Mesh, frequency = 11, [broad, sparse] = [PALETTE.khaki, PALETTE.earth]): Mesh {
  const blotches =
    (seed: number, level: number): Field =>
    (x, y, z) =>
      level - noise(x * frequency + seed, (y * 1.3 + x * 0.5) * frequency, z * frequency + seed);
  return stencil(stencil(mesh, blotches(3, 0.1), broad), blotches(17, 0.42), sparse);
}
