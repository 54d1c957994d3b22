import { orbit, type Sheet } from '../review/sheet';

const wormhole = {
  file: 'server/wormhole_concept.glb',
  scale: 0.5,
  position: [0, 0.851, 0],
  clip: 'Animation',
} as const;
const eye = { file: 'server/flying_eye.glb', scale: 1, clip: 'fly' };

// biome-ignore format: one table
const VIEWS = [[0, 0], [0, 22], [35, 15], [80, 10]];

export const sheets: Sheet[] = [
  {
    name: 'catalogue',
    columns: 4,
    tiles: () =>
      [
        { item: wormhole, height: 0.85, distance: 3.6 },
        { item: eye, height: 0.45, distance: 1.9 },
      ].flatMap(({ item, height, distance }) =>
        VIEWS.map(([bearing, elevation], index) => ({
          size: [350, 420],
          fov: 45,
          mood: 'studio',
          plain: true,
          ...orbit([0, height, 0], distance, bearing, elevation),
          items: [{ ...item, seconds: index * 0.17 }],
        })),
      ),
  },
];
