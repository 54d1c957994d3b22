/*
 * Projects a flight and the strip of ground under it onto a flat screen, centred between the
 * margins. The samples set how wide and how high the scene is, those extents set one scale for
 * each axis, and a trial projection gives the bounds from which the centring shift follows. The
 * returned `point` repeats that projection and adds the shift, so whatever is drawn through it
 * lines up.
 */
import type { TrajectorySample } from '#/ballistics/trajectory';
import { toDisp } from '#/ballistics/units';
import { conf } from '#/core/conf';
import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';
import type { Point } from '#/ui/charts/paths';

const { minDriftM, gridStepNearM, gridStepFarM, gridSwitchM } = conf.tools.iso;
const MARGIN = { x: 14, y: 16 };
/** Both ground axes run at 30° to the horizontal. */
const COS = 0.866;
const SIN = 0.5;

interface Scene {
  /** Within `rangeM`. */
  samples: readonly TrajectorySample[];
  rangeM: number;
  launchM: number;
  units: Units;
}

/** Downrange goes up to the right, drift down to the right. Each axis has a scale of its own, so that drift shows. */
export function isoView({ samples, rangeM, launchM, units }: Scene, width: number, height: number) {
  const boxWidth = Math.max(1, width - 2 * MARGIN.x);
  const boxHeight = Math.max(1, height - 2 * MARGIN.y);

  let halfWidthM: number = minDriftM;
  let topM = launchM;
  for (const { drift, z } of samples) {
    halfWidthM = Math.max(halfWidthM, Math.abs(drift));
    topM = Math.max(topM, launchM + z);
  }

  const perX = Math.min((0.6 * boxWidth) / (COS * rangeM), (0.52 * boxHeight) / (SIN * rangeM));
  const perHeight = (0.34 * boxHeight) / Math.max(0.5, topM);
  // The strip spans 2 * halfWidthM; on the screen's vertical that is multiplied by SIN, and 2 *
  // 0.5 is 1, hence no factor in the second bound.
  const perDrift = Math.min((0.34 * boxWidth) / (2 * COS * halfWidthM), (0.34 * boxHeight) / halfWidthM);

  const fromOrigin = (x: number, drift: number, above: number): Point => [
    COS * (perX * x + perDrift * drift),
    SIN * (perDrift * drift - perX * x) - perHeight * above,
  ];

  let [minX, minY] = fromOrigin(0, -halfWidthM, 0);
  let maxX = minX;
  let maxY = minY;
  const include = ([x, y]: Point) => {
    minX = Math.min(minX, x);
    maxX = Math.max(maxX, x);
    minY = Math.min(minY, y);
    maxY = Math.max(maxY, y);
  };
  for (const x of [0, rangeM]) for (const side of [-halfWidthM, halfWidthM]) include(fromOrigin(x, side, 0));
  // A sample's z counts from the muzzle, while `fromOrigin` wants the height above the ground, so
  // the launch height is added.
  for (const { x, drift, z } of samples) include(fromOrigin(x, drift, launchM + z));

  const shiftX = MARGIN.x + (boxWidth - (maxX - minX)) / 2 - minX;
  const shiftY = MARGIN.y + (boxHeight - (maxY - minY)) / 2 - minY;

  const step = rangeM <= gridSwitchM ? gridStepNearM : gridStepFarM;
  const rungs: { x: number; label: string }[] = [];
  // The tolerance keeps a rung at `rangeM` itself when the repeated addition overshoots by a
  // rounding error.
  for (let x = 0; x <= rangeM + 1e-6; x += step) rungs.push({ x, label: fmt(toDisp.dist(x, units), 0) });

  return {
    halfWidthM,
    rungs,
    point: (x: number, drift: number, above = 0): Point => {
      const [screenX, screenY] = fromOrigin(x, drift, above);
      return [screenX + shiftX, screenY + shiftY];
    },
  };
}
