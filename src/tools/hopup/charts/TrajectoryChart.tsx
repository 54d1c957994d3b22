/*
 * Draws height over distance, with the line of sight, the drop-off, the summit and the target.
 * Drawing trims and thins the samples, and sideView then fixes the scale for the path and the aim
 * point together. Heights from the solver count from the bore, so launchM is added to each before
 * point turns metres into pixels. The frame and grid sit in a memoised Backdrop, which can stay
 * untouched while the path changes.
 */
import { memo, useId } from 'react';
import Svg, { Circle, Defs, LinearGradient, Path, Rect, Stop } from 'react-native-svg';
import type { TrajectoryMetrics } from '#/ballistics/solvers';
import { losAt, type Trajectory } from '#/ballistics/trajectory';
import { toDisp, U } from '#/ballistics/units';
import { clamp } from '#/core/math';
import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';
import { ChartFrame, ChartLabel, LABEL_HEIGHT } from '#/ui/charts/ChartFrame';
import { cross, type Point, polyline, segment } from '#/ui/charts/paths';
import { alpha, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { chartRange, hasDropOff, launchHeight, samplesWithin, splitAt, thinned } from './flight';
import { sideView } from './sideView';

const MAX_POINTS = 140;

interface Props {
  tr: Trajectory;
  /**
   * Used for the summit mark alone; the path itself comes from tr.
   */
  metrics: TrajectoryMetrics;
  maxRangeM: number;
  launchHeightM: number;
  units: Units;
  targetM: number;
  /** Above the bore. */
  targetZ: number;
  reached: boolean;
  effectiveRangeM: number;
  fallLabel: string;
  legendTraj: string;
  legendLos: string;
  height?: number;
}

/** The flight from the side: height over distance, with the line of sight. */
export const TrajectoryChart = memo(function TrajectoryChart({ height = 210, ...props }: Props) {
  useThemeVersion();
  return (
    <ChartFrame height={height} legend={[props.legendTraj, props.legendLos]}>
      {(width) => <Drawing {...props} width={width} height={height} />}
    </ChartFrame>
  );
});

/**
 * A circle of radius 2.5 with a cross through it, 9 long each way. The circle takes two half arcs
 * because an SVG arc that ends where it starts draws nothing. Centred at y 5.5, the mark reaches
 * from 1 to 10.
 */
const crosshair = ([x, y]: Point) =>
  `M${x - 2.5} ${y}a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0 -5 0M${x - 4.5} ${y}h9M${x} ${y - 4.5}v9`;

function Drawing({
  tr,
  metrics,
  maxRangeM,
  launchHeightM,
  units,
  targetM,
  targetZ,
  reached,
  effectiveRangeM,
  fallLabel,
  width,
  height,
}: Props & { width: number; height: number }) {
  // Unique to this instance, so that the area's url(#…) finds its own gradient and not that of
  // another chart.
  const areaId = useId();
  const { color } = tokens;
  const rangeM = chartRange(maxRangeM);
  const launchM = launchHeight(launchHeightM);
  const samples = samplesWithin(tr, rangeM);
  // The step follows the length of the whole flight rather than the shown part, so changing the
  // range does not shift which samples are kept. Of 1301 samples, every ninth is drawn.
  const points = thinned(samples, tr.samples.length / MAX_POINTS);
  // The area and the end mark below need a first and a last point.
  if (points.length < 2) return null;

  const view = sideView({ trajectory: tr, samples, rangeM, launchM, targetZ, units }, width, height);
  // The edges are pixels, whereas topM is the height in metres at the upper edge and serves as the
  // limit for the clamps below.
  const { left, right, top, bottom, topM, point } = view;

  const effectiveM = clamp(effectiveRangeM, 0, rangeM);
  // Measured against the end of the whole flight or the edge of the chart, whichever comes first.
  const dropOff = hasDropOff(effectiveM, Math.min(rangeM, tr.samples[tr.samples.length - 1].x));
  const dropOffX = point(effectiveM, 0)[0];
  const path = (part: typeof points) => polyline(part.map(({ x, z }) => point(x, launchM + z)));
  const [near, beyond] = splitAt(points, dropOff ? effectiveM : null).map(path);

  const end = points[points.length - 1];
  // Within 1 mm of the ground and at least 0.1 m short of the right edge. Over 100 m, a path that
  // touches down at 62.3 gets its cross, one that does so at 99.95 does not.
  const landed = launchM + end.z <= 0.001 && end.x <= rangeM - 0.1;
  // Closes the path along the ground, going back from the end to the start so that the outline
  // does not cross itself. slice(1) drops the M of the second polyline; kept, it would begin a new
  // shape instead of continuing this one.
  const area = `${path(points)}L${polyline([point(end.x, 0), point(points[0].x, 0)]).slice(1)}Z`;

  const targetColor = reached ? color.green : color.amber;
  // Clamped both ways, so a target beyond the range or below the ground is drawn on the edge of
  // the plot.
  const target = point(clamp(targetM, 0, rangeM), clamp(launchM + targetZ, 0, topM));
  // Two ends are enough for a straight stroke, and clamping their heights keeps it inside the
  // frame.
  const sight = [0, rangeM].map((x): Point => point(x, clamp(launchM + losAt(tr, x), 0, topM)));
  const muzzle = point(0, launchM);
  const summit = point(metrics.maxHeightAtX, launchM + metrics.maxHeightM);
  // Leaves room for the label at both sides. In a width of 342, a target at 330 would ask for 322
  // and gets 294, which puts the crosshair at 298 and the text at 304.
  const targetLabelX = clamp(target[0] - 8, 30, width - 48);

  return (
    <>
      <Svg width={width} height={height} fill="none">
        <Defs>
          <LinearGradient id={areaId} x1={0} y1={0} x2={0} y2={1}>
            <Stop offset={0} stopColor={color.green} stopOpacity={0.24} />
            <Stop offset={1} stopColor={color.green} stopOpacity={0} />
          </LinearGradient>
        </Defs>
        <Backdrop
          left={left}
          right={right}
          top={top}
          bottom={bottom}
          grid={
            view.distances.map(({ at }) => segment([at, top], [at, bottom])).join('') +
            view.heights.map(({ at }) => segment([left, at], [right, at])).join('')
          }
          dropOffX={dropOff ? dropOffX : null}
          targetX={target[0]}
          targetColor={targetColor}
        />
        <Path d={polyline(sight)} stroke={color.dim} strokeWidth={1.2} strokeDasharray="5 4" />
        <Path d={area} fill={`url(#${areaId})`} />
        <Path d={near} stroke={color.green} strokeOpacity={0.2} strokeWidth={6} strokeLinecap="round" />
        <Path d={near} stroke={color.green} strokeWidth={2} strokeLinejoin="round" />
        {beyond !== '' && <Path d={beyond} stroke={color.dangerInk} strokeWidth={2} strokeLinejoin="round" />}
        <Circle cx={muzzle[0]} cy={muzzle[1]} r={3} fill={color.ink} />
        <Circle cx={summit[0]} cy={summit[1]} r={2.5} fill={color.green} />
        <Circle cx={target[0]} cy={target[1]} r={5} stroke={targetColor} strokeWidth={1.8} />
        {/* The stroke through the target, and the crosshair of its label, which many fonts lack. */}
        <Path
          d={segment([target[0] - 9, target[1]], [target[0] + 9, target[1]]) + crosshair([targetLabelX + 4, 5.5])}
          stroke={targetColor}
        />
        {landed && <Path d={cross(point(end.x, 0), 4)} stroke={color.amber} strokeWidth={2} />}
      </Svg>

      {view.distances.map(({ at, label }) => (
        <ChartLabel key={label} text={label} color={color.dim} left={at - 10} bottom={4} width={20} align="center" />
      ))}
      {view.heights.map(({ at, label }) => (
        <ChartLabel
          key={at}
          text={label}
          color={color.dim}
          left={0}
          top={at - LABEL_HEIGHT / 2}
          width={24}
          align="right"
        />
      ))}
      <ChartLabel text={U.height(units)} color={color.dim} left={2} top={0} />
      <ChartLabel
        text={`${fmt(toDisp.dist(targetM, units), 0)}${U.dist(units)}`}
        color={targetColor}
        left={targetLabelX + 10}
        top={0}
      />
      {dropOff && (
        <ChartLabel
          text={`▸ ${fallLabel}`}
          color={color.dangerInk}
          left={Math.min(dropOffX + 4, width - 56)}
          top={12}
        />
      )}
    </>
  );
}

/**
 * Numbers and strings only, which memo compares by value. Passing the ticks as arrays would defeat
 * it, as a newly built array never equals the last one.
 */
interface BackdropProps {
  left: number;
  right: number;
  top: number;
  bottom: number;
  /** Path data. */
  grid: string;
  /**
   * In pixels. Null leaves out both the tint and the dashed line.
   */
  dropOffX: number | null;
  targetX: number;
  targetColor: string;
}

/** What stays as it is while only the hop changes. */
const Backdrop = memo(function Backdrop(props: BackdropProps) {
  useThemeVersion();
  const { left, right, top, bottom, grid, dropOffX, targetX, targetColor } = props;
  const { color } = tokens;
  const height = bottom - top;
  const upright = (x: number) => segment([x, top], [x, bottom]);
  // The tint lies on the panel but under the grid, so the grid lines keep their strength across
  // the drop-off.
  return (
    <>
      <Rect x={left} y={top} width={right - left} height={height} fill={color.panel} />
      {dropOffX !== null && (
        <Rect x={dropOffX} y={top} width={right - dropOffX} height={height} fill={alpha(color.dangerInk, 0.08)} />
      )}
      <Path d={grid} stroke={alpha(color.faint, 0.28)} />
      <Path d={segment([left, bottom], [right, bottom])} stroke={color.border} strokeWidth={1.5} />
      {dropOffX !== null && <Path d={upright(dropOffX)} stroke={color.dangerInk} strokeDasharray="3 3" />}
      <Path d={upright(targetX)} stroke={targetColor} strokeOpacity={0.7} strokeDasharray="2 4" />
    </>
  );
});
