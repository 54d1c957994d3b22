/*
 * Decides where the model stands and which way it faces, and keeps the user's adjustments. Each
 * placement ends in onPlaced, which stores the point and then works out facing and distance from
 * the camera's pose. The forced floor computes such a point itself, and the studio uses it after
 * putting back the subject's own scale and height. Changes made through nudge are saved after a
 * delay, so a save that still waits has to be carried out while the old subject is current.
 */
import { normDeg } from '#/ballistics/angles';
import { clamp, roundTo, toDeg, toRad } from '#/core/math';
import { quietly } from '#/core/quietly';
import { batch } from '#/core/store';
import type { Vector } from '#/platform/ar/contract';
import { navRef, sceneRef } from '#/sim/ar/handles';
import {
  FLOOR_DROP,
  FORCE_FLOOR_DIST_M,
  STUDIO_MOVE_INVERT_X,
  STUDIO_MOVE_INVERT_Z,
  STUDIO_MOVE_MAX,
  STUDIO_MOVE_SPEED,
  STUDIO_ROT_SPEED,
} from './constants';
import {
  type ArCtrl,
  getCtrl,
  getSubject,
  reveal,
  revealedStore,
  selectorNonceStore,
  setCtrl,
  studioMoveStore,
  studioStore,
  studioYawStore,
  tapWorldStore,
} from './state';
import { saveArCalibration } from './subjects';

const SAVE_DELAY_MS = 400;
const AT_ORIGIN = { position: [0, 0, 0], forward: [0, 0, -1] } as const;

let pendingSave: ReturnType<typeof setTimeout> | null = null;

/** Call it before the subject or its values are replaced. */
export function savePendingPlacement(): void {
  if (pendingSave === null) return;
  clearTimeout(pendingSave);
  pendingSave = null;
  // The key and the values are read now and not when the change was made, so after a swap of
  // subjects the old one's change would be lost.
  void saveArCalibration(getSubject().key, getCtrl());
}

/** A change by the user, which the subject keeps unless it was made in the studio. */
export function nudge(change: Partial<ArCtrl>): void {
  setCtrl(change);
  if (studioStore.get()) return;
  // Each change restarts the wait, so a row of quick ones ends in a single save 400 ms after the
  // last.
  if (pendingSave !== null) clearTimeout(pendingSave);
  pendingSave = setTimeout(savePendingPlacement, SAVE_DELAY_MS);
}

/** Null when the engine can't tell. */
async function cameraPose(): Promise<{ position: Vector; forward: Vector } | null> {
  try {
    return (await sceneRef.current?.getCameraPose()) ?? AT_ORIGIN;
  } catch {
    return null;
  }
}

export async function onPlaced(spot: Vector): Promise<void> {
  tapWorldStore.set(spot);
  const camera = await cameraPose();
  if (!camera) return;
  const dx = camera.position[0] - spot[0];
  const dz = camera.position[2] - spot[2];
  const distance = roundTo(Math.hypot(dx, dz), 1);
  // With x as the first argument, 0 degrees faces +z. A camera at the origin and a spot at [0, 0,
  // -2] give dx 0 and dz 2, so a yaw of 0 and a distance of 2.
  setCtrl({ faceYaw: roundTo(toDeg(Math.atan2(dx, dz)), 1), placedDist: distance, distance });
}

function centreStudio(): void {
  studioMoveStore.set([0, 0]);
  studioYawStore.set(0);
}

/** Places the model ahead of the camera, on the floor that a standing person has. */
export async function forceFloor(): Promise<void> {
  centreStudio();
  const { position, forward } = (await cameraPose()) ?? AT_ORIGIN;
  const [x, y, z] = position;
  // Stretches the step so the distance over the ground stays the same when the camera is tilted: a
  // level part of 0.5 doubles the reach. Looking straight down leaves no level part, and the 1
  // prevents a division by zero.
  const reach = FORCE_FLOOR_DIST_M / (Math.hypot(forward[0], forward[2]) || 1);
  void onPlaced([x + forward[0] * reach, y + FLOOR_DROP, z + forward[2] * reach]);
}

/** Takes the model off the floor and offers the planes anew. */
export function rearm({ revealed }: { revealed: boolean }): void {
  batch(() => {
    tapWorldStore.set(null);
    selectorNonceStore.set((nonce) => nonce + 1);
    revealedStore.set(revealed);
  });
}

export function replaceOnPlane(): void {
  quietly(() => navRef.current?.resetAnchors());
  rearm({ revealed: false });
}

export async function establishStudio(): Promise<void> {
  const { scale0, height0 } = getSubject();
  setCtrl({ scale: scale0, height: height0, rotY: 0 });
  await forceFloor();
  reveal();
}

export function enterStudio(): Promise<void> {
  // Has to come first, as establishStudio overwrites scale, height and rotation, and the waiting
  // timer would save those.
  savePendingPlacement();
  void studioStore.set(true);
  return establishStudio();
}

export function exitStudio(): void {
  batch(() => {
    void studioStore.set(false);
    centreStudio();
    rearm({ revealed: false });
  });
}

/** The room moves against the stick, which feels like walking through it. */
export function panStudio(forward: number, right: number, yawDeg: number, speed = STUDIO_MOVE_SPEED): void {
  const sin = Math.sin(toRad(yawDeg));
  const cos = Math.cos(toRad(yawDeg));
  const dx = (sin * forward - cos * (STUDIO_MOVE_INVERT_X ? -right : right)) * speed;
  const dz = (cos * forward + sin * (STUDIO_MOVE_INVERT_Z ? -right : right)) * speed;
  const within = (metres: number) => clamp(metres, -STUDIO_MOVE_MAX, STUDIO_MOVE_MAX);
  studioMoveStore.set(([x, z]) => [within(x + dx), within(z + dz)]);
}

export const rotateStudio = (x: number) => studioYawStore.set((yaw) => normDeg(yaw + STUDIO_ROT_SPEED * x));
