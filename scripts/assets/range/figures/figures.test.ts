/*
 * Loads each built figure through the real three.js loader and judges it by skinned vertex
 * positions in metres. `load` returns measuring functions that share one mixer and one skeleton,
 * so a measurement describes whatever `pose` set last. Points come back as new vectors, which lets
 * outlines from two poses be compared. Tests on clips mostly gather the names of those that fail
 * and compare that list with the expected one, so a failure says which clip is wrong. The last
 * tests cover rifle grip, the shooter's muzzle and the manifest.
 */
import { AnimationMixer, Box3, LoopOnce, type SkinnedMesh, Vector3 } from 'three';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { bytesOf } from '../builtFiles';
import { times } from '../kit/maths';
import { type HitVolume, SOLDIER_VOLUMES, ZOMBIE_VOLUMES } from './hitVolumes';

/** A committed file as the app draws and plays it, measured in metres. */
async function load(file: string, scale: number) {
  // Copying into a new Uint8Array gives a buffer that holds exactly the file. A Node Buffer's own
  // `buffer` may be a larger pool with other bytes around it.
  const { scene, animations } = await new GLTFLoader().parseAsync(new Uint8Array(bytesOf(file)).buffer, '');
  const body = scene.getObjectByProperty('isSkinnedMesh', true) as SkinnedMesh;
  const { skinIndex, position } = body.geometry.attributes;
  const seconds = Object.fromEntries(animations.map(({ name, duration }) => [name, duration]));
  const mixer = new AnimationMixer(scene);
  const vertices = times(position.count, (index) => index);
  const placeOf = (index: number) => body.getVertexPosition(index, new Vector3()).multiplyScalar(scale);

  function pose(clip: string, at: number): void {
    // Stopping also resets the actions to time 0, so the update below can take `at` as an absolute
    // time and no earlier clip blends in.
    mixer.stopAllAction();
    const action = mixer.clipAction(animations.filter(({ name }) => name === clip)[0]).setLoop(LoopOnce, 1);
    // Playing once and clamping holds the last frame. A repeating action would wrap to its first
    // frame at full length, and an unclamped one would let go of the bones.
    action.play().clampWhenFinished = true;
    mixer.update(at);
    // Vertex positions are worked out from the bones' world matrices, which the mixer leaves
    // stale.
    scene.updateMatrixWorld(true);
  }

  return {
    seconds,
    pose,
    triangles: (body.geometry.index?.count ?? 0) / 3,
    /** Enough of the surface to tell one pose from another. */
    outline: () => vertices.filter((index) => index % 12 === 0).map(placeOf),
    /** The vertices that hang on a bone more than on any other. */
    part: (bone: string) =>
      vertices.filter((index) => body.skeleton.bones[skinIndex.getX(index)].name === bone).map(placeOf),
    /** What `measure` finds at even steps from the first frame to the last. */
    throughout: <T>(clip: string, steps: number, measure: () => T) =>
      times(steps + 1, (step) => {
        // Ten steps give eleven poses, at 0%, 10% and so on to 100% of the clip.
        pose(clip, (seconds[clip] * step) / steps);
        return measure();
      }),
  };
}

const boxOf = (points: Vector3[]) => new Box3().setFromPoints(points);
/**
 * The sum starts from a new vector, so the points passed in stay as they were. It needs at least
 * one point, as an empty list gives NaN.
 */
const middleOf = (points: Vector3[]) =>
  points.reduce((sum, at) => sum.add(at), new Vector3()).divideScalar(points.length);
/**
 * Pairs points by index, so both lists must be the same selection of vertices in the same order.
 */
const furthestMove = (from: Vector3[], to: Vector3[]) => Math.max(...from.map((at, i) => at.distanceTo(to[i])));
const gapBetween = (some: Vector3[], others: Vector3[]) =>
  Math.min(...some.map((at) => Math.min(...others.map((other) => at.distanceTo(other)))));

/** 0 at the volume's centre, 1 on its surface. */
function depthIn({ centre, radii }: HitVolume, point: Vector3): number {
  // Works on a clone because the vector methods change their object. The shape is not looked at,
  // so a cylinder is judged by the ellipsoid that fits inside it, which is stricter. With a radius
  // of 0.1, a point 0.05 off centre scores 0.5.
  return point
    .clone()
    .sub(new Vector3(...centre))
    .divide(new Vector3(...radii))
    .length();
}

/**
 * Clip order matters in these lists. They are compared with the order in the file, and the first
 * name is taken as the idle.
 */
