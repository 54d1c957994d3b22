/*
 * Compares the built models with the figures that the range, the registry and the studio hold for
 * them. The function drawn turns a file into loose triangle corners, set up as a placement asks,
 * and the tests then take their bounding box or send rays at their faces. Cover is checked in both
 * directions: a rectangle that stops shots must be filled by faces, and corners that are drawn
 * must lie inside such a rectangle. The last tests look at the files themselves, for equal bytes,
 * a clip that closes and limits on size.
 */
import { Box3, MathUtils, Ray, Vector3 } from 'three';
import { bytesOf, cornersOf, readModel } from '../builtFiles';
import { type Occluder, PLACEMENTS, type Placement, REGISTRY_TANK_FILE, ROOM } from './placements';

type Kind = keyof typeof PLACEMENTS;

/** The body as the range draws it, three corners for each triangle. */
async function drawn({ file, scale, yaw, anchorY }: Omit<Placement, 'occluders'>): Promise<Vector3[]> {
  // The placement's distance from the shooter plays no part: the body is scaled, turned about the
  // origin and lifted by anchorY, so its middle is compared with z = -dist.
  return cornersOf(await readModel(file), scale).map((corner) =>
    corner.applyAxisAngle(new Vector3(0, 1, 0), MathUtils.degToRad(yaw)).add(new Vector3(0, anchorY, 0)),
  );
}

/**
 * Indices 0, 3, 6 and so on each start a slice of three, so the corners must arrive in whole
 * triangles and in order.
 */
const facesOf = (corners: Vector3[]) => corners.flatMap((_, i) => (i % 3 ? [] : [corners.slice(i, i + 3)]));

/** Only a face's front stops the ray, as only that is drawn. */
function meets(faces: Vector3[][], ray: Ray): boolean {
  const hit = new Vector3();
  return faces.some(([a, b, c]) => ray.intersectTriangle(a, b, c, true, hit));
}

/** How much of an occluder the shooter sees filled by faces that lie within `depth` metres of it. */
function filledShare(faces: Vector3[][], { dist, lateral, halfW, height }: Occluder, depth: number): number {
  // A face counts if its three corners are near enough; one that reaches further away is left out
  // as a whole.
  const near = faces.filter((corners) => corners.every(({ z }) => Math.abs(z + dist) <= depth));
  const steps = Array.from({ length: 12 }, (_, i) => (i + 0.5) / 12);
  // The 144 eyes sit at the centres of a 12 by 12 grid, so no ray runs along the rectangle's
  // border: across starts at 1/24, which puts the first eye 11/12 of halfW from the middle. The
  // rays are parallel, so depth does not alter what they meet.
  const eyes = steps.flatMap((up) =>
    steps.map((across) => new Vector3(lateral + (2 * across - 1) * halfW, up * height, 99)),
  );
  return eyes.filter((eye) => meets(near, new Ray(eye, new Vector3(0, 0, -1)))).length / eyes.length;
}

test.each(Object.entries(PLACEMENTS))('%s stands on the ground', async (_, placement) => {
  const { min } = new Box3().setFromPoints(await drawn(placement));
  expect(min.y).toBeGreaterThan(-0.06);
  expect(min.y).toBeLessThan(0.01);
});

test.each<[Kind, 'x' | 'y' | 'z', number]>([
  ['wall', 'x', 6.61],
  ['wall', 'y', 2.71],
  ['tank', 'x', 6.3],
  ['tank', 'y', 5.55],
  ['tank', 'z', 3.6],
  ['truck', 'x', 7.2],
  ['truck', 'y', 2.75],
  ['pine', 'y', 12],
])('%s measures along %s %d m', async (kind, axis, metres) => {
  const size = new Box3().setFromPoints(await drawn(PLACEMENTS[kind])).getSize(new Vector3());
  // One decimal place means a difference below 0.05 m. The tank's 5.55 m includes its aerial, and
  // its 6.3 m along x is its length, as it stands side-on.
  expect(size[axis]).toBeCloseTo(metres, 1);
});

