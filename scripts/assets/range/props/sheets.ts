/*
 * Describes the pictures by which the props are looked over: each sheet has a name, a number of
 * columns and a function that returns its shots. The helpers turn placements into items and
 * shot-stopping rectangles into overlays, so the pictures use the same scale, turn and lift as the
 * range. Shots then add a camera, by orbit or by eye and look. The tiles are functions, so a
 * sheet's shots are made when it is asked for, and one of them first waits for the clips in the
 * tank's file.
 */
import { type Point, times } from '../kit/maths';
import { eightFrames, orbit, type Sheet } from '../review/sheet';
import { type Item, type Overlay, PHONE, type Shot } from '../review/shot';
import { PLACEMENTS, type Placement, ROOM } from './placements';

const TILE = [700, 440] as const;

/**
 * The distance counts away from the viewer, along -Z, so a dist of 18 becomes z = -18.
 */
const standing = ({ file, scale, yaw, anchorY }: Placement, lateral = 0, dist = 0): Item => ({
  file,
  scale,
  position: [lateral, anchorY, -dist],
  rotation: [0, yaw, 0],
});

const figure = (position: Point): Item => ({
  file: 'registry/models/gen_airsofer__m4.glb',
  scale: 92.105263,
  clip: 'idle',
  position,
});

/**
 * Each rectangle becomes a box 1 mm thick that stands on the ground at its own distance.
 */
const occluders = (placement: Placement): Overlay[] =>
  placement.occluders.map(({ dist, lateral, halfW, height }) => ({
    shape: 'box',
    centre: [lateral, height / 2, -dist],
    size: [2 * halfW, height, 0.001],
  }));

/** A prop from four sides, with a figure for scale. */
function allRound(kind: keyof typeof PLACEMENTS, centreHeight: number, distance: number, figureAt: Point): Sheet {
  const items = [standing(PLACEMENTS[kind]), figure(figureAt)];
  const view = (bearing: number, elevation: number): Shot => ({
    size: TILE,
    fov: 30,
    items,
    ...orbit([0, centreHeight, 0], distance, bearing, elevation),
  });
  return { name: `prop-${kind}`, columns: 2, tiles: () => [view(-8, 0), view(55, 10), view(-65, 6), view(205, 30)] };
}

/**
 * Without perspective, a rectangle and the parts before or behind it keep their true sizes, so
 * their outlines can be compared directly.
 */
function cover(placement: Placement): Shot {
  const view = orbit([0, 1.6, 0], 20, 0);
  return { size: TILE, orthographic: 5, items: [standing(placement)], overlays: occluders(placement), ...view };
}

function yard(): Shot[] {
  const items = [standing(PLACEMENTS.containers), figure([1, 0, 24])];
  const overlays = occluders(PLACEMENTS.containers);
  return [
    { size: TILE, items, eye: [0, 1.54, 40], look: [4, 4, 0], fov: 45 },
    { size: TILE, items, eye: [-1, 1.7, 30], look: [7, 2.5, 21], fov: 45 },
    { size: TILE, items, eye: [-14, 16, -42], look: [6, 2, 0], fov: 50 },
    { size: TILE, items, overlays, eye: [0, 24, 50], look: [5, 0, 0], fov: 45 },
  ];
}

function studio(): Shot[] {
  const { width, height, centreX, centreZ } = ROOM.units;
  // Undoes the stretch that the room's builder applies. A wall at centreX + width / 2 units comes
  // back to ROOM.width / 2 metres, and the centre to the origin, which is why the offset is scaled
  // as well.
  const across = ROOM.width / width;
  const room: Item = {
    file: ROOM.file,
    scale: [across, ROOM.height / height, across],
    position: [-centreX * across, 0, -centreZ * across],
  };
  const shot = { mood: 'studio' as const, items: [room, figure([0, 0, 0])] };
  return [
    ...[0, 90, 180, 235].map((bearing) => ({ ...shot, size: PHONE, ...orbit([0, 1, 0], 2.55, bearing, 12) })),
    ...[0, 60, 150, 270].map((bearing) => ({ ...shot, size: [360, 300] as const, ...orbit([0, 1, 0], 4, bearing, 8) })),
  ];
}

function field(): Shot[] {
  const { wall, tank, truck, tower, bridge, bunker, cqb, pine } = PLACEMENTS;
  // The distances run from 18 to 56 m, so the props can be judged against each other in depth. The
  // five pines stand 11 m apart from x = -24 to 20, by turns at 50 and 56 m.
  const items = [
    standing(wall, -5, 18),
    standing(tank, 5, 24),
    standing(truck, -13, 27),
    standing(tower, -1, 36),
    standing(bunker, 13, 28),
    standing(cqb, -12, 44),
    standing(bridge, 11, 44),
    ...times(5, (i) => standing(pine, i * 11 - 24, 50 + (i % 2) * 6)),
    figure([0, 0, -15]),
  ];
  return (['dusk', 'dark'] as const).map((mood) => ({ size: [1400, 480], fov: 26, look: [0, 3.5, -30], mood, items }));
}

export const sheets: Sheet[] = [
  allRound('wall', 1.4, 11, [-4, 0, 0.5]),
  allRound('tank', 1.8, 12, [-3.9, 0, 1.5]),
  allRound('truck', 1.5, 11.5, [-4.1, 0, 1]),
  allRound('tower', 4.8, 21, [-3, 0, 2.5]),
  allRound('bridge', 1.8, 25, [1, 1.4, 0]),
  allRound('bunker', 1.7, 15, [1, 0, 3.8]),
  allRound('cqb', 2.2, 22, [-0.7, 0, 4.4]),
  allRound('pine', 6, 26, [-3, 0, 2]),
  { name: 'prop-containers', columns: 2, tiles: yard },
  {
    name: 'prop-cover',
    columns: 2,
    tiles: () => [PLACEMENTS.wall, PLACEMENTS.truck, PLACEMENTS.tank, PLACEMENTS.tankFront].map(cover),
  },
  {
    name: 'prop-tank-clip',
    columns: 4,
    // The clips come from the built file, so the sheet shows what was written there. The pose is
    // spread after the standing prop, so its fields win over the resting ones.
    tiles: async ({ clipsOf }) =>
      (await clipsOf(PLACEMENTS.tank.file)).flatMap((clip) =>
        eightFrames(clip, (pose) => ({
          size: [350, 320],
          fov: 32,
          items: [{ ...standing(PLACEMENTS.tankFront), ...pose }],
          ...orbit([0, 2.4, 0], 13, 25, 14),
        })),
      ),
  },
  { name: 'prop-room', columns: 4, tiles: studio },
  { name: 'prop-field', columns: 1, tiles: field },
];
