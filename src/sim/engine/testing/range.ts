/** Plays the range as a camera and a finger would. Needs jsdom and Jest's fake timers. */

import { toRad } from '#/core/math';
import { closeStage } from '#/core/navigation/stage';
import { audio } from '#/sim/audio/bus';
import { simOnCameraUpdate, simOnTrackingUpdated } from '#/sim/engine/field/poseIntake';
import { openShootingSim, resetSim } from '#/sim/engine/session';
import { shotLogStore } from '#/sim/engine/shot/shotState';
import { triggerShot } from '#/sim/engine/shot/triggerShot';
import { simRestored } from '#/sim/engine/startup';
import { add, scale, type Vec3 } from '#/sim/engine/vectors';

const FRAME_MS = 20;

interface Look {
  az?: number;
  elev?: number;
  /** The phone's top leans to the right. */
  cant?: number;
  height?: number;
}

export function frame({ az = 0, elev = 0, cant = 0, height = 1.5 }: Look = {}): void {
  const [sinAz, cosAz] = [Math.sin(toRad(az)), Math.cos(toRad(az))];
  const [sinElev, cosElev] = [Math.sin(toRad(elev)), Math.cos(toRad(elev))];
  const upright: Vec3 = [-sinAz * sinElev, cosElev, cosAz * sinElev];
  const right: Vec3 = [cosAz, 0, sinAz];
  simOnCameraUpdate({
    position: [0, height, 0],
    rotation: [elev, -az, -cant],
    forward: [sinAz * cosElev, sinElev, -cosAz * cosElev],
    up: add(scale(upright, Math.cos(toRad(cant))), scale(right, Math.sin(toRad(cant)))),
  });
}

/** Holds the phone still; by default long enough for the aim to follow. */
export function hold(look: Look, ms = 140): void {
  for (let held = 0; held < ms; held += FRAME_MS) {
    jest.advanceTimersByTime(FRAME_MS);
    frame(look);
  }
}

/** Lets the storage and the database answer. */
export const settle = () => jest.advanceTimersByTimeAsync(0);

/** jsdom plays nothing, and says so at length. */
export function muteRange(): void {
  jest.spyOn(audio, 'preload').mockImplementation(() => {});
  jest.spyOn(audio, 'play').mockImplementation(() => {});
}

/** A new visit, with the field anchored straight ahead. */
export async function enterRange(): Promise<void> {
  muteRange();
  closeStage();
  await simRestored;
  resetSim();
  openShootingSim();
  await settle();
  simOnTrackingUpdated(3);
  hold({}, 800);
}

export function fire(look?: Look) {
  if (look) hold(look);
  triggerShot();
  return shotLogStore.get()[0];
}
