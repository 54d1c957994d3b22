/** The props of a running challenge: where they stop shots, and the sounds that they keep up. */
import { createStore } from '#/core/store';
import { audio } from '#/sim/audio/bus';
import type { Movable, WallBox } from '#/sim/engine/records';
import {
  CONTAINERS_OCC_HALF_W,
  CONTAINERS_OCCLUDERS,
  TANK_OCC_HALF_W_FRONT,
  TANK_OCC_HALF_W_SIDE,
  TANK_OCC_HEIGHT,
  TRUCK_OCC_HALF_W,
  TRUCK_OCC_HEIGHT,
  WALL_BASE_Y,
  WALL_HALF_W,
  WALL_HEIGHT,
} from '#/sim/engine/tuning';
import { registryByKey } from '#/sim/registry/registry';

export type PropKind =
  'wall' | 'tank' | 'truck' | 'tower' | 'bridge' | 'pine' | 'bunker' | 'containers' | 'cqb' | 'registry';

export interface ChallengeProp extends Movable {
  id: number;
  kind: PropKind;
  dist: number;
  lateral: number;
  base?: number;
  yaw?: number;
  scale?: number;
  /** Only for trees. */
  height?: number;
  /** "front" turns a tank toward the shooter. */
  facing?: string;
  registryKey?: string;
}

export const challengePropsStore = createStore<ChallengeProp[]>([]);
export const useChallengeProps = challengePropsStore.use;

const registryEntryOf = ({ kind, registryKey }: ChallengeProp) =>
  kind === 'registry' ? registryByKey(registryKey) : undefined;

function boxesOf(prop: ChallengeProp): WallBox[] {
  const at = { dist: prop.dist, lateral: prop.lateral, base: WALL_BASE_Y };
  switch (prop.kind) {
    case 'wall':
      return [{ ...at, halfW: WALL_HALF_W, height: WALL_HEIGHT }];
    case 'truck':
      return [{ ...at, halfW: TRUCK_OCC_HALF_W, height: TRUCK_OCC_HEIGHT }];
    case 'tank': {
      const halfW = prop.facing === 'front' ? TANK_OCC_HALF_W_FRONT : TANK_OCC_HALF_W_SIDE;
      return [{ ...at, halfW, height: TANK_OCC_HEIGHT }];
    }
    case 'containers':
      return CONTAINERS_OCCLUDERS.map(([dist, lateral, height]) => ({
        dist: at.dist + dist,
        lateral: at.lateral + lateral,
        base: at.base,
        halfW: CONTAINERS_OCC_HALF_W,
        height,
        sound: 'sim.impact.plate',
      }));
    default: {
      const entry = registryEntryOf(prop);
      if (entry?.family !== 'prop' || !entry.halfW) return [];
      const sound = entry.sounds?.impact ? `sim.registry.${entry.key}.impact` : 'sim.impact.wall';
      return [{ ...at, halfW: entry.halfW, height: entry.height, sound }];
    }
  }
}

/** A prop that moves leaves its boxes where it started. */
export const challengeWallBoxes = (): WallBox[] => challengePropsStore.get().flatMap(boxesOf);

let runningAmbients = new Set<string>();

function runAmbients(wanted: Set<string>): void {
  for (const name of runningAmbients) if (!wanted.has(name)) audio.stop(name);
  for (const name of wanted) if (!runningAmbients.has(name)) audio.startLoop(name, { restart: false });
  runningAmbients = wanted;
}

/** One loop for each kind of model on the field that has one. */
export function syncRegistryAmbient(): void {
  const entries = challengePropsStore.get().map(registryEntryOf);
  runAmbients(new Set(entries.flatMap((entry) => (entry?.sounds?.ambient ? `sim.registry.${entry.key}.ambient` : []))));
}

export const stopRegistryAmbient = (): void => runAmbients(new Set());
