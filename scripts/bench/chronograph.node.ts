/** How right the chronograph is: on each made-up lane it is calibrated, then measures nine hits and three misses. */
import { makeLane, record } from '../samples/recordings/lane';
import { measure } from '../samples/recordings/session';
import { percentile, report } from './timing';

const LANES = 60;
const HITS = Array.from({ length: 12 }, (_, shot) => shot % 4 !== 3);
/** A reading belongs to the shot that was fired this close to its time. */
const SAME_SHOT_MS = 120;

const errors: number[] = [];
let hits = 0;
let phantoms = 0;
for (let seed = 0; seed < LANES; seed++) {
  const lane = makeLane(seed);
  const recording = record(lane, { hits: HITS });
  const unread = new Set(recording.shots.filter(({ delayMs }) => delayMs !== null));
  hits += unread.size;
  for (const { shotMs, reading } of measure(lane, recording)) {
    if (!reading) continue;
    const shot = [...unread].find(({ atMs }) => Math.abs(atMs - shotMs) < SAME_SHOT_MS);
    if (shot && unread.delete(shot)) errors.push(Math.abs(reading.fps / shot.fps - 1));
    else phantoms += 1;
  }
}

const percent = (share: number) => `${(100 * share).toFixed(2)} %`;
report(`hits read, of ${hits}`, `${percent(errors.length / hits)}   (at least 90 %)`);
report('speed error, median', `${percent(percentile(errors, 0.5))}   (at most 1 %)`);
report('speed error, nine in ten', `${percent(percentile(errors, 0.9))}   (at most 2 %)`);
report('readings more than 5 % off', percent(errors.filter((error) => error > 0.05).length / errors.length));
report('phantom readings', `${percent(phantoms / (errors.length + phantoms))}   (under 2 %)`);
