/** The whole range, with the models of every group in it. */
import { radians } from '../kit/maths';
import type { Sheet } from '../review/sheet';
import { type Item, PHONE, type Shot } from '../review/shot';
import { EYE_HEIGHT } from './panorama';

const model = (name: string, scale: number): Item => ({ file: `shooting-sim/models/${name}.glb`, scale });

const SOLDIER: Item = { file: 'registry/models/gen_airsofer__m4.glb', scale: 92.105263 };
const ZOMBIE = model('zombie', 91);
const RIFLE: Item = {
  ...model('m4', 0.037),
  held: true,
  position: [0, -0.14, -0.35],
  rotation: [0, 180, 0],
  clip: 'M4_Idle',
};

/**
 * Ahead is the negative z axis, so a distance of 24 becomes z = -24. The new position and rotation
 * come after the spread, so they replace any that the item had.
 */
function standing(item: Item, lateral: number, distance: number, yaw = 0, lift = 0): Item {
  return { ...item, position: [lateral, lift, -distance], rotation: [0, yaw, 0] };
}

// biome-ignore format: lateral and distance
const PINES = [[-5.6, 24], [7.4, 31], [-9, 42], [11.5, 50], [-6.5, 58], [-14, 62], [9, 66], [16, 72], [-11, 76]].map(
  ([lateral, distance], i) => standing(model('pine', 0.039 * (0.75 + ((i * 7) % 5) * 0.07)), lateral, distance, i * 67),
);

/**
 * One model serves for all; each entry spreads SOLDIER into a new object, so a clip set on one man
 * never reaches another.
 */
const SQUAD = [
  standing({ ...SOLDIER, clip: 'walk', seconds: 0.1 }, -0.8, 6, 20),
  standing({ ...SOLDIER, clip: 'idle' }, 1.9, 10, -15),
  standing({ ...SOLDIER, clip: 'idle', seconds: 1 }, 0.2, 15),
  standing({ ...SOLDIER, clip: 'walk', seconds: 0.4 }, -3.6, 17, 90),
  standing({ ...SOLDIER, clip: 'hit_chest', seconds: 1.8 }, 1.7, 24),
  standing({ ...SOLDIER, clip: 'walk', seconds: 0.7 }, -0.6, 45, -90),
  standing({ ...SOLDIER, clip: 'idle' }, -2, 70),
];

// biome-ignore format: lateral and distance
const HORDE = [[-0.45, 4.6], [1.1, 9], [0.2, 16], [-3, 20]].map(
  ([lateral, distance], i) => standing({ ...ZOMBIE, clip: 'walking', seconds: i * 0.3 }, lateral, distance, 14 - i * 12),
);

/**
 * PINES also stands in the dark tile and in the horizon views as the same objects, so moving a
 * tree here changes those pictures too.
 */
const FIELD = [
  ...PINES,
  ...SQUAD,
  standing(model('wall', 0.033), 7.5, 27, -20, 0.08),
  standing(model('tank_02', 1), -6, 50, 90, 0.27),
  standing(model('tower', 0.69), 5, 62, 0, -0.794),
];

/**
 * A point one unit out from the vertical axis: bearing 0 gives x = 0 and z = -1, bearing 90 gives
 * x = 1 and z = 0. Seen from eye height on that axis, `rise` is the tangent of the angle, so 0.1
 * looks up by about 5.7°.
 */
const facing = (bearing: number, rise = 0): Shot['look'] => [
  Math.sin(radians(bearing)),
  EYE_HEIGHT + rise,
  -Math.cos(radians(bearing)),
];

const allRound = (mood: Shot['mood']) =>
  [0, 90, 180, 270].map((bearing): Shot => {
    return { size: [700, 340], fov: 54, mood, items: PINES, look: facing(bearing, 0.1), label: `${bearing}°` };
  });

export const sheets: Sheet[] = [
  {
    name: 'range',
    columns: 4,
    // From the origin, bearing 2.3 falls between the soldiers at 0.2 by 15 (0.8°) and at 1.7 by 24
    // (4.1°), so moving either man may call for a new bearing in the 4× view.
    tiles: () => [
      { size: PHONE, items: [...FIELD, RIFLE] },
      { size: PHONE, items: FIELD, fov: 15.3, look: facing(2.3, -0.01), label: '4×' },
      { size: PHONE, items: [...PINES, ...HORDE, RIFLE], mood: 'dark' },
      { size: PHONE, items: FIELD, eye: [0, 14, 10], look: [0, 10, -10], label: 'drone' },
    ],
  },
  { name: 'horizon', columns: 2, tiles: () => [...allRound('dusk'), ...allRound('dark')] },
];