// The figures are the depth in metres and the least share filled. A share of 0.8 needs 116 of the
// 144 rays, and a share of 1 needs them all.
describe.each<[Kind, number, number]>([
  ['wall', 0.2, 1],
  ['containers', 0.2, 1],
  ['truck', 1.5, 0.8],
  ['tank', 1.85, 0.8],
  ['tankFront', 3.2, 0.8],
])('%s as cover', (kind, depth, leastShare) => {
  const { occluders } = PLACEMENTS[kind];

  test('is drawn wherever it stops shots', async () => {
    const faces = facesOf(await drawn(PLACEMENTS[kind]));
    // Comparing the failing occluders with an empty list makes a failure print their figures.
    expect(occluders.filter((occluder) => filledShare(faces, occluder, depth) < leastShare)).toEqual([]);
  });

  test('stops shots wherever it is drawn, but for an aerial', async () => {
    const isCovered = ({ x, y, z }: Vector3) =>
      occluders.some(
        ({ dist, lateral, halfW, height }) =>
          Math.abs(x - lateral) < halfW + 0.05 && y < height + 0.05 && Math.abs(z + dist) < 3.2,
      );
    const exposed = (await drawn(PLACEMENTS[kind])).filter((corner) => !isCovered(corner));
    const { x, z } = new Box3().setFromPoints(exposed).getSize(new Vector3());
    // Height is left out, so a thin aerial passes however tall it is; its pennant trails 0.37 m,
    // within the 0.5 m allowed. With nothing exposed the box is empty and its size is zero, which
    // passes too.
    expect(Math.hypot(x, z)).toBeLessThan(kind.startsWith('tank') ? 0.5 : 0.001);
  });
});

test('the tank is the same in the registry, and its clip ends as it began', async () => {
  expect(bytesOf(REGISTRY_TANK_FILE).equals(bytesOf(PLACEMENTS.tank.file))).toBe(true);
  const clips = (await readModel(PLACEMENTS.tank.file)).listAnimations();
  expect(clips.map((clip) => clip.getName())).toEqual(['Animation']);
  for (const sampler of clips[0].listSamplers()) {
    // A sampler without output becomes an empty list and fails the length check. The values are
    // read in fours, one quaternion for each key.
    const turns = Array.from(sampler.getOutput()?.getArray() ?? []);
    expect(turns.length).toBeGreaterThan(8);
    expect(turns.slice(-4)).toEqual(turns.slice(0, 4).map((part) => expect.closeTo(part, 4)));
  }
});

test.each([
  ['bundeswehr', 90],
  ['tank_02', 0],
])(
  "the manifest's figures stand %s on the ground, as high and, turned by %d°, as wide as its box",
  async (key, yaw) => {
    const manifest = JSON.parse(bytesOf('registry/manifest.json').toString());
    const { glb, scale, anchorY, halfW, height } = manifest.find((entry: { key: string }) => entry.key === key);
    const { min, max } = new Box3().setFromPoints(await drawn({ file: `registry/${glb}`, scale, yaw, anchorY }));
    expect([min.x, min.y, max.x, max.y]).toEqual([-halfW, 0, halfW, height].map((metres) => expect.closeTo(metres, 1)));
  },
);

describe('the room', () => {
  const { width, height, centreX, centreZ } = ROOM.units;
  const room = () => drawn({ file: ROOM.file, scale: 1, yaw: 0, anchorY: 0 });

  test('has the size and the centre that the studio expects', async () => {
    const { min, max } = new Box3().setFromPoints(await room());
    const half = width / 2;
    const expected = [centreX - half, 0, centreZ - half, centreX + half, height, centreZ + half];
    expect([...min, ...max]).toEqual(expected.map((value) => expect.closeTo(value, 2)));
  });

  test.each([0, 90, 180, 270])('is open to a viewer who stands outside at %d°, and closed behind', async (bearing) => {
    const faces = facesOf(await room());
    const outward = new Vector3(0, 0, 1).applyAxisAngle(new Vector3(0, 1, 0), MathUtils.degToRad(bearing));
    const centre = new Vector3(centreX + 0.1, height / 2, centreZ + 0.1);
    // Faces more than a quarter of the width towards the viewer stand for the near wall. The ray
    // starts a full width from the centre, well outside it, and must pass through the backs of
    // these faces yet meet a front further on.
    const nearWall = faces.filter(([corner]) => corner.clone().sub(centre).dot(outward) > width / 4);
    const gaze = new Ray(centre.clone().addScaledVector(outward, width), outward.clone().negate());
    expect([meets(nearWall, gaze), meets(faces, gaze)]).toEqual([false, true]);
  });
});

test('the props keep to their budgets', async () => {
  // Placements that share a file are counted once, while the registry's copy of the tank adds its
  // bytes again.
  const files = new Set([...Object.values(PLACEMENTS).map(({ file }) => file), REGISTRY_TANK_FILE, ROOM.file]);
  const mostTriangles = { [PLACEMENTS.pine.file]: 1200, [PLACEMENTS.containers.file]: 25_000 };
  let bytes = 0;
  for (const file of files) {
    const primitives = (await readModel(file)).listMeshes().flatMap((mesh) => mesh.listPrimitives());
    const corners = primitives.reduce((sum, primitive) => sum + (primitive.getIndices()?.getCount() ?? 0), 0);
    expect(primitives.length).toBeLessThanOrEqual(2);
    expect(corners / 3).toBeLessThanOrEqual(mostTriangles[file] ?? 6000);
    bytes += bytesOf(file).length;
  }
  expect(bytes).toBeLessThanOrEqual(2_900_000);
});
