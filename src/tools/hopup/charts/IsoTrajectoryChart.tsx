/*
 * Draws the flight in a slanted view, with the path above a ground band and its shadow on it.
 * ChartFrame supplies the width; Drawing then cuts the samples to the shown range, thins them for
 * the strokes and gets the projection from isoView. Everything is placed through point(x, drift,
 * height) in metres, where leaving out the height means the ground. Sample heights count from the
 * bore, so launchM is added before they are projected.
 */
import { memo } from 'react';
import Svg, { Circle, Path } from 'react-native-svg';
import type { Trajectory } from '#/ballistics/trajectory';
import { toDisp, U } from '#/ballistics/units';
import { clamp } from '#/core/math';
import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';
import { ChartFrame, ChartLabel, LABEL_HEIGHT } from '#/ui/charts/ChartFrame';
import { cross, polyline, segment } from '#/ui/charts/paths';
import { alpha, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { chartRange, hasDropOff, launchHeight, nearest, samplesWithin, splitAt, thinned } from './flight';
import { isoView } from './isoView';

/**
 * A target rather than a strict limit, because thinned rounds the step down: 1001 samples give a
 * step of 8 and 126 points.
 */
const MAX_POINTS = 120;

interface Props {
  tr: Trajectory;
  maxRangeM: number;
  launchHeightM: number;
  units: Units;
  targetM: number;
  /**
   * Decides the colour of the target mark, not its place.
   */
  reached: boolean;
  effectiveRangeM: number;
  /** Positive when the air moves to the shooter's right. */
  crosswindMps: number;
  fallLabel: string;
  legendTraj: string;
  legendDrift: string;
  capUp: string;
  capDrift: string;
  /**
   * Drawn with an arrow when the crosswind exceeds 0.1 m/s to either side; at exactly 0.1 it stays
   * away.
   */
  windLabel: string;
  height?: number;
}

/** The flight in space: the path above its shadow on the ground. */
export const IsoTrajectoryChart = memo(function IsoTrajectoryChart({ height = 210, ...props }: Props) {
  useThemeVersion();
  return (
    <ChartFrame height={height} legend={[props.legendTraj, props.legendDrift]}>
      {(width) => <Drawing {...props} width={width} height={height} />}
    </ChartFrame>
  );
});

function Drawing({
  tr,
  maxRangeM,
  launchHeightM,
  units,
  targetM,
  reached,
  effectiveRangeM,
  crosswindMps,
  fallLabel,
  capUp,
  capDrift,
  windLabel,
  width,
  height,
}: Props & { width: number; height: number }) {
  const { color } = tokens;
  // Zero, a negative number or NaN falls back to 100 m, so the scale has a length to divide by.
  const rangeM = chartRange(maxRangeM);
  const launchM = launchHeight(launchHeightM);
  const samples = samplesWithin(tr, rangeM);
  const points = thinned(samples, samples.length / MAX_POINTS);
  // One point makes no line, and end and the target lookup below rely on there being samples.
  if (points.length < 2) return null;

  const { point, halfWidthM: side, rungs } = isoView({ samples, rangeM, launchM, units }, width, height);
  const end = points[points.length - 1];
  const effectiveM = clamp(effectiveRangeM, 0, rangeM);
  // The limit has to lie more than 0.5 m inside both ends of the drawn path. With an end at 80 m,
  // 79.4 is marked and 79.5 is not.
  const dropOff = hasDropOff(effectiveM, Math.min(rangeM, end.x));
  const path = (part: typeof points) => polyline(part.map(({ x, drift, z }) => point(x, drift, launchM + z)));
  // Both parts share the sample at the cut, so the two colours meet without a gap. Without a
  // drop-off the second part is empty and its stroke is skipped.
  const [near, beyond] = splitAt(points, dropOff ? effectiveM : null).map(path);

  /** The ground band from one distance to the far end. */
  const band = (from: number) =>
    `${polyline([point(from, -side), point(rangeM, -side), point(rangeM, side), point(from, side)])}Z`;
  const across = (x: number) => segment(point(x, -side), point(x, side));
  const along = (drift: number) => segment(point(0, drift), point(rangeM, drift));
  // A vertical line from the path to the shadow below it: same distance and drift, without the
  // height.
  const plumb = ({ x, drift, z }: (typeof points)[number]) => segment(point(x, drift, launchM + z), point(x, drift));

  const targetColor = reached ? color.green : color.dangerInk;
  // Searches the full samples, not the thinned ones, for a closer match. Drift and height come
  // from that sample, the distance from targetM itself. If the flight ends at 62 m and the target
  // is at 80, the mark stands at 80 with the last sample's drift and height.
  const atTarget = nearest(samples, clamp(targetM, 0, rangeM)) ?? points[0];
  const target = point(clamp(targetM, 0, rangeM), atTarget.drift, launchM + atTarget.z);
  const foot = point(clamp(targetM, 0, rangeM), atTarget.drift);
  const muzzle = point(0, 0, launchM);
  // On the same edge as the distance labels, hence the check for crowding that follows.
  const fall = point(effectiveM, side);
  // Next to a distance its label stands a line lower.
  const crowded = rungs.some(({ x }) => Math.abs(point(x, side)[0] - fall[0]) < 16);
  const grid = alpha(color.faint, 0.4);
  const small = U.small(units);

  // Later shapes cover earlier ones, so the ground comes first and the marks last. The near path
  // is stroked twice, a wide faint line under a thin one, for a glow. The cross needs an end
  // within 2 cm of the ground: launched at 1.5 m, a z of -1.49 leaves 0.01 and gets one, while a
  // path cut off in the air by the range does not.
  return (
    <>
      <Svg width={width} height={height} fill="none">
        <Path d={band(0)} fill={color.panel} stroke={color.border} />
        {dropOff && <Path d={band(effectiveM)} fill={alpha(color.dangerInk, 0.1)} />}
        <Path d={rungs.map(({ x }) => across(x)).join('') + along(0)} stroke={grid} />
        <Path d={along(-side) + along(side)} stroke={grid} strokeDasharray="3 3" />
        {dropOff && <Path d={across(effectiveM)} stroke={color.dangerInk} strokeDasharray="3 3" />}
        <Path
          d={rungs
            .filter(({ x }) => x > 0 && x <= end.x)
            .map(({ x }) => plumb(nearest(samples, x) ?? end))
            .join('')}
          stroke={alpha(color.dim, 0.5)}
        />
        <Path d={polyline(points.map(({ x, drift }) => point(x, drift)))} stroke={color.dim} strokeDasharray="4 3" />
        <Path d={near} stroke={color.green} strokeOpacity={0.2} strokeWidth={6} strokeLinecap="round" />
        <Path d={near} stroke={color.green} strokeWidth={2} strokeLinejoin="round" />
        {beyond !== '' && <Path d={beyond} stroke={color.dangerInk} strokeWidth={2} strokeLinejoin="round" />}
        <Circle cx={muzzle[0]} cy={muzzle[1]} r={3} fill={color.ink} />
        <Path d={segment(foot, target)} stroke={targetColor} strokeDasharray="2 3" />
        <Circle cx={target[0]} cy={target[1]} r={5} stroke={targetColor} strokeWidth={1.8} />
        {launchM + end.z <= 0.02 && <Path d={cross(point(end.x, end.drift), 4)} stroke={color.amber} strokeWidth={2} />}
      </Svg>

      {rungs.map(({ x, label }) => {
        // The label is 24 wide and centred, so starting 8 to the left puts its middle 4 to the
        // right of the rung's end.
        const [left, top] = point(x, side);
        return (
          <ChartLabel key={x} text={label} color={color.dim} left={left - 8} top={top + 2} width={24} align="center" />
        );
      })}
      {dropOff && (
        <ChartLabel
          text={`▸ ${fallLabel}`}
          color={color.dangerInk}
          left={Math.min(fall[0] - 6, width - 56)}
          top={fall[1] + (crowded ? LABEL_HEIGHT + 4 : 2)}
        />
      )}
      <ChartLabel
        text={`${U.dist(units)} ↗ · ${capUp} ↑ · ${capDrift} ↘ ±${fmt(toDisp.small(side * 100, units), 0)}${small}`}
        color={color.dim}
        left={8}
        bottom={0}
      />
      {Math.abs(crosswindMps) > 0.1 && (
        <ChartLabel text={`${windLabel} ${crosswindMps > 0 ? '→' : '←'}`} color={color.amber} right={8} top={0} />
      )}
    </>
  );
}
