/*
 * Draws loudness over time as bars mirrored about a middle line, with time ticks below and up to
 * two labelled markers. The outer component measures the width, and the drawing follows once there
 * is a width and at least one sample. Inside, one function maps milliseconds to horizontal
 * positions, and the highlight, ticks, markers and labels share it, so they stay aligned. Bars are
 * spaced by their index instead, spread evenly over the same plot.
 */
import { useState } from 'react';
import { View } from 'react-native';
import Svg, { Line, Path, Rect } from 'react-native-svg';
import { clamp } from '#/core/math';
import { alpha, tokens } from '#/ui/theme';
import { ChartLabel } from './ChartFrame';

interface Props {
  /** Loudness over time, 0 to 1. */
  envelope: readonly number[];
  /** The time that the envelope spans. */
  totalMs: number;
  /** Markers. */
  tAMs?: number | null;
  tBMs?: number | null;
  labelA?: string;
  labelB?: string;
  /** A stretch of time to highlight. */
  window?: { loMs: number; hiMs: number };
  height?: number;
}

const SIDE = 8;
const TOP = 16;
/**
 * Holds the tick labels: a gap of 2 and a line of 11 make 13.
 */
const BOTTOM = 14;
const LABEL_WIDTH = 28;

/**
 * An empty envelope draws nothing, which also keeps the slot width below from being divided by
 * zero.
 */
export function WaveformChart({ height = 150, ...props }: Props) {
  const [width, setWidth] = useState(0);
  return (
    <View style={{ height }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {width > 0 && props.envelope.length > 0 && <Drawing {...props} width={width} height={height} />}
    </View>
  );
}

/**
 * Keeps ticks few enough to read: a span of 200 ms gets steps of 50, 600 gets 100, and longer ones
 * 200.
 */
const tickStep = (spanMs: number) => (spanMs <= 200 ? 50 : spanMs <= 600 ? 100 : 200);

function Drawing({ envelope, totalMs, window, width, height, ...marks }: Props & { width: number; height: number }) {
  const { color } = tokens;
  const plotWidth = Math.max(1, width - 2 * SIDE);
  const plotHeight = Math.max(1, height - TOP - BOTTOM);
  const bottom = TOP + plotHeight;
  const middle = TOP + plotHeight / 2;
  // A span of zero or less becomes 1, as it is a divisor below.
  const spanMs = totalMs > 0 ? totalMs : 1;
  // Times outside the span land on the nearest edge, and NaN on the left one. With a width of 316,
  // the plot is 300 wide, so 150 ms of 600 falls at 8 + 75 = 83.
  const x = (ms: number) => SIDE + ((clamp(ms, 0, spanMs) / spanMs) * plotWidth || 0);

  const step = tickStep(spanMs);
  // Both ends count: 600 ms in steps of 100 gives seven ticks, 0 to 600. The tiny addition keeps
  // the last tick when rounding leaves the span just short of it.
  const ticks = Array.from({ length: Math.floor((spanMs + 1e-6) / step) + 1 }, (_, i) => i * step);

  const slot = plotWidth / envelope.length;
  // Bars fill four fifths of their slot, but with many samples they stop thinning at 0.6 and
  // overlap.
  const barWidth = Math.max(0.6, 0.8 * slot);
  const bar = (value: number, i: number) => {
    // Silence and values that aren't finite still leave a thin line.
    const barHeight = Math.max(0.6, (Number.isFinite(value) ? value : 0) * plotHeight);
    const left = SIDE + i * slot + (slot - barWidth) / 2;
    return `M${left.toFixed(2)} ${(middle - barHeight / 2).toFixed(2)}h${barWidth}v${barHeight.toFixed(2)}h${-barWidth}z`;
  };

  // Drops a marker whose time is null, undefined or not finite. The dashed link between them needs
  // both.
  const markers = [
    { ms: marks.tAMs, label: marks.labelA, stroke: color.green },
    { ms: marks.tBMs, label: marks.labelB, stroke: color.amber },
  ].flatMap(({ ms, ...marker }) => (Number.isFinite(ms) ? { ...marker, at: x(ms as number) } : []));

  return (
    <>
      <Svg width={width} height={height} fill="none">
        <Rect x={SIDE} y={TOP} width={plotWidth} height={plotHeight} fill={color.panel2} />
        {window && window.hiMs > window.loMs && (
          <Rect
            x={x(window.loMs)}
            y={TOP}
            width={x(window.hiMs) - x(window.loMs)}
            height={plotHeight}
            fill={alpha(color.green, 0.08)}
          />
        )}
        <Path d={`M${SIDE} ${middle}h${plotWidth}`} stroke={color.borderSoft} />
        <Path
          d={ticks.map((ms) => `M${x(ms)} ${TOP}v${plotHeight}`).join('')}
          stroke={color.borderSoft}
          strokeOpacity={0.5}
        />
        <Path d={envelope.map(bar).join('')} fill={color.green} fillOpacity={0.55} />
        {markers.map(({ at, stroke }) => (
          <Line key={stroke} x1={at} y1={TOP} x2={at} y2={bottom} stroke={stroke} strokeWidth={1.4} />
        ))}
        {markers.length === 2 && (
          <Line
            x1={markers[0].at}
            y1={TOP + 4}
            x2={markers[1].at}
            y2={TOP + 4}
            stroke={color.dim}
            strokeWidth={0.8}
            strokeDasharray="2 2"
          />
        )}
      </Svg>
      {ticks.map((ms) => (
        <ChartLabel
          key={ms}
          text={String(ms)}
          color={color.dim}
          left={x(ms) - LABEL_WIDTH / 2}
          top={bottom + 2}
          width={LABEL_WIDTH}
          align="center"
        />
      ))}
      {markers.map(({ at, label, stroke }) => (
        <ChartLabel key={stroke} text={label ?? ''} color={stroke} left={clamp(at - 4, SIDE, width - 16)} top={0} />
      ))}
    </>
  );
}
