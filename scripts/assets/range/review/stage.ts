/** Runs in the browser, and draws the built files as the app does. */
import {
  AnimationMixer,
  Box3,
  type Camera,
  Color,
  LoopOnce,
  Mesh,
  type Object3D,
  OrthographicCamera,
  PerspectiveCamera,
  Scene,
  WebGLRenderer,
} from 'three';
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { clone } from 'three/addons/utils/SkeletonUtils.js';
import { type Point, radians, vec } from '../kit/maths';
import { EYE_HEIGHT } from '../scenery/panorama';
import { overlayObject } from './overlays';
import { FIELD_OF_VIEW, type Item, type Measurements, type Shot } from './shot';
import { lights, metreGrid, outdoors } from './surroundings';

/**
 * Keeps the drawn frame in the canvas after a render, so that shoot can still read it with
 * toDataURL. All shots share this one renderer, which is why shoot sets the size anew each time.
 */
const renderer = new WebGLRenderer({ antialias: true, preserveDrawingBuffer: true });
const models: Record<string, Promise<GLTF>> = {};

function load(file: string): Promise<GLTF> {
  // The promise is stored, not its result, so calls that overlap while a file is still loading
  // share one request.
  models[file] ??= new GLTFLoader().loadAsync(file);
  return models[file];
}

function pose(object: Object3D, model: GLTF, { file, clip, seconds = 0 }: Item): void {
  const animation = model.animations.find(({ name }) => name === clip);
  if (!animation) throw new Error(`${file} has no clip "${clip}".`);
  const mixer = new AnimationMixer(object);
  const action = mixer.clipAction(animation).setLoop(LoopOnce, 1);
  // A clip that plays once switches itself off on reaching its end, and the model would fall back
  // to its rest pose. The last tile of eightFrames asks for exactly that moment.
  action.clampWhenFinished = true;
  action.play();
  mixer.setTime(seconds);
}

async function place(item: Item): Promise<Object3D> {
  const { scale, position = [0, 0, 0], rotation = [0, 0, 0] } = item;
  const model = await load(item.file);
  // The plain clone of a skinned mesh stays bound to the bones of its source. This one copies the
  // skeleton too, so two items of one file can hold different poses and the cached model keeps its
  // own.
  const object = clone(model.scene);
  object.scale.copy(typeof scale === 'number' ? vec().setScalar(scale) : vec(...scale));
  object.position.set(...position);
  object.rotation.set(radians(rotation[0]), radians(rotation[1]), radians(rotation[2]));
  // A skinned mesh leaves the bounds of its rest pose.
  object.traverse((part) => {
    part.frustumCulled = false;
  });
  if (item.clip) pose(object, model, item);
  return object;
}

function cameraOf(shot: Shot): Camera {
  const { size, eye = [0, EYE_HEIGHT, 0], look = [0, EYE_HEIGHT, -1], fov = FIELD_OF_VIEW, orthographic } = shot;
  const aspect = size[0] / size[1];
  const half = (orthographic ?? 0) / 2;
  // An `orthographic` of 2 on a 360 by 780 shot gives a half height of 1 and a half width of about
  // 0.46. Left out or 0, it means perspective.
  const camera = orthographic
    ? new OrthographicCamera(-half * aspect, half * aspect, half, -half, 0.05, 1000)
    : new PerspectiveCamera(fov, aspect, 0.05, 1000);
  camera.position.set(...eye);
  camera.lookAt(...look);
  return camera;
}

async function sceneOf(shot: Shot, camera: Camera): Promise<Scene> {
  const { items, overlays = [], mood = 'dusk' } = shot;
  // The camera has to be in the scene itself, as held items hang from it and would otherwise not
  // be drawn.
  const scene = new Scene().add(camera, ...lights(mood), ...overlays.map(overlayObject));
  // The studio mood comes first and so overrides `plain` and `orthographic`.
  if (mood === 'studio') {
    scene.background = new Color('#04070a');
  } else if (shot.plain || shot.orthographic) {
    scene.background = new Color('#8a909c');
    scene.add(metreGrid());
  } else {
    // The sky is centred on the camera, so cameraOf must have placed it by now.
    scene.add(...(await outdoors(mood, camera.position)));
  }
  for (const item of items) (item.held ? camera : scene).add(await place(item));
  return scene;
}

async function shoot(shot: Shot): Promise<string> {
  const camera = cameraOf(shot);
  const scene = await sceneOf(shot, camera);
  renderer.setSize(...shot.size);
  renderer.render(scene, camera);
  return renderer.domElement.toDataURL().split(',')[1];
}

async function measure(item: Item): Promise<Measurements> {
  const object = await place(item);
  // Nothing has been rendered here, so the world matrices of the object and its bones must be
  // worked out before they are read.
  object.updateMatrixWorld(true);
  const box = new Box3();
  const bones: Record<string, Point> = {};
  object.traverse((part) => {
    if (part.type === 'Bone') bones[part.name] = part.getWorldPosition(vec()).toArray();
    // Goes through the posed vertices one by one, not the bounds at rest. Transparent materials
    // are left out, and with no opaque mesh the box stays empty, its min at Infinity and its max
    // at -Infinity.
    if (part instanceof Mesh && !part.material.transparent) box.expandByObject(part, true);
  });
  return { min: box.min.toArray(), max: box.max.toArray(), bones };
}

async function clipsOf(file: string) {
  return (await load(file)).animations.map(({ name, duration }) => ({ name, seconds: duration }));
}

window.stage = { shoot, measure, clipsOf };
