/*
 * Lays out the pictures by which the figures are checked by eye: close-ups, hit volumes,
 * portraits, line-ups and frames of every clip. Each sheet is a name, a number of columns and a
 * function that makes its shots on demand. The shots all start from a figure's resting item and
 * override its clip, time, place or turn as needed.
 */
import { parse } from 'node:path';
import { times } from '../kit/maths';
import { eightFrames, orbit, type Sheet } from '../review/sheet';
import { type Item, type Overlay, PHONE, type Shot } from '../review/shot';
import { FIGURES, type Figure, SHOOTER, ZOMBIE } from './cast';
import { type HitVolume, SOLDIER_VOLUMES, ZOMBIE_VOLUMES } from './hitVolumes';
import { SHOT_ORIGIN } from './motion/pistol';

/**
 * The first clip in `clips` counts as the resting one, so the order of its keys matters.
 */
const atRest = ({ file, scale, clips }: Figure): Item => ({ file, scale, clip: Object.keys(clips)[0], seconds: 0 });

/**
 * Radii are half sizes, hence the doubling: 0.1 becomes 0.2 across. A cylinder is drawn as the box
 * around it.
 */
const outline = ({ shape, centre, radii: [x, y, z] }: HitVolume): Overlay => ({
  shape: shape === 'cylinder' ? 'box' : shape,
  centre,
  size: [2 * x, 2 * y, 2 * z],
});

function overlaysOf(figure: Figure): Overlay[] {
  // The shooter shows where its shot starts, as a ball 5 cm across, in place of hit volumes.
  if (figure === SHOOTER) return [{ shape: 'ellipsoid', centre: SHOT_ORIGIN, size: [0.05, 0.05, 0.05] }];
  return Object.values<HitVolume>(figure === ZOMBIE ? ZOMBIE_VOLUMES : SOLDIER_VOLUMES).map(outline);
}

const threeSides = (figure: Figure) =>
  [0, 90, 180].map(
    (bearing): Shot => ({
      size: [230, 440],
      orthographic: 2,
      ...orbit([0, 0.92, bearing === 90 ? 0.08 : 0], 5, bearing),
      items: [atRest(figure)],
      overlays: overlaysOf(figure),
    }),
  );

const portrait = (figure: Figure, yaw: number): Shot => ({
  size: [300, 620],
  fov: 24,
  eye: [0, 1.45, 4.8],
  look: [0, 0.9, 0],
  items: [{ ...atRest(figure), rotation: [0, yaw, 0] }],
});

/** All of them side by side, as a player sees them at that distance. */
function lineUp(distance: number, mood: Shot['mood']): Shot {
  // Spacing grows with distance, so the row fills the same width of the picture: 0.8 m apart at 10
  // m, 2 m at 25 m. Subtracting 2.5 centres a row of six.
  const items = FIGURES.map(
    (figure, i): Item => ({ ...atRest(figure), position: [(i - 2.5) * 0.08 * distance, 0, -distance] }),
  );
  return { size: PHONE, mood, label: `${distance} m`, items };
}

const CLIPS_TO_A_SHEET = 5;

function clipSheets(figure: Figure): Sheet[] {
  // Rounded up, so that a last, partly filled page still gets its sheet: 11 clips take three.
  const pages = Math.ceil(Object.keys(figure.clips).length / CLIPS_TO_A_SHEET);
  // Death clips are aimed further forward, at 0.55, because a falling body leaves the spot where
  // it stood.
  const frame = (pose: Pick<Item, 'clip' | 'seconds'>): Shot => ({
    size: [172, 200],
    plain: true,
    fov: 26,
    ...orbit([0, 0.95, pose.clip?.match(/death/i) ? 0.55 : 0.1], 5.4, -55, 6),
    items: [{ ...atRest(figure), ...pose }],
  });
  return times(pages, (page) => ({
    name: `clips-${parse(figure.file).name}-${page + 1}`,
    columns: 8,
    // Eight frames in eight columns give each clip a row of its own.
    tiles: async ({ clipsOf }) =>
      (await clipsOf(figure.file))
        .slice(page * CLIPS_TO_A_SHEET, (page + 1) * CLIPS_TO_A_SHEET)
        .flatMap((clip) => eightFrames(clip, frame)),
  }));
}

/**
 * Taken by position, so reordering FIGURES would put the close-ups on the wrong figures.
 */
const [RIFLEMAN, UNARMED, BLOATED, WINTER] = FIGURES;

/** The moments at which a hand may miss its grip or a part poke through another. */
const CLOSE_UPS: [figure: Figure, clip: string, seconds: number, bearing: number][] = [
  [RIFLEMAN, 'idle', 0, -10],
  [RIFLEMAN, 'fire', 0.6, -70],
  [RIFLEMAN, 'fire', 0.6, 50],
  [RIFLEMAN, 'reload', 0.5, 50],
  [RIFLEMAN, 'hit_chest', 2.4, -60],
  [RIFLEMAN, 'run', 0.2, -20],
  [WINTER, 'salute', 1.2, -10],
  [WINTER, 'hands', 2.5, 20],
  [UNARMED, 'fire', 0.6, -40],
  [UNARMED, 'taunt', 0.6, 30],
  [BLOATED, 'walk', 0.2, 20],
  [BLOATED, 'hit_chest', 0.8, -30],
  [ZOMBIE, 'zombie punching', 1.58, -10],
  [ZOMBIE, 'zombie punching (2)', 1.3, 20],
  [SHOOTER, 'Pistol Idle', 0, -65],
];

const closeUps = () =>
  CLOSE_UPS.map(
    ([figure, clip, seconds, bearing]): Shot => ({
      size: [276, 330],
      plain: true,
      fov: 24,
      label: clip,
      ...orbit([0, 1.36, 0.16], 2.7, bearing, 4),
      items: [{ ...atRest(figure), clip, seconds }],
    }),
  );

export const sheets: Sheet[] = [
  { name: 'figure-close-ups', columns: 5, tiles: closeUps },
  { name: 'figure-volumes', columns: 6, tiles: () => FIGURES.flatMap(threeSides) },
  {
    name: 'figure-portraits',
    columns: 6,
    // The yaw is the outer loop: first everyone from the front at 15 degrees, then everyone from
    // behind at 150.
    tiles: () => [15, 150].flatMap((yaw) => FIGURES.map((figure) => portrait(figure, yaw))),
  },
  { name: 'figure-line-up', columns: 3, tiles: () => [lineUp(10, 'dusk'), lineUp(25, 'dusk'), lineUp(10, 'dark')] },
  ...FIGURES.flatMap(clipSheets),
];
