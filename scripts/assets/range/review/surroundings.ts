/** The app's own lights, sky and floor, with nothing added: no fog, no cast shadows, no tone mapping. */
import {
  AmbientLight,
  DirectionalLight,
  GridHelper,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  SphereGeometry,
  SRGBColorSpace,
  type Texture,
  TextureLoader,
  type Vector3,
} from 'three';
import type { Point } from '../kit/maths';
import { DARK, DUSK } from '../scenery/themes';
import type { Mood } from './shot';

type Outdoors = Exclude<Mood, 'studio'>;

/**
 * An entry without a direction is ambient light. A direction is the way that the light travels,
 * not where it comes from.
 */
const LIGHTS: Record<Mood, [colour: string, units: number, direction?: Point][]> = {
  dusk: [
    ['#fff3e4', 280],
    ['#ffe1ae', 1150, [-0.5, -0.62, -0.5]],
    ['#9fb6d9', 360, [0.45, -0.35, 0.55]],
  ],
  dark: [
    ['#6A74A0', 420],
    ['#AAB0D8', 820, [0, -1, -0.4]],
  ],
  studio: [
    ['#ffffff', 600],
    ['#ffffff', 1200, [0, -1, 0.25]],
  ],
};

const FLOOR_COLOURS: Record<Outdoors, string> = { dusk: DUSK.floor, dark: DARK.floor };

export function lights(mood: Mood): Object3D[] {
  return LIGHTS[mood].map(([colour, units, direction]) => {
    // Three's diffuse surfaces divide by pi, so 1000 units falling straight on a surface give back
    // its own colour. 1150 units become about 3.61.
    const intensity = (units / 1000) * Math.PI;
    if (!direction) return new AmbientLight(colour, intensity);
    const light = new DirectionalLight(colour, intensity);
    // A directional light shines from its position towards the origin, hence the reversal: [0, -1,
    // -0.4] puts the lamp at [0, 1, 0.4], above and a little behind.
    light.position.set(...direction).negate();
    return light;
  });
}

const skies: Partial<Record<Outdoors, Texture>> = {};
// Seen from inside, with the middle of the picture downrange.
const dome = new SphereGeometry(400, 96, 48).scale(-1, 1, 1).rotateY(-Math.PI / 2);
/**
 * Reaches from 6 m behind the origin to 102.6 m downrange, 1 cm above zero.
 */
const ground = new PlaneGeometry(100, 108.6).rotateX(-Math.PI / 2).translate(0, 0.01, -48.3);

export async function outdoors(mood: Outdoors, eye: Vector3): Promise<Object3D[]> {
  skies[mood] ??= await new TextureLoader().loadAsync(`ar/sim_sky_${mood}.jpg`);
  // Without this mark the picture's values would be taken for linear light and come out too pale.
  skies[mood].colorSpace = SRGBColorSpace;
  const sky = new Mesh(dome, new MeshBasicMaterial({ map: skies[mood], depthWrite: false }));
  // The dome moves with the eye, so each bearing in the picture stays true wherever a shot is
  // taken from.
  sky.position.copy(eye);
  const paint = new MeshBasicMaterial({ color: FLOOR_COLOURS[mood], opacity: 0.55, transparent: true });
  paint.depthWrite = false;
  const floor = new Mesh(ground, paint);
  // Before the contact shadows, or the floor washes them out.
  sky.renderOrder = -1;
  floor.renderOrder = -1;
  return [sky, floor];
}

export const metreGrid = () => new GridHelper(100, 100, '#30343c', '#767c88');
