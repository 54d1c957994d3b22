/** The scene casts no shadows, so every model brings its own. */
import { Box3, Color, Quaternion, Ray, type Vector3 } from 'three';
import { times, vec } from './maths';
import { type Mesh, triangles, type Vertex } from './mesh';
import { mix, PALETTE } from './palette';

type Face = Vector3[];
type FaceTree = { box: Box3; faces: Face[] } | { box: Box3; halves: [FaceTree, FaceTree] };

const AXES = ['x', 'y', 'z'] as const;
const FACES_PER_LEAF = 6;
const GOLDEN_ANGLE = 2.39996;
const WHITE = new Color(1, 1, 1);

function faceTree(faces: Face[]): FaceTree {
  const box = new Box3().setFromPoints(faces.flat());
  if (faces.length <= FACES_PER_LEAF) return { box, faces };
  const size = box.getSize(vec());
  const [longest] = AXES.toSorted((a, b) => size[b] - size[a]);
  const centre = ([a, b, c]: Face) => a[longest] + b[longest] + c[longest];
  const sorted = faces.toSorted((a, b) => centre(a) - centre(b));
  const middle = sorted.length >> 1;
  return { box, halves: [faceTree(sorted.slice(0, middle)), faceTree(sorted.slice(middle))] };
}

const scratch = vec();

function isBlocked(tree: FaceTree, ray: Ray, reach: number): boolean {
  const isNear = (hit: Vector3 | null) => hit !== null && hit.distanceToSquared(ray.origin) < reach * reach;
  if (!tree.box.containsPoint(ray.origin) && !isNear(ray.intersectBox(tree.box, scratch))) return false;
  if ('halves' in tree) return isBlocked(tree.halves[0], ray, reach) || isBlocked(tree.halves[1], ray, reach);
  return tree.faces.some(([a, b, c]) => isNear(ray.intersectTriangle(a, b, c, true, scratch)));
}

/** Directions round +Z, denser towards it as light from there counts for more. */
function hemisphere(count: number): Vector3[] {
  return times(count, (i) => {
    const radius = Math.sqrt((i + 0.5) / count);
    const angle = i * GOLDEN_ANGLE;
    return vec(radius * Math.cos(angle), radius * Math.sin(angle), Math.sqrt(1 - radius * radius));
  });
}

export interface OcclusionOptions {
  strength?: number;
  rays?: number;
  /** Shades the mesh without being part of it: the ground, a neighbour. */
  surroundings?: Mesh;
}

/**
 * Multiplies ambient occlusion from within `reach` metres into the colours. Only front faces stop a ray, so a vertex
 * buried in a neighbouring part does not smear black over the visible end of its triangles.
 */
export function bakeOcclusion(mesh: Mesh, reach: number, options: OcclusionOptions = {}): Mesh {
  const { strength = 1.25, rays = 32, surroundings = [] } = options;
  const tree = faceTree(triangles([...mesh, ...surroundings].map(({ position }) => position)));
  const directions = hemisphere(rays);
  const ray = new Ray();

  function shadeAt({ position, normal }: Vertex): Color {
    const toNormal = new Quaternion().setFromUnitVectors(vec(0, 0, 1), normal);
    ray.origin.copy(position).addScaledVector(normal, reach * 0.015);
    const blocked = directions.filter((direction) => {
      ray.direction.copy(direction).applyQuaternion(toNormal);
      return isBlocked(tree, ray, reach);
    });
    return mix(WHITE, PALETTE.shade, (strength * blocked.length) / rays);
  }

  const known = new Map<string, Color>();
  return mesh.map((vertex) => {
    const key = [...vertex.position, ...vertex.normal].map((value) => value.toFixed(4)).join();
    const shade = known.get(key) ?? shadeAt(vertex);
    known.set(key, shade);
    return { ...vertex, colour: vertex.colour.clone().multiply(shade) };
  });
}

/** High enough to clear the range's floor. */
export const SHADOW_HEIGHT = 0.025;
export const SHADOW_COLOUR = PALETTE.needleDark.clone().multiplyScalar(0.1);

/** A soft dark patch on the ground, for a model's `shadow`. */
export function contactShadow(radiusX: number, radiusZ: number, strength = 0.6): Mesh {
  const sides = 12;
  const at = (side: number, radius: number, alpha: number): Vertex => {
    const angle = ((side % sides) / sides) * 2 * Math.PI;
    const position = vec(Math.sin(angle) * radiusX * radius, SHADOW_HEIGHT, Math.cos(angle) * radiusZ * radius);
    return { position, normal: vec(0, 1, 0), colour: SHADOW_COLOUR, alpha };
  };
  return times(sides, (side) => {
    const inner = at(side, 0.5, strength * 0.8);
    const nextInner = at(side + 1, 0.5, strength * 0.8);
    const nextOuter = at(side + 1, 1, 0);
    return [at(0, 0, strength), inner, nextInner, inner, at(side, 1, 0), nextOuter, inner, nextOuter, nextInner];
  }).flat();
}