const DRILL = ['idle', 'walk', 'run', 'turn', 'fire', 'reload', 'salute'];
const HITS = ['hit_chest', 'hit_head', 'hit_groin', 'death'];
const PLAYER_CLIPS = [...DRILL, ...HITS, 'hit_leg_l', 'hit_leg_r', 'taunt'];
const EXTRA_CLIPS = [...DRILL, 'hands', ...HITS];
const STAND_UPS = ['zombie stand up', 'zombie stand up (2)', 'zombie stand up (3)'];

/** The clips that the app times. */
const MILLISECONDS: Record<string, number> = {
  turn: 1000,
  hit_head: 2500,
  hit_chest: 4042,
  hit_groin: 2875,
  hit_leg_l: 3000,
  hit_leg_r: 3000,
  taunt: 3800,
  'zombie stand up': 3083,
  'zombie stand up (2)': 5792,
  'zombie stand up (3)': 6000,
  'zombie reaction hit': 1830,
  'Falling Forward Death': 2542,
};

/**
 * A clip named here counts as a gait below, so it must loop and its feet must match this speed.
 */
const METRES_PER_SECOND: Record<string, number> = {
  walk: 1.35,
  run: 3.2,
  walking: 1.2,
  'walking (2)': 1.2,
  'zombie running': 2.6,
};

const registered = (key: string, scale: number, height: number, clips: string[]) => ({
  key,
  file: `registry/models/${key}.glb`,
  scale,
  height,
  clips,
  volumes: SOLDIER_VOLUMES,
});

const REGISTERED = [
  registered('gen_airsofer__m4', 92.105263, 1.75, PLAYER_CLIPS),
  registered('gen_airsofer__none', 92.105263, 1.75, PLAYER_CLIPS),
  registered('gen_chumbi__none', 89.473684, 1.7, EXTRA_CLIPS),
  registered('gen_russian_soldier__ak47', 1.005587, 1.8, EXTRA_CLIPS),
];

const ZOMBIE = {
  file: 'shooting-sim/models/zombie.glb',
  scale: 91,
  height: 1.7,
  clips: [
    ...['zombie idle (2)', 'walking', 'walking (2)', 'zombie running'],
    ...['zombie headbutt', 'zombie punching', 'zombie punching (2)', 'zombie reaction hit'],
    ...STAND_UPS,
    'Falling Forward Death',
  ],
  volumes: ZOMBIE_VOLUMES,
};

describe.each([...REGISTERED, ZOMBIE])('$file', ({ file, scale, height, clips, volumes }) => {
  const [idle] = clips;
  const gaits = clips.filter((clip) => clip in METRES_PER_SECOND);
  // Filled in before the tests run, so it can be read inside a test but not while the tests are
  // being declared.
  let figure: Awaited<ReturnType<typeof load>>;

  beforeAll(async () => {
    figure = await load(file, scale);
  });

  const outlineAt = (clip: string, share: number) => {
    figure.pose(clip, figure.seconds[clip] * share);
    return figure.outline();
  };

  it('has its clips at the lengths that the app waits for, within the budget', () => {
    expect(Object.keys(figure.seconds)).toEqual(clips);
    const timed = clips.filter((clip) => clip in MILLISECONDS);
    expect(timed.map((clip) => Math.round(figure.seconds[clip] * 1000))).toEqual(
      timed.map((clip) => MILLISECONDS[clip]),
    );
    expect(figure.triangles).toBeLessThanOrEqual(9000);
    expect(bytesOf(file).length).toBeLessThanOrEqual(650 * 1024);
  });

  it('is as tall as it is said to be, less its stoop', () => {
    figure.pose(idle, 0);
    // The top of whatever hangs on the head bone, hat included. A 1.75 m figure whose top is at
    // 1.72 stoops by 0.03 and passes.
    const stoop = height - boxOf(figure.part('head')).max.y;
    expect(stoop).toBeGreaterThan(-0.005);
    expect(stoop).toBeLessThan(0.05);
  });

  it('keeps head and chest where they can be hit, standing or on the move', () => {
    const strays = (clip: string) =>
      figure
        .throughout(clip, 10, () =>
          (['head', 'chest'] as const).map((part) => depthIn(volumes[part], middleOf(figure.part(part)))),
        )
        .some((depths) => Math.max(...depths) > 1);
    expect([idle, ...gaits].filter(strays)).toEqual([]);
  });

  it('neither sinks into the ground nor leaves it, but to run or hop', () => {
    const faults = clips.filter((clip) => {
      // The outline takes one vertex in twelve and could miss a sole, so all the foot vertices are
      // added.
      const lowest = figure.throughout(
        clip,
        24,
        () => boxOf([...figure.outline(), ...figure.part('footL'), ...figure.part('footR')]).min.y,
      );
      const clearance = /run|hit_leg/.test(clip) ? 0.12 : 0.02;
      return Math.min(...lowest) < -0.035 || Math.max(...lowest) > clearance;
    });
    expect(faults).toEqual([]);
  });

  it('closes its loops, and comes back to its idle from whatever it survives', () => {
    const open = gaits.filter((clip) => furthestMove(outlineAt(clip, 0), outlineAt(clip, 1)) > 0.002);
    // Clips that end lying down, turned or in a pose of their own are left out. The match ignores
    // case because the zombie's clip has a capital D in Death.
    const returning = clips.filter((clip) => !gaits.includes(clip) && !/death|turn|hands/i.test(clip));
    const astray = returning.filter((clip) => furthestMove(outlineAt(idle, 0), outlineAt(clip, 1)) > 0.002);
    expect([...open, ...astray]).toEqual([]);
  });

  it.each(gaits)('plants its feet at the speed of the ground in %s', (clip) => {
    const steps = 40;
    for (const foot of ['footL', 'footR']) {
      // Gives 41 samples for 40 steps, so that each step has a sample before and after it.
      const soles = figure.throughout(clip, steps, () => figure.part(foot));
      const speeds = times(steps, (step) => {
        const [before, after] = soles.slice(step);
        // A vertex counts as planted when it is below 8 mm at both ends of the step. The figure
        // runs on the spot, so a planted foot slides towards -Z and the difference is positive.
        const grounded = before.flatMap((at, i) => (Math.max(at.y, after[i].y) < 0.008 ? [at.z - after[i].z] : []));
        // A step lasts the clip's length divided by 40. In a clip of one second, 0.03375 m a step
        // is 1.35 m/s.
        return grounded.map((metres) => (metres * steps) / figure.seconds[clip]);
      }).flat();
      const mean = speeds.reduce((sum, speed) => sum + speed, 0) / speeds.length;
      // One decimal place means within 0.05, so a walk passes from about 1.28 to 1.42 m/s. If no
      // vertex is ever planted the mean is NaN, which fails.
      expect(mean / METRES_PER_SECOND[clip]).toBeCloseTo(1, 1);
    }
  });
});

