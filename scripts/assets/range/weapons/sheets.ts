/*
 * Lays out the pictures by which the weapons are checked: as the player sees them, from around,
 * and frame by frame through their clips. The list of weapons comes from `PLACEMENTS`, so a new
 * one there gets its tiles and its two clip sheets without a change here. Tiles that depend on a
 * model's clips or bones ask the inspector first and are therefore asynchronous.
 */
import { times } from '../kit/maths';
import { eightFrames, type Inspector, orbit, type Sheet } from '../review/sheet';
import { type Item, PHONE, type Shot } from '../review/shot';
import { PLACEMENTS } from './placements';

/**
 * The placement is spread into the item, so the pictures use the range's own numbers.
 */
const WEAPONS = Object.entries(PLACEMENTS).map(([key, placement]) => ({
  key,
  item: { file: `shooting-sim/models/${key}.glb`, held: true, ...placement } satisfies Item,
}));

const SMALL_PHONE = [174, 377] as const;

async function clipFrames(item: Item, { clipsOf }: Inspector): Promise<Shot[]> {
  const clips = await clipsOf(item.file);
  return clips.flatMap((clip) => eightFrames(clip, (pose) => ({ size: SMALL_PHONE, items: [{ ...item, ...pose }] })));
}

/** Eight frames miss most of what the hands do in a reload. */
async function reloadFrames(item: Item, { clipsOf }: Inspector): Promise<Shot[]> {
  // A reload is known by its name alone; a clip without this word in it gets no such frames.
  const reloads = (await clipsOf(item.file)).filter(({ name }) => name.includes('Reload'));
  return reloads.flatMap(({ name, seconds: length }) =>
    times(24, (frame): Shot => {
      // Divides by 25 to leave out both ends, where the weapon is at rest. A clip of 2.6 s is
      // shown from 0.104 to 2.496 s, in three rows of eight.
      const seconds = (length * (frame + 1)) / 25;
      return { size: SMALL_PHONE, label: seconds.toFixed(2), items: [{ ...item, clip: name, seconds }] };
    }),
  );
}

/** Calibration lets the player turn a weapon, so its far side and the hands on it must hold up too. */
async function fromAround(item: Item, { measure }: Inspector): Promise<Shot[]> {
  // The later fields override the placement's position; its rotation and scale stay.
  const loose: Item = { ...item, held: false, position: [0, 1.5, 0] };
  const { bones } = await measure(loose);
  // Muzzle to weapon bone. A longer weapon is seen from further off: 0.5 gives 1.6 below.
  const reach = Math.hypot(...bones.muzzle.map((value, axis) => value - bones.weapon[axis]));
  return [-75, 105, -130].map((bearing) => ({
    size: [460, 320],
    plain: true,
    fov: 20,
    ...orbit(bones.magazine, 0.6 + reach * 2, bearing, 12),
    items: [loose],
  }));
}

export const sheets: Sheet[] = [
  {
    name: 'weapon-views',
    columns: 3,
    tiles: () => WEAPONS.map(({ item }) => ({ size: PHONE, hud: true, items: [item] })),
  },
  {
    name: 'weapon-wide',
    columns: 2,
    tiles: () => WEAPONS.map(({ item }) => ({ size: [690, 390], mood: 'dark', items: [item] })),
  },
  {
    name: 'weapon-grips',
    columns: 3,
    tiles: async (inspector) => (await Promise.all(WEAPONS.map(({ item }) => fromAround(item, inspector)))).flat(),
  },
  ...WEAPONS.flatMap(({ key, item }): Sheet[] => [
    { name: `${key}-clips`, columns: 8, tiles: (inspector) => clipFrames(item, inspector) },
    { name: `${key}-reload`, columns: 8, tiles: (inspector) => reloadFrames(item, inspector) },
  ]),
];
