/** Which view is shown, and where the walker and the drone are. Inputs are stick deflections, −1 to 1. */
import { clamp, toRad } from '#/core/math';
import { createStore } from '#/core/store';
import {
  DRON_ALT_MAX,
  DRON_ALT_MIN,
  DRON_ALT_SIGN,
  DRON_ALT_SPEED,
  DRON_ALT_START,
  DRON_FWD_SIGN,
  DRON_MOVE_SPEED,
  DRON_STRAFE_SIGN,
  DRON_X_LIMIT,
  DRON_YAW_SIGN,
  DRON_YAW_SPEED,
  DRON_Z_MAX,
  DRON_Z_MIN,
  WALK_INVERT_FWD,
  WALK_INVERT_STRAFE,
  WALK_PITCH_MAX,
  WALK_PITCH_MIN,
  WALK_PITCH_SIGN,
  WALK_PITCH_SPEED,
  WALK_REACH,
  WALK_ROT_SIGN,
  WALK_ROT_SPEED,
  WALK_SPEED,
} from '#/sim/engine/tuning';
import { yawFromForward } from './frame';
import { aimStore, entryPoseStore } from './poseState';

export type SimView = 'fp' | 'walk' | 'dron';

export const viewStore = createStore<SimView>('fp');
export const useSimView = viewStore.use;
export const getSimView = viewStore.get;

/** Metres in the field frame, and a heading in degrees. */
interface Stand {
  ox: number;
  oz: number;
  oyaw: number;
}

export interface DronePose extends Stand {
  alt: number;
}

export interface WalkPose extends Stand {
  opitch: number;
}

/** A heading of 0 faces downrange. */
function stepFrom({ ox, oz }: Stand, headingRad: number, forwardM: number, rightM: number) {
  const sin = Math.sin(headingRad);
  const cos = Math.cos(headingRad);
  return { x: ox + sin * forwardM + cos * rightM, z: oz - cos * forwardM + sin * rightM };
}

const DRONE_START: DronePose = { ox: 0, oz: 0, oyaw: 0, alt: DRON_ALT_START };

export const droneStore = createStore(DRONE_START);
export const useDronePose = droneStore.use;
export const getDronePose = droneStore.get;
export const setDronePose = droneStore.patch;
export const resetDrone = () => droneStore.set(DRONE_START);

export function droneMove(forward: number, strafe: number): void {
  const drone = droneStore.get();
  const forwardM = forward * DRON_FWD_SIGN * DRON_MOVE_SPEED;
  const rightM = strafe * DRON_STRAFE_SIGN * DRON_MOVE_SPEED;
  const { x, z } = stepFrom(drone, toRad(drone.oyaw), forwardM, rightM);
  droneStore.patch({ ox: clamp(x, -DRON_X_LIMIT, DRON_X_LIMIT), oz: clamp(z, DRON_Z_MIN, DRON_Z_MAX) });
}

export function droneLook(turn: number, climb: number): void {
  const { oyaw, alt } = droneStore.get();
  droneStore.patch({
    oyaw: (oyaw + turn * DRON_YAW_SIGN * DRON_YAW_SPEED) % 360,
    alt: clamp(alt + climb * DRON_ALT_SIGN * DRON_ALT_SPEED, DRON_ALT_MIN, DRON_ALT_MAX),
  });
}

/** Beside the shooter, whose figure stands at the field's origin. */
const WALK_START: WalkPose = { ox: 1, oz: 0, oyaw: 0, opitch: 0 };

export const walkStore = createStore(WALK_START);
export const useWalk = walkStore.use;
export const resetWalk = () => walkStore.set(WALK_START);

export function walkRotate(turn: number): void {
  walkStore.patch({ oyaw: (walkStore.get().oyaw + turn * WALK_ROT_SIGN * WALK_ROT_SPEED) % 360 });
}

export function walkPitch(tilt: number): void {
  const opitch = walkStore.get().opitch + tilt * WALK_PITCH_SIGN * WALK_PITCH_SPEED;
  walkStore.patch({ opitch: clamp(opitch, WALK_PITCH_MIN, WALK_PITCH_MAX) });
}

/** Forward is where the walker looks: the phone's own turn counts as well as the stick's. */
export function walkMove(forward: number, strafe: number): void {
  const entry = entryPoseStore.get();
  if (!entry) return;
  const walker = walkStore.get();
  const headingRad = yawFromForward(aimStore.get().fwd) - entry.yawRad - toRad(walker.oyaw);
  const forwardM = (WALK_INVERT_FWD ? -forward : forward) * WALK_SPEED;
  const rightM = (WALK_INVERT_STRAFE ? -strafe : strafe) * WALK_SPEED;
  const { x, z } = stepFrom(walker, headingRad, forwardM, rightM);
  walkStore.patch({ ox: clamp(x, -WALK_REACH, WALK_REACH), oz: clamp(z, -WALK_REACH, WALK_REACH) });
}

/** How far the sticks have turned the present view away from where the camera looks, in degrees. */
export function useStickTurn(): { right: number; up: number } {
  const view = useSimView();
  const walker = useWalk();
  const drone = useDronePose();
  if (view === 'walk') return { right: -walker.oyaw, up: walker.opitch };
  return { right: view === 'dron' ? drone.oyaw : 0, up: 0 };
}
