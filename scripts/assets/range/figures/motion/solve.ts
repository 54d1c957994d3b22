/** Turns the targets of a pose into the rotations of the bones. */
import { Quaternion, type Vector3 } from 'three';
import { clamp, type Point, radians, smooth, vec } from '../../kit/maths';
import { type Bone, reach, setWorldTurn, turn, worldPosition, worldTurn } from '../../kit/rig';
import { ANKLE, HAND_AT_REST, type Humanoid, OUTWARD, pointOn, SIDES, type Side, turnOn } from '../skeleton';
import type { Anchor, Foot, Pose } from './pose';
import type { Moment } from './timeline';

const LEG_REACH = 0.797;
/** Knees and elbows are this thick, so their joints stay this far above the ground. */
const JOINT_CLEARANCE = 0.07;
const HAND_CLEARANCE = 0.028;
const ELBOW_AT_EASE: Point = [0.5, -0.5, -0.7];

/** From the ankle. */
const TOE = vec(0, -ANKLE[1], 0.17);
const HEEL = vec(0, -ANKLE[1], -0.06);
const FOOT_OUTLINE = [TOE, HEEL, vec(0, -0.07, 0.195), vec(0, -0.03, 0.15), vec(0, 0, -0.06)];

const blendPoint = (moment: Moment, read: (pose: Pose) => Point) => vec().fromArray(moment.blend(read));

/**
 * A quaternion and its negative are the same rotation, but blending their parts with mixed signs
 * would go the long way round or pass near zero. Each key is therefore flipped to the side of the
 * one the moment starts from, and the result brought back to length 1.
 */
function blendTurn(moment: Moment, read: (pose: Pose) => Quaternion): Quaternion {
  const start = read(moment.from);
  const parts = moment.blend((pose) => {
    const rotation = read(pose);
    return rotation.toArray().map((part) => (rotation.dot(start) < 0 ? -part : part));
  });
  return new Quaternion().fromArray(parts).normalize();
}

function anchorBone(bones: Humanoid, anchor: Anchor, side: Side = 'L'): Bone {
  if (anchor === 'ground') return bones.root;
  return anchor === 'thigh' ? bones[`thigh${side}`] : bones[anchor];
}

function inWorld(bones: Humanoid, anchor: Anchor, at: Point, side: Side = 'L'): Point {
  const bone = anchorBone(bones, anchor, side);
  const point = vec(...pointOn(side, at));
  const hasOwnAxes = anchor === 'weapon' || anchor === 'magazine';
  // Body points are written where they lie at rest, so the bone's rest position is taken off: were
  // the chest to rest at 1.2 m, a point at 1.26 m would be 6 cm above it. Weapon points are local
  // already.
  return bone.localToWorld(hasOwnAxes ? point : point.sub(bone.rest)).toArray();
}

/** A foot that changes place between two keys is carried over in an arc, unless the figure lies and drags it. */
function stepHeight({ from, to, share }: Moment, side: Side): number {
  const [start, end] = [from[`foot${side}`], to[`foot${side}`]];
  const isDragged = ([, , , pitch = 0]: Foot) => pitch > 60 || pitch < -35;
  if (isDragged(start) && isDragged(end)) return 0;
  const distance = Math.hypot(end[0] - start[0], end[1] - start[1]);
  // The arc is 45 percent of the step, capped at 9 cm from 0.2 m on, and zero at both keys. A
  // `cycle` gives one pose as both ends, so it gets no arc and must lift its feet itself.
  return Math.min(0.09, distance * 0.45) * Math.sin(share * Math.PI);
}

interface Footing {
  side: Side;
  ankle: Vector3;
  heading: Quaternion;
  rotation: Quaternion;
}

