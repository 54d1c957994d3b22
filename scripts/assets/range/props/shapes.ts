/** Shapes that spend few vertices: a prop has hundreds of parts, and every vertex costs 32 bytes. */
import { type Color, Matrix4, Quaternion, type Vector3 } from 'three';
import { type Point, times, vec } from '../kit/maths';
import { colourAt, flipped, type Mesh, moved, type Paint, type Vertex } from '../kit/mesh';
import { frame, turn } from '../kit/rig';

export const SIDES = [1, -1];

const UP = vec(0, 1, 0);
const UNSCALED = vec(1, 1, 1);

export const toned = (colour: Color, factor: number) => colour.clone().multiplyScalar(factor);

/** Turned, in degrees, and then set down at `at`. */
export const placed = (mesh: Mesh, at: Point, yaw = 0, pitch = 0, roll = 0) =>
  moved(mesh, new Matrix4().compose(vec(...at), turn(pitch, yaw, roll), UNSCALED));

export const onBothSides = (mesh: Mesh): Mesh => [...mesh, ...flipped(mesh)];

export const repeated = (count: number, make: (index: number) => Mesh): Mesh => times(count, make).flat();

/** Joins rows of vertices. Seen from the front, each row runs to the right and lies above the one before. */
export function lattice(rows: Vertex[][]): Mesh {
  return rows.slice(1).flatMap((upper, row) => {
    const lower = rows[row];
    return repeated(upper.length - 1, (i) => [lower[i], lower[i + 1], upper[i + 1], lower[i], upper[i + 1], upper[i]]);
  });
}

export const painted = (position: Vector3, normal: Vector3, paint: Paint): Vertex => ({
  position,
  normal,
  colour: colourAt(paint, position, normal),
});

/** A flat convex face, its corners anticlockwise from the front. */
export function polygon(corners: Point[], paint: Paint): Mesh {
  const [first, second, third] = corners.map((corner) => vec(...corner));
  const normal = second.sub(first).cross(third.sub(first)).normalize();
  const vertices = corners.map((corner) => painted(vec(...corner), normal, paint));
  return repeated(corners.length - 2, (i) => [vertices[0], vertices[i + 1], vertices[i + 2]]);
}

/** A parallelogram in cells of at most `cell` metres, which paint and occlusion can hold on to. */
export function sheet(corner: Point, across: Point, up: Point, paint: Paint, cell = Infinity): Mesh {
  const [right, upward] = [vec(...across), vec(...up)];
  const normal = right.clone().cross(upward).normalize();
  const [columns, rows] = [right, upward].map((edge) => Math.max(1, Math.ceil(edge.length() / cell)));
  const at = (column: number, row: number) =>
    vec(...corner)
      .addScaledVector(right, column / columns)
      .addScaledVector(upward, row / rows);
  return lattice(times(rows + 1, (row) => times(columns + 1, (column) => painted(at(column, row), normal, paint))));
}

/** A rectangle that faces +Z, by its centre. */
export const plate = ([x, y, z]: Point, width: number, height: number, paint: Paint, cell?: number) =>
  sheet([x - width / 2, y - height / 2, z], [width, 0, 0], [0, height, 0], paint, cell);

function boxSides([x, y, z]: Point, [width, height, depth]: Point, paint: Paint, cell?: number): Mesh {
  const [left, bottom, back] = [x - width / 2, y - height / 2, z - depth / 2];
  return [
    ...sheet([left, bottom, back], [0, 0, depth], [0, height, 0], paint, cell),
    ...sheet([left + width, bottom, back + depth], [0, 0, -depth], [0, height, 0], paint, cell),
    ...sheet([left, bottom + height, back + depth], [width, 0, 0], [0, 0, -depth], paint, cell),
    ...sheet([left, bottom, back], [width, 0, 0], [0, 0, depth], paint, cell),
  ];
}

export function box(centre: Point, size: Point, paint: Paint, cell?: number): Mesh {
  const [x, y, z] = centre;
  const [width, height, depth] = size;
  return [
    ...boxSides(centre, size, paint, cell),
    ...plate([x, y, z + depth / 2], width, height, paint, cell),
    ...sheet([x + width / 2, y - height / 2, z - depth / 2], [-width, 0, 0], [0, height, 0], paint, cell),
  ];
}

/** A square bar without ends, for ends that lie in other parts. `height` is its upright side when it lies level. */
export function beam(from: Point, to: Point, width: number, height: number, colour: Color, cell?: number): Mesh {
  const along = vec(...to).sub(vec(...from));
  const isUpright = along.x === 0 && along.z === 0;
  const bar = boxSides([0, 0, along.length() / 2], [width, height, along.length()], colour, cell);
  return moved(bar, new Matrix4().compose(vec(...from), frame(along, isUpright ? vec(0, 0, 1) : UP), UNSCALED));
}

/** From the bottom up; a point's colour is that of the band which ends there. */
export type Turning = [radius: number, y: number, colour: Color][];

/** A body turned about Y: smooth all round, with a crisp edge at each point of its outline. */
export function lathe(outline: Turning, sides: number): Mesh {
  return outline.slice(1).flatMap(([radius, y, colour], i) => {
    const [lowerRadius, lowerY] = outline[i];
    const ring = (ringRadius: number, height: number) =>
      times(sides + 1, (side) => {
        const angle = ((side % sides) / sides) * 2 * Math.PI;
        const normal = vec(0, lowerRadius - radius, y - lowerY).normalize();
        return painted(vec(0, height, ringRadius).applyAxisAngle(UP, angle), normal.applyAxisAngle(UP, angle), colour);
      });
    return lattice([ring(lowerRadius, lowerY), ring(radius, y)]);
  });
}

/** A round bar without ends. */
export function rod(from: Point, to: Point, radius: number, colour: Color, sides = 5): Mesh {
  const along = vec(...to).sub(vec(...from));
  const bar = lathe(
    [
      [radius, 0, colour],
      [radius, along.length(), colour],
    ],
    sides,
  );
  const rotation = new Quaternion().setFromUnitVectors(UP, along.normalize());
  return moved(bar, new Matrix4().compose(vec(...from), rotation, UNSCALED));
}

/** A bent bar: a handle, a rail, a cable. */
export const piping = (path: Point[], radius: number, colour: Color, sides = 4) =>
  repeated(path.length - 1, (i) => rod(path[i], path[i + 1], radius, colour, sides));

/** A circle that faces +Z. */
export function disc([x, y, z]: Point, radius: number, paint: Paint, sides = 10): Mesh {
  const corner = (side: number): Point => {
    const angle = (side / sides) * 2 * Math.PI;
    return [x + radius * Math.cos(angle), y + radius * Math.sin(angle), z];
  };
  return polygon(times(sides, corner), paint);
}
