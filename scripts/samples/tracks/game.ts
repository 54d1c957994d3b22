import { METRES_PER_DEGREE, RADIANS } from '#/core/geo';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { type Chance, chance } from '../photos/chance';

const FIELD = { lat: 40.7321, lon: -4.0712 };
const CALLSIGNS = ['Dana', 'Wolf', 'Bear', 'Kestrel', 'Nomad', 'Viper', 'Ghost', 'Moss', 'Rook', 'Tango'];

/** Metres east and north of the field's middle. */
type Spot = [x: number, y: number];

const CAMP: Spot = [-90, -230];
/** The bunkers and crossings that a game is fought over. */
const OBJECTIVES: Spot[] = [
  [-140, -90],
  [20, -140],
  [130, -60],
  [-30, -10],
  [-150, 80],
  [90, 70],
  [-40, 170],
  [140, 210],
];

export interface Game {
  members: number;
  minutes: number;
  startT: number;
  /** Between two points of one member. */
  stepSec: number;
}

/** One member's afternoon: from objective to objective on a winding way, now creeping, now running, often in cover. */
function* roam(dice: Chance, stepSec: number): Generator<Spot, never> {
  let [x, y] = [CAMP[0] + dice.between(-12, 12), CAMP[1] + dice.between(-12, 12)];
  for (;;) {
    const [goalX, goalY] = dice.oneOf(OBJECTIVES).map((metres) => metres + dice.between(-25, 25));
    const stride = dice.oneOf([0.5, 0.8, 1.2, 2.4]) * stepSec;
    let swerve = dice.between(-0.9, 0.9);
    while (Math.hypot(goalX - x, goalY - y) > stride) {
      yield [x, y];
      swerve = 0.85 * swerve + dice.between(-0.35, 0.35);
      const direction = Math.atan2(goalY - y, goalX - x) + swerve;
      x += stride * Math.cos(direction);
      y += stride * Math.sin(direction);
    }
    for (let held = dice.between(0, dice.happens(0.4) ? 600 : 90); held > 0; held -= stepSec) yield [x, y];
  }
}

/** A made-up recording, as the track store gives it. The first member is the phone's own, and the last joins late. */
export function playGame({ members, minutes, startT, stepSec }: Game): TrackPoint[] {
  const points: TrackPoint[] = [];
  for (let member = 0; member < members; member++) {
    const dice = chance(member);
    const way = roam(dice, stepSec);
    const pubkey = member.toString(16).padStart(2, '0').repeat(32);
    const alias = CALLSIGNS[member] ?? `${CALLSIGNS[member % CALLSIGNS.length]} ${member}`;
    const joinedT = startT + (member === members - 1 ? 600 : member % stepSec);
    for (let t = joinedT; t <= startT + minutes * 60; t += stepSec) {
      const [x, y] = way.next().value.map((metres) => metres + dice.between(-2, 2));
      const lat = FIELD.lat + y / METRES_PER_DEGREE;
      const lon = FIELD.lon + x / (METRES_PER_DEGREE * Math.cos(FIELD.lat * RADIANS));
      points.push({ pubkey, alias, isSelf: member === 0, lat, lon, acc: 5, alt: Math.round(1180 + y / 20), t });
    }
  }
  return points.sort((a, b) => a.t - b.t);
}

/** The most that the replay is made for: thirty members for three hours, each heard at every ping. */
export const BIG_GAME: Game = { members: 30, minutes: 180, startT: 1_800_000_000, stepSec: 15 };
