/**
 * Shows the GLB or STL model named by the query field "m" and tells the app "LOAD ok", or "ERR " and why not.
 * "i=1": drag to turn, pinch or wheel to zoom. "r=1": it turns by itself.
 */
import './viewer.css';
import {
  Box3,
  DirectionalLight,
  HemisphereLight,
  MathUtils,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  PerspectiveCamera,
  Scene,
  Vector3,
  WebGLRenderer,
} from 'three';
import { OrbitControls } from 'three/addons/controls/OrbitControls.js';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';
import { STLLoader } from 'three/addons/loaders/STLLoader.js';
import { sendToApp } from '#/platform/view/pageSide';

/** In radii of the model. */
const DISTANCE = { nearest: 1.3, first: 3.6, farthest: 8 };
/** Above the horizon, in radians. */
const ELEVATION = 0.3;

async function loadModel(url: string): Promise<Object3D> {
  if (!/\.stl$/i.test(new URL(url).pathname)) return (await new GLTFLoader().loadAsync(url)).scene;
  const geometry = await new STLLoader().loadAsync(url);
  // Files for printers have z up.
  return new Mesh(geometry.rotateX(-Math.PI / 2), new MeshStandardMaterial({ color: 0xb8b8b8, flatShading: true }));
}

/** Puts the model's middle at the origin. Gives its radius, and the half width and height that it sweeps as it turns. */
function centre(model: Object3D) {
  const box = new Box3().setFromObject(model);
  model.position.sub(box.getCenter(new Vector3()));
  const half = box.getSize(new Vector3()).multiplyScalar(0.5);
  const wide = Math.hypot(half.x, half.z);
  return { radius: half.length(), wide, high: half.y * Math.cos(ELEVATION) + wide * Math.sin(ELEVATION) };
}

/** The main light goes with the camera, so that no side is seen in the dark. */
function litScene(model: Object3D, camera: PerspectiveCamera): Scene {
  const lamp = new DirectionalLight(0xffffff, 2.6);
  lamp.position.set(-1, 1.5, 2);
  camera.add(lamp, lamp.target);
  return new Scene().add(model, camera, new HemisphereLight(0xffffff, 0x777777, 1.8));
}

async function show(query: URLSearchParams): Promise<void> {
  const model = await loadModel(query.get('m') ?? '');
  const { radius, wide, high } = centre(model);
  const distance = radius * DISTANCE.first;
  const camera = new PerspectiveCamera(40, 1, radius / 10, radius * 20);
  camera.position.setFromSphericalCoords(distance, Math.PI / 2 - ELEVATION, 1);
  const scene = litScene(model, camera);

  const renderer = new WebGLRenderer({ antialias: true });
  renderer.setPixelRatio(Math.min(devicePixelRatio, 2));
  const canvas = document.body.appendChild(renderer.domElement);
  Object.assign(canvas, { role: 'img', ariaLabel: '3D model' });
  const draw = () => renderer.render(scene, camera);

  const controls = new OrbitControls(camera, query.get('i') === '1' ? canvas : null);
  controls.enablePan = false;
  controls.minDistance = radius * DISTANCE.nearest;
  controls.maxDistance = radius * DISTANCE.farthest;
  controls.autoRotate = query.get('r') === '1';
  controls.autoRotateSpeed = 4;
  controls.addEventListener('change', draw);

  const frameModel = () => {
    camera.aspect = innerWidth / innerHeight || 1;
    // The end that swings towards the camera looks larger.
    const halfHeight = Math.max(high * 1.15, (wide * 1.15) / camera.aspect);
    camera.fov = MathUtils.radToDeg(2 * Math.atan(halfHeight / distance));
    camera.updateProjectionMatrix();
    renderer.setSize(innerWidth, innerHeight, false);
    draw();
  };
  addEventListener('resize', frameModel);
  frameModel();

  if (!controls.autoRotate) return;
  let last = performance.now();
  renderer.setAnimationLoop((now) => {
    controls.update(MathUtils.clamp(now - last, 0, 100) / 1000);
    last = now;
  });
}

show(new URLSearchParams(location.search)).then(
  () => sendToApp('LOAD ok'),
  (error) => sendToApp(`ERR ${error instanceof Error ? error.message : error}`),
);
