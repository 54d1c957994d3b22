/** Walking and running on the spot, the ground passing under the feet at the speed at which the app moves a figure. */
import { lerp, smooth } from '../../kit/maths';
import type { Foot, Pose } from './pose';
import { cycle, hermite, type Motion } from './timeline';

export interface Step {
  /** The share of the cycle that the foot spends on the ground. */
  stance: number;
  out: number;
  yaw: number;
  /** How far behind the hips the middle of the stance lies. */
  behind: number;
  /** Pitch on landing and on leaving. */
  strike: number;
  push: number;
  lift: number;
}

export interface Gait {
  seconds: number;
  metresPerSecond: number;
  left: Step;
  right: Step;
}

/** The rhythm of a gait: 1 when the left foot lands, `beats` times a cycle, `lag` of a cycle late. */
export type Wave = (lag?: number, beats?: number) => number;

export function evenGait(seconds: number, metresPerSecond: number, step: Step): Gait {
  return { seconds, metresPerSecond, left: step, right: step };
}

function footAt(phase: number, stride: number, { stance, out, yaw, behind, strike, push, lift }: Step): Foot {
  const front = (stride * stance) / 2 - behind;
  if (phase < stance) {
    const pitch = strike * smooth(stance * 0.22, 0, phase) + push * smooth(stance * 0.55, stance * 1.1, phase);
    return [out, front - stride * phase, yaw, pitch, 0];
  }
  const swing = (phase - stance) / (1 - stance);
  // The foot leaves and lands moving with the ground; in a run only partly, or it would fly out of the leg's reach.
  const groundSpeed = -stride * Math.min(1 - stance, stance);
  const z = hermite(front - stride * stance, front, groundSpeed, groundSpeed, swing);
  const pitch = lerp(push * smooth(stance * 0.55, stance * 1.1, phase), strike, smooth(0.2, 0.95, swing));
  return [out, z, yaw, pitch, lift * Math.sin(Math.PI * swing ** 0.8)];
}

/** The feet follow the gait; `body` gives the rest. */
export function moving(gait: Gait, base: Pose, body: (wave: Wave) => Partial<Pose>): Motion {
  const stride = gait.seconds * gait.metresPerSecond;
  return cycle(gait.seconds, (phase) => ({
    ...base,
    ...body((lag = 0, beats = 1) => Math.cos((phase - lag) * beats * 2 * Math.PI)),
    footL: footAt(phase, stride, gait.left),
    footR: footAt((phase + 0.5) % 1, stride, gait.right),
  }));
}
