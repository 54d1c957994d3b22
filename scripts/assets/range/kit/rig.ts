/*
 * Turns a table of named joints into a tree of bones, ties mesh vertices to them by name, and
 * poses the tree. A bone's position is its offset from its parent, and posing here changes
 * rotations alone. World rotations become local ones through the parent's current state, so a
 * chain has to be posed from the root outwards.
 */
import { Euler, Matrix4, Object3D, Quaternion, type Vector3 } from 'three';
import { limb } from './field';
import { clamp, type Point, radians, vec } from './maths';
import type { Mesh, Weight } from './mesh';

/** No bone has a rest rotation, so its axes at rest are the model's. */
export class Bone extends Object3D {
  /** Where the joint is at rest, on the model's axes. */
  readonly rest: Vector3;

  constructor(name: string, rest: Point) {
    super();
    this.name = name;
    this.rest = vec(...rest);
  }

  get parentBone(): Bone {
    if (!(this.parent instanceof Bone)) throw new Error(`The bone ${this.name} has no parent.`);
    return this.parent;
  }

  /** Its `position` at rest. */
  get restOffset(): Vector3 {
    // A root's rest point is its own offset. A parent that is not a `Bone` throws in `parentBone`.
    return this.parent ? this.rest.clone().sub(this.parentBone.rest) : this.rest.clone();
  }
}

export type Skeleton<Name extends string = string> = Record<Name, Bone>;

export type BoneTable<Name extends string> = Record<Name, readonly [parent: NoInfer<Name> | null, rest: Point]>;

/** Parents stand first in the table. */
export function skeleton<Name extends string>(table: BoneTable<Name>): Skeleton<Name> {
  const bones = {} as Skeleton<Name>;
  for (const name of Object.keys(table) as Name[]) {
    const [parent, rest] = table[name];
    const bone = new Bone(name, rest);
    // Joined before the offset is read, since `restOffset` looks at the parent. A parent listed
    // later would still be undefined here.
    if (parent) bones[parent].add(bone);
    bone.position.copy(bone.restOffset);
    bones[name] = bone;
  }
  return bones;
}

/** In degrees. */
export const turn = (pitch = 0, yaw = 0, roll = 0) =>
  new Quaternion().setFromEuler(new Euler(radians(pitch), radians(yaw), radians(roll), 'YXZ'));

/** The rotation that sends +Z along `forward` and +Y towards `up`. */
export function frame(forward: Vector3, up: Vector3): Quaternion {
  const z = forward.clone().normalize();
  // `up` need not be square to `forward`, but must not be parallel to it: the cross product would
  // be zero and leave no axis.
  const x = up.clone().cross(z).normalize();
  return new Quaternion().setFromRotationMatrix(new Matrix4().makeBasis(x, z.clone().cross(x), z));
}

export const worldPosition = (bone: Object3D) => bone.getWorldPosition(vec());

export const worldTurn = (bone: Object3D) => bone.getWorldQuaternion(new Quaternion());

export function setWorldTurn(bone: Bone, rotation: Quaternion): void {
  // A world turn is the parent's times the local one, so the parent's inverse goes in front.
  bone.quaternion.copy(bone.parent ? worldTurn(bone.parent).invert().multiply(rotation) : rotation);
}

export const rigid = (mesh: Mesh, bone: string): Mesh => mesh.map((vertex) => ({ ...vertex, weights: [[bone, 1]] }));

export type Capsule = readonly [from: Point, to: Point, radius: number];

/** Weights by distance to each bone's capsule. List only the bones that may move the part. */
export function skinned(mesh: Mesh, capsules: Record<string, Capsule>, softness = 0.022): Mesh {
  const fields = Object.entries(capsules).map(([bone, capsule]) => ({ bone, field: limb(...capsule) }));
  return mesh.map((vertex) => {
    const { x, y, z } = vertex.position;
    const pulls = fields
      .map(({ bone, field }): Weight => [bone, Math.exp(-field(x, y, z) / softness)])
      .sort((a, b) => b[1] - a[1]);
    // Pull falls by a factor of e for every `softness` of extra field value. At 0.022, a bone
    // reading about 0.086 more than the nearest is below 2% and drops out; the rest are rescaled
    // to sum to 1.
    const strongest = pulls.slice(0, 4).filter(([, pull]) => pull > pulls[0][1] * 0.02);
    const total = strongest.reduce((sum, [, pull]) => sum + pull, 0);
    return { ...vertex, weights: strongest.map(([bone, pull]) => [bone, pull / total]) };
  });
}

/** Two-bone IK: brings `end` to `target`, the middle joint bending towards `pole` (`restPole` in the rest pose). */
export function reach(end: Bone, target: Vector3, pole: Vector3, restPole: Vector3): void {
  const lower = end.parentBone;
  const upper = lower.parentBone;
  const upperLength = lower.position.length();
  const lowerLength = end.position.length();
  const toTarget = target.clone().sub(worldPosition(upper));
  // Keeps the triangle solvable: lengths 0.3 and 0.25 hold the span within 0.06 to 0.548, so a
  // target too far away leaves `end` short of it.
  const span = clamp(toTarget.length(), Math.abs(upperLength - lowerLength) + 0.01, upperLength + lowerLength - 0.002);

  const along = toTarget.normalize();
  const outward = pole.clone().projectOnPlane(along).normalize();
  // Law of cosines: lengths 0.3 and 0.25 with a span of 0.4 put the joint 0.234 along the line and
  // 0.187 out from it.
  const jointAlong = (upperLength ** 2 - lowerLength ** 2 + span ** 2) / (2 * span);
  const jointOutward = Math.sqrt(upperLength ** 2 - jointAlong ** 2);
  const toJoint = along.clone().multiplyScalar(jointAlong).addScaledVector(outward, jointOutward);
  const jointToEnd = along.clone().multiplyScalar(span).sub(toJoint);

  const hinge = along.clone().cross(outward);
  const restHinge = end.rest.clone().sub(upper.rest).cross(restPole);
  // Undoes the rest frame, then applies the posed one. `upper` goes first because turning `lower`
  // reads its parent's new world turn.
  setWorldTurn(upper, frame(toJoint, hinge).multiply(frame(lower.position, restHinge).invert()));
  setWorldTurn(lower, frame(jointToEnd, hinge).multiply(frame(end.position, restHinge).invert()));
}
