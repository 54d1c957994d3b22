/** What a standing figure does of its own accord. */
import { type Point, vec } from '../../kit/maths';
import { turn } from '../../kit/rig';
import { OUTWARD, type Side } from '../skeleton';
import type { Bearing } from './bearings';
import { bothHands, type Foot, HANGING, hand, loose, type Pose, placed } from './pose';
import { acted, type Key } from './timeline';

/**
 * Each gesture takes a bearing and strings partial poses into one motion that starts from its
 * resting pose. What a key leaves out carries on from the keys before it, so the order of the keys
 * matters and an empty key is a hold. Offsets are added to the resting pose where the figure's own
 * posture should show through, and fixed values are used where it should not. A held rifle is
 * moved to its sling before the hands let go of it.
 */
const plus = ([a, b, c]: Point, [x, y, z]: Point): Point => [a + x, b + y, c + z];

/** A rifle that no hand holds hangs from its sling. */
const slung = ({ weapon, handR }: Pose) =>
  handR.on === 'weapon' ? placed('chest', [-0.03, 1.12, 0.235], [52, 84, 0]) : weapon;

/** Shifts its weight, looks down the line to either side, and breathes. */
export function idle({ ready }: Bearing) {
  // The yaw is shared out along the body, most of it to the head, and adds up to about the angle
  // asked for: 34 gives 35. The rolls of 2.5, -1.5 and -1 cancel, so the head stays level while
  // the hips shift.
  const looking = (yaw: number, shift: number, breath: number): Partial<Pose> => ({
    hips: plus(ready.hips, [shift * 0.022, -0.004, 0]),
    pelvis: plus(ready.pelvis, [0, yaw * 0.08, shift * 2.5]),
    spine: plus(ready.spine, [0, yaw * 0.1, -shift * 1.5]),
    chest: plus(ready.chest, [-2.5 * breath, yaw * 0.15, 0]),
    head: plus(ready.head, [1.5 * breath, yaw * 0.7, -shift]),
    jaw: ready.jaw * (1 + breath),
  });
  // Ending on the resting pose, where the motion also starts, lets it repeat without a jump.
  return acted(ready, [
    [0.9, looking(34, 0.8, 1)],
    [1.8, looking(38, 1, 0)],
    [2.8, looking(-30, -0.7, 1)],
    [3.7, looking(-34, -1, 0.2)],
    [4.8, ready],
  ]);
}

/**
 * A foot's `out` and yaw are measured away from the body's middle, so `OUTWARD` turns them into
 * real directions for the rotation and back again afterwards. At 180 degrees a foot at 0.155 out
 * and -0.09 along ends at -0.155 and 0.09.
 */
function carriedRound(side: Side, [out, z, yaw]: Foot, degrees: number): Foot {
  const place = vec(out * OUTWARD[side], 0, z).applyQuaternion(turn(0, degrees));
  return [place.x * OUTWARD[side], place.z, yaw + degrees * OUTWARD[side]];
}

/** An about-turn in three steps, the head leading. It ends facing backwards, where the app then turns the model. */
export function aboutTurn({ ready }: Bearing) {
  // The lead adds to the pelvis through both chest and head: at the first key 48 + 16.8 + 42 makes
  // the face look about 107 degrees round, close to the 105 of the foot that steps. The hips sink
  // 15 mm while there is any lead.
  const facing = (degrees: number, lead: number, [x, z]: [number, number]): Partial<Pose> => ({
    hips: [x, ready.hips[1] - (lead ? 0.015 : 0), z],
    pelvis: plus(ready.pelvis, [0, degrees, 0]),
    chest: plus(ready.chest, [0, lead * 0.4, 0]),
    head: plus(ready.head, [0, lead, 0]),
  });
  // Each key moves one foot and leaves the other planted: left part of the way, right all the way,
  // then left again to close up.
  return acted(ready, [
    [0.28, { ...facing(48, 42, [-0.04, -0.06]), footL: carriedRound('L', ready.footL, 105) }],
    [0.6, { ...facing(140, 24, [0.05, -0.04]), footR: carriedRound('R', ready.footR, 180) }],
    [0.88, { ...facing(180, 0, [0, 0]), footL: carriedRound('L', ready.footL, 180) }],
    [1, {}],
  ]);
}

export function salute({ ready }: Bearing) {
  // Placed on the head, so the hand stays at the brow when the chest straightens and the head
  // moves.
  const atTheBrow = hand('head', [0.235, 1.57, 0.13], {
    towards: [-0.82, 0.55, 0.1],
    thumb: [-0.1, -0.2, -1],
    curl: 0,
    elbow: [1, -0.3, 0.25],
  });
  const attention: Partial<Pose> = { hips: [0, 0.93, 0], pelvis: [0, 0, 0], spine: [-1, 0, 0], chest: [-3, 0, 0] };
  // A left hand coming off a rifle passes a point in front of the body first; an empty one can
  // simply hang.
  const halfway = ready.handL.on === 'weapon' ? loose([0.25, 1.04, 0.27]) : HANGING;
  const onTheWay = loose([0.3, 1.2, 0.3], 0.1, [0.8, -0.6, -0.2]);
  // The rifle reaches its sling at 0.36 and the right hand leaves it only afterwards. The right
  // foot closes in to 0.01, and the hips move to 0.07, midway between it and a rifleman's left
  // foot at 0.15.
  return acted(ready, [
    [0.36, { ...attention, head: [0, 0, 0], footR: [0.01, ready.footL[1], 16], weapon: slung(ready), handL: halfway }],
    [0.56, { hips: [0.07, 0.93, ready.footL[1]], handL: HANGING, handR: onTheWay }],
    [0.8, { handR: atTheBrow, head: [-4, 0, 0] }],
    [1.85, { chest: [-5, 0, 0] }],
    [2.12, { handR: onTheWay, head: [0, 0, 0] }],
    [2.35, { handL: halfway, handR: ready.handR }],
    [2.8, ready],
  ]);
}

