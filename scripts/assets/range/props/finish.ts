/** The last steps of every prop: shade it, give it a shadow, and undo what the range does when it draws it. */
import { Triangle } from 'three';
import type { Model } from '../kit/glb';
import { vec } from '../kit/maths';
import { type Mesh, triangles, type Vertex } from '../kit/mesh';
import { bakeOcclusion, SHADOW_COLOUR, SHADOW_HEIGHT } from '../kit/occlusion';
import type { Placement } from './placements';
import { lattice, placed, sheet } from './shapes';

const GROUND = sheet([-50, 0, 50], [100, 0, 0], [0, 0, -100], SHADOW_COLOUR);

function canBeSeen(corners: Vertex[]): boolean {
  const [a, b, c] = corners.map(({ position }) => position);
  const liesOnGround = corners.every(({ position, normal }) => position.y < 0.005 && normal.y < -0.9);
  return !liesOnGround && new Triangle(a, b, c).getArea() > 1e-7;
}

/** Drops what cannot be seen, and rounds so that the triangles of one face share their vertices in the file. */
export function tidied(mesh: Mesh): Mesh {
  const round = (steps: number) => (value: number) => Math.round(value * steps) / steps + 0;
  return triangles(mesh)
    .filter(canBeSeen)
    .flat()
    .map((vertex) => ({
      ...vertex,
      position: vec(...vertex.position.toArray().map(round(10_000))),
      normal: vec(...vertex.normal.toArray().map(round(50))).normalize(),
    }));
}

/** Bakes the shade of the prop's own parts and of the ground. */
export const shaded = (mesh: Mesh, reach = 0.7, strength = 0.9) =>
  bakeOcclusion(tidied(mesh), reach, { strength, surroundings: GROUND });

/** A rectangular shadow on the ground that fades out over `blur` metres beyond its edge. */
export function footprint([x, z]: [number, number], width: number, depth: number, blur = 0.9, strength = 0.6): Mesh {
  const at = (across: number, along: number, alpha: number): Vertex => ({
    position: vec(x + across, SHADOW_HEIGHT, z + along),
    normal: vec(0, 1, 0),
    colour: SHADOW_COLOUR,
    alpha,
  });
  // biome-ignore format: once round
  const corners = [[1, -1], [1, 1], [-1, 1], [-1, -1], [1, -1]];
  const inner = corners.map(([a, b]) => at((a * width) / 2, (b * depth) / 2, strength));
  const outer = corners.map(([a, b]) => at(a * (width / 2 + blur), b * (depth / 2 + blur), 0));
  return [...lattice([inner, outer]), inner[0], inner[2], inner[1], inner[0], inner[3], inner[2]];
}

/** Takes a prop that stands on y = 0, and lowers it by as much as the range will raise it. */
export function anchored({ anchorY, scale }: Placement, mesh: Mesh, shadow: Mesh): Model {
  const lowered = (part: Mesh) => placed(tidied(part), [0, -anchorY, 0]);
  return { mesh: lowered(mesh), shadow: lowered(shadow), drawScale: scale };
}
