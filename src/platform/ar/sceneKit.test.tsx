/** @jest-environment jsdom */
import {
  AnimationClip,
  Bone,
  BoxGeometry,
  BufferAttribute,
  Group,
  type InstancedBufferGeometry,
  type Material,
  type Mesh,
  MeshBasicMaterial,
  NumberKeyframeTrack,
  type Object3D,
  REVISION,
  Skeleton,
  SkinnedMesh,
} from 'three';
import { renderScene } from '#/platform/testing/renderScene';
import type { Emitter, Playback, Vector } from './contract';
import {
  ArModel,
  ArNode,
  ArParticles,
  ArPlaneSelector,
  ArQuad,
  registerAnimations,
  registerMaterials,
} from './sceneKit';
import { threeEngine } from './threeEngine';

registerMaterials({ red: { color: '#ff0000' } });
const kick = [
  { to: { positionZ: 1 }, durationMs: 100 },
  { to: { positionZ: 0 }, durationMs: 200 },
];
registerAnimations({ kickA: kick, kickB: kick, appear: [{ to: { opacity: 1 }, durationMs: 100 }] });

const meshOf = (object: Object3D) =>
  object.getObjectByProperty('isMesh', true) as Mesh<InstancedBufferGeometry, Material>;

/** Its clip "rise" lifts the one bone by a metre in a second. */
function puppet() {
  const bone = Object.assign(new Bone(), { name: 'hip' });
  const geometry = new BoxGeometry().setAttribute('skinWeight', new BufferAttribute(new Float32Array(96), 4));
  const mesh = new SkinnedMesh(geometry, new MeshBasicMaterial());
  mesh.bind(new Skeleton([bone]));
  const rise = new AnimationClip('rise', 1, [new NumberKeyframeTrack('hip.position[y]', [0, 1], [0, 1])]);
  return { scene: new Group().add(bone, mesh), animations: [rise] };
}

test('opacity multiplies down the tree and leaves others of the same material alone', async () => {
  const quad = <ArQuad material="red" width={1} height={1} opacity={0.5} />;
  const scene = await renderScene(
    <>
      <ArNode opacity={0} animation={{ name: 'appear' }}>
        {quad}
      </ArNode>
      {quad}
    </>,
  );
  const opacities = () =>
    scene
      .all('quad')
      .map(({ object }) => meshOf(object).material.opacity)
      .sort();
  await scene.advance(50);
  expect(opacities()).toEqual([0.25, 0.5]);
  await scene.advance(500);
  expect(opacities()).toEqual([0.5, 0.5]);
});

test('an animation runs its steps once, holds over the props and starts again under another name', async () => {
  const node = (name?: string) => <ArNode position={[2, 0, 0]} animation={name ? { name } : undefined} />;
  const scene = await renderScene(node('kickA'));
  const after = async (name: string | undefined, ms: number) => {
    await scene.show(node(name));
    await scene.advance(ms);
    return scene.all('node')[0].position;
  };
  expect(await after('kickA', 50)).toEqual([2, 0, 0.5]);
  expect(await after('kickA', 200)).toEqual([2, 0, 0.25]);
  expect(await after('kickA', 500)).toEqual([2, 0, 0]);
  scene.world.advance(10);
  expect(scene.world.stale).toBe(false);
  expect(await after('kickB', 100)).toEqual([2, 0, 1]);
  expect(await after(undefined, 0)).toEqual([2, 0, 0]);
});

test('copies of a model have their own bones, and a clip restarts only when its name changes', async () => {
  const model = puppet();
  const onFinish = jest.fn();
  const pair = (clip?: Playback) => (
    <>
      <ArModel source="puppet" clip={clip} />
      <ArModel source="puppet" />
    </>
  );
  const scene = await renderScene(pair({ name: 'rise' }), { loadModel: async () => model });
  const after = async (clip: Playback | undefined, ms: number) => {
    await scene.show(pair(clip));
    await scene.advance(ms);
    const hips = scene.all('model').map(({ object }) => (meshOf(object) as Object3D as SkinnedMesh).skeleton.bones[0]);
    return hips.map((hip) => Number(hip.position.y.toFixed(2)));
  };
  expect(await after({ name: 'rise' }, 300)).toEqual([0.3, 0]);
  expect(await after({ name: 'rise' }, 300)).toEqual([0.6, 0]);
  expect(await after({ name: 'rise', run: false }, 300)).toEqual([0.6, 0]);
  expect(await after(undefined, 300)).toEqual([0.6, 0]);
  expect(await after({ name: 'rise', loop: true }, 1200)).toEqual([0.2, 0]);
  expect(await after({ name: 'rise', onFinish }, 1500)).toEqual([1, 0]);
  expect(onFinish).toHaveBeenCalledTimes(1);
  expect(await after({ name: 'unknown' }, 100)).toEqual([1, 0]);
});

test('a burst emits for its time and no more than its most, falls, fades and is gone', async () => {
  const emitter: Emitter = {
    sprite: 'dot',
    size: 0.1,
    durationMs: 100,
    lifeMs: [1000, 1000],
    perSecond: [100, 100],
    max: 8,
    spawn: { sphere: 0 },
    velocity: [
      [1, 0, 0],
      [1, 0, 0],
    ],
    acceleration: [0, -8, 0],
    opacity: { start: [1, 1], changes: [{ fromMs: 400, toMs: 800, value: 0 }] },
  };
  const scene = await renderScene(<ArParticles emitter={emitter} position={[0, 3, 0]} />);
  const { geometry } = meshOf(scene.all('particles')[0].object);
  await scene.advance(510);
  const { sprite, color } = geometry.attributes;
  expect([geometry.instanceCount, sprite.getX(0), sprite.getY(0), color.getW(0)]).toEqual([8, 0.5, 2, 0.75]);
  await scene.advance(1000);
  expect(geometry.instanceCount).toBe(0);
});

test('the app names the version of three.js that it has', () => {
  expect(threeEngine.version.split('.')[1]).toBe(REVISION);
});

test('a tap presses what it meets, or else selects the floor 1.4 m below the eye, but not the sky or the far distance', async () => {
  const [onPress, onSelect] = [jest.fn(), jest.fn()];
  const sceneWith = (visible: boolean) => (
    <>
      <ArPlaneSelector minSize={0.3} onSelect={onSelect} />
      <ArNode position={[0, 0.8, -2]} visible={visible} onPress={onPress}>
        <ArQuad material="red" width={0.2} height={0.2} />
      </ArNode>
    </>
  );
  const { world, show } = await renderScene(sceneWith(true));
  world.lens.set(360, 780, { magnification: 1, shiftX: 0, shiftY: 0 });
  const tapOn = (point: Vector) => {
    world.prepare();
    world.scene.updateMatrixWorld();
    const { x, y } = world.lens.project(point);
    world.tap(x, y);
  };

  tapOn([0.05, 0.1, -4]);
  tapOn([0, 3, -4]);
  tapOn([0, 0.1, -30]);
  expect([onPress.mock.calls.length, onSelect.mock.calls.length]).toEqual([1, 0]);

  await show(sceneWith(false));
  tapOn([0.05, 0.1, -4]);
  expect(onSelect.mock.calls).toEqual([[[0.05, 0.1, -4].map((metres) => expect.closeTo(metres))]]);
});
