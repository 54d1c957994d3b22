/** How the range draws each prop, and where it stops shots. The models are made to these figures. */
import * as tuning from '#/sim/engine/tuning';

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

/** Row by row from the left: a container's paint follows from its place in this list. */
const STACKS = tuning.CONTAINERS_OCCLUDERS.map(([dist, lateral, height]) => ({
  dist,
  lateral,
  halfW: tuning.CONTAINERS_OCC_HALF_W,
  height,
})).sort((a, b) => a.dist - b.dist || a.lateral - b.lateral);

const centred = (halfW: number, height: number): Occluder[] => [{ dist: 0, lateral: 0, halfW, height }];

const rangeFile = (name: string) => `shooting-sim/models/${name}.glb`;

const placed = (file: string, scale: number, yaw: number, anchorY: number, occluders: Occluder[] = []): Placement => ({
  file,
  scale,
  yaw,
  anchorY,
  occluders,
});

const tank = (yaw: number, halfW: number) =>
  placed(rangeFile('tank_02'), tuning.TANK_SCALE, yaw, tuning.TANK_ANCHOR_Y, centred(halfW, tuning.TANK_OCC_HEIGHT));

export const PLACEMENTS = {
  wall: placed(
    rangeFile('wall'),
    tuning.WALL_SCALE,
    0,
    tuning.WALL_ANCHOR_Y,
    centred(tuning.WALL_HALF_W, tuning.WALL_HEIGHT),
  ),
  tank: tank(tuning.TANK_YAW_SIDE, tuning.TANK_OCC_HALF_W_SIDE),
  tankFront: tank(tuning.TANK_YAW_FRONT, tuning.TANK_OCC_HALF_W_FRONT),
  truck: placed(
    'registry/models/bundeswehr.glb',
    tuning.TRUCK_SCALE,
    tuning.TRUCK_YAW,
    tuning.TRUCK_ANCHOR_Y,
    centred(tuning.TRUCK_OCC_HALF_W, tuning.TRUCK_OCC_HEIGHT),
  ),
  containers: placed(
    rangeFile('containers'),
    tuning.CONTAINERS_SCALE,
    tuning.CONTAINERS_YAW,
    tuning.CONTAINERS_ANCHOR_Y,
    STACKS,
  ),
  pine: placed(rangeFile('pine'), tuning.PINE_SCALE, tuning.PINE_YAW, tuning.PINE_ANCHOR_Y),
  tower: placed(rangeFile('tower'), tuning.TOWER_SCALE, tuning.TOWER_YAW, tuning.TOWER_ANCHOR_Y),
  bridge: placed(rangeFile('bridge'), tuning.BRIDGE_SCALE, tuning.BRIDGE_YAW, tuning.BRIDGE_ANCHOR_Y),
  bunker: placed(rangeFile('bunker'), tuning.BUNKER_SCALE, tuning.BUNKER_YAW, tuning.BUNKER_ANCHOR_Y),
  cqb: placed(rangeFile('cqb'), tuning.CQB_SCALE, tuning.CQB_YAW, tuning.CQB_ANCHOR_Y),
};

export const REGISTRY_TANK_FILE = 'registry/models/tank_02.glb';

/** The studio squeezes the room's own units to a square of `width` under a ceiling of `height` metres. */
export const ROOM = {
  file: 'ar/brick_room.glb',
  width: 4,
  height: 2.4,
  units: { width: 9.958, height: 3.854, centreX: 0.045, centreZ: -0.429 },
};
