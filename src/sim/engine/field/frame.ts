/** From the camera in the AR world to angles and places on the field. */
import { normDeg } from '#/ballistics/angles';
import { toDeg, toRad } from '#/core/math';
import type { AimPose, EntryPose } from '#/sim/engine/records';
import type { ANCHOR } from '#/sim/engine/tuning';
import { add, cross, dot, normalize, scale, sub, turnRight, type Vec3 } from '#/sim/engine/vectors';

/** Radians: 0 along −Z, positive to the right. */
export const yawFromForward = (fwd: Vec3): number => Math.atan2(fwd[0], -fwd[2]);

export const elevationDeg = (fwd: Vec3): number => toDeg(Math.atan2(fwd[1], Math.hypot(fwd[0], fwd[2])));

/** Right of downrange, in [−180, 180); 0 until the field is anchored. */
export const fieldAzimuthDeg = (fwd: Vec3, entry: EntryPose | null): number =>
  entry ? normDeg(toDeg(yawFromForward(fwd) - entry.yawRad) + 180) - 180 : 0;

/** Positive when the top leans right. Straight up or down there is no horizon to lean against. */
export function cantDeg(fwd: Vec3, up: Vec3): number {
  const ahead = normalize(fwd);
  const level = Math.hypot(ahead[0], ahead[2]);
  if (!(level >= 0.0001)) return 0;
  const right: Vec3 = [-ahead[2] / level, 0, ahead[0] / level];
  return toDeg(Math.atan2(dot(up, right), dot(up, cross(right, ahead)))) || 0;
}

export function worldToField(point: Vec3, entry: EntryPose, liveCamY: number, floorDrop: number): Vec3 {
  const origin: Vec3 = [entry.pos[0], liveCamY - floorDrop, entry.pos[2]];
  return turnRight(sub(point, origin), -entry.yawRad);
}

/** Where a shot starts while the field is not anchored: a fixed point that turns with the aim. */
export const shotOriginFor = (azDeg: number, point: Vec3): Vec3 => turnRight(point, toRad(azDeg));

/** Where a shot starts without a sight: under the muzzle mark on the screen. */
export function muzzleAnchorField(
  aim: AimPose,
  entry: EntryPose,
  liveCamY: number,
  floorDrop: number,
  { fwdM, ndcY, tanHalfV }: typeof ANCHOR,
): Vec3 {
  const fromCamera = add(scale(aim.fwd, fwdM), scale(aim.up, ndcY * fwdM * tanHalfV));
  return worldToField(add(aim.pos, fromCamera), entry, liveCamY, floorDrop);
}

/** Where a shot starts when the camera looks through a sight. */
export function scopeMuzzleField(
  aim: AimPose,
  entry: EntryPose,
  liveCamY: number,
  floorDrop: number,
  sightHeightM: number,
): Vec3 {
  return worldToField(sub(aim.pos, scale(aim.up, sightHeightM)), entry, liveCamY, floorDrop);
}
