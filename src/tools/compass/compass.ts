import { normDeg } from '#/ballistics/angles';
import { conf } from '#/core/conf';
import type { Acceleration } from '#/platform/sensors/contract';

const { levelWarnDeg, levelHyst } = conf.tools.compass;

/** The way from one direction to another that never leads round the long side. */
export function shortestTurn(fromDeg: number, toDeg: number): number {
  const turn = normDeg(toDeg) - normDeg(fromDeg);
  if (turn > 180) return turn - 360;
  return turn < -180 ? turn + 360 : turn;
}

/** 0 with the screen straight up or down, 90 when the phone stands. */
export const tiltDeg = ({ x, y, z }: Acceleration): number =>
  (Math.acos(Math.min(1, Math.abs(z) / (Math.hypot(x, y, z) || 1))) * 180) / Math.PI;

/** A phone held at the limit would otherwise flicker between the two. */
export const isLevel = (wasLevel: boolean, tilt: number): boolean =>
  tilt <= levelWarnDeg && (wasLevel || tilt < levelWarnDeg - levelHyst);
