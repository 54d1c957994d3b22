/*
 * Lays out the side view of a flight: a plot area inside fixed margins, a mapping from metres to
 * the screen, and the ticks of both axes. The highest thing to show fixes `topM`, which scales
 * `point`, and the ticks are placed through that same `point`, so they agree with the curve.
 */
import { losAt, type Trajectory, type TrajectorySample } from '#/ballistics/trajectory';
import { toDisp, toSI } from '#/ballistics/units';
import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';
import type { Point } from '#/ui/charts/paths';

const MARGIN = { left: 30, right: 12, top: 12, bottom: 22 };
const HEADROOM = 1.12;

interface Tick {
  at: number;
  label: string;
}

interface SideView {
  left: number;
  right: number;
  top: number;
  bottom: number;
  /** Height above the ground at the top edge. */
  topM: number;
  /** From metres downrange and above the ground to the screen. */
  point(x: number, height: number): Point;
  distances: Tick[];
  heights: Tick[];
}

interface Scene {
  trajectory: Trajectory;
  /** Those of its samples that lie within `rangeM`. */
  samples: readonly TrajectorySample[];
  rangeM: number;
  launchM: number;
  targetZ: number;
  units: Units;
}

export function sideView(
  { trajectory, samples, rangeM, launchM, targetZ, units }: Scene,
  width: number,
  height: number,
): SideView {
  const { left, top } = MARGIN;
  const plotWidth = Math.max(1, width - left - MARGIN.right);
  const plotHeight = Math.max(1, height - top - MARGIN.bottom);

  // Heights here count from the muzzle. The line of sight is included, since it can run above both
  // the BB and the target.
  let highest = Math.max(0, targetZ);
  for (const sample of samples) highest = Math.max(highest, sample.z, losAt(trajectory, sample.x));
  // Rounded up to the next half metre: a launch at 1.5 with a highest point of 0.2 gives 1.12 *
  // 1.7 = 1.904, so 2.
  const topM = Math.max(0.5, Math.ceil((HEADROOM * Math.max(0, launchM + highest)) / 0.5) * 0.5);

  const point = (x: number, above: number): Point => [
    left + (x / rangeM) * plotWidth,
    top + ((topM - above) / topM) * plotHeight,
  ];

  const shown = toDisp.dist(rangeM, units);
  // Picked in displayed units so that labels are round numbers; each tick is turned back into
  // metres to be placed.
  const step = shown <= 30 ? 5 : shown <= 70 ? 10 : 20;
  const distances: Tick[] = [];
  for (let tick = 0; tick <= shown + 1e-6; tick += step)
    distances.push({ at: point(toSI.dist(tick, units), 0)[0], label: String(tick) });

  const heights = [topM, topM / 2, 0].map((metres) => ({
    at: point(0, metres)[1],
    label: fmt(toDisp.height(metres, units), 1),
  }));

  return {
    left,
    right: left + plotWidth,
    top,
    bottom: top + plotHeight,
    topM,
    point,
    distances,
    heights,
  };
}
