/** For a debugging console: where the last shot through a sight passed the point that the camera looked at. */
import { roundTo } from '#/core/math';
import { worldToField } from '#/sim/engine/field/frame';
import { aimStore, entryPoseStore, liveCamYStore } from '#/sim/engine/field/poseState';
import type { EntryPose } from '#/sim/engine/records';
import { getZeroing } from '#/sim/engine/sight/zeroingState';
import { floorDrop } from '#/sim/engine/state';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { add, scale, sub, type Vec3 } from '#/sim/engine/vectors';
import type { Launch } from './launch';
import { clipTrajAtDist } from './paths';

const toMm = (point: Vec3) => point.map((value) => roundTo(value, 3));

function probeOf({ record, path }: Launch, sightHeightM: number, entry: EntryPose) {
  const { fps, hop, bb, elev, boreElevAdd, boreAzAdd, az, cant, origin } = record;
  const zeroing = getZeroing();
  const distM = zeroing.active ? zeroing.distM : (targetsStore.get()[0]?.dist ?? record.zeroM);
  const aim = aimStore.get();
  const inField = (point: Vec3) => worldToField(point, entry, liveCamYStore.get(), floorDrop());
  const camera = inField(aim.pos);
  const forward = sub(inField(add(aim.pos, aim.fwd)), camera);
  const reticle = forward[2] === 0 ? camera : add(camera, scale(forward, (-distM - camera[2]) / forward[2]));
  const arrival = clipTrajAtDist(path.pts, distM).pop() ?? origin;
  const missMrad = (axis: 0 | 1) => roundTo(((arrival[axis] - reticle[axis]) * 1000) / distM, 1);
  return {
    mode: zeroing.active ? 'zeroing' : 'freeScope',
    distM,
    heightM: roundTo(sightHeightM, 3),
    ...{ fps, hop, bb, elev, boreElevAdd, boreAzAdd, az, cant },
    elevClicks: zeroing.elev,
    windageClicks: zeroing.windage,
    camFL: toMm(camera),
    fwdFL: toMm(forward),
    origin: toMm(origin),
    bbAtDist: toMm(arrival),
    reticleAt: toMm(reticle),
    missRightMrad: missMrad(0),
    missUpMrad: missMrad(1),
  };
}

export type ZeroProbe = ReturnType<typeof probeOf>;

let last: ZeroProbe | null = null;

export const lastZeroProbe = () => last;

export function probeZero(launch: Launch): void {
  const entry = entryPoseStore.get();
  if (entry && launch.sightHeightM !== null) last = probeOf(launch, launch.sightHeightM, entry);
}
