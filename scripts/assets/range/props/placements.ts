/** How the range draws each prop, and where it stops shots. The models are made to these figures. */

/** An upright rectangle that faces the shooter, in metres from the prop's anchor. */
export interface Occluder {
  dist: number;
  lateral: number;
  halfW: number;
  height: number;
}

export interface Placement {
  /** Below assets/. */
  file: string;
  scale: number;
  yaw: number;
  anchorY: number;
  occluders: Occluder[];
}

/** The container yard, row by row: the row's distance, then the lateral offset and height of each stack. */
// biome-ignore format: one row to a line
const YARD: [dist: number, stacks: [lateral: number, height: number][]][] = [
  [-22, [[4, 2.6], [8, 2.6], [12, 7.7], [16, 2.6], [20, 2.6]]],
  [-18, [[-16, 2.6], [8, 2.6], [12, 7.7], [16, 2.6], [20, 2.6]]],
  [-14, [[-16, 2.6], [8, 5.1], [12, 5.2], [16, 2.6]]],
  [-10, [[-24, 2.6], [-20, 5.2], [-16, 5.2], [-12, 2.5], [8, 5.1], [16, 5.2], [28, 2.6], [32, 5.3], [36, 2.6]]],
  [-6, [[-20, 2.6]]],
  [-2, [[-20, 5.2], [28, 2.6], [32, 2.6], [40, 2.6]]],
  [2, [[4, 5.4], [8, 5.2], [12, 5.2]]],
  [10, [[0, 7.8], [4, 5.2], [8, 7.8], [24, 2.6], [28, 2.6]]],
  [14, [[-28, 5.1], [-24, 2.6], [-20, 10.3], [-16, 15.6], [-12, 10.4], [24, 2.6], [28, 2.6]]],
  [18, [[-28, 5.1], [-24, 2.6], [-20, 10.3], [-16, 15.6], [-12, 10.4], [-8, 5.2], [20, 7.8], [24, 13], [28, 10.4], [32, 5.2]]],
  [22, [[20, 7.8], [24, 13], [28, 10.4], [32, 5.1], [36, 2.6]]],
];

const STACKS = YARD.flatMap(([dist, stacks]) =>
  stacks.map(([lateral, height]) => ({ dist, lateral, halfW: 2, height })),
);

const centred = (halfW: number, height: number): Occluder[] => [{ dist: 0, lateral: 0, halfW, height }];

const rangeFile = (name: string) => `shooting-sim/models/${name}.glb`;

export const PLACEMENTS = {
  wall: { file: rangeFile('wall'), scale: 0.033, yaw: 0, anchorY: 0.08, occluders: centred(3.306435, 2.7112767) },
  tank: { file: rangeFile('tank_02'), scale: 1, yaw: 90, anchorY: 0.27, occluders: centred(3.15, 3) },
  tankFront: { file: rangeFile('tank_02'), scale: 1, yaw: 0, anchorY: 0.27, occluders: centred(1.8, 3) },
  truck: {
    file: 'registry/models/bundeswehr.glb',
    scale: 0.040123,
    yaw: 90,
    anchorY: 0.5819,
    occluders: centred(3.6, 2.75),
  },
  containers: { file: rangeFile('containers'), scale: 32, yaw: -90, anchorY: 0, occluders: STACKS },
  pine: { file: rangeFile('pine'), scale: 0.039, yaw: 0, anchorY: 0, occluders: [] },
  tower: { file: rangeFile('tower'), scale: 0.69, yaw: 0, anchorY: -0.794, occluders: [] },
  bridge: { file: rangeFile('bridge'), scale: 0.318, yaw: 90, anchorY: 0, occluders: [] },
  bunker: { file: rangeFile('bunker'), scale: 0.668, yaw: 0, anchorY: 0.297, occluders: [] },
  cqb: { file: rangeFile('cqb'), scale: 0.7, yaw: 0, anchorY: 0.006, occluders: [] },
} satisfies Record<string, Placement>;

export const REGISTRY_TANK_FILE = 'registry/models/tank_02.glb';

/** The studio squeezes the room's own units to a square of `width` under a ceiling of `height` metres. */
export const ROOM = {
  file: 'ar/brick_room.glb',
  width: 4,
  height: 2.4,
  units: { width: 9.958, height: 3.854, centreX: 0.045, centreZ: -0.429 },
};
