/**
 * A weapon with its arms, as the player sees it. It is built and posed on the weapon's own axes, held up to the camera,
 * and then carried into the space that the range's placement undoes.
 */
import { Matrix4, Quaternion, type Vector3 } from 'three';
import { type Key, keyed, sampleClip } from '../kit/clip';
import type { Model } from '../kit/glb';
import { type Point, vec } from '../kit/maths';
import { type Mesh, moved } from '../kit/mesh';
import { bakeOcclusion } from '../kit/occlusion';
import { type Bone, type BoneTable, frame, rigid, type Skeleton, skeleton, turn } from '../kit/rig';
import { type Arm, aimForearm, armBones, armMesh, openHand } from './arm';
import { type Placement, placementMatrix, underMuzzleMark } from './placements';

/** Metres left, up and forward from rest; then degrees of nose down, nose left, and top to the right. */
export type Move = readonly [x: number, y: number, z: number, pitch: number, yaw: number, roll: number];

export interface Pose {
  weapon: Move;
  magazine: Move;
  /** The slide or the bolt. */
  action: Move;
  left: Move;
  right: Move;
  leftOpen: readonly [number];
  rightOpen: readonly [number];
  /** At 1 the left hand goes wherever the magazine goes. */
  carrying: readonly [number];
}

export const STILL: Move = [0, 0, 0, 0, 0, 0];

export const REST: Pose = {
  weapon: STILL,
  magazine: STILL,
  action: STILL,
  left: STILL,
  right: STILL,
  leftOpen: [0],
  rightOpen: [0],
  carrying: [0],
};

/** Each track is the keys of some parts of the pose, so that a hand and a bolt can keep their own time. */
export interface Motion {
  seconds: number;
  tracks: Key<Pose>[][];
}

interface MovingPart {
  mesh: Mesh;
  pivot: Point;
}

export interface Design {
  placement: Placement;
  body: Mesh;
  magazine: MovingPart;
  action: MovingPart;
  muzzle: Vector3;
  /** On the camera's axes: how far ahead the muzzle is, where the bore points, and where the weapon's top faces. */
  hold: { depth: number; bore: Point; up: Point };
  arms: Arm[];
  motions: Record<string, Motion>;
}

const OCCLUSION_REACH = 0.05;
const FRAMES_PER_SECOND = 30;

function weaponToModel({ placement, muzzle, hold }: Design): Matrix4 {
  const aim = frame(vec(...hold.bore), vec(...hold.up));
  const origin = underMuzzleMark(hold.depth).sub(muzzle.clone().applyQuaternion(aim));
  return placementMatrix(placement)
    .invert()
    .multiply(new Matrix4().compose(origin, aim, vec(1, 1, 1)));
}

function boneTable({ magazine, action, muzzle, arms }: Design): BoneTable<string> {
  const weapon: BoneTable<string> = {
    weapon: [null, [0, 0, 0]],
    muzzle: ['weapon', muzzle.toArray()],
    magazine: ['weapon', magazine.pivot],
    action: ['weapon', action.pivot],
  };
  return Object.assign(weapon, ...arms.map((arm) => armBones(arm, 'weapon')));
}

/** Parts that come apart are shaded apart, or each would carry the other's shadow away. */
function shadedMesh({ body, magazine, action, arms }: Design): Mesh {
  return [
    rigid(bakeOcclusion(body, OCCLUSION_REACH), 'weapon'),
    rigid(bakeOcclusion(magazine.mesh, OCCLUSION_REACH), 'magazine'),
    rigid(bakeOcclusion(action.mesh, OCCLUSION_REACH), 'action'),
    ...arms.map((arm) => bakeOcclusion(armMesh(arm), OCCLUSION_REACH, { strength: 0.95 })),
  ].flat();
}

function move(bone: Bone, [x, y, z, ...angles]: Move): void {
  bone.position.copy(bone.restOffset).add(vec(x, y, z));
  bone.quaternion.copy(turn(...angles));
}

function follow(hand: Bone, held: Bone, share: number): void {
  const carried = hand.position.clone().sub(held.restOffset).applyQuaternion(held.quaternion).add(held.position);
  hand.position.lerp(carried, share);
  hand.quaternion.slerp(held.quaternion.clone().multiply(hand.quaternion), share);
}

function applyPose(rig: Skeleton, arms: Arm[], pose: Pose): void {
  for (const part of ['weapon', 'magazine', 'action'] as const) move(rig[part], pose[part]);
  for (const { side } of arms) move(rig[`${side}Hand`], pose[side]);
  follow(rig.leftHand, rig.magazine, pose.carrying[0]);
  for (const arm of arms) {
    openHand(rig, arm, pose[`${arm.side}Open`][0]);
    aimForearm(rig, arm);
  }
}

/** Every track starts from rest, and moves only the parts that it names. */
function poseAt({ tracks }: Motion, seconds: number): Pose {
  const pose = { ...REST };
  for (const keys of tracks) {
    const posed = keyed(REST, [[0, {}], ...keys])(seconds);
    const parts = keys.flatMap(([, changes]) => Object.keys(changes) as (keyof Pose)[]);
    Object.assign(pose, Object.fromEntries(parts.map((part) => [part, posed[part]])));
  }
  return pose;
}

/** Gives `bones` the pose of `rig`, whose axes are turned by `axes`. */
function copyPose(rig: Skeleton, bones: Skeleton, axes: Quaternion): void {
  for (const [name, bone] of Object.entries(bones)) {
    const { position, restOffset, quaternion } = rig[name];
    bone.position.copy(position).sub(restOffset).applyQuaternion(axes).add(bone.restOffset);
    bone.quaternion.copy(axes).multiply(quaternion).multiply(axes.clone().invert());
  }
}

export function viewmodel(design: Design): Model {
  const toModel = weaponToModel(design);
  const axes = new Quaternion().setFromRotationMatrix(toModel);
  const table = boneTable(design);
  const rig = skeleton(table);
  const placed: BoneTable<string> = {};
  for (const [name, [parent, rest]] of Object.entries(table)) {
    placed[name] = [
      parent,
      vec(...rest)
        .applyMatrix4(toModel)
        .toArray(),
    ];
  }
  const bones = skeleton(placed);

  const clips = Object.entries(design.motions).map(([name, motion]) => {
    const pose = (seconds: number) => {
      applyPose(rig, design.arms, poseAt(motion, seconds));
      copyPose(rig, bones, axes);
    };
    return sampleClip(name, motion.seconds, bones, pose, FRAMES_PER_SECOND);
  });
  return { mesh: moved(shadedMesh(design), toModel), bones, clips, roughness: 0.55, drawScale: design.placement.scale };
}