function footing(moment: Moment, side: Side): Footing {
  // Keys are blended number by number, so short tuples are padded: [0.145, 0.02, 9] becomes
  // [0.145, 0.02, 9, 0, 0]. A missing pitch would turn the result into NaN.
  const [out, z, yaw, pitch, lift] = moment.blend((pose) => [...pose[`foot${side}`], 0, 0].slice(0, 5) as number[]);
  const heading = turn(0, yaw * OUTWARD[side]);
  const rotation = turn(pitch, yaw * OUTWARD[side]);
  const pivot = pitch > 0 ? TOE : HEEL;
  // Shifts the ankle so that the toe or heel stays where a flat foot would have it while the rest
  // rolls about it. The height is set below, from the lowest point of the outline.
  const ankle = vec(out * OUTWARD[side], 0, z)
    .add(pivot.clone().applyQuaternion(heading))
    .sub(pivot.clone().applyQuaternion(rotation));
  const lowest = Math.min(...FOOT_OUTLINE.map((point) => point.clone().applyQuaternion(rotation).y));
  ankle.y = lift + stepHeight(moment, side) - lowest;
  return { side, ankle, heading, rotation };
}

/** Lowers the hips until the leg reaches its foot: a pose that asks too much must not lift the foot instead. */
function settleOn(bones: Humanoid, { side, ankle }: Footing): void {
  const hip = worldPosition(bones[`thigh${side}`]);
  const across = Math.hypot(hip.x - ankle.x, hip.z - ankle.z);
  // A foot this far off, as when the figure lies down, is no reason to drop the hips. The limit is
  // also below `LEG_REACH`, which keeps the square root real.
  if (across > 0.65) return;
  // With the foot 0.3 m across, the leg reaches 0.738 m down, so a hip 0.8 m above the ankle sinks
  // by 0.062 m. A hip already within reach is left alone.
  bones.hips.position.y -= Math.max(0, hip.y - ankle.y - Math.sqrt(LEG_REACH ** 2 - across ** 2));
}

/** Like `reach`, but swings the middle joint towards `wayOut` as far as it takes to keep it out of the ground. */
function reachOverGround(end: Bone, target: Vector3, pole: Vector3, wayOut: Vector3, restPole: Vector3): void {
  // The first share that clears the ground wins, so the joint strays from its pole as little as it
  // can. If none does, the last try stands.
  for (let share = 0; share <= 1; share += 0.01) {
    reach(end, target, pole.clone().normalize().lerp(wayOut, share), restPole);
    if (worldPosition(end.parentBone).y >= JOINT_CLEARANCE) return;
  }
}

function poseLeg(bones: Humanoid, { side, ankle, heading, rotation }: Footing): void {
  const hinge = vec(1, 0, 0)
    .applyQuaternion(worldTurn(bones.hips))
    .add(vec(1.5, 0, 0).applyQuaternion(heading))
    .normalize();
  // A leg straight down, (0, -1, 0), crossed with a hinge along +X gives (0, 0, 1), so the knee
  // points forward. This must come before `sideways`, which changes `hinge` in place.
  const knee = ankle
    .clone()
    .sub(worldPosition(bones[`thigh${side}`]))
    .cross(hinge);
  const sideways = hinge.multiplyScalar(OUTWARD[side]).setY(0.3);
  reachOverGround(bones[`foot${side}`], ankle, knee, sideways, vec(0, 0, 1));
  setWorldTurn(bones[`foot${side}`], rotation);
}

function place(bones: Humanoid, moment: Moment, part: 'weapon' | 'magazine'): void {
  // Both keys' anchors are read as the bones stand now and blended in the world, so a part can
  // pass from one anchor to another without a jump.
  const at = blendPoint(moment, (pose) => inWorld(bones, pose[part].on, pose[part].at));
  const rotation = blendTurn(moment, (pose) =>
    worldTurn(anchorBone(bones, pose[part].on)).multiply(pose[part].rotation),
  );
  bones[part].position.copy(bones[part].parentBone.worldToLocal(at));
  setWorldTurn(bones[part], rotation);
}

