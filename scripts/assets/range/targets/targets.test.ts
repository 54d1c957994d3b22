/*
 * Reads the built models back, at the scale they are drawn at, and holds them against the areas
 * that shots are tested with. The plate must match its outline in area and at each corner; the
 * balloon must fill its ellipse and stay inside it, apart from the knot and ribbon.
 */
import type { Vector3 } from 'three';
import { cornersOf, readModel } from '../builtFiles';
import { BALLOON, BALLOON_CENTRE_Y, BALLOON_SCALE, PLATE_FACE_Z, PLATE_OUTLINE, PLATE_SCALE } from './hitAreas';

it('draws the face of the plate over exactly the outline that can be hit', async () => {
  const corners = cornersOf(await readModel('shooting-sim/models/range_target.glb'), PLATE_SCALE);
  const isOnFace = ({ z }: Vector3) => Math.abs(z - PLATE_FACE_Z) < 1e-5;
  // The signed shoelace sum: positive for corners that run anticlockwise, so a triangle facing
  // backwards would lower the total.
  const areaOf = (polygon: number[][]) =>
    polygon.reduce((sum, [x, y], i) => {
      const [nextX, nextY] = polygon[(i + 1) % polygon.length];
      return sum + (x * nextY - nextX * y) / 2;
    }, 0);
  let painted = 0;
  for (let i = 0; i < corners.length; i += 3) {
    const triangle = corners.slice(i, i + 3);
    if (triangle.every(isOnFace)) painted += areaOf(triangle.map(({ x, y }) => [x, y]));
  }
  expect(painted).toBeCloseTo(areaOf(PLATE_OUTLINE), 4);
  const face = corners.filter(isOnFace);
  // Equal areas could still belong to different shapes, so each corner of the outline also needs a
  // painted corner within 0.1 mm.
  expect(PLATE_OUTLINE.filter((spot) => !face.some(({ x, y }) => Math.hypot(spot[0] - x, spot[1] - y) < 1e-4))).toEqual(
    [],
  );
});

it('fills the ellipse of the balloon, once turned, with nothing but its knot and ribbon outside', async () => {
  const [across, up] = BALLOON.radii;
  const corners = cornersOf(await readModel('shooting-sim/models/balloon_target.glb'), BALLOON_SCALE);
  // The model is not turned yet, so its Z is what lies across on the range. Dividing by the radii
  // makes the ellipse a circle of radius 1.
  const spots = corners.map(({ y, z }) => [z / across, (y - BALLOON_CENTRE_Y) / up]);
  expect(spots.filter(([u, w]) => Math.hypot(u, w) > 1.001 && (w > -0.98 || Math.abs(u) > 0.2))).toEqual([]);
  for (const edge of [
    [1, 0],
    [-1, 0],
    [0, 1],
    [0, -1],
  ]) {
    // Staying inside would also hold for a balloon that is too small, so its surface must reach
    // all four ends of the axes.
    expect(Math.min(...spots.map(([u, w]) => Math.hypot(u - edge[0], w - edge[1])))).toBeLessThan(0.001);
  }
});