/** Gives up. It ends with the hands still raised, because the app holds the last frame for as long as it likes. */
export function handsUp({ ready }: Bearing) {
  const raised = (out: number, height: number) =>
    bothHands(
      hand('chest', [out, height, 0.1], { towards: [0.1, 1, 0], thumb: [-1, 0, 0], curl: 0, elbow: [0.9, -0.5, 0.3] }),
    );
  // The weapon is slung before the hands rise and is not keyed again, so it hangs there to the
  // end.
  return acted(ready, [
    [0.22, { weapon: slung(ready), hips: [0, 0.89, -0.02], head: [6, 0, 0] }],
    [0.46, { ...bothHands(loose([0.36, 1.28, 0.3], 0.1, [0.7, -0.7, 0])), pelvis: [0, 0, 0] }],
    [0.75, { ...raised(0.38, 1.74), hips: [0, 0.91, -0.04], chest: [-5, 0, 0], footL: [0.16, -0.08, 12] }],
    [1.3, { ...raised(0.4, 1.65), chest: [0, 5, 0], head: [4, 24, 0] }],
    [1.9, { ...raised(0.39, 1.67), chest: [0, -5, 0], head: [4, -22, 0] }],
    [2.5, { ...raised(0.37, 1.7), chest: [-2, 0, 0], head: [2, 0, 0] }],
  ]);
}

/** Points and laughs, slaps its thigh, and beckons for another try. */
export function taunt({ ready, rightHand }: Bearing) {
  // The hand is placed relative to the ground, so the shaking chest does not drag it about; it
  // bobs just 2.5 cm with each laugh.
  const pointing = (laugh: number): Partial<Pose> => ({
    hips: [0, 0.915 - 0.015 * laugh, 0.02],
    spine: [-5 + 3 * laugh, -4, 0],
    chest: [-8 + 6 * laugh, -8, 0],
    head: [-20 + 12 * laugh, 14, 0],
    handL: hand('ground', [0.17, 1.42 - 0.025 * laugh, 0.48], {
      towards: [-0.1, 0.05, 1],
      thumb: [-0.6, 1, 0],
      curl: 1,
      index: 0,
    }),
  });
  // At 0 the hand lies on the thigh and at 1 it is drawn back, 17 cm ahead and 8 cm up. Being
  // placed on the thigh, it meets the leg however the hips sink.
  const slapping = (raised: number): Partial<Pose> => ({
    hips: [0, 0.86 + 0.02 * raised, -0.09],
    pelvis: [18, -6, 0],
    spine: [12 - 4 * raised, 0, 0],
    chest: [12 - 5 * raised, 0, 0],
    head: [4 - 14 * raised, 0, 0],
    handL: hand('thigh', [0.15 + 0.1 * raised, 0.76 + 0.08 * raised, 0.12 + 0.17 * raised], {
      towards: [-0.1, -1, raised],
      thumb: [-1, 0, 0],
    }),
  });
  const beckoning = (curl: number): Partial<Pose> => ({
    hips: [0, 0.91, 0],
    pelvis: ready.pelvis,
    spine: [2, -4, 0],
    chest: [0, -4, 0],
    head: [-6 - 5 * curl, 14, -8],
    handL: hand('chest', [0.24, 1.27 + 0.05 * curl, 0.44 - 0.07 * curl], {
      towards: [0, 0.2 + curl, 1],
      thumb: [1, 0, 0],
      curl,
      elbow: [0.3, -1, 0],
    }),
  });
  const onTheBelly = hand('chest', [0.17, 1.08, 0.22], { towards: [-1, -0.1, 0.1], thumb: [0, 1, 0] });
  // Spaces the amounts evenly: a start of 0.56 and a gap of 0.15 put five laughs at 0.56 to 1.16.
  // A run must end before the next one starts, as this does before 1.55.
  const beats = (start: number, gap: number, amounts: number[], pose: (amount: number) => Partial<Pose>) =>
    amounts.map((amount, i): Key => [start + i * gap, pose(amount)]);
  // The right hand is settled once, at 0.4, and holds until 3.8, because the three poses that
  // follow move only the left.
  return acted(ready, [
    [0.4, { ...pointing(0), ...rightHand(onTheBelly) }],
    ...beats(0.56, 0.15, [1, 0, 1, 0, 1], pointing),
    ...beats(1.55, 0.19, [1, 0, 1, 0], slapping),
    ...beats(2.6, 0.17, [0, 0.8, 0, 0.8], beckoning),
    [3.8, ready],
  ]);
}