function poseArm(bones: Humanoid, moment: Moment, side: Side, raisedBy = 0): void {
  const name = `hand${side}` as const;
  const wrist = blendPoint(moment, (pose) => inWorld(bones, pose[name].on, pose[name].at, side));
  wrist.y += raisedBy;
  const elbow = blendPoint(moment, (pose) => pointOn(side, pose[name].elbow ?? ELBOW_AT_EASE));
  reachOverGround(bones[name], wrist, elbow.applyQuaternion(worldTurn(bones.chest)), vec(0, 1, 0), vec(0, 0, -1));

  // Blended as the bend of the wrist, which never goes the long way round.
  const fromForearm = worldTurn(bones[`forearm${side}`]).invert();
  const fromRest = turnOn(side, HAND_AT_REST).invert();
  const bend = blendTurn(moment, (pose) => {
    const { on, rotation } = pose[name];
    if (!rotation) return new Quaternion();
    const wanted = worldTurn(anchorBone(bones, on, side)).multiply(turnOn(side, rotation));
    return fromForearm.clone().multiply(wanted).multiply(fromRest);
  });
  bones[name].quaternion.copy(bend);
}

/** How far a hand on its way to or from the ground would dig in. */
function handUnderGround(bones: Humanoid, side: Side): number {
  const lowest = Math.min(worldPosition(bones[`hand${side}`]).y, worldPosition(bones[`fingertips${side}`]).y);
  return Math.max(0, HAND_CLEARANCE - lowest);
}

function poseFingers(bones: Humanoid, moment: Moment, side: Side): void {
  const [curl, index] = moment.blend((pose) => {
    const hand = pose[`hand${side}`];
    return [hand.curl, hand.index ?? hand.curl];
  });
  const hinge = vec(0, -1, 0).applyQuaternion(HAND_AT_REST);
  const bent = (degrees: number) => turnOn(side, new Quaternion().setFromAxisAngle(hinge, radians(degrees)));
  bones[`fingers${side}`].quaternion.copy(bent(curl * 88));
  bones[`fingertips${side}`].quaternion.copy(bent(curl * 100));
  bones[`index${side}`].quaternion.copy(bent(index * 125));
}

/** The shadow lies under the body, and stretches when the body does. */
function castShadow(bones: Humanoid): void {
  const head = worldPosition(bones.head);
  const feet = worldPosition(bones.footL).lerp(worldPosition(bones.footR), 0.5);
  const lying = smooth(1.3, 0.4, head.y);
  // Upright, the shadow is centred under the hips; as the head sinks from 1.3 to 0.4 m it moves to
  // midway between head and feet.
  const middle = worldPosition(bones.hips).lerp(head.clone().lerp(feet, 0.5), lying);
  bones.shadow.position.copy(middle).setY(0);
  bones.shadow.scale.set(1 + lying * 0.3, 1, 1 + lying * clamp(Math.abs(head.z - feet.z), 0, 1.3));
}

export function solve(bones: Humanoid, moment: Moment): void {
  const angles = (read: (pose: Pose) => Point) => turn(...blendPoint(moment, read).toArray());
  bones.hips.position.copy(blendPoint(moment, ({ hips }) => hips));
  bones.hips.quaternion.copy(angles(({ pelvis }) => pelvis));
  for (const name of ['spine', 'chest', 'head'] as const) bones[name].quaternion.copy(angles((pose) => pose[name]));
  bones.jaw.quaternion.copy(angles(({ jaw }) => [jaw, 0, 0]));

  const footings = SIDES.map((side) => footing(moment, side));
  // Both feet settle before either leg is posed: lowering the hips for the second would otherwise
  // pull a finished first leg off its target.
  for (const foot of footings) settleOn(bones, foot);
  for (const foot of footings) poseLeg(bones, foot);

  // The weapon goes before the magazine, which may sit on it, and both before the arms, whose
  // hands may grip them.
  place(bones, moment, 'weapon');
  place(bones, moment, 'magazine');
  for (const side of SIDES) {
    poseArm(bones, moment, side);
    poseFingers(bones, moment, side);
    // The first pass, with the fingers bent, shows how deep the hand would go, and this one raises
    // the wrist by that much: 0.018 m if its lowest point was at 0.01.
    poseArm(bones, moment, side, handUnderGround(bones, side));
  }
  castShadow(bones);
}
