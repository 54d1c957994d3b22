import { fpsForMass } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import type { ChronoSession } from '#/equipment/registry/logs';

type Reading = Pick<ChronoSession, 'fps' | 'bbMassG'>;

/** The speed of a 0.20 g BB at the same muzzle energy, which makes readings comparable; NaN for an unusable one. */
export const speedAt020 = ({ fps, bbMassG }: Reading): number => fpsForMass(fps, bbMassG, conf.tools.defaults.bbMassG);

export const TREND_BOX = { width: 260, height: 64, margin: 6 };

export interface Trend {
  min: number;
  max: number;
  /** Inside `TREND_BOX`, the oldest session first. */
  points: [x: number, y: number][];
}

/** Takes the sessions newest first. Null when there are not two to compare. */
export function speedTrend(sessions: Reading[]): Trend | null {
  const speeds = sessions.map(speedAt020).filter(Number.isFinite).reverse();
  if (speeds.length < 2) return null;
  const min = speeds.reduce((least, speed) => Math.min(least, speed));
  const max = speeds.reduce((most, speed) => Math.max(most, speed));
  const { width, height, margin } = TREND_BOX;
  const step = (width - 2 * margin) / (speeds.length - 1);
  const rise = (height - 2 * margin) / (max - min || 1);
  return { min, max, points: speeds.map((speed, i) => [margin + i * step, height - margin - (speed - min) * rise]) };
}
