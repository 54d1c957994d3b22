import { clamp } from '../../kit/maths';
import type { Pose } from './pose';

/** A time between two key poses. */
export interface Moment {
  from: Pose;
  to: Pose;
  share: number;
  /**
   * Blends whatever `read` makes of the keys around this time. Blending what was read, and not the poses themselves,
   * lets a hand travel from the rifle to the face while both move.
   */
  blend(read: (pose: Pose) => readonly number[]): number[];
}

export interface Motion {
  seconds: number;
  at(seconds: number): Moment;
}

/** A key pose, as its changes to the one before. An impact is reached at full speed. */
export type Key = readonly [seconds: number, changes: Partial<Pose>, arrival?: 'impact'];

/** A motion given by a formula of its phase, which runs from 0 to 1. */
export function cycle(seconds: number, poseAt: (phase: number) => Pose): Motion {
  return {
    seconds,
    at(time) {
      const pose = poseAt((time / seconds) % 1);
      return { from: pose, to: pose, share: 0, blend: (read) => [...read(pose)] };
    },
  };
}

/** The speed at a key: nothing at a turning point or a hold, so that no curve overshoots and a planted foot stays. */
const speedBetween = (before: number, after: number) =>
  before * after > 0 ? (2 * before * after) / (before + after) : 0;

export function hermite(from: number, to: number, leaving: number, arriving: number, t: number): number {
  const eased = t * t * (3 - 2 * t);
  return from + (to - from) * eased + leaving * t * (1 - t) ** 2 - arriving * t * t * (1 - t);
}

/** Starts from `start` and flows through the keys; the last one gives the length. */
export function acted(start: Pose, keys: readonly Key[]): Motion {
  const frames = [{ seconds: 0, pose: start, impact: false }];
  for (const [seconds, changes, arrival] of keys) {
    frames.push({ seconds, pose: { ...frames[frames.length - 1].pose, ...changes }, impact: arrival === 'impact' });
  }
  const last = frames.length - 1;

  function at(time: number): Moment {
    const upcoming = frames.findIndex(({ seconds }) => seconds >= time);
    const next = upcoming < 0 ? last : Math.max(1, upcoming);
    const around = [-2, -1, 0, 1].map((offset) => frames[clamp(next + offset, 0, last)]);
    const [, from, to] = around;
    const span = to.seconds - from.seconds;
    const share = clamp((time - from.seconds) / span);

    function blend(read: (pose: Pose) => readonly number[]): number[] {
      const values = around.map(({ pose }) => read(pose));
      return values[1].map((_, i) => {
        const [before, during, after] = [0, 1, 2].map(
          (k) => (values[k + 1][i] - values[k][i]) / (around[k + 1].seconds - around[k].seconds || 1),
        );
        const arriving = to.impact ? 1.8 * during : speedBetween(during, after);
        return hermite(values[1][i], values[2][i], speedBetween(before, during) * span, arriving * span, share);
      });
    }
    return { from: from.pose, to: to.pose, share, blend };
  }
  return { seconds: frames[last].seconds, at };
}