// Picked by position, one figure for each rifle, so reordering `REGISTERED` changes what is
// tested.
it.each([REGISTERED[0], REGISTERED[3]])('$key keeps its hands on the rifle', async ({ file, scale, clips }) => {
  const figure = await load(file, scale);
  const letsGo = (side: string) => (clip: string) => {
    const gaps = figure.throughout(clip, 12, () =>
      gapBetween([middleOf(figure.part(`fingertips${side}`))], figure.part('weapon')),
    );
    return Math.max(...gaps) > 0.07;
  };
  // Holds in both directions: the right hand must leave the rifle in these clips and keep it in
  // the others.
  expect(clips.filter(letsGo('R'))).toEqual(clips.filter((clip) => /salute|hands/.test(clip)));
  expect(['idle', 'walk', 'run', 'turn', 'fire'].filter(letsGo('L'))).toEqual([]);
});

it("holds the shooter's muzzle where its shots start", async () => {
  const shooter = await load('shooting-sim/models/shooter.glb', 0.00986);
  expect(Object.keys(shooter.seconds)).toEqual(['Pistol Idle']);
  const misses = shooter.throughout('Pistol Idle', 8, () => {
    const pistol = shooter.part('weapon');
    // The muzzle is taken as the middle of the pistol's vertices within 2 mm of its foremost
    // point.
    const front = boxOf(pistol).max.z;
    // The app turns the figure by 180°, which brings its right hand to +X.
    return middleOf(pistol.filter(({ z }) => z > front - 0.002)).distanceTo(new Vector3(-0.08, 1.47, 0.52));
  });
  expect(Math.max(...misses)).toBeLessThan(0.01);
});

it('lists the figures and the vehicles in the manifest, each with a file', () => {
  const manifest: { glb: string }[] = JSON.parse(bytesOf('registry/manifest.json').toString());
  // Order and number of entries must match, while further properties in an entry are ignored.
  expect(manifest).toMatchObject([
    ...REGISTERED.map(({ key, scale, clips }) => ({ key, scale, clips, family: 'target', idleClip: 'idle' })),
    { key: 'bundeswehr', family: 'prop' },
    { key: 'tank_02', family: 'prop' },
  ]);
  // Binary glTF files begin with these four characters.
  for (const { glb } of manifest) expect(bytesOf(`registry/${glb}`).toString('ascii', 0, 4)).toBe('glTF');
});
